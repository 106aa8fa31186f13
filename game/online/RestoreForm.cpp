/*
 * Runs the restore flow on a worker thread while Update polls result_: -1 means still under way,
 * and 0 or 1, set on the UI thread together with the message, closes the form.
 */
#include "game/online/RestoreForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/JThread.h"
#include "framework/core/UiThread.h"
#include "game/online/ConnectForm.h"
#include "game/store/MyBilling.h"

namespace game {

using namespace pelta;

bool RestoreForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"中止");
    // self keeps the form alive for the worker, since the player may have left it before the flow
    // returns.
    JThread([this, self = shared_from_this()] {
        String message;
        const bool restored = MyBilling::GetInstance().CallRestoreFlow(message);
        UiThread::Run([&] {
            message_ = message;
            result_ = restored;
        });
    }).Start();
    return true;
}

bool RestoreForm::Update() {
    MyFormBase::Update();
    const bool ended = result_ != -1;
    if (ended || canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop();
        if (next_) {
            Push(next_);
        }
        if (ended) {
            Push(message_); // over the next screen
        }
    }
    return true;
}

void RestoreForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (result_ == -1) {
        ConnectForm::DrawConnect(g);
    }
}

} // namespace game
