// One step: what happens to the forms between two frames.
#include "framework/app/FormManagerBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/Capture.h"
#include "framework/app/Dialog.h"
#include "framework/app/FepPanel.h"
#include "framework/app/IApplication.h"
#include "framework/app/SaveRecorderBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/WebBox.h"
#include "framework/core/ClassName.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/graphics/Profiler.h"
#include "framework/online/NotifyManager.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/SoundPlayer.h"

namespace pelta {
namespace {

int64_t Now() {
    return JSystem::UptimeMillis();
}

bool IsTermination() {
    IApplication* app = IApplication::GetCurrentApp();
    return app && app->IsTermination();
}

} // namespace

FormManagerBase::FormManagerBase() {
    instance_ = this;
}

FormManagerBase::~FormManagerBase() {
    // A manager made later has taken the place over, and the end of an older one mustn't clear it.
    if (instance_ == this) {
        instance_ = nullptr;
    }
}

void FormManagerBase::Execute() {
    PeltaBase& client = PeltaBase::GetInstance();
    // Runs on every way out, and on an error only after the handler below has allowed saves again,
    // so they aren't held back in this step.
    Finally save([&] { client.ExecuteReservedSave(); });
    try {
        ExecuteStep();
    } catch (const std::exception&) {
        // Whoever held the saves back doesn't come to allow them again.
        client.SetReserveSaveEnable(true);
        // The error came before CloseStep could do this, and BeginStep needs its counterpart. The
        // exception then goes on to the caller.
        SaveRecorderBase::EndStep();
        throw;
    }
    UpdateCapture();
}

void FormManagerBase::ExecuteStep() {
    // A form that asks to be updated again and again still leaves the frame its end.
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::milliseconds(1000 / GetTargetFps());
    // Lets UpdateClient run once in this step, however many rounds follow.
    serviceUpdate_ = false;
    while (!ExecuteRound()) {
        FormPtr top = GetTopForm();
        if (top && top->mode_ == MODE_UPDATE && std::chrono::steady_clock::now() > deadline) {
            // A round closes the step only when it answers true, so leaving the loop early has to
            // do it here.
            CloseStep();
            break;
        }
    }
    // UpdateCount measures from this moment how late the next step is, and only if the same form
    // is still on top.
    endUpdateTime_ = Now();
    FormPtr top = GetTopForm();
    endUpdateForm_ = top && top->IsAlive() ? top : nullptr;
}

// Answers whether the step is over. After an update it isn't: the next round either finds the form
// in MODE_DRAW, passes it over and closes the step, or finds it still in MODE_UPDATE, because its
// Update returned false, and updates it again.
bool FormManagerBase::ExecuteRound() {
    if (IsTermination()) {
        // The forms go without their Finish being called here.
        formStack_.clear();
        return true;
    }
    if (formStack_.empty()) {
        return true;
    }
    IApplication* app = IApplication::GetCurrentApp();
    // Nothing is updated while the app can't be seen, and the sleep keeps the loop from running at
    // full speed.
    if (app && !app->Visibe()) {
        Deactivate();
        SoundPlayer::GetInstance().Suspend();
        IApplication::Sleep(100);
        return true;
    }
    SoundPlayer::GetInstance().Resume();
    const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
    // Done before the first form is initialised, and put off for as long as there is no surface
    // manager.
    if (surfaces && !std::exchange(surfaceInitialized_, true)) {
        surfaces->DoAdjustSurfaceLayout();
    }
    if (NotifyManager* notifications = NotifyManager::GetInstance()) {
        notifications->UpdateValues();
    }
    WaitForUnlock();
    SaveRecorderBase::BeginStep();
    // Grows with each round even within the same millisecond: after 500, another round at 500 gets
    // 501.
    updateStartTime_ = std::max(Now(), updateStartTime_ + 1);

    // The worker has ended, or never ran. An error that it left is thrown by the next
    // ExecuteInitAndFinish.
    if (!asyncThread_.IsRunning()) {
        SetLoading(false);
    }
    ResumeTopForm();
    ExecuteInitAndFinish();
    AskForTermination();
    // Once more, so that what the question about the end has put on the stack is ready in this
    // step.
    ExecuteInitAndFinish();
    // While the game stands still, keys and touches are taken in all the same and the step is
    // closed properly. In slow mode, one round in 20 goes on to the updates.
    if (pause_ || capture_ || loading_ || (slow_ && ++slowCount_ % 20 != 0)) {
        PreUpdate();
        DoTouchEvents();
        CloseStep();
        return true;
    }
    // If the client has brought up another form, the forms aren't updated in this round; the next
    // one initialises the newcomer first.
    if (UpdateClient() || UpdateForms()) {
        return false;
    }
    // FrameAdvance lifted the pause for this one step.
    if (std::exchange(frameAdvance_, false)) {
        SetPause(true);
    }
    CloseStep();
    return true;
}

void FormManagerBase::WaitForUnlock() {
    while (lockUpdateCount_ > 0 && !IsTermination()) {
        lockUpdateTime_ = lockUpdateTime_ == 0 ? Now() : lockUpdateTime_.load();
        // Whoever holds the lock may be waiting for a method to run on the UI thread. Without this
        // call, both would wait for ever.
        IApplication::ExecuteUIMethods();
        JThread::Sleep(1);
    }
    lockUpdateTime_ = 0;
}

// Once in each step. Answers whether the client has brought up another form.
bool FormManagerBase::UpdateClient() {
    if (std::exchange(serviceUpdate_, true)) {
        return false;
    }
    FormPtr top = GetTopForm();
    PeltaBase::GetInstance().Update();
    return GetTopForm() != top;
}

// Answers whether the top form was updated.
bool FormManagerBase::UpdateForms() {
    if (FepPanel* panel = FepPanel::Current(); panel && panel->Update()) {
        ExecuteInitAndFinish();
    }
    // Counts calls, not time: with 3, two calls answer false and the third reports the end of the
    // wait and goes on to the update.
    if (wait_ > 0 && --wait_ == 0) {
        OnWaitFinished();
        ExecuteInitAndFinish();
    }
    return wait_ <= 0 && UpdateTopForm();
}

bool FormManagerBase::UpdateTopForm() {
    auto waits = [this](const FormPtr& form) {
        return form && !pause_ && !loading_ && wait_ <= 0 &&
               (form->mode_ == MODE_PREUPDATE || form->mode_ == MODE_UPDATE);
    };
    for (FormPtr form = GetTopForm(); waits(form); form = GetTopForm()) {
        // A form still in MODE_UPDATE is being asked again within its turn, so touches and keys
        // aren't read a second time.
        if (form->mode_ == MODE_PREUPDATE) {
            DoTouchEvents();
        }
        // A touch may have pushed or popped a form, so the top is checked again here, and after
        // PreUpdate too.
        if (GetTopForm() == form && form->mode_ == MODE_PREUPDATE) {
            if (UpdateCount(*form) < 1) {
                return false; // what is pressed now waits for its next update
            }
            PreUpdate();
            if (GetTopForm() == form && form->mode_ == MODE_PREUPDATE) {
                form->mode_ = MODE_UPDATE;
            }
        }
        if (GetTopForm() == form && form->mode_ == MODE_UPDATE) {
            UpdateForm(form);
            if (form->mode_ != MODE_FINISH) {
                return true;
            }
        }
        // A touch, a key or the form itself took it from the top. The form that is there now gets its turn in
        // the same step.
        ExecuteInitAndFinish();
    }
    return false;
}

bool FormManagerBase::DoMethod(const FormPtr& form, CallMethodType method, Graphics* g) {
    const auto sampleName = [&](StringView name) {
        // The name is put together only if the profiler will use it, as this runs for each update
        // and each drawing.
        return Profiler::Enabled() ? Text(ClassName(*form), name) : String();
    };
    switch (method) {
    case CallMethodType::Init:
        return form->Init();
    case CallMethodType::Update: {
        Profiler::Sample sample(sampleName(u".Update"));
        return form->Update();
    }
    case CallMethodType::Draw: {
        Profiler::Sample sample(sampleName(u".Draw"));
        form->Draw(Deref(g));
        break;
    }
    case CallMethodType::Resume:
        return form->Resume();
    case CallMethodType::Suspend:
        form->Suspend();
        break;
    case CallMethodType::Finish:
        return form->Finish();
    }
    // Draw and Suspend have no answer and count as done.
    return true;
}

// The form is the current one meanwhile.
bool FormManagerBase::CallCurrent(const FormPtr& form, CallMethodType method, Graphics* g) {
    // The exchange happens at once, while the lambda is made; only the way back waits for the end
    // of the call. So nested calls, and those that throw, leave the right form current.
    Finally called([&, before = std::exchange(currentForm_, form)] { currentForm_ = before; });
    return DoMethod(form, method, g);
}

void FormManagerBase::UpdateForm(const FormPtr& form) {
    Finally skipped([this] { frameSkipped_ = false; });
    // UpdateCount has set the number for this turn. It is used up here, so a form asked again in a
    // later round gets one update.
    for (int32_t i = std::max(1, std::exchange(updateCount_, 0));
         i > 0 && GetTopForm() == form && form->mode_ == MODE_UPDATE; i--) {
        // With an input panel open, the form isn't updated but still moves on to be drawn. The
        // mode is checked again afterwards, as a form that popped itself has to stay in
        // MODE_FINISH.
        if ((FepPanel::Current() || CallCurrent(form, CallMethodType::Update)) &&
            form->mode_ == MODE_UPDATE) {
            form->mode_ = i > 1 && GetTopForm() == form ? MODE_UPDATE : MODE_DRAW;
        }
        // From the second update of a turn on, the form can tell that no frame lies between.
        frameSkipped_ = true;
    }
}

// A form can ask for more or fewer updates than there are steps, and for those that a late step has missed.
int32_t FormManagerBase::UpdateCount(const FormBase& form) {
    const bool follows = endUpdateForm_.lock().get() == &form;
    const int32_t fps = GetTargetFps();
    updateCount_ = 1;
    // What is left over from another form's rhythm doesn't count for this one.
    frameRateBuf_ = follows ? frameRateBuf_ : 0;
    if (form.updateFrameRate_) {
        // The buffer carries the rest over to the next step. At 60 steps and 30 updates it goes 16
        // - 33 = -17, which divides to 0 and leaves one update, then -34, which gives -1 and no
        // update. At 30 steps and 60 updates it gains 33 - 16 = 17, so there are two.
        int32_t period = 1000 / *form.updateFrameRate_;
        frameRateBuf_ += 1000 / fps - period;
        updateCount_ += frameRateBuf_ / period;
        frameRateBuf_ %= period;
    }
    // Missed updates are made up for within limits: at 60, elapsed time counts up to 33 ms, and 33
    // / 16 gives two updates. After a gap of a second or more nothing is made up for.
    if (int64_t elapsed = Now() - endUpdateTime_; follows && form.frameSkip_ && elapsed <= 999) {
        int32_t rate = form.updateFrameRate_.value_or(fps);
        updateCount_ = std::max(
            updateCount_, int32_t(float(std::min<int64_t>(elapsed, 2000 / fps)) / float(1000 / rate) + 0.1f));
    }
    return updateCount_;
}

void FormManagerBase::DoTouchEvents() {
    if (const auto& surfaces = Canvas::GetInstance().GetSurfaceManager()) {
        surfaces->DoEvents();
        // A handler that changed the stack has its changes carried out now, so the caller finds
        // the new top form ready.
        if (CheckInitOrFinish()) {
            ExecuteInitAndFinish();
        }
    }
}

void FormManagerBase::PreUpdate() {
    Canvas::GetInstance().DecideKeyState();
}

void FormManagerBase::CloseStep() {
    SaveRecorderBase::EndStep();
    // Releases a thread that stands in WaitLateUpdate.
    waitLateUpdate_ = false;
    Canvas::GetInstance().UpdateSoftLabel();
    CountFrames();
    // Requests made during the step end in one vibration at most.
    if (int32_t time = std::exchange(vibeTime_, 0); time > 0) {
        Canvas::Vibrator(time);
    }
    Updated();
}

void FormManagerBase::CountFrames() {
    if (Now() - fpsTime_ >= 1000) {
        fps_ = std::max(1, std::exchange(frameCount_, 0));
        fpsTime_ = Now();
        Profiler::SecondUpdate();
    } else {
        frameCount_++;
    }
}

int32_t FormManagerBase::GetTargetFps() const {
    FormPtr top = GetTopForm();
    // While forms come and go the steps run at 120, whatever the top form has asked for.
    return IsFormChanging() ? 120 : top ? top->frameRate_.value_or(tagFps_) : tagFps_;
}

// Finishing and initialising

bool FormManagerBase::CheckInitOrFinish() const {
    return std::any_of(formStack_.begin(), formStack_.end(), [](const FormPtr& form) {
        return form->mode_ == MODE_INIT || form->mode_ == MODE_FINISH;
    });
}

void FormManagerBase::ExecuteInitAndFinish() {
    // The stack's forms belong to the worker until it has ended.
    if (asyncThread_.IsRunning()) {
        return;
    }
    if (asyncException_) {
        std::rethrow_exception(std::exchange(asyncException_, nullptr));
    }
    // The wish for a worker holds for one change; after that, forms change on the calling thread
    // again.
    if (!std::exchange(asyncChange_, false)) {
        InitAndFinish();
        return;
    }
    // Set before the worker starts, so that Draw shows the loading screen and no longer touches
    // the forms.
    SetLoading(true);
    asyncBeginTime_ = Now();
    asyncThread_ = JThread([this] {
        try {
            InitAndFinish();
        } catch (const std::exception&) {
            // An exception that left the thread would end the program. It is kept and thrown on
            // the thread that runs the steps.
            asyncException_ = std::current_exception();
        }
    });
    asyncThread_.Start();
}

void FormManagerBase::SetLoading(bool loading) {
    if (std::exchange(loading_, loading) != loading) {
        ShowSoftLabel();
    }
}

void FormManagerBase::InitAndFinish() {
    // Finishing comes first, so a form that is to come back goes over to MODE_INIT here and is
    // initialised straight afterwards.
    InitAndFinish(MODE_FINISH);
    InitAndFinish(MODE_INIT);
}

// The forms' own work runs on the calling thread, which can be a worker; the stack belongs to the UI thread.
void FormManagerBase::InitAndFinish(int32_t mode) {
    std::vector<FormPtr> asked; // each once
    // The stack is searched anew for each form, so one that is pushed by another's Init still gets
    // its turn in this loop.
    auto next = [&] { return currentForm_ = NextForm(mode, asked); };
    while (FormPtr form = IApplication::RunOnUiThread(next)) {
        // Without this list, a form that answers false would be found again at once and the loop
        // wouldn't end.
        asked.push_back(form);
        bool done = false;
        try {
            done = DoMethod(form, mode == MODE_INIT ? CallMethodType::Init : CallMethodType::Finish);
        } catch (const std::exception&) {
            // A form that can't finish has gone all the same, or it would be asked in every step.
            IApplication::RunOnUiThread([&] { EndInitOrFinish(form, mode, mode == MODE_FINISH); });
            throw;
        }
        IApplication::RunOnUiThread([&] {
            EndInitOrFinish(form, mode, done);
            if (!done) {
                WarnAgain(*form, mode == MODE_INIT ? u"Init" : u"Finish");
            }
        });
    }
}

// Forms finish from the top down and are initialised from the bottom up.
FormManagerBase::FormPtr FormManagerBase::NextForm(int32_t mode, const std::vector<FormPtr>& asked) const {
    auto waits = [&](const FormPtr& form) {
        return form->mode_ == mode && std::find(asked.begin(), asked.end(), form) == asked.end();
    };
    if (mode == MODE_FINISH) {
        auto form = std::find_if(formStack_.rbegin(), formStack_.rend(), waits);
        return form == formStack_.rend() ? nullptr : *form;
    }
    auto form = std::find_if(formStack_.begin(), formStack_.end(), waits);
    return form == formStack_.end() ? nullptr : *form;
}

// What was pressed and touched until now was meant for other screens.
void FormManagerBase::EndInitOrFinish(const FormPtr& form, int32_t mode, bool done) {
    currentForm_ = nullptr;
    Canvas::GetInstance().ClearKeyBuffer();
    if (const auto& surfaces = Canvas::GetInstance().GetSurfaceManager()) {
        for (const auto& surface : surfaces->GetSurfaceList()) {
            if (surface->IsGameSurface()) {
                surface->ClearTouchComponent();
            }
        }
    }
    if (!done || form->mode_ != mode) { // the form was popped or pushed meanwhile
        return;
    }
    if (mode == MODE_INIT) {
        form->mode_ = MODE_PREUPDATE;
    } else if (std::exchange(form->pushAgain_, false)) {
        // The form keeps its place on the stack and starts over.
        form->mode_ = MODE_INIT;
        ShowSoftLabel();
    } else {
        std::erase(formStack_, form);
    }
}

void FormManagerBase::WarnAgain(const FormBase& form, StringView method) {
    if (!std::exchange(warning_, true)) {
        PeltaPlugin::ShowToast(Text(form.ToString(), u" の ", method, u"() で false が返されました。"), 0);
    }
}

void FormManagerBase::Resume() {
    // Only noted here: ResumeTopForm calls the form in a later round, and again until it answers
    // true.
    resume_ = true;
    Canvas& canvas = Canvas::GetInstance();
    canvas.ClearKeyBuffer();
    if (const auto& surfaces = canvas.GetSurfaceManager()) {
        surfaces->ClearTouchComponent();
    }
}

void FormManagerBase::ResumeTopForm() {
    FormPtr top = GetTopForm();
    if (!resume_ || !top || asyncThread_.IsRunning()) {
        return;
    }
    // A top form that isn't initialised yet keeps the flag set, so it is resumed once it is alive.
    if (top->IsAlive() && CallCurrent(top, CallMethodType::Resume)) {
        resume_ = false;
    } else {
        WarnAgain(*top, u"Resume");
    }
}

// The end of the game

void FormManagerBase::AskForTermination() {
    if (!std::exchange(showTerminationDialog_, false)) {
        return;
    }
    // The request was only noted where it arose; the dialog is shown from within a step, between
    // two passes over the stack.
    Deactivate();
    ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, u"確認");
    dialog.SetText(EndQuestion());
    dialog.Show([this](int32_t answer) {
        if (answer == ui::Dialog::BUTTON_YES) {
            EndGame();
        }
    });
}

void FormManagerBase::EndGame() {
    // The forms hear of the end while they are still alive; once removed, ProcessEvent would pass
    // them over.
    ProcessEvent({AppEventType::Exit, {}});
    termination_ = true;
    RemoveAllForms();
}

void FormManagerBase::ProcessEvent(const AppEvent& event) {
    // The end can be announced on more than one way, but the forms are told once.
    if (event.Type == AppEventType::Exit && std::exchange(notifiedExitEvent_, true)) {
        return;
    }
    OnProcessEvent(event);
    const std::vector<FormPtr> forms = formStack_; // forms can change the stack
    for (auto form = forms.rbegin(); form != forms.rend(); ++form) {
        try {
            if ((*form)->IsAlive() && (*form)->ProcessEvent(event)) {
                return;
            }
        } catch (const std::exception& error) {
            Log::Error(u"a form's event", error); // the others still save their things before the end
        }
    }
}

void FormManagerBase::ProcessBackKey(bool terminate) {
    if (WebBox* page = WebBox::GetTop()) {
        page->Back();
        return;
    }
    const std::vector<FormPtr> forms = formStack_;
    // Asked from the top down, and the first form that takes the key ends the search.
    bool taken = std::any_of(forms.rbegin(), forms.rend(),
                             [](const FormPtr& form) { return form->IsAlive() && form->ProcessBackKey(); });
    if (!taken && terminate) {
        ShowTerminationDialog();
    }
}

// Standing still

void FormManagerBase::SetPause(bool pause) {
    pause_ = pause;
    Deactivate();
}

void FormManagerBase::FrameAdvance() {
    if (pause_) {
        // ExecuteRound sets the pause again when the step is done.
        frameAdvance_ = true;
        pause_ = false;
    }
}

void FormManagerBase::SetSlow(bool slow) {
    slow_ = slow && Config::DEBUG;
    slowCount_ = 0;
}

void FormManagerBase::SetWait(int32_t frame) {
    wait_ = frame;
    waitForm_ = GetCurrentForm();
}

int64_t FormManagerBase::UnlockUpdate() {
    // Read before the count goes down, since WaitForUnlock clears the time as soon as the last
    // lock has gone.
    const int64_t waiting = lockUpdateTime_;
    int32_t count = lockUpdateCount_;
    // One unlock too many doesn't undo the next lock.
    while (count > 0 && !lockUpdateCount_.compare_exchange_weak(count, count - 1)) {
    }
    // Only the unlock that took the last lock away, and only if a step was held up by it, gets the
    // milliseconds of the wait.
    return count == 1 && waiting != 0 ? Now() - waiting : 0;
}

bool FormManagerBase::WaitLateUpdate() {
    // Waiting here on the UI thread would hold up the very step that ends the wait.
    if (IApplication::CheckUiThread()) {
        return true;
    }
    waitLateUpdate_ = true;
    while (waitLateUpdate_) {
        // The wait is given up, and the caller learns by false that the step's end wasn't reached.
        if (IApplication::IsWaiting()) {
            waitLateUpdate_ = false;
            return false;
        }
        JThread::Sleep(1);
    }
    return true;
}

} // namespace pelta
