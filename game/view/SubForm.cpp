/*
 * Runs messages with buttons, and silent waits, on top of another screen. MakeDialog stores the
 * text and splits the captions; after that Update moves the selection by key and closes the form
 * with its number, while Draw paints the window and lays out the touch regions anew. A wait is the
 * same kind of form with its own Init, Update and Draw, and closes itself after a count of steps.
 */
#include "game/view/SubForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/text/TextLayout.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

std::shared_ptr<SubForm> SubForm::MakeDialog(StringView text, StringView buttons, int32_t defaultSelect) {
    auto dialog = std::make_shared<SubForm>();
    dialog->InitDialog(text, buttons);
    // Not checked against the number of buttons: with two, only 0 and 1 are valid.
    dialog->select_ = defaultSelect;
    return dialog;
}

void SubForm::InitDialog(StringView text, StringView buttons) {
    text_ = text;
    // The default caption matters beyond its text, because Update divides by the number of
    // buttons.
    selectButtons_ = StringUtil::Split(buttons.empty() ? u"了解" : buttons, u"\t");
}

std::shared_ptr<SubForm> SubForm::MakeWait(int32_t wait) {
    // Must not fall back on SubForm's Update: a wait has no buttons, and the remainder there would
    // be a division by zero.
    struct Wait : SubForm {
        explicit Wait(int32_t wait) : left(wait) {}
        bool Init() override { return MyFormBase::Init(); }
        bool Update() override {
            formMan_->DrawAllForms();
            // A wait of 3 closes in the third step, one of 0 or less in the first.
            if (--left <= 0) {
                Pop(0);
            }
            return MyFormBase::Update();
        }
        void Draw(Graphics&) override {}
        String ToString() const override { return u"SubForm:1"; }
        int32_t left;
    };
    return std::make_shared<Wait>(wait);
}

bool SubForm::Init() {
    MyFormBase::Init();
    // The flag is read once here for the label, but in each step for the key, so it has to be set
    // before Init.
    SetSoftLabel(u"", isNotModoru_ ? u"" : u"戻る");
    return true;
}

bool SubForm::Update() {
    MyFormBase::Update();
    const int32_t count = int32_t(selectButtons_.size());
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        select_ = (select_ + 1) % count;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        // Adding count - 1 steps back without a negative remainder: from 0 of three buttons it
        // gives 2.
        select_ = (select_ + count - 1) % count;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) ||
               (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6))) {
        Pop(select_);
    } else if (!isNotModoru_ && canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop(-1);
    }
    return true;
}

void SubForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    auto square = PushSquare(g);
    Paint::DrawWindow(g, 210, 110, 0, u"メッセージ");
    Paint::DrawBox(g, 26, 90, 213, 148);
    TextLayout::Draw(g, text_, 26, 105, 187, 32, Graphics::GetColorOfRGB(37, 35, 54), 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    DrawButtons(g);
}

void SubForm::DrawButtons(Graphics& g, int32_t y) const {
    constexpr int32_t Step = 65;
    const int32_t count = int32_t(selectButtons_.size());
    int32_t width = 0;
    // The widest caption sets the width for all, so the bar keeps its size as it moves between
    // buttons.
    for (const String& caption : selectButtons_) {
        width = std::max(width, g.GetFont().StringWidth(LT(caption)));
    }
    for (int32_t i = 0; i < count; i++) {
        // Centres the row on 120: one button lies at 120, two at 88 and 153, three at 55, 120 and
        // 185.
        const int32_t x = 120 + Step * i - Step * (count - 1) / 2;
        if (i == select_) {
            g.FillRect(float(x - (width + 2) / 2 - 9), float(y), float(width + 20), 16,
                       Graphics::GetColorOfRGB(159, 189, 255));
        }
        g.SetColor(Graphics::GetColorOfRGB(37, 35, 54));
        g.DrawString(selectButtons_[size_t(i)], float(x), float(y + 2), Graphics::ANCHOR_CENTER);
        if (count > 1) {
            // Regions are as wide as the step, so neighbours meet without a gap.
            GameView::AddTouch(g, GameView::ID_DLGCMD, x - Step / 2, y, Step, 16, GameView::VALUE_SELECT | i);
        }
    }
    if (count == 1) {
        GameView::AddTouch(GameView::ID_DLGCMD);
    }
}

} // namespace game
