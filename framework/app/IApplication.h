#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "framework/app/Handler.h"
#include "framework/app/ServerProcedures.h"
#include "framework/core/Point.h"
#include "framework/core/Text.h"
#include "framework/core/UiThread.h"
#include "platform/engine/Application.h"

namespace pelta {

class CommonControl;
class FormManagerBase;
class GuiDialog;
struct GuiStyles;
class JThread;
class ResourceManager;
class SplashScreen;

// The application object. The platform drives it, and the game derives its own from it: in each frame it does
// what other threads have asked for, updates the top screen and draws. It ends when the last screen has gone.
class IApplication : public platform::Application {
public:
    IApplication();
    ~IApplication() override;

    // The running application; none before it is made and in tools that have none.
    static IApplication* GetCurrentApp() { return instance_; }
    virtual FormManagerBase* GetFormManager();
    static FormManagerBase& Forms(); // the running application's; without any it is an error
    CommonControl& GetCommonControl() const { return *commonControl_; }
    void SetCommonControl(std::shared_ptr<CommonControl> control) { commonControl_ = std::move(control); }

    // The UI thread. Textures, sounds and the device may be used there alone.

    // See UiThread.
    template <class F> static std::invoke_result_t<F&> RunOnUiThread(F method) {
        return UiThread::Run(std::move(method));
    }
    static void RunOnUiThread(std::function<void()> action, bool wait) {
        UiThread::Run(std::move(action), wait);
    }
    static bool CheckUiThread() { return UiThread::IsCurrent(); }
    // Runs the action within the next update, or at once during one. UI thread only.
    static bool RunOnUpdate(std::function<void()> action);
    static int32_t ExecuteUIMethods() { return UiThread::Execute(); }
    static bool Wait(const std::function<bool()>& condition, int64_t interval, int64_t timeout) {
        return UiThread::Wait(condition, interval, timeout);
    }
    static void Sleep(int32_t ms) { UiThread::Sleep(ms); }
    static bool IsWaiting() { return UiThread::IsWaiting(); }
    // Puts work off.
    Handler& GetHandler() { return handler_; }

    // Handlers run on the UI thread at the end of each update. A handler that is added twice is called twice.
    // Any thread may add and remove them. One that belongs to an object is removed by naming that.
    void AddUpdated(void (*handler)()) { AddUpdated(reinterpret_cast<const void*>(handler), handler); }
    void RemoveUpdated(void (*handler)()) { RemoveUpdated(reinterpret_cast<const void*>(handler)); }
    void AddUpdated(const void* owner, std::function<void()> handler);
    void RemoveUpdated(const void* owner);

    // Servers

    // Posts the keys, and calls `done` in a later frame with the reply: empty when none came.
    void DoProcOnSrv(StringView url, std::span<const String> keys, ServerProcedures::Done done) {
        serverProcedures_.Start(url, keys, std::move(done));
    }
    // Sends what is waiting for the maker's server, on a thread of its own.
    static void StartAsyncConnectThread();

    // The application's life

    bool IsTermination() const { return termination_; }
    bool HasFailed() const { return failed_; } // an error has ended it
    // A page of the game's has opened in the player's browser. Where that doesn't pause the game by itself,
    // they are away until the window has the focus again.
    void OpenBrowsing() { openBrowsing_ = true; }
    bool Visibe() const { return visible_; }
    bool Focus() const { return visible_ && isFocus_; }
    bool IsRendering() const;
    int32_t GetTotalFrames() const { return UiThread::GetTotalFrames(); }
    // How many milliseconds the last frame took to be drawn and updated.
    int64_t GetRenderTime() const { return renderTime_; }
    int64_t GetUpdateTime() const { return updateTime_; }
    // The time until the next frame isn't caught up with.
    void Deactivate();
    // Takes all screens away and tells them. The process ends after this frame.
    void Terminate();
    static inline bool TerminateCheckEnable = true; // the last screen's end is the application's
    // Shows the error and terminates. Those that follow are only logged.
    void Error(const std::exception& error);

    // The device

    // Where the application's data lies.
    static String GetDataPath();
    static int32_t GetWidth();
    static int32_t GetHeight();
    // The game's screen in its own pixels, for SurfaceBase::BeginWindow alone.
    struct Viewport {
        int32_t Width = 240, Height = 240;
    };
    void SetViewport(int32_t width, int32_t height) { viewport_ = {width, height}; }
    const Viewport& GetViewport() const { return viewport_; }
    // Percent at which the game draws: as 240 x 240 pixels fit, whatever the viewport is, or as it was set.
    float GetScaleRatio(bool forceAuto = false) const;
    void SetScaleRatio(std::optional<float> ratio) { fixedScaleRatio_ = ratio; }
    static float GetScreenScale();
    // Percent of the screen's own resolution at which the game draws. A new one counts from the next frame
    // on; a slow device draws less at a low one.
    static float GetResolutionScaleRatio();
    static void SetResolutionScaleRatio(float percent);
    // The size at the full resolution, and the lowest resolution, from a half up, at which a screen of 240
    // pixels is drawn in whole ones.
    static int32_t GetWidth2();
    static int32_t GetHeight2();
    static float GetHalfResolutionScaleRatio();
    // 0 upright, 1 turned to the right, 2 upside down, 3 to the left; also as degrees. Any other number
    // leaves it to the device.
    static int32_t GetOrientation();
    static void SetOrientation(int32_t orientation);
    static void ResetOrientation();  // as the application was started
    static bool IsAutoOrientation(); // whether it is left to the device
    static bool IsSide();
    // Where the mouse points on the screen; empty while keys or fingers are used.
    static const Point& GetMouseCursor() { return mouseCursor_; }
    static void SetMouseCursor(const Point& cursor) { mouseCursor_ = cursor; }
    static int32_t GetBattery(); // percent
    static bool IsBatteryCharging();
    static String GetPackageName();
    static std::optional<String> GetProperty(StringView key); // see JSystem
    // The words that the application was started with.
    static std::vector<String> GetLaunchArguments();
    // The player's id for advertisers: empty until the device has found it, and where there is none.
    const String& GetAdvertisingId() const { return advertisingId_; }
    // The framework's own pictures and animations.
    static const std::shared_ptr<ResourceManager>& GetResource();
    // Whether a desktop's window may only be so much wider than high.
    static void SetScreenLimit(bool limit);
    static bool IsScreenLimit();
    // Until ads are ready, the ad network's banner stays as it is: there or not.
    static void SetReadyAd(bool ready) { readyAd_ = ready; }
    static bool GetReadyAd() { return readyAd_; }

    // For devices without dialogs. The styles of its texts are asked for in every frame, at a scale in which
    // the dialog fits the screen.
    GuiDialog& GetGuiDialog() const { return *guiDialog_; }
    virtual void InitGUI(GuiStyles& styles, float scale);

    // Asks the player for a permission, by Android's name of it. The method gets the answer, and after a
    // refusal answers whether the player is told how to allow it after all. With `reboot`, a new permission
    // ends the application.
    static constexpr StringView WRITE_EXTERNAL_STORAGE = u"android.permission.WRITE_EXTERNAL_STORAGE";
    using OnRequestPermissionResult = std::function<bool(bool permitted)>;
    static void RequestPermission(StringView name, const std::optional<String>& message, bool reboot,
                                  OnRequestPermissionResult method = {});
    // Tells the player that the game needs a permission. After a message of the game's own, the device's
    // settings open.
    static void ShowPermissionError(const std::optional<String>& message = std::nullopt);
    // The device's answers to such a request.
    static void OnPermit(StringView name);
    static void OnNotPermit(StringView name);
    // The permissions that were last given and refused; empty before the first.
    static const String& GetLastPermitPermissionName() { return lastPermitPermissionName_; }
    static const String& GetLastNotPermitPermissionName() { return lastNotPermitPermissionName_; }

    // What the platform calls.
    void Awake() final;
    void Start() final;
    void Update() final;
    void LateUpdate() final;
    void Gui(const platform::GuiEvent& event) final;
    void Idle(double seconds) final;
    void Pause(bool paused) final;
    void Focus(bool focused) final;
    void Quit() final;

protected:
    virtual void OnAwake() {}  // settings come first
    virtual void OnCreate() {} // everything is ready but the player's language, which OnStart knows
    virtual void OnStart() {}
    virtual void OnRestart() {} // the window has the focus again, or ...
    virtual void OnStop() {}    // ... has lost it
    virtual void OnResume() {}
    virtual void OnSuspend() {}
    virtual void OnUpdate() = 0;
    virtual void OnDraw() = 0;
    virtual void OnDestroy() {}

private:
    // Runs a part of a frame; an error there is shown and ends the application.
    template <class F> void Guard(F part);
    bool TerminateCheck();
    void CloseScreens();
    void UpdateFrame();
    template <class F> void ChangeUpdated(F change);
    void RaiseUpdated();
    void UpdateAdvertisingId();
    void Draw();
    void DrawSplash();

    static inline std::atomic<IApplication*> instance_ = nullptr;
    static inline Point mouseCursor_ = Point::Null();
    static inline bool readyAd_ = true;
    static inline String lastPermitPermissionName_, lastNotPermitPermissionName_;

    std::shared_ptr<CommonControl> commonControl_; // never none
    Handler handler_{UiThread::Queue};
    const std::unique_ptr<GuiDialog> guiDialog_;
    std::unique_ptr<SplashScreen> splash_; // while it is shown, nothing else runs or is drawn
    struct UpdatedHandler {
        const void* Owner;
        std::function<void()> Call;
    };
    // Replaced whole, so that handlers run without the lock.
    std::shared_ptr<const std::vector<UpdatedHandler>> updated_ =
        std::make_shared<std::vector<UpdatedHandler>>();
    std::mutex updatedLock_;
    ServerProcedures serverProcedures_;
    std::vector<std::function<void()>> updateMethods_;
    bool updateAdvertisingId_ = false; // the device is looking for it
    String advertisingId_;
    bool update_ = false;
    bool rendering_ = false;
    int64_t renderTime_ = 0, updateTime_ = 0;
    bool termination_ = false;
    bool failed_ = false; // the player was told of an error
    bool visible_ = false;
    bool isFocus_ = true;
    bool openBrowsing_ = false, browsing_ = false; // may follow, and does
    int32_t delayQuitFrames_ = 0;
    Viewport viewport_;
    std::optional<float> fixedScaleRatio_;
};

} // namespace pelta
