#include "game/app/Main.h"

#include "framework/app/ApplicationManager.h"
#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/bridge/AppPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/SoundBase.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"
#include "game/app/FormManager.h"
#include "game/app/MyConfig.h"
#include "game/online/PeltaService.h"
#include "game/online/SpForm.h"
#include "game/screen/BootForm.h"
#include "game/screen/GameForm.h"
#include "game/screen/SurfaceManager.h"
#include "game/state/AppData.h"
#include "game/store/MyBilling.h"
#include "platform/engine/Screen.h"

namespace game {

using namespace pelta;

FormManagerBase* Main::GetFormManager() {
    return &FormManager::GetInstance();
}

void Main::OnAwake() {
    MyConfig::Regist();
    Config::Create(ReflectionUtil::GetType(u"game.MyConfig"), ApplicationManager::IsRootApplication());
}

void Main::OnCreate() {
    AppPlugin::Init(Language::Get(), Config::PRINT);
    Config::Init();
    Encrypter::SetEncryptionKey(MyConfig::SAVE_KEY);
    SetViewport(240, 280);
    RecordStore::Setup();
    PeltaService::GetInstance();
    MyBilling::GetInstance().Init();
    Canvas::GetInstance().SetBackground(Graphics::BLACK);
    SurfaceManager::Setup();
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
}

void Main::OnDestroy() {
    AppPlugin::Finish();
}

void Main::OnUpdate() {
    FormManager& forms = FormManager::GetInstance();
    try {
        forms.Execute();
        UpdateJingle();
    } catch (const std::exception& error) {
        ShowError(error);
    }
    constexpr int32_t SlowFps = 2;
    bool slow = Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK);
    forms.SetTargetFps(slow ? SlowFps : GameForm::sleepWait_);
    platform::Screen::SetVerticalSync(false);
    platform::Screen::SetTargetFrameRate(forms.GetTargetFps());
}

void Main::SetJingle(std::shared_ptr<SoundBase> sound, int32_t wait) {
    jingle_ = std::move(sound);
    jingleWait_ = wait;
    SoundPlayer::GetInstance().SetMasterVolume(SoundPlayer::TYPE_BGM, jingle_ ? 0 : SoundPlayer::MAX_VOLUME);
}

void Main::UpdateJingle() {
    bool ended =
        jingle_ && (jingle_->GetState() == SoundBase::PAUSED || jingle_->GetState() == SoundBase::NO_DATA);
    if (ended && jingleWait_-- <= 0) {
        SetJingle(nullptr, 0);
    }
}

void Main::ShowError(const std::exception& error, StringView text) {
    Log::Error(error);
    const auto* refused = dynamic_cast<const NotPermitException*>(&error);
    const bool support = !refused && Canvas::GetInstance().GetKeypadState() & Canvas::KEY_POUND;
    if (!refused && AppData::GetInstance().save_) {
        AppData::GetInstance().RecordError(error);
    }
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, refused ? u"確認" : u"ｴﾗｰ");
    if (refused) {
        dialog.SetText(Text(Language::LT(u"起動できません。"), u"<br>", refused->DisplayMessage()));
    } else {
        dialog.SetText(Config::DEBUG ? Text(text, u"<br>", ErrorText(error)) : String(text));
    }
    dialog.Show({});
    FormManager& forms = FormManager::GetInstance();
    forms.RemoveAllForms();
    if (support) {
        forms.Push(std::make_shared<SpForm>(error));
    }
}

void Main::OnDraw() {
    try {
        FormManager::GetInstance().OnDraw();
    } catch (const std::exception& error) {
        Log::Error(u"drawing", error); // the next frame draws again
    }
}

} // namespace game
