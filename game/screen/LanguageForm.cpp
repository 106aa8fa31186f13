/*
 * Runs the platform's language panel as a form and carries out what the player answers. The first
 * Update opens the panel, later ones poll it, and once it has finished the form pops itself and
 * hands the result to Answer. From there a listed language is set, a pack is loaded from an
 * address, a template is sent for translators or the guide is opened in the browser. Web work runs
 * in an HttpForm as a pair of functions, one that fetches and one that uses the result. DrawButton
 * is the way in from other screens.
 */
#include "game/screen/LanguageForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/TouchOption.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/Rect.h"
#include "framework/online/Http.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/storage/CRC64.h"
#include "framework/text/LanguagePackMaker.h"
#include "game/online/HttpForm.h"
#include "game/state/MyConfig.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t FORMID_LANGUAGE = 908;

} // namespace

// A missing callback is replaced by one that does nothing, so the calls further down need no
// check.
LanguageForm::LanguageForm(OnChange onChange, std::optional<String> wrongAddress)
    : MyFormBase(FORMID_LANGUAGE), onChange_(onChange ? std::move(onChange) : [] {}),
      wrongAddress_(std::move(wrongAddress)) {}

bool LanguageForm::Update() {
    MyFormBase::Update();
    // The exchange gives the old value, so the panel is opened by the first call and polled from
    // the second on.
    if (!std::exchange(start_, true)) {
        Open();
    } else if (PeltaPlugin::IsLanguagePanelFinish()) {
        const auto result = PeltaPlugin::GetLanguagePanelResult();
        // Popped before the answer is handled, because the answer may push forms of its own, and a
        // later pop would take one of those instead.
        FormBase::Pop();
        if (result.Answer) {
            Answer(JInteger::ParseInt(*result.Answer), result.Argument.value_or(String()));
        }
    }
    return true;
}

void LanguageForm::Open() {
    constexpr int32_t All = 0, AddressAgain = 1, OnlyList = 2;
    // An address to correct goes before the other modes, whatever the device offers.
    const int32_t mode = wrongAddress_ ? AddressAgain : Language::IsLanguageCreate() ? All : OnlyList;
    languages_ = Language::GetSystemLanguagePackFiles();
    std::optional<String> location;
    if (const auto own = Language::GetCustomLanguagePack()) {
        location = own->File;
        // The player's own pack comes last. The titles are built in this same order, so the row
        // the panel answers with is also the index in languages_.
        languages_.push_back(*own);
    }
    std::vector<String> titles;
    // Stays on the first row if the pack in use isn't in the list.
    int32_t current = 0;
    for (const LanguagePackEntry& language : languages_) {
        if (language.File == Language::GetLanguagePackFile()) {
            current = int32_t(titles.size());
        }
        titles.push_back(language.Title);
    }
    PeltaPlugin::StartLanguagePanel(titles, current, wrongAddress_ ? wrongAddress_ : location, mode);
}

// Negative answers are the panel's commands, with the argument as address or language; the others
// are rows of the list.
void LanguageForm::Answer(int32_t answer, const String& argument) {
    switch (answer) {
    case -1:
        return LoadPack(argument);
    case -2:
        return MakeTemplate(argument == u"ja");
    case -3:
        Canvas::OpenBrowser(MyConfig::LANGUAGE_PACK_GUIDE);
        return;
    default:
        Choose(answer);
    }
}

void LanguageForm::Choose(int32_t row) {
    const String& file = At(languages_, row).File;
    // Choosing the language that is already set does nothing, and a pack that can't be set isn't
    // reported as a change.
    if (file != Language::GetLanguagePackFile() && Language::SetLanguagePack(file, std::nullopt, true)) {
        onChange_();
    }
}

void LanguageForm::LoadPack(const String& address) {
    // Both functions copy what they need and don't use this form, which has been popped by the
    // time they run.
    const auto load = [address](HttpForm&, HttpForm::ResultData& data) {
        data.Add(u"pack", Http::Connect(address, std::nullopt, false, false, {.Https = false}).front());
    };
    const auto install = [address, onChange = onChange_](HttpForm&, HttpForm::ResultData& data) {
        if (!data.Succeed) {
            FormManager& forms = FormManager::GetInstance();
            // The dialog is pushed second, so the error lies over the form that offers the address
            // again.
            forms.Push(std::make_shared<LanguageForm>(onChange, address));
            forms.Push(SubForm::MakeDialog(data.Error));
        } else if (Language::SetLanguagePack(address, std::any_cast<const Bytes&>(*data.Get(u"pack")),
                                             true)) {
            onChange();
        }
    };
    const auto form = std::make_shared<HttpForm>(load, install);
    // Install deals with a failure itself, as it has to bring the address back.
    form->ProcessError = false;
    Push(form);
}

// Translators find the template on the maker's page. What other packs have translated already comes in a file
// of its own.
void LanguageForm::MakeTemplate(bool japanese) {
    // The check gets the name, the version and a hash of the text, and the whole text is sent only
    // if it asks for it. The name is returned either way, for the page to be opened with.
    static constexpr auto Send = [](const String& file, const String& text) {
        const std::string utf8 = ToUtf8(text);
        const auto hash =
            int32_t(CRC64::GetValue({reinterpret_cast<const uint8_t*>(utf8.data()), utf8.size()}));
        if (PeltaBase::ConnectLangPackCheck(file, Config::APPLI_VERSION, hash)) {
            PeltaBase::ConnectLangPackSet(file, Config::APPLI_VERSION, hash, text);
        }
        return file;
    };
    const auto send = [japanese](HttpForm&, HttpForm::ResultData& data) {
        const auto made = LanguagePackMaker::MakeLangPackTemplate(japanese, Config::APPLI_VERSION, true);
        // The name without its extension: pack.csv becomes pack(org).csv and pack(cpy).csv when
        // there is a copy, and keeps its name when there is none.
        const StringView name = StringView(made.File).substr(0, made.File.rfind(u'.'));
        if (made.Copy.empty()) {
            data.Add(u"orgFile", Send(made.File, made.Text));
        } else {
            data.Add(u"orgFile", Send(Text(name, u"(org).csv"), made.Text));
            data.Add(u"copyFile", Send(Text(name, u"(cpy).csv"), made.Copy));
        }
    };
    const auto show = [](HttpForm&, HttpForm::ResultData& data) {
        // Without a second file the page gets an empty name for it.
        const std::any* copy = data.Get(u"copyFile");
        PeltaBase::ConnectLangPackWeb(std::any_cast<const String&>(*data.Get(u"orgFile")),
                                      copy ? std::any_cast<const String&>(*copy) : String());
    };
    FormManager::GetInstance().Push(std::make_shared<HttpForm>(send, show));
}

void LanguageForm::DrawButton(Graphics& g, int32_t anchor, const OnChange& onChange) {
    constexpr int32_t Inset = 20;
    const GameView& view = GameView::GetInstance();
    // In a view 480 wide this gives 240 for the centre, 460 for the right and 20 otherwise. The
    // middle wins if both flags are set.
    const auto place = [](int32_t size, bool middle, bool end) {
        return middle ? size / 2 : end ? size - Inset : Inset;
    };
    DrawButton(
        g, place(view.GetGameWidth(), anchor & Graphics::ANCHOR_CENTER, anchor & Graphics::ANCHOR_RIGHT),
        place(view.GetGameHeight(), anchor & Graphics::ANCHOR_MIDDLE, anchor & Graphics::ANCHOR_BOTTOM),
        onChange);
}

void LanguageForm::DrawButton(Graphics& g, int32_t x, int32_t y, const OnChange& onChange) {
    // Tells this button from other regions of the same kind, so CheckTouch and AddTouch must use
    // the same value.
    constexpr int32_t Region = 20160614;
    constexpr int32_t NewFrame = 8; // the mark's letters rest
    if (!Language::IsLanguageSwitch()) {
        return;
    }
    const bool pressed = GameView::GetInstance().CheckTouch(GameView::ID_DLGSEL, Region);
    const float scale = pressed ? 0.55f : 0.5f;
    const Seb& button = Deref(Peltalib::ButtonLanguage());
    g.PushOrigin(0, 0, false);
    g.PushBlendMode(pressed ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE,
                    Graphics::GetColorOfRGB(255, 255, 255, 128));
    g.PushMatrix(Matrix::Scale(scale, scale));
    button.Draw(g, float(x), float(y), 0);
    g.PopMatrix();
    g.PopBlendMode();
    Language::DrawNewLanguage(g, x, y, -1, NewFrame);
    // Called after this function has returned, so the callback is copied; a reference could be
    // gone by then.
    const auto open = [onChange](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_UP) {
            FormManager::GetInstance().Push(std::make_shared<LanguageForm>(onChange));
        }
    };
    const Rect area = button.GetBRect(0);
    // The picture's bounds are halved like its resting scale of 0.5, so the region doesn't grow
    // while pressed. It must be added before the origin is popped, since AddTouch reads the origin
    // from the context.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.X / 2, y + area.Y / 2, area.Width / 2,
                       area.Height / 2, Region,
                       TouchOption::Create().Margin(16, 16, 8, 8).OnTouchEvent(open));
    g.PopOrigin();
}

} // namespace game
