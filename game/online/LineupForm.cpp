/*
 * Shows the first of the recommended games as a banner whose description is uncovered step by
 * step, then lets the player open its page or go on to the title. Drawing drives the state:
 * DrawBanner lays out the text at its first call, counts the steps by update_ and finally sets
 * push_. Until then Update ignores the keys and Draw offers no touch areas. The resources loaded
 * by Init are given back in Finish.
 */
#include "game/online/LineupForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/TouchOption.h"
#include "framework/core/Log.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "framework/storage/Storage.h"
#include "game/online/MyLineup.h"
#include "game/online/WindowKit.h"
#include "game/saves/AppData.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

LineupForm::LineupForm() : MyFormBase(FORMID_LINEUP) {}

bool LineupForm::Init() {
    MyFormBase::Init();
    resLineupLayout_ = std::make_shared<ResourceManager>();
    resLineupLayout_->Load(Storage::Read(Storage::MEDIA_RESOURCE, u"lineup_layout.dat").value());
    linups_ = MyLineup::GetInstance().GetShowableLineups();
    // The row after the last game is the close button, so a hasty press of the select key leads to
    // the title and not to the browser.
    select_ = int32_t(linups_.size());
    try {
        // Done after the games were chosen; a failure to save doesn't keep the banner from being
        // shown.
        apdat_->SaveSystem();
    } catch (const std::exception& error) {
        Log::Error(u"what was recommended", error); // it may come again
    }
    SetSoftLabel(u"", u"");
    return true;
}

bool LineupForm::Update() {
    MyFormBase::Update();
    formMan_->DrawAllForms();
    if (!push_) {
        return true;
    }
    const int32_t rows = int32_t(linups_.size()) + 1;
    if (canvas_->CheckKeyPulse(Canvas::KEY_UP)) {
        // Adding rows keeps the remainder from going negative: with one game there are 2 rows, and
        // up from row 0 gives (0 + 2 - 1) % 2 = 1, the close button.
        select_ = (select_ + rows - 1) % rows;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % rows;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (select_ == rows - 1) {
            Pop();
        } else {
            Canvas::OpenBrowser(At(linups_, select_)->GetURL());
        }
    }
    return true;
}

bool LineupForm::Finish() {
    MyFormBase::Finish();
    resLineupLayout_->Dispose();
    MyLineup::GetInstance().UnloadImage();
    return true;
}

void LineupForm::Draw(Graphics& g) {
    constexpr int32_t Background = 0;
    MyFormBase::Draw(g);
    Font::PushLocalizeSetting(false);
    // Takes back the setting pushed above on each way out, also when drawing throws.
    const Finally localized([] { Font::PopLocalizeSetting(); });
    const Seb& band = *resLineupLayout_->GetSeb(Background);
    const int32_t width = Deref(view_).GetGameWidth(), height = band.GetSprite(0, 0).H;
    // The contents sit in a centred column of 240, so a view 320 wide puts x at 40. The band
    // itself spans the whole width.
    const int32_t x = (width - 240) / 2, y = (view_->GetGameHeight() - height - 30) / 2;
    g.FillRect(0, 0, float(width), float(view_->GetGameHeight()), Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.DrawString(LT(u"オススメアプリ情報"), float(x + 120), float(y - 31), Graphics::ANCHOR_CENTER,
                 Graphics::WHITE);
    band.DrawRect(g, 0, float(y), float(width), float(height), 0, Seb::WrapModes::Scale,
                  Seb::WrapModes::Scale);
    DrawBanner(g, x, y);
    // Asked after DrawBanner, which may have set push_ just now, so button and touch areas appear
    // in the same frame.
    if (push_) {
        GameView::AddTouch(g, GameView::ID_DLGCMD, 0, y, width, height, GameView::VALUE_SELECT);
        DrawCloseButton(g, x, y);
    }
}

void LineupForm::DrawBanner(Graphics& g, int32_t x, int32_t y) {
    constexpr int32_t StepFrames = 10;
    g.DrawImage(At(linups_, 0)->GetImage(), float(x + 5), float(y + 9));
    // Drawn before the text, so that the highlight lies behind it.
    if (push_ && select_ < int32_t(linups_.size())) {
        g.FillRect(float(x + 73), float(y + 8), 160, 61, Graphics::GetColorOfRGB(255, 187, 76));
    }
    if (clip_.empty()) {
        LayOut();
    }
    // With three steps nothing shows for update_ 0 to 9, then heights of 19, 38 and 58 for ten
    // counts each; at 40 step is 3, past last, and push_ is set. With two steps that happens at
    // 30.
    const int32_t step = update_ / StepFrames - 1, last = int32_t(clip_.size()) - 1;
    if (step < 0) {
        return;
    }
    push_ = push_ || step > last;
    g.ClipRect(0, float(y + 10), float(x + 240), float(clip_[size_t(push_ ? last : step)]), true);
    lay_.Draw(g, float(x + 73), float(y + 10));
    g.PopClip();
}

// A description of two lines opens line by line, another one in three steps.
void LineupForm::LayOut() {
    lay_.SetSize(160, 58);
    lay_.SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    lay_.SetColor(Graphics::GetColorOfRGB(255, 255, 254));
    lay_.SetLineSpace(8);
    lay_.SetText(linups_[0]->GetExplain());
    lay_.Flush();
    // Measured after Flush, with the new text in place. A height of 40 counts as two lines and
    // opens by 29 and 58; 25 or 58 opens by thirds.
    const int32_t height = lay_.GetHeight();
    clip_ = height >= 37 && height <= 46 ? std::vector{29, 58} : std::vector{19, 38, 58};
}

void LineupForm::DrawCloseButton(Graphics& g, int32_t x, int32_t y) const {
    const int32_t close = int32_t(linups_.size());
    // Three nested areas make the button: a border of 1 around a light line of 1 and a face of 34,
    // together 1 + 1 + 34 + 1 = 37 high.
    WindowKit::FillRect(g, x + 46, y + 109, 148, 37, Graphics::GetColorOfRGB(79, 79, 79));
    WindowKit::FillRect(g, x + 47, y + 110, 146, 1, Graphics::GetColorOfRGB(217, 237, 255));
    WindowKit::FillRect(g, x + 47, y + 111, 146, 34, Graphics::GetColorOfRGB(108, 167, 255));
    g.SetColor(255, 255, 254);
    const Rect place = WindowKit::DrawCommand(g, LT(u"タイトル画面へ"), x + 120, y + 123,
                                              Graphics::ANCHOR_CENTER, select_ == close, 5);
    // The row number is combined with the select value; the band's area carries none, which equals
    // row 0, the game shown. The margins extend the area beyond the rectangle DrawCommand
    // returned.
    GameView::AddTouch(g, GameView::ID_DLGCMD, place.X, place.Y, place.Width, place.Height,
                       GameView::VALUE_SELECT | close,
                       TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT).Margin(50, 50, 10, 20));
}

} // namespace game
