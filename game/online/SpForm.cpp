#include "game/online/SpForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Exception.h"
#include "framework/text/TextLayout.h"

namespace game {

using namespace pelta;

SpForm::SpForm(const std::exception& error) : MyFormBase(3), text_(ErrorText(error)) {}

bool SpForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"戻る");
    return true;
}

bool SpForm::Update() {
    MyFormBase::Update();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        FormBase::Pop();
    }
    return true;
}

void SpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    auto square = PushSquare(g);
    const Edges box = DrawWindow(g, 220, 160, u"ｴﾗｰ",
                                 {.SideSpace = 6, .TopSpace = 6, .BottomSpace = 6, .Flag = WNDFLAG_BOX})
                          .Box;
    TextLayout::Draw(g, text_, float(box.Left + 5), float(box.Top + 5), float(box.Width() - 10),
                     float(box.Height() - 10), Graphics::GetColorOfRGB(30, 30, 30), 2, Graphics::ANCHOR_LEFT);
}

} // namespace game
