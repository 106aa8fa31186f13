/*
 * Leads the application through its life: waking, starting, each frame, pause, focus and quitting
 * are passed on to screens, dialog, sound and services in a fixed order. Work from elsewhere waits
 * for set moments: updateMethods_ for the update, the UI queue for several points of a frame, and
 * the updated handlers for the update's end. Update, LateUpdate and Gui ask TerminateCheck before
 * they do the frame's work, and it turns the loss of the last screen into a delayed quit.
 * Exceptions in guarded parts go to Error, which closes the screens and tells the player once.
 */
#include "framework/app/IApplication.h"

#include "framework/app/ApplicationManager.h"
#include "framework/app/Canvas.h"
#include "framework/app/CommonControl.h"
#include "framework/app/Dialog.h"
#include "framework/app/FepPanel.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/FrameworkBehaviour.h"
#include "framework/app/GuiDialog.h"
#include "framework/app/SplashScreen.h"
#include "framework/app/SteamInputManager.h"
#include "framework/bridge/AnalyticsTracker.h"
#include "framework/bridge/DeviceFact.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ActionReplay.h"
#include "framework/core/ClockTime.h"
#include "framework/core/Config.h"
#include "framework/core/DisplayMetrics.h"
#include "framework/core/Finally.h"
#include "framework/core/JRandom.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Font.h"
#include "framework/graphics/Offscreen.h"
#include "framework/graphics/Profiler.h"
#include "framework/online/NotifyManager.h"
#include "framework/online/PeltaAccount.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/Image.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/text/Language.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Input.h"
#include "platform/engine/Screen.h"

namespace pelta {
namespace {

// What reached the card in the frame for which a developer asked (Log::StartLogDrawCall).
void WriteDrawCalls() {
    int32_t sum = 0;
    String lines;
    for (const auto& [name, count] : Log::EndLogDrawCall()) {
        sum += count;
        lines += Text(u"\n[", StringUtil::Format(count, 2), u"] ", name);
    }
    Log::Info(Text(u"========== DrawCallLog ==========\ncalls [", sum, u"]", lines));
}

// What was gathered in the frame, from the back to the front: a line for each piece, with its corners.
void WriteMeshes() {
    std::vector<Log::MeshLog>& corners = Log::EndLogMesh();
    // A greater Z lies further back. The sort is stable so that corners of equal depth stay in the
    // order in which they were gathered, and a piece isn't torn apart.
    std::stable_sort(corners.begin(), corners.end(),
                     [](const Log::MeshLog& a, const Log::MeshLog& b) { return a.Z > b.Z; });
    String lines;
    const Log::MeshLog* before = nullptr;
    for (const Log::MeshLog& corner : corners) {
        // A new line begins where image or depth changes, so neighbouring pieces that share both
        // end up on one line.
        if (!before || before->Image != corner.Image || before->Z != corner.Z) {
            lines += Text(u"\n[", FieldText(corner.Z), u"] ", corner.Image, u' ');
        }
        lines += Text(u'(', FieldText(corner.X), u',', FieldText(corner.Y), u')');
        before = &corner;
    }
    Log::Info(Text(u"========== Mesh ==========", lines));
}

// What the screen had when the application woke, for ResetOrientation; Awake reads it before the
// game can change it.
platform::Orientation defaultOrientation = platform::Orientation::Auto;

using Steady = std::chrono::steady_clock; // the player can set the other one

// Notes how many milliseconds the rest of the caller's work takes.
auto Measure(int64_t& time) {
    // The time is written when the returned object is destroyed. The caller must therefore keep it
    // in a variable until the end of its scope; dropped at once, it would measure nothing.
    return Finally([&time, begin = Steady::now()] {
        time = std::chrono::duration_cast<std::chrono::milliseconds>(Steady::now() - begin).count();
    });
}

// While the player is away, notifications call them back.
void SetAway(bool away) {
    if (NotifyManager* notifications = NotifyManager::GetInstance()) {
        away ? notifications->DoNotify() : notifications->DoCancel();
    }
    PeltaPlugin::SetNotificationBackground(away);
}

// True from the start of a connecting thread to the end of its work, so that there is one at a
// time.
std::atomic<bool> asyncConnecting = false;

void ExecuteAsyncConnects() {
    {
        // The inner block ends before the save is asked for, so the flag doesn't stay set while
        // the save waits for the UI thread.
        Finally done([] { asyncConnecting = false; });
        PeltaBase::ExecuteAsyncConnects();
    }
    IApplication::RunOnUiThread([] { PeltaBase::GetInstance().Save(); });
}

// Words are divided by blanks; between quotes these belong to the word, which may then be empty too.
std::vector<String> SplitArguments(StringView text) {
    std::vector<String> words;
    String word;
    bool quoted = false;
    auto end = [&] {
        // A closing quote ends a word even if it is empty, while a blank ends one that has text.
        // So a "b c" "" gives three words: a, b c and an empty one. A quote also divides without a
        // blank: a"b" gives a and b.
        if (quoted || !word.empty()) {
            words.push_back(std::exchange(word, String()));
        }
    };
    for (char16_t unit : text) {
        if (unit == u'"') {
            end();
            quoted = !quoted;
        } else if (!quoted && (unit == u' ' || unit == u'\u3000')) {
            end();
        } else {
            word += unit;
        }
    }
    // A quote that was never closed mustn't add an empty word at the end; text after it still
    // counts, so a "b gives a and b.
    quoted = false;
    end();
    return words;
}

DeviceFact<std::vector<String>> launchArguments;

// A module that is booted again begins as it did the first time.
void KeepStaticFields() {
    const String& module = ApplicationManager::currentAssemblyName();
    // The first boot finds no backup and makes one; a later boot finds it and restores from it.
    ApplicationManager::CheckBackupedStaticFields(module) ? ApplicationManager::RestoreStaticFields(module)
                                                          : ApplicationManager::BackupStaticFields(module);
}

} // namespace

IApplication::IApplication()
    : commonControl_(std::make_shared<CommonControl>()), guiDialog_(std::make_unique<GuiDialog>()) {
    instance_ = this;
    UiThread::Begin();
}

IApplication::~IApplication() {
    // If another application has taken over instance_ meanwhile, the old one must leave both it
    // and the UI thread alone when it goes.
    if (instance_ == this) {
        instance_ = nullptr;
        UiThread::End();
    }
}

FormManagerBase& IApplication::Forms() {
    return Deref(Deref(instance_).GetFormManager());
}

FormManagerBase* IApplication::GetFormManager() {
    return FormManagerBase::GetInstance();
}

// The UI thread

bool IApplication::RunOnUpdate(std::function<void()> action) {
    IApplication* app = instance_;
    // During the update, or without an application, the action runs at once and the answer is
    // true. Otherwise it waits for the next update and the answer is false, so it mustn't refer to
    // locals of the caller.
    if (!app || app->update_) {
        action();
        return true;
    }
    app->updateMethods_.push_back(std::move(action));
    return false;
}

template <class F> void IApplication::ChangeUpdated(F change) {
    std::lock_guard guard(updatedLock_);
    // The list is copied, changed and exchanged, never altered in place: a round that RaiseUpdated
    // has begun goes on undisturbed with the old one.
    auto next = std::make_shared<std::vector<UpdatedHandler>>(*updated_);
    change(*next);
    updated_ = std::move(next);
}

void IApplication::AddUpdated(const void* owner, std::function<void()> handler) {
    ChangeUpdated([&](auto& handlers) { handlers.push_back({owner, std::move(handler)}); });
}

void IApplication::RemoveUpdated(const void* owner) {
    ChangeUpdated([&](auto& handlers) {
        // Takes out the first entry of this owner; one that was added twice has to be removed
        // twice.
        if (auto found = std::ranges::find(handlers, owner, &UpdatedHandler::Owner);
            found != handlers.end()) {
            handlers.erase(found);
        }
    });
}

void IApplication::RaiseUpdated() {
    std::unique_lock guard(updatedLock_);
    auto handlers = updated_;
    // The handlers run without the lock, so they may add and remove handlers themselves. One that
    // is removed during a round can still be called in it, and a new one waits for the next.
    guard.unlock();
    for (const UpdatedHandler& handler : *handlers) {
        handler.Call();
    }
}

void IApplication::StartAsyncConnectThread() {
    PeltaBase& client = PeltaBase::GetInstance();
    // The exchange comes last, so the flag isn't set when there is nothing to send. If it was set
    // already, a thread is at work and this call leaves it to that.
    if (!client.IsLogin() || client.GetAsyncConnectNum() == 0 || asyncConnecting.exchange(true)) {
        return;
    }
    try {
        JThread(ExecuteAsyncConnects).Start();
    } catch (const std::exception& error) {
        asyncConnecting = false; // the next one may succeed
        Log::Info(u"StartAsyncConnectThread", error);
    }
}

// The application's life

template <class F> void IApplication::Guard(F part) {
    // A failure skips the rest of the part, but the caller goes on after it: Update still does its
    // layouts, and Draw still shows the dialog when a screen has failed. What isn't a
    // std::exception passes through.
    try {
        part();
    } catch (const std::exception& error) {
        Error(error);
    }
}

void IApplication::Awake() {
    Guard([this] {
        defaultOrientation = platform::Screen::GetOrientation();
        OnAwake();
        FrameworkBehaviour::CreateAll();
        // Random numbers have to repeat along with the recorded input. This is set before
        // OnCreate, in which the game may already draw some.
        JRandom::FixedSeed = ActionReplay::Mode() != ActionReplay::Modes::None;
        PeltaPlugin::Init(Language::Get(), Config::PRINT);
        PeltaPlugin::CancelNotifications(true, false);
        PeltaPlugin::SetNotificationBackground(false);
        AnalyticsTracker::Setup(PeltaPlugin::GetInstallReferrer().value_or(u""));
        PeltaPlugin::Fullscreen(false);
        Canvas::GetInstance();
        ActionReplay::Init();
        if (Config::MULTIPLE_PACKAGE) {
            KeepStaticFields();
        }
        Peltalib::Load();
        OnCreate();
        if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
            // As long as this exists, UpdateFrame leaves the game alone, Draw shows the splash
            // instead and touches are dropped.
            splash_ = std::make_unique<SplashScreen>();
        }
    });
}

void IApplication::Start() {
    Guard([this] {
        Language::Init();
        AddUpdated(Language::RemoveExpiredTranslateCache);
        platform::Screen::SetSleepAllowed(false);
        FrameworkBehaviour::StartAll();
        OnStart();
        // Focus is reported once by hand, so OnRestart follows OnStart even if no change of focus
        // comes.
        Focus(true);
        if (Config::USE_ADVERTISING_ID) {
            PeltaPlugin::StartAdvertisingId();
            // From now on each update asks for the identifier until UpdateAdvertisingId gets an
            // answer.
            updateAdvertisingId_ = true;
        }
    });
}

void IApplication::Update() {
    if (delayQuitFrames_ > 0) {
        // While this counts down the frames do nothing else. Set to 3, it lets two updates pass
        // and asks to quit in the third.
        if (--delayQuitFrames_ == 0) {
            platform::RequestQuit();
        }
        return;
    }
    if (TerminateCheck()) {
        return;
    }
    // Covers everything down to the end of the method, the layouts included, but not frames that
    // returned above.
    const auto measured = Measure(updateTime_);
    if (Config::DEBUG && platform::Input::GetKeyDown('q')) {
        Language::SetTranslateEnable(!Language::TranslateEnable());
    }
    UpdateAdvertisingId();
    PeltaPlugin::UpdateAppSize();
    Image::asyncImageTime_ = 0;
    UiThread::NextFrame();
    if (!FepPanel::Current()) {
        DisplayMetrics::Update();
    }
    Guard([this] { UpdateFrame(); });
    Offscreen::UpdateLayouts();
}

void IApplication::UpdateFrame() {
    Profiler::FrameUpdate();
    Profiler::Sample sample(u"Update");
    // While this is set, RunOnUpdate runs actions at once instead of queueing them. The Finally
    // clears it on each way out, also when a screen throws.
    update_ = true;
    Finally updated([this] { update_ = false; });
    if (splash_) {
        // What waits in updateMethods_ stays there until the splash is gone.
        return;
    }
    SoundPlayer::GetInstance().UpdateJingle();
    SteamInputManager::Update();
    ExecuteUIMethods();
    while (!updateMethods_.empty()) {
        // Taken out of the list before it is called: if it throws, it isn't tried again in the
        // next frame, and those behind it are still there.
        std::function<void()> method = std::move(updateMethods_.front());
        updateMethods_.erase(updateMethods_.begin());
        method();
    }
    OnUpdate();
    serverProcedures_.Update();
    // Comes last, so the handlers find what the screens and server procedures have done in this
    // frame.
    RaiseUpdated();
}

void IApplication::UpdateAdvertisingId() {
    const int32_t state = updateAdvertisingId_ ? PeltaPlugin::CheckAdvertisingId() : -1;
    // Either answer ends the asking; with another one the next update asks again.
    if (state == 0 || state == 1) {
        advertisingId_ = PeltaPlugin::GetAdvertisingId();
        updateAdvertisingId_ = false;
    }
}

void IApplication::LateUpdate() {
    if (!TerminateCheck()) {
        // Runs waiting UI work once more after the update, so that it needn't wait for the next
        // frame.
        ExecuteUIMethods();
    }
}

void IApplication::Gui(const platform::GuiEvent& event) {
    using Type = platform::GuiEvent::Type;
    if (TerminateCheck()) {
        return;
    }
    ExecuteUIMethods();
    if (event.type == Type::Repaint) {
        Draw();
    } else if (event.type != Type::Layout && !splash_) {
        // An open dialog takes the touches away from the canvas, and so from the screens under it.
        guiDialog_->GuiMode() == GuiDialog::GUI_MODE_NONE ? Canvas::GetInstance().OnInputUpdate()
                                                          : guiDialog_->TouchGUI(event);
    }
}

void IApplication::Draw() {
    const auto measured = Measure(renderTime_);
    Profiler::Sample sample(u"OnDraw");
    rendering_ = true;
    Finally drawn([this] { rendering_ = false; });
    if (splash_) {
        DrawSplash();
        return;
    }
    Guard([this] { OnDraw(); });
    // Drawn after the screens so that it lies on top, and guarded by itself so that a screen that
    // fails doesn't hide it.
    Guard([this] { guiDialog_->DrawGUI(); });
    if (Log::IsLoggingDrawCall) {
        WriteDrawCalls();
    }
    if (Log::IsLoggingMesh) {
        WriteMeshes();
    }
}

void IApplication::DrawSplash() {
    try {
        splash_->Draw();
        if (!splash_->IsDisposed()) {
            return;
        }
    } catch (const std::exception& error) {
        Log::Info(error); // the game goes on without it
    }
    // Reached when the splash is over or has failed; the next update is the first to run the game.
    splash_.reset();
}

// What is left of a frame belongs to the workers: many a one that loads asks for something again and again.
void IApplication::Idle(double seconds) {
    UiThread::Queue.ExecuteUntil(
        Steady::now() + std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(seconds)));
}

void IApplication::InitGUI(GuiStyles& styles, float scale) {
    auto style = [scale](float size, const platform::Color& color) {
        // Sizes grow with the dialog's scale: 20 at a scale of 3 becomes 60.
        return platform::GuiStyle{Font::GetDefaultGUIFont(), ToInt(size * scale), platform::FontStyle::Normal,
                                  color};
    };
    constexpr platform::Color White{1, 1, 1, 1}, Gray{0.7f, 0.7f, 0.7f, 1};
    // In the order of GuiStyles: input, button, label, message. The grey of the buttons is for
    // those not selected; GuiDialog makes the selected one white.
    styles = {style(20, White), style(20, Gray), style(20, White), style(12, White)};
}

bool IApplication::IsRendering() const {
    return rendering_ || Offscreen::IsRendering();
}

void IApplication::Deactivate() {
    if (FormManagerBase* forms = GetFormManager()) {
        forms->Deactivate();
    }
}

void IApplication::Pause(bool paused) {
    SetAway(paused);
    FormManagerBase* forms = GetFormManager();
    if (forms) {
        forms->ProcessEvent({paused ? AppEventType::Hidden : AppEventType::Resume, {}});
    }
    // Goes from the top screen down. The count is asked for again at each step because a screen
    // may remove others when it is called, and without a manager the loop begins at -1 and does
    // nothing.
    for (int32_t i = forms ? forms->GetFormsNum() - 1 : -1; i >= 0 && i < forms->GetFormsNum(); i--) {
        try {
            using Method = FormManagerBase::CallMethodType;
            forms->DoMethod(forms->GetForm(i), paused ? Method::Suspend : Method::Resume);
        } catch (const std::exception& error) {
            Log::Info(error); // the others still get theirs
        }
    }
    if (paused) {
        Deactivate();
        OnSuspend();
        return;
    }
    AnalyticsTracker::DispatchPageView();
    if (PeltaAccount::IsOpendLoginPage) {
        PeltaAccount::Resume();
    }
    OnResume();
    StartAsyncConnectThread();
    ClockTime::UpdateServerTime();
}

void IApplication::Focus(bool focused) {
    // A browser that was opened counts as a pause. When focus is lost, browsing_ is false like
    // focused, so it turns true and Pause(true) follows. When focus returns, both are true:
    // browsing_ and openBrowsing_ turn false and Pause(false) follows. Other changes of focus
    // don't pause.
    if (openBrowsing_ && browsing_ == focused) {
        browsing_ = !focused;
        openBrowsing_ = browsing_;
        Pause(browsing_);
    }
    isFocus_ = visible_ = focused;
    if (focused) {
        OnRestart();
    } else {
        Deactivate();
        OnStop();
        SoundPlayer::GetInstance().Suspend();
    }
}

void IApplication::Quit() {
    SetAway(true);
    // Does nothing if TerminateCheck has ended the game already. The screens are closed before the
    // workers are aborted, and OnDestroy comes after both.
    Terminate();
    // Workers may be waiting for something to be done here.
    JThread::AbortAll(2000, [] { ExecuteUIMethods(); });
    OnDestroy();
    PeltaPlugin::Finish();
    ActionReplay::Finish();
}

// The game has ended when no screen is left. Once it is ending, it doesn't wait for those that are: an error
// may keep them from going.
bool IApplication::TerminateCheck() {
    FormManagerBase* forms = GetFormManager();
    // Without a manager there are no screens either, so that counts as the end too.
    const bool goesOn = !termination_ && forms && forms->GetFormsNum() > 0;
    if (delayQuitFrames_ > 0 || !TerminateCheckEnable || goesOn) {
        // True if the countdown is running, so the caller skips its frame; false if the game goes
        // on or the check is switched off.
        return delayQuitFrames_ > 0;
    }
    Terminate();
    // A browser that was just opened needs a moment to take over.
    delayQuitFrames_ = GetTotalFrames() == Canvas::LastOpenBrowserFrame() ? 3 : 1;
    return true;
}

void IApplication::Terminate() {
    // Set before anything is closed: a call that comes back here from a closing screen returns at
    // once, and Error merely logs what fails from now on.
    if (std::exchange(termination_, true)) {
        return;
    }
    // The screens go first, while PeltaBase and ClockTime are still there for them.
    CloseScreens();
    PeltaBase::GetInstance().Finish();
    ClockTime::Destroy();
}

// Whatever is to be saved is saved first.
void IApplication::CloseScreens() {
    if (FormManagerBase* forms = GetFormManager()) {
        forms->ProcessEvent({AppEventType::Exit, {}});
        forms->RemoveAllForms();
    }
}

void IApplication::Error(const std::exception& error) {
    Log::Error(error);
    // The flag is set before the screens close, so a second error, raised by closing them, is
    // logged without another dialog.
    if (termination_ || std::exchange(failed_, true)) {
        return; // the player knows; what ends after an error can fail too
    }
    CloseScreens();
    ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, u"ｴﾗｰ");
    dialog.SetText(StringUtil::Replace(ErrorText(error), u"\t", u" ")); // a tab would begin a link
    // The game ends when the player has answered, not before.
    dialog.Show([this](int32_t) { Terminate(); });
}

// The device

String IApplication::GetDataPath() {
    return ToUtf16(platform::PersistentDataPath().string());
}
int32_t IApplication::GetWidth() {
    return PeltaPlugin::GetAppWidth();
}
int32_t IApplication::GetHeight() {
    return PeltaPlugin::GetAppHeight();
}
float IApplication::GetScreenScale() {
    IApplication* app = instance_;
    return app ? app->GetScaleRatio() : PeltaPlugin::GetScaleRatio(240, 240);
}

float IApplication::GetScaleRatio(bool forceAuto) const {
    // A fixed ratio is meant for full resolution and shrinks with it: 2 at 50 percent gives 1.
    return fixedScaleRatio_ && !forceAuto ? *fixedScaleRatio_ * GetResolutionScaleRatio() / 100
                                          : PeltaPlugin::GetScaleRatio(240, 240);
}

float IApplication::GetResolutionScaleRatio() {
    return platform::Screen::Resolution();
}
void IApplication::SetResolutionScaleRatio(float percent) {
    RunOnUiThread([&] { platform::Screen::SetResolution(percent); });
}

int32_t IApplication::GetWidth2() {
    // Works out the width at full resolution: 540 at 75 percent gives 720. The 0.01 makes up for a
    // quotient that falls just short of a whole number.
    return ToInt(float(GetWidth()) * 100 / GetResolutionScaleRatio() + 0.01f);
}
int32_t IApplication::GetHeight2() {
    return ToInt(float(GetHeight()) * 100 / GetResolutionScaleRatio() + 0.01f);
}

float IApplication::GetHalfResolutionScaleRatio() {
    const int32_t side = std::min(GetWidth2(), GetHeight2());
    // The shorter side divided by 480, rounded up: 1080 gives 225, then 324 / 100 = 3. The result
    // is 3 * 240 = 720 of 1080 pixels, about 67 percent. A side of 200 would give 120 and is held
    // to 100, and the max below avoids a division by zero.
    const int32_t zoom = (side * 100 / 480 + 99) / 100;
    return std::min(100.0f, float(zoom * 240 * 100) / float(std::max(side, 1)));
}

int32_t IApplication::GetOrientation() {
    using platform::Orientation;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        return 1; // a desktop's screen lies
    }
    switch (platform::Screen::GetOrientation()) {
    case Orientation::LandscapeRight:
        return 1;
    case Orientation::PortraitUpsideDown:
        return 2;
    case Orientation::LandscapeLeft:
        return 3;
    default:
        return 0;
    }
}

void IApplication::SetOrientation(int32_t orientation) {
    using platform::Orientation;
    // Takes quarter turns as well as degrees, so 1 and 90 mean the same; a number that isn't
    // listed, such as -1, gives Auto.
    static constexpr std::pair<int32_t, Orientation> Orientations[] = {{0, Orientation::Portrait},
                                                                       {1, Orientation::LandscapeRight},
                                                                       {90, Orientation::LandscapeRight},
                                                                       {2, Orientation::PortraitUpsideDown},
                                                                       {180, Orientation::PortraitUpsideDown},
                                                                       {3, Orientation::LandscapeLeft},
                                                                       {270, Orientation::LandscapeLeft}};
    auto found = std::find_if(std::begin(Orientations), std::end(Orientations),
                              [&](const auto& entry) { return entry.first == orientation; });
    platform::Screen::SetOrientation(found == std::end(Orientations) ? Orientation::Auto : found->second);
}

void IApplication::ResetOrientation() {
    platform::Screen::SetOrientation(defaultOrientation);
}
bool IApplication::IsAutoOrientation() {
    return platform::Screen::IsAutoOrientation();
}

bool IApplication::IsSide() {
    // The odd quarter turns, 1 and 3, are the ones that lie on their side; in the editor the
    // answer is true whatever the screen says.
    return Config::ENGINE_EDITOR || GetOrientation() % 2 == 1;
}
void IApplication::SetScreenLimit(bool limit) {
    PeltaPlugin::ScreenLimit = limit;
}
bool IApplication::IsScreenLimit() {
    return PeltaPlugin::ScreenLimit;
}
int32_t IApplication::GetBattery() {
    // The second entry is the level; the first is the state, which IsBatteryCharging reads.
    return PeltaPlugin::GetBatteryInfo()[1];
}
bool IApplication::IsBatteryCharging() {
    return PeltaPlugin::GetBatteryInfo()[0] == 2;
}
String IApplication::GetPackageName() {
    return PeltaPlugin::GetPackageName();
}
std::optional<String> IApplication::GetProperty(StringView key) {
    return JSystem::GetProperty(key);
}
std::vector<String> IApplication::GetLaunchArguments() {
    return launchArguments.Get([] { return SplitArguments(PeltaPlugin::GetLaunchArguments()); });
}
const std::shared_ptr<ResourceManager>& IApplication::GetResource() {
    return Peltalib::resource;
}

} // namespace pelta
