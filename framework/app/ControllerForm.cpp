/*
 * Shows a help window about the cursor mode, over a darkened screen. Start pushes the form, Update
 * advances the animation and decides when to close, and Draw only reads frame_ to choose the
 * pictures. The window shrinks with a narrow screen, but is never enlarged beyond the current
 * scale.
 */
#include "framework/app/ControllerForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

constexpr int32_t FRAME_MAX = 24; // of two pictures

} // namespace

void ControllerForm::Start() {
    // The flag is set before the push and never cleared, so later calls do nothing, even after the
    // form has closed.
    if (!std::exchange(disp, true)) {
        IApplication::Forms().Push(std::make_shared<ControllerForm>());
    }
}

bool ControllerForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    SetSoftLabel(u"", u"戻る");
    return true;
}

bool ControllerForm::Update() {
    frame_ = (frame_ + 1) % FRAME_MAX;
    Canvas& canvas = Canvas::GetInstance();
    // Leaving the cursor mode closes the form too, as its explanation no longer applies.
    if (!canvas.IsScreenCursor() || canvas.CheckKeyPulse(Canvas::KEY_SELECT) || IsPushSoftLabel(u"戻る", 0)) {
        Pop();
    }
    return true;
}

void ControllerForm::Draw(Graphics& g) {
    constexpr float Widest = 320; // with what it keeps free on both sides
    const float width = LogicalWidth(), height = LogicalHeight();
    const auto& cursor = Peltalib::ScreenCursor();
    // Frames 0 to 11 show picture 0, frames 12 to 23 picture 1.
    const int32_t frame = frame_ / (FRAME_MAX / 2);
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 128));
    const float scale = g.GetScale(), fitting = std::min(width / Widest, 1.0f);
    g.Scale(scale * fitting);
    // Positions are in the shrunken units: a width of 240 gives a fitting of 0.75 and so 320
    // units, which puts x at 160 - 155 = 5.
    const float x = std::trunc(width / fitting / 2) - 155, y = std::trunc(height / fitting / 2) - 85;
    cursor->Draw(g, x, y, 0, Peltalib::SCREEN_CURSOR_WINDOW);
    TextLayout::Draw(g,
                     Language::LT(u"<btn=10>ボタンを押すとカーソルモードになります。<br>"
                                  u"<btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
                                  u"<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>"
                                  u"もう一度、<btn=10>ボタンを押すと元に戻ります。"),
                     x + 24, y + 16, 263, 80, Graphics::GetColorOfRGB(30, 30, 30), 6, 0);
    g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
    cursor->Draw(g, x + 100, y + 120, frame, Peltalib::SCREEN_CURSOR_FINGER);
    g.PopMatrix();
    cursor->Draw(g, x + 171, y + 102, frame, Peltalib::SCREEN_CURSOR_PELTAKUN);
    g.Scale(scale);
    AddTouch(ID_DLGCMD);
    g.PopOrigin();
}

} // namespace pelta
