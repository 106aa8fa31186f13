/*
 * Runs a request on its own thread while the screen shows a sign, then passes the outcome to the
 * UI thread. Init starts the worker; Request fills the shared ResultData and sets threadState_
 * last; Update sees that state, closes the screen and calls End, which either shows the error or
 * calls the result's method. Since threadState_ is the only signal between the threads, the UI
 * side must leave the data alone while it is Running.
 */
#include "game/online/HttpForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/online/Http.h"
#include "framework/resources/Peltalib.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void HttpForm::ResultData::Add(StringView key, std::any data) {
    // A key added twice keeps the later value.
    data_.insert_or_assign(String(key), std::move(data));
}

const std::any* HttpForm::ResultData::Get(StringView key) const {
    const auto found = data_.find(key);
    return found == data_.end() ? nullptr : &found->second;
}

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : MyFormBase(FORMID_HTTP), connectMethod_(std::move(connectMethod)),
      resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    MyFormBase::Init();
    resultData_ = std::make_shared<ResultData>();
    // Must be set before the thread starts, or it could overwrite the state of a worker that has
    // already finished.
    threadState_ = Running;
    // The worker holds the form, so it stays valid even if the player cancels and the screen is
    // closed.
    JThread([self = std::static_pointer_cast<HttpForm>(shared_from_this())] { self->Request(); }).Start();
    SetSoftLabel(u"", u"中止");
    return true;
}

void HttpForm::Request() {
    try {
        // Without a method there is nothing to fail, and the request counts as a success.
        if (connectMethod_) {
            connectMethod_(*this, *resultData_);
        }
        resultData_->Succeed = true;
    } catch (const std::exception& error) {
        Log::Info(u"a request", error);
        resultData_->Error = Http::PopErrorText(); // each thread has its own
        resultData_->Exception = std::current_exception();
    }
    threadState_ = resultData_->Succeed ? Success : Failure; // from here on, the UI thread reads the result
}

bool HttpForm::Update() {
    MyFormBase::Update();
    if (threadState_ == Success || threadState_ == Failure) {
        // Keeps End from running a second time, and stops Draw from showing the sign.
        threadState_ = None;
        Pop();
        End();
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop(); // and nobody hears of the result
    }
    return true;
}

// What is pushed now takes this screen's place.
void HttpForm::End() {
    if (!resultData_->Succeed && ProcessError) {
        Push(resultData_->Error);
    } else if (resultMethod_) {
        resultMethod_(*this, *resultData_);
    }
}

void HttpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (threadState_ != None) {
        DrawConnect(g);
    }
}

void HttpForm::DrawConnect(Graphics& g) {
    constexpr StringView Text = u"Transmission";
    const GameView& view = GameView::GetInstance();
    const int32_t x = view.GetGameWidth() / 2, y = view.GetGameHeight() / 2;
    g.PushOrigin(0, 0, false);
    g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
    Peltalib::DrawConnectingAnim(g, float(x), float(y), true);
    g.PopMatrix();
    const auto font = PushFontSize(g, 10);
    g.SetColor(Graphics::WHITE);
    String text(Text);
    // Shows none to three dots, changing every four frames: frame 27 gives 27 / 4 = 6, and 6 % 4 =
    // 2 dots.
    text.append(size_t(UiThread::GetTotalFrames() / 4 % 4), u'.');
    // Measured without the dots, so the word stays still while they come and go.
    g.DrawString(text, float(x - g.StringWidth(Text) / 2 - 7), float(y - 42));
    g.PopOrigin();
}

} // namespace game
