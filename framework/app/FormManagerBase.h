#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "framework/app/AppEvent.h"
#include "framework/app/FormBase.h"
#include "framework/core/JThread.h"

namespace pelta {

class Capture;
class SurfaceBase;

// The stack of screens. One step in each frame finishes those that were popped, initialises those that were
// pushed, and updates the top one; then all are drawn from the bottom up. The stack is changed on the UI
// thread; calls from other threads wait for it.
class FormManagerBase {
public:
    using FormPtr = std::shared_ptr<FormBase>;

    // How far a form is.
    static constexpr int32_t MODE_INIT = 0; // pushed
    // Drawn since its last update: keys and touches come before the next.
    static constexpr int32_t MODE_PREUPDATE = 1;
    static constexpr int32_t MODE_UPDATE = 2;
    static constexpr int32_t MODE_DRAW = 3;   // updated in this step
    static constexpr int32_t MODE_FINISH = 4; // popped

    FormManagerBase();
    virtual ~FormManagerBase();
    FormManagerBase(const FormManagerBase&) = delete;
    static FormManagerBase* GetInstance() { return instance_; }

    // One step; once in each frame.
    void Execute();

    // The stack

    FormPtr GetTopForm() const { return formStack_.empty() ? nullptr : formStack_.back(); }
    FormPtr GetDownForm() const { return formStack_.empty() ? nullptr : formStack_.front(); }
    // The form that is being called, or else the top one.
    FormPtr GetCurrentForm() const { return currentForm_ ? currentForm_ : GetTopForm(); }
    FormPtr GetForm(int32_t index) const;
    int32_t GetFormsNum() const { return int32_t(formStack_.size()); }
    int32_t GetFormIndex(const FormBase& form) const; // -1: not there
    // Puts a form on top, or next to a living one.
    void Push(const FormPtr& form) { Push(nullptr, form, false); }
    void Push(const FormPtr& position, const FormPtr& form, bool before = false);
    void Pop(const FormPtr& form = nullptr); // none: the top one
    // A form that is on the stack changes its place there, and nothing else.
    void MoveToTop(const FormPtr& form) { Move(form, true); }
    void MoveToDown(const FormPtr& form) { Move(form, false); }
    // Leaves this form alone on the stack. With `async`, the others finish and it is initialised on a thread
    // of their own, while a loading screen is shown.
    void ChangeCurrentForm(const FormPtr& form, bool async = false);
    void RemoveAllForms();   // but for open dialogs
    void RemoveAllDialogs(); // what has come over the game's top window
    void ShowSoftLabel();    // the captions of the top form
    bool IsFormChanging() const { return asyncChange_ || asyncThread_.IsRunning(); }

    // Steps for each second. Every frame makes one, so the game has to hand the number on, in each of its
    // updates, to platform::Screen::SetTargetFrameRate.
    int32_t GetTargetFps() const;
    void SetTargetFps(int32_t fps) { tagFps_ = std::clamp(fps, 1, 1000); }
    int32_t GetFps() const { return fps_; } // the steps that were made in the last second
    bool IsFrameSkipped() const { return frameSkipped_; }
    // Nothing is updated while paused; FrameAdvance makes one step.
    void SetPause(bool pause);
    bool IsPause() const { return pause_; }
    void FrameAdvance();
    void SetSlow(bool slow); // for developers: one step in twenty
    bool IsSlow() const { return slow_; }
    void Deactivate() { endUpdateForm_.reset(); }
    // The top form waits for so many steps.
    virtual void SetWait(int32_t frame);
    bool IsWait() const { return wait_ > 0; }
    FormPtr GetWaitForm() const { return IsWait() ? waitForm_.lock() : nullptr; }
    // Resumes the top form in the next step.
    virtual void Resume();

    // Vibrates the device when the step ends.
    void StartVibrator(int32_t milliseconds) { vibeTime_ = milliseconds; }
    void StopVibrator() { vibeTime_ = 0; }

    // Holds the steps from another thread, and waits for the end of the running one. Unlocking answers for
    // how many milliseconds a step was kept waiting.
    void LockUpdate() { lockUpdateCount_++; }
    int64_t UnlockUpdate();
    bool WaitLateUpdate();
    // When the latest step began; it differs from step to step. Any thread.
    int64_t GetUpdateStartTime() const { return updateStartTime_; }

    // The forms from the top down, until one answers true.
    void ProcessEvent(const AppEvent& event);
    // Without a form that takes it, the back key ends the game, if the player says so.
    void ProcessBackKey(bool terminate = true);
    void ShowTerminationDialog() { showTerminationDialog_ = true; }
    bool CheckShowTerminationDialog() const { return showTerminationDialog_; } // in the next step

    enum class CallMethodType : int32_t { Init, Update, Draw, Resume, Suspend, Finish };
    // Calls this method of the form. Draw needs a context. True where the method doesn't answer.
    virtual bool DoMethod(const FormPtr& form, CallMethodType method, Graphics* g = nullptr);

    // One frame: the surfaces, which show the forms by Draw.
    virtual void OnDraw();
    void Draw(Graphics& g);
    // The screen that is shown while forms change, over a veil of this colour.
    void DrawLoading(Graphics& g, int32_t screenAlpha, int32_t screenColor, StringView text);
    using AsyncMethod = std::function<void(Graphics& g, int64_t elapsed)>;
    void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
    void DrawAllForms() { drawall_ = true; }
    void DrawSkip() { drawskip_ = true; } // of the next frame
    bool IsDrawSkip() const { return drawskip_; }
    // A form that is drawn over all surfaces, without being on the stack; no form ends that.
    void SetPrintForm(const FormPtr& form);

    // Saves pictures of the screen; see the class Capture. Pictures without a size show the view, or the
    // game's view where none is given.
    using OnCaptureCompleted = std::function<void(const std::vector<String>& files)>;
    void Capture(const std::shared_ptr<SurfaceBase>& view, std::vector<String> captureTables,
                 OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen);
    bool IsCapturing() const { return capture_ != nullptr; }

protected:
    virtual void PreUpdate(); // decides the keys of the step
    virtual void Updated() {}
    virtual void PreDraw() {}
    virtual void Drawn() {}
    virtual void OnProcessEvent(const AppEvent& event) {}
    virtual void OnWaitFinished() {}
    // What the player is asked before the back key ends the game.
    virtual String EndQuestion() { return u"ゲームを終了します"; }

private:
    void ExecuteStep();
    // One round of a step; false: another one follows.
    bool ExecuteRound();
    void WaitForUnlock();
    bool UpdateClient();
    bool UpdateForms();
    bool UpdateTopForm();
    void UpdateForm(const FormPtr& form);
    int32_t UpdateCount(const FormBase& form);
    void CloseStep();
    void CountFrames();
    void DoTouchEvents();
    void ExecuteInitAndFinish();
    void SetLoading(bool loading);
    void InitAndFinish();
    void InitAndFinish(int32_t mode);
    FormPtr NextForm(int32_t mode, const std::vector<FormPtr>& asked) const;
    void EndInitOrFinish(const FormPtr& form, int32_t mode, bool done);
    bool CheckInitOrFinish() const;
    void AskForTermination();
    void EndGame();
    void ResumeTopForm();
    bool CallCurrent(const FormPtr& form, CallMethodType method, Graphics* g = nullptr);
    void WarnAgain(const FormBase& form, StringView method);
    void Move(const FormPtr& form, bool top);
    FormPtr GetLastingForm() const; // on top once those that were popped have gone
    void DrawForm(Graphics& g, const FormPtr& form, bool top);
    void DrawFloatingComponents(Graphics& g, FormBase& form);
    void DrawSurfaces();
    void UpdateCapture();

    static inline FormManagerBase* instance_ = nullptr;

    std::vector<FormPtr> formStack_;
    FormPtr currentForm_;
    FormPtr printForm_;
    bool resume_ = false;
    bool drawall_ = true;
    bool drawskip_ = false;
    bool showTerminationDialog_ = false;
    bool termination_ = false; // the player ends the game
    bool notifiedExitEvent_ = false;
    bool warning_ = false;
    bool surfaceInitialized_ = false;
    bool serviceUpdate_ = false; // the client has had its turn in this step

    bool pause_ = false, frameAdvance_ = false;
    bool slow_ = false;
    int32_t slowCount_ = 0;
    int32_t wait_ = 0;
    std::weak_ptr<FormBase> waitForm_;
    int32_t vibeTime_ = 0;
    std::atomic<int64_t> updateStartTime_ = 0;
    std::atomic<int32_t> lockUpdateCount_ = 0;
    std::atomic<int64_t> lockUpdateTime_ = 0; // since when a step has been waiting; 0: none is
    std::atomic<bool> waitLateUpdate_ = false;

    int32_t tagFps_ = 20, fps_ = 0, frameCount_ = 0;
    int64_t fpsTime_ = 0;
    int64_t endUpdateTime_ = 0;
    std::weak_ptr<FormBase> endUpdateForm_; // on top at the end of the last step
    int32_t frameRateBuf_ = 0;
    int32_t updateCount_ = 0; // of the top form in this step
    bool frameSkipped_ = false;

    bool asyncChange_ = false;
    JThread asyncThread_;
    std::exception_ptr asyncException_;
    int64_t asyncBeginTime_ = 0;
    AsyncMethod asyncMethod_;
    bool loading_ = false; // the loading screen is shown until a step goes on with the new forms

    std::unique_ptr<pelta::Capture> capture_;
};

} // namespace pelta
