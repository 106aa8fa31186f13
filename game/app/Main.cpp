#include "game/app/Main.h"

#include "framework/app/Config.h"
#include "framework/app/Dialog.h"
#include "framework/app/DialogForm.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/SoundBase.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"
#include "game/app/FormManager.h"
#include "game/app/MyConfig.h"
#include "game/screen/GameSurfaceManager.h"
#include "game/state/AppData.h"
#include "platform/engine/Screen.h"

namespace game {

using namespace pelta;

namespace {

// Until the game has a first screen of its own, this question is all there is. It is put before the player's
// language is known, and translated when it is drawn.
void AskToEnd() {
    DialogForm::Start(ui::Dialog::DIALOG_YESNO, u"確認", u"ゲームを終了します", {}, [](int32_t answer) {
        if (answer != ui::Dialog::BUTTON_YES) {
            AskToEnd();
        }
    });
}

} // namespace

FormManagerBase* Main::GetFormManager() {
    return &FormManager::GetInstance();
}

void Main::OnAwake() {
    MyConfig::Regist();
    Config::Create(ReflectionUtil::GetType(u"game.MyConfig"));
}

void Main::OnCreate() {
    Config::Init();
    SetViewport(240, 280);
    RecordStore::Setup();
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetBackground(Graphics::BLACK);
    canvas.SetSurfaceManager(std::make_shared<GameSurfaceManager>());
    AskToEnd();
}

void Main::OnUpdate() {
    FormManager& forms = FormManager::GetInstance();
    try {
        forms.Execute();
        UpdateJingle();
    } catch (const std::exception& error) {
        ShowError(error);
    }
    constexpr int32_t Fps = 20, SlowFps = 2;
    bool slow = Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK);
    forms.SetTargetFps(slow ? SlowFps : Fps);
    platform::Screen::SetVerticalSync(false);
    platform::Screen::SetTargetFrameRate(forms.GetTargetFps());
}

void Main::SetMusicVolume(int32_t volume) {
    musicVolume_ = volume;
    SoundPlayer::GetInstance().SetVolume(SoundPlayer::TYPE_BGM, jingle_ ? 0 : musicVolume_);
}

void Main::SetJingle(std::shared_ptr<SoundBase> sound, int32_t wait) {
    jingle_ = std::move(sound);
    jingleWait_ = wait;
    SetMusicVolume(musicVolume_);
}

void Main::UpdateJingle() {
    bool ended =
        jingle_ && (jingle_->GetState() == SoundBase::PAUSED || jingle_->GetState() == SoundBase::NO_DATA);
    if (ended && jingleWait_-- <= 0) {
        SetJingle(nullptr, 0);
    }
}

void Main::ShowError(const std::exception& error) {
    Log::Error(error);
    if (auto refused = dynamic_cast<const NotPermitException*>(&error)) {
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"確認");
        dialog.SetText(Text(Language::LT(u"起動できません。"), u"<br>", refused->DisplayMessage()));
        dialog.Show({});
    } else {
        if (AppData::GetInstance().save_) {
            AppData::GetInstance().RecordError(error);
        }
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, u"ｴﾗｰ");
        dialog.SetText(Config::DEBUG ? Text(u"エラーが発生しました。<br>", ErrorText(error))
                                     : String(u"エラーが発生しました。"));
        dialog.Show({});
    }
    FormManager::GetInstance().RemoveAllForms();
}

void Main::OnDraw() {
    FormManager::GetInstance().OnDraw();
}

} // namespace game
