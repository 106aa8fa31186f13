/*
 * Draws the box that says "通信中" with moving dots, either as a form of its own or over another
 * screen. Both ways share the static frame_: Update counts it for a pushed form, while DrawConnect
 * counts it itself, since its form is never updated.
 */
#include "game/online/ConnectForm.h"

#include "framework/core/Log.h"

namespace game {

using namespace pelta;

ConnectForm::ConnectForm() : MyFormBase(FORMID_CONNECT) {}

bool ConnectForm::Init() {
    MyFormBase::Init();
    frame_ = 0;
    SetSoftLabel(u"", u"");
    return true;
}

bool ConnectForm::Update() {
    MyFormBase::Update();
    CountUp(frame_);
    return true;
}

void ConnectForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const auto square = PushSquare(g);
    g.PushOrigin(0, 13, true);
    const Finally below([&g] { g.PopOrigin(); });
    const Edges box =
        DrawWindow(g, 212, 102, u"", {.SideSpace = 5, .TopSpace = 6, .BottomSpace = 7, .Flag = WNDFLAG_BOX})
            .Box;
    // A dot is added every 4 steps, and after three they start over: frame 9 gives two dots, frame
    // 16 none.
    const String text = LT(u"通信中") + String(size_t(frame_ / 4 % 4), u'.');
    g.SetColor(30, 30, 30);
    g.DrawString(LF(u",-20"), text, float(box.Left + (box.Right - box.Left) / 2 - 19),
                 float(box.Top + (box.Bottom - box.Top) / 2 - 6), Graphics::ANCHOR_LEFT);
}

void ConnectForm::DrawConnect(Graphics& g) {
    static const auto form = [] {
        auto drawn = std::make_shared<ConnectForm>(); // never pushed
        // Calls the base's Init only; the form's own would also set frame_ back and change the
        // soft labels.
        drawn->MyFormBase::Init();
        return drawn;
    }();
    try {
        form->Draw(g);
    } catch (const std::exception& error) {
        Log::Info(u"the connection's sign", error); // the caller's screen is shown without it
    }
    CountUp(frame_);
}

} // namespace game
