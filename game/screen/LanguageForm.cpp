#include "game/screen/LanguageForm.h"

#include "framework/app/TouchOption.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JNumber.h"
#include "framework/core/Rect.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "game/app/FormManager.h"
#include "game/screen/GameView.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t FORMID_LANGUAGE = 908;

} // namespace

LanguageForm::LanguageForm(OnChange onChange) : MyFormBase(FORMID_LANGUAGE), onChange_(std::move(onChange)) {}

bool LanguageForm::Update() {
    MyFormBase::Update();
    if (!std::exchange(start_, true)) {
        Open();
    } else if (PeltaPlugin::IsLanguagePanelFinish()) {
        const auto answer = PeltaPlugin::GetLanguagePanelResult().Answer;
        FormBase::Pop();
        if (answer) {
            Choose(JInteger::ParseInt(*answer));
        }
    }
    return true;
}

void LanguageForm::Open() {
    constexpr int32_t OnlyList = 2; // without a way to make packs
    languages_ = Language::GetSystemLanguagePackFiles();
    std::optional<String> location;
    if (const auto own = Language::GetCustomLanguagePack()) {
        location = own->File;
        languages_.push_back(*own);
    }
    std::vector<String> titles;
    int32_t current = 0;
    for (const LanguagePackEntry& language : languages_) {
        if (language.File == Language::GetLanguagePackFile()) {
            current = int32_t(titles.size());
        }
        titles.push_back(language.Title);
    }
    PeltaPlugin::StartLanguagePanel(titles, current, location, OnlyList);
}

void LanguageForm::Choose(int32_t row) {
    const String& file = At(languages_, row).File;
    if (file != Language::GetLanguagePackFile() && Language::SetLanguagePack(file, std::nullopt, true)) {
        onChange_();
    }
}

void LanguageForm::DrawButton(Graphics& g, int32_t anchor, const OnChange& onChange) {
    constexpr int32_t Region = 20160614, Inset = 20;
    constexpr int32_t NewFrame = 8; // the mark's letters rest
    if (!Language::IsLanguageSwitch()) {
        return;
    }
    const GameView& view = GameView::GetInstance();
    const auto place = [](int32_t size, bool middle, bool end) {
        return middle ? size / 2 : end ? size - Inset : Inset;
    };
    const int32_t x = place(view.GetGameWidth(), anchor & Graphics::ANCHOR_CENTER,
                            anchor & Graphics::ANCHOR_RIGHT),
                  y = place(view.GetGameHeight(), anchor & Graphics::ANCHOR_MIDDLE,
                            anchor & Graphics::ANCHOR_BOTTOM);
    const bool pressed = view.CheckTouch(GameView::ID_DLGSEL, Region);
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
    const auto open = [onChange](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_UP) {
            FormManager::GetInstance().Push(std::make_shared<LanguageForm>(onChange));
        }
    };
    const Rect area = button.GetBRect(0);
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.X / 2, y + area.Y / 2, area.Width / 2,
                       area.Height / 2, Region, TouchOption::Create().OnTouchEvent(open));
    g.PopOrigin();
}

} // namespace game
