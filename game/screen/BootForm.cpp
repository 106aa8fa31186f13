/*
 * Shows a panel with a growing bar while a thread loads the game, then hands over to the title.
 * Init opens the saves, and the first update after a draw starts the thread. Run counts its
 * finished steps in FlowState::DDCount, which the drawing turns into the bar's width, and reports
 * its end through state_. An error is carried over to Update, which shows it. Finish asks the
 * thread to stop and waits for it.
 */
#include "game/screen/BootForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/UiThread.h"
#include "framework/resources/ResourceManager.h"
#include "framework/text/Language.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Resources.h"
#include "game/media/Sounds.h"
#include "game/online/ErrorReport.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/TitleForm.h"
#include "game/state/FlowState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

// A device that refuses to store anything says so now, and the player is told what helps.
void OpenSaves(AppData& data) {
    // Must be called inside a catch block: std::current_exception() is the storage error being
    // handled there, and goes along as the cause.
    const auto refuse = [](const IOException& error, StringView advice) {
        throw NotPermitException(NotPermitException::PermissionType::Storage, error.Message(),
                                 Text(Language::LT(advice), u"<br>", error.Message()),
                                 std::current_exception());
    };
    try {
        // Where no system record is loaded, one is written at once, so a refusal shows here and
        // not at the first save.
        if (!data.LoadSystem()) {
            data.SaveSystem();
        }
    } catch (const NoRoomException& error) {
        // This handler has to stand before the one for IOException, which would take this error
        // too and give the other advice.
        refuse(error, u"空き容量がなく、ゲームを保存できません。<br>"
                      u"空きを作ってから起動し直してください。");
    } catch (const IOException& error) {
        refuse(error, u"ゲームを保存できません。<br>フォルダを確かめて起動し直してください。");
    }
}

} // namespace

bool BootForm::Init() {
    MyFormBase::Init();
    Resources::LoadOnce(resLoad_, u"load.dat");
    Graphics::SetAutoTextLayout(true);
    Graphics::SetOutlineWidth(0.5f);
    OpenSaves(*apdat_);
    // The orientation is a number of the system record, so the saves must be open by now.
    IApplication::SetOrientation(apdat_->sysSave_.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
    IApplication::SetScreenLimit(true);
    return true;
}

void BootForm::Run() {
    static constexpr void (*Steps[])() = {
        Resources::LoadCom,
        Resources::LoadGame,
        Resources::LoadSound,
        Pictures::Load,
        NewGame::NewGamePara,
        // Saves can only be looked at with the catalogue, and on the UI thread, which may be saving, too.
        [] { UiThread::Run(LoadSettings); },
        [] { Resources::GetSound(Sounds::TitleTune); },
    };
    try {
        for (const auto step : Steps) {
            // Looked at between steps only: a step that has begun is finished first.
            if (left_) {
                break;
            }
            step();
            ++FlowState::DDCount;
        }
        // Also reached when left_ has cut the steps short, so that Finish stops waiting.
        state_ = Loaded;
    } catch (const std::exception&) {
        // Stored before state_ changes, because Update reads it as soon as it sees Failed.
        error_ = std::current_exception();
        state_ = Failed;
    }
}

void BootForm::LoadSettings() {
    constexpr int32_t Version = 254;
    Saves::LoadSystemData();
    ++Saves::KidouKaisuu;
    if (Saves::ResourceVersion < Version) { // the first start, or one after the settings were damaged
        Saves::ResourceVersion = Version;
        // A higher SaveVersion in the record is kept; only a lower one is raised.
        Saves::SaveVersion = std::max(Saves::SaveVersion, Version);
        Saves::SoundVolume = {3, 3};
    }
    if (Config::MUTE_SE) {
        Saves::SoundVolume[1] = 0;
    }
    // The system record has just filled in the summaries of both saves as well. They are replaced
    // by what the saves themselves hold, before the record is stored again.
    Saves::LookForGames();
    try {
        Saves::SaveSystemData();
    } catch (const std::exception& error) {
        Log::Error(u"the settings", error); // a full disk doesn't keep anybody from playing
    }
}

bool BootForm::Update() {
    constexpr int32_t FullBar = 5; // updates for which the player sees it; select goes on at once
    MyFormBase::Update();
    if (canvas_->CheckKeyPulse(Canvas::KEY_1)) {
        Config::SHOW_DEBUG = !Config::SHOW_DEBUG;
    }
    if (state_ == Waiting && draw_ > 0) { // the window comes first
        // Set before the thread starts, so that the next update can't start a second one. The
        // thread holds a shared pointer, which keeps the form alive until Run returns.
        state_ = Loading;
        JThread([self = std::static_pointer_cast<BootForm>(shared_from_this())] { self->Run(); }).Start();
    } else if (state_ == Failed) {
        try {
            std::rethrow_exception(error_);
        } catch (const std::exception& error) {
            ErrorReport::Show(error, u"読み込みに失敗しました。");
        }
    } else if (state_ == Loaded && (++wait_ > FullBar || canvas_->CheckKeyPulse(Canvas::KEY_SELECT))) {
        // The volumes come from LoadSettings, so they can be applied only after loading.
        AppData::ApplyVolume();
        FlowState::GameInstall = 1;
        formMan_->ChangeCurrentForm(std::make_shared<TitleForm>());
    }
    return true;
}

// Nothing loads behind the back of what comes next.
bool BootForm::Finish() {
    left_ = true;
    // A form that never started its thread is still Waiting and passes at once. Otherwise Run may
    // need the UI thread for LoadSettings before it can end.
    UiThread::Wait([this] { return state_ != Loading; }, 1, 0);
    return MyFormBase::Finish();
}

void BootForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const GameView& view = Deref(view_);
    g.FillRect(0, 0, float(view.GetGameWidth()), float(view.GetGameHeight()), Graphics::WHITE);
    auto square = PushSquare(g);
    DrawProgress(g);
    if (resLoad_) {
        Paint::DrawImage(g, resLoad_->GetImage(0), 154, 106, 0, 0, 15, 27);
    }
    DrawText(g);
}

void BootForm::DrawText(Graphics& g) const {
    const String text = LT(u"ｱﾌﾟﾘ起動中");
    // Measured with all three dots, however many are drawn, so the font size doesn't jump as they
    // come and go.
    const bool fits = g.StringWidth(text + u"...") <= 78; // left of the mascot
    const auto font = PushFontSize(g, fits ? 12 : 9);
    const String dots(size_t(draw_ % 4), u'.');
    g.SetColor(20, 60, 120);
    // The dark copy lies one pixel above the light one and shows as its upper edge.
    g.DrawString(text + dots, 76, 107);
    g.SetColor(240, 240, 240);
    g.DrawString(text + dots, 76, 108);
}

// A panel with a bar.
void BootForm::DrawProgress(Graphics& g) {
    const auto fill = [&g](int32_t x, int32_t y, int32_t width, int32_t height, int32_t color) {
        g.FillRect(float(x), float(y), float(width), float(height), color);
    };
    const auto frame = [&g](int32_t x, int32_t y, int32_t width, int32_t height, int32_t color) {
        g.SetColor(color);
        g.DrawRect(float(x), float(y), float(width), float(height));
    };
    const auto rgb = [](int32_t red, int32_t green, int32_t blue) {
        return Graphics::GetColorOfRGB(red, green, blue);
    };
    for (int32_t row = 0; row <= 50; ++row) {
        // The colour runs evenly from the top row to the bottom one: row 0 is 125, 142, 168, row
        // 25 is 73, 101, 144 and row 50 is 20, 60, 120.
        fill(60, 95 + row, 120, 1, rgb(125 - 105 * row / 50, 142 - 82 * row / 50, 168 - 48 * row / 50));
    }
    // The order counts: the light frame, drawn last, covers this one at the top and left, while
    // one dark pixel stays visible at the right and below.
    frame(60, 95, 121, 51, rgb(10, 30, 70));
    frame(61, 96, 118, 48, rgb(125, 145, 185));
    frame(60, 95, 120, 50, rgb(225, 225, 255));

    constexpr int32_t Steps = 23, Length = 75;
    // Multiplied before dividing, or whole numbers would give 0 until the last step: a count of 10
    // gives 750 / 23 = 32 pixels, and 23 gives the full 75.
    const int32_t width = FlowState::DDCount * Length / Steps;
    // Four rows high, but the lines below cover just the upper three of them and row 130; row 134
    // stays dark as a shadow.
    fill(76, 131, width, 4, rgb(64, 40, 50));
    fill(76, 130, width, 1, rgb(234, 63, 60));
    fill(76, 131, width, 1, rgb(235, 82, 80));
    fill(76, 132, width, 1, rgb(235, 110, 107));
    fill(76, 133, width, 1, rgb(237, 139, 138));
}

} // namespace game
