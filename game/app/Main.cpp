/*
 * Runs the game's life from start to end on calls from the framework. OnAwake makes the
 * configuration known, OnCreate sets up the services and opens the first screen, and from then on
 * OnUpdate and OnDraw pass each frame to the FormManager. Exceptions from the screens stop here,
 * so that one bad frame doesn't end the loop.
 */
#include "game/app/Main.h"

#include "framework/app/ApplicationManager.h"
#include "framework/app/Canvas.h"
#include "framework/bridge/AppPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/ReflectionUtil.h"
#include "framework/graphics/Graphics.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/online/BillingForm.h"
#include "game/online/ErrorReport.h"
#include "game/online/PeltaService.h"
#include "game/screen/BootForm.h"
#include "game/screen/GameBanner.h"
#include "game/screen/GameForm.h"
#include "game/state/MyConfig.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/SurfaceManager.h"
#include "platform/engine/Screen.h"

namespace game {

using namespace pelta;

FormManagerBase* Main::GetFormManager() {
    return &FormManager::GetInstance();
}

void Main::OnAwake() {
    // The type is looked up by its name in the next line, so it has to be registered before.
    MyConfig::Regist();
    Config::Create(ReflectionUtil::GetType(u"game.MyConfig"), ApplicationManager::IsRootApplication());
}

void Main::OnCreate() {
    AppPlugin::Init(Language::Get(), Config::PRINT);
    Config::Init();
    Encrypter::SetEncryptionKey(MyConfig::SAVE_KEY);
    SetViewport(240, 280);
    // Records are files, not preferences: each is replaced by itself, and players can copy them. The package
    // isn't scrambled: everybody has its sources.
    RecordStore::Setup();
    PeltaService::GetInstance();
    BillingForm::ServeShop();
    MyBilling::GetInstance().Init();
    Canvas::GetInstance().SetBackground(Graphics::BLACK);
    SurfaceManager::Setup(std::make_shared<GameBanner>());
    // The first screen comes last, when the configuration, records, shop and surfaces have been
    // set up.
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
}

void Main::OnDestroy() {
    AppPlugin::Finish();
}

void Main::OnUpdate() {
    FormManager& forms = FormManager::GetInstance();
    try {
        forms.Execute();
        // An exception in the screens skips this for the frame, but the frame rate below is still
        // set.
        Sounds::UpdateJingle();
    } catch (const std::exception& error) {
        ErrorReport::Show(error);
    }
    constexpr int32_t SlowFps = 2;
    bool slow = Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK);
    // The rate is set anew in each update, so a change in the game's speed or a press of the slow
    // key takes effect at once.
    forms.SetTargetFps(slow ? SlowFps : GameForm::StepsPerSecond());
    platform::Screen::SetVerticalSync(false);
    platform::Screen::SetTargetFrameRate(forms.GetTargetFps());
}

void Main::OnDraw() {
    try {
        FormManager::GetInstance().OnDraw();
    } catch (const std::exception& error) {
        Log::Error(u"drawing", error); // the next frame draws again
    }
}

} // namespace game
