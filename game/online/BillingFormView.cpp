// How the screens of the shop look.
#include "framework/app/TouchOption.h"
#include "framework/core/Config.h"
#include "framework/core/Graph.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "game/media/Resources.h"
#include "game/online/BillingForm.h"
#include "game/online/ConnectForm.h"
#include "game/online/WindowKit.h"
#include "game/saves/AppData.h"
#include "game/screen/GameForm.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

// The shared x of centred texts and buttons, in the coordinates that Draw sets up; only DrawChoice
// puts its two commands elsewhere, at 125.
constexpr int32_t Middle = 120;
constexpr int32_t Ink = int32_t(0xFF373737), Grey = int32_t(0xFF4F4F4F), Pale = int32_t(0xFFFFFBF0);

// The clip lasts as long as the returned guard does, so a caller has to keep it in a named
// variable: as a discarded temporary it would be popped before anything is drawn.
auto Clip(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    g.ClipRect(float(x), float(y), float(width), float(height), true);
    return Finally([&g] { g.PopClip(); });
}

bool IsTicket(const BillingItem& item) {
    return item.GetProvisionType() == MyBilling::TICKET_PRODUCT;
}

// The three texts of a ticket's name; see BillingItem::GetName.
std::array<String, 3> TicketName(const BillingItem& item) {
    // The order is the one in which DrawRow unpacks them: name, unit, set. DrawPlate uses only the
    // third.
    const std::vector<String> parts = StringUtil::Split(item.GetName(), u"|");
    return {At(parts, 0), At(parts, 1), At(parts, 2)};
}

// What has arrived, and how many: "ﾁｹｯﾄ10枚", "10 Tickets".
String ReceivedName(const ApplyTask& task) {
    const std::vector<String> parts = StringUtil::Split(task.GetName(), u"|");
    // Without a "|" there is no place for the number, so the name is shown alone.
    if (parts.size() < 2) {
        return task.GetName();
    }
    // Whether the second part is empty decides the order, and it is asked before translation. With
    // a value of 10 and no translation, "ﾁｹｯﾄ|枚" becomes "ﾁｹｯﾄ10枚"; an empty second part puts the
    // number first, followed by a space.
    const String name = Language::LT(parts[0]);
    return parts[1].empty() ? Text(task.GetProvisionValue(), u" ", name)
                            : Text(name, task.GetProvisionValue(), Language::LT(parts[1]));
}

} // namespace

void BillingForm::DrawSeb(Graphics& g, Animation seb, int32_t x, int32_t y, int32_t frame) {
    Resources::DrawSeb(resBilling_, g, seb, x, y, frame);
}

// Loads the pictures itself because the calling screen needn't belong to the shop. If resBilling_
// is still null after that, nothing is drawn and the answer is false.
bool BillingForm::DrawAdOffButtoan(Graphics& g, const Rect& place, int32_t frame) {
    LoadResource();
    if (resBilling_) {
        resBilling_->GetSeb(RESBILLING_SEB_AD_OFF)
            ->DrawRect(g, float(place.X), float(place.Y), float(place.Width), float(place.Height), frame,
                       Seb::WrapModes::Scale, Seb::WrapModes::Scale);
    }
    return resBilling_ != nullptr;
}

// The touch area is the rectangle that DrawCommand answers, so it follows the text. The number is
// or-ed into VALUE_SELECT and must therefore stay within the bits which that leaves free.
void BillingForm::DrawButton(Graphics& g, StringView text, int32_t y, int32_t number, bool lit) {
    g.SetColor(Ink);
    const Rect area = WindowKit::DrawCommand(g, text, Middle, y, Graphics::ANCHOR_CENTER, lit, 10);
    GameView::AddTouch(g, GameView::ID_DLGSEL, area.X, area.Y, area.Width, area.Height,
                       GameView::VALUE_SELECT | number, TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT));
}

void BillingForm::DrawPrice(Graphics& g, StringView price, int32_t x, int32_t y) {
    g.DrawString(price, float(x), float(y), Graphics::ANCHOR_RIGHT, int32_t(0xFF1D499C));
}

// Decides what a frame shows: just the base's part, the sign of waiting, or the page. The page
// comes from this type's entry in Pages, and the functions below draw it relative to the origin
// that is pushed here.
void BillingForm::Draw(Graphics& g) {
    constexpr int32_t BelowBar = 13, SignStep = 2; // short waits show nothing
    MyFormBase::Draw(g);
    if (update_ == 0 || !AppData::IsTopForm(*this)) {
        return;
    }
    // While a worker is busy the page isn't drawn, and so adds no touch areas either. With
    // threadFrame_ at 0 or 1 neither page nor sign appears; the sign comes from 2 on.
    if (IsWaiting()) {
        if (threadFrame_ >= SignStep) {
            ConnectForm::DrawConnect(g);
        }
        return;
    }
    // Declared before the guard of the origin, so it is destroyed after it: what was pushed last
    // is popped first, even if the page throws.
    const auto square = PushSquare(g);
    // Over a running game the page moves down by 13. With no form below, the cast gives null and
    // the page stays where it is.
    const bool inGame = dynamic_cast<const GameForm*>(formMan_->GetDownForm().get());
    g.PushOrigin(0, inGame ? BelowBar : 0, true);
    const Finally drawn([&g] { g.PopOrigin(); });
    (this->*GetPage().Draw)(g);
}

void BillingForm::DrawTerms(Graphics& g) {
    DrawWindow(g, 180, 180, u"購入の注意点",
               {.SideSpace = 7,
                .TopSpace = 25,
                .BottomSpace = 9,
                .Page = page_,
                .PageMax = int32_t(marketNotes_.size())});
    Paint::DrawBox(g, 37, 55, 203, 202);
    // textLay_ must hold the text of the current page by now, as it is dereferenced without a
    // test. page_ and the number of notes only go to the window.
    textLay_->Draw(g, 48, 70);
}

void BillingForm::DrawMessage(Graphics& g) {
    Paint::DrawWindow(g, 190, 180, 0, u"メッセージ");
    Paint::DrawBox(g, 34, 54, 206, 181);
    textLay_->Draw(g, 40, 68);
    g.SetColor(Ink);
    WindowKit::DrawCommand(g, u"了解", Middle, 189, Graphics::ANCHOR_CENTER, true);
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

// Draws the list from sales_, scrollValue_ and select_, with everything placed relative to the
// window's left and top edges. Only the rows from scrollValue_ on are drawn, at most SHOW_SALE_H
// of them.
void BillingForm::DrawShop(Graphics& g) {
    const Edges window =
        DrawWindow(g, 222, 191, u"チケットショップ", {.SideSpace = 9, .TopSpace = 21, .BottomSpace = 23})
            .Area;
    const int32_t left = window.Left, top = window.Top, rows = int32_t(sales_.size());
    WindowKit::FillRect3(g, left + 9, top + 4, 204, 18, int32_t(0xFF1C4000), int32_t(0xFF73C401),
                         int32_t(0xFF377B00));
    g.DrawString(u"いらっしゃいませ", Middle, float(top + 7), Graphics::ANCHOR_CENTER, Pale);
    WindowKit::FillRect3(g, left + 8, top + 23, 206, 110, int32_t(0xFFD4D8E7), int32_t(0xFFB0B9CE),
                         Graphics::WHITE);
    WindowKit::FillRect(g, left + 133, top + 25, 77, 106, int32_t(0xFFDDE0E4));
    if (rows > 0) {
        DrawScrollbarV(g, window.Right - 6, top + 25, 3, 107, rows, SHOW_SALE_H, GameView::VALUE_SELECT);
    }
    // A store that leaves out one price may have changed them all.
    const bool priced = std::ranges::none_of(sales_, [](const BillingItemPtr& item) {
        return item->GetState() == BillingItem::STATE_SALE && item->GetPrice().empty();
    });
    // With 7 rows scrolled by 2, rows 2 to 6 are drawn. Row 5 then stands in the fourth place, at
    // top + 27 + 17 * 3 = top + 78.
    for (int32_t row = scrollValue_; row < std::min(rows, scrollValue_ + SHOW_SALE_H); ++row) {
        const int32_t y = top + 27 + 17 * (row - scrollValue_);
        if (row == select_) {
            WindowKit::FillRect(g, left + 12, y, 198, 16, int32_t(0xFF90E5C9));
        }
        DrawRow(g, *At(sales_, row), priced, left, y);
        // The value carries the row's index in sales_, not its place on the screen, so that a
        // touch means the right item in a scrolled list too.
        GameView::AddTouch(g, GameView::ID_SLIST, left + 12, y, 198, 16, GameView::VALUE_SELECT | row,
                           TouchOption::Create(TouchOption::FLAG_MARKER).Margin(40, 0, 10, 10));
        if (row < SHOW_SALE_H - 1) {
            WindowKit::DrawDotLine(g, left + 12, y + 16, window.Right - 13, y + 16, int32_t(0xFFB2C6D5));
        }
    }
    Paint::DrawBox(g, left + 8, top + 134, left + 213, top + 171);
    // An empty list has no item for select_ to point at, so the index is only used when there are
    // rows. Without an explanation the shop's own words stand here.
    const String explanation = rows > 0 ? At(sales_, select_)->GetExplain() : String();
    TextLayout::Draw(g, explanation.empty() ? LT(u"ﾌﾌﾌﾌ。\nどれにします") : explanation, float(left + 8),
                     float(top + 134), 190, 38, int32_t(0xFF252336), 5,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    {
        // Cuts the figure off at top + 168, though it is placed at top + 175. The block has to end
        // before the developers' keys are drawn: they lie above top, outside this clip.
        const auto clip = Clip(g, 0, top, Deref(view_).GetGameWidth(), 168);
        DrawSeb(g, RESBILLING_SEB_OWNER_L, left + 200, top + 175, 1);
    }
    if (Config::DEBUG) {
        DrawDeveloperKeys(g, window);
    }
}

void BillingForm::DrawRow(Graphics& g, const BillingItem& item, bool priced, int32_t left, int32_t y) const {
    const auto draw = [&](StringView text, int32_t x, int32_t anchor = Graphics::ANCHOR_LEFT) {
        g.DrawString(text, float(x), float(y + 2), anchor, Grey);
    };
    if (IsTicket(item)) { // the number stands before its unit, or else before the name
        const auto [name, unit, set] = TicketName(item);
        // The number ends at this x and grows to the left. With Jp() it ends at 90, between the
        // name from 42 and the unit from 92; otherwise it ends at 56, ahead of the name from 60.
        const int32_t number = Jp() ? 90 : 56;
        DrawSeb(g, RESBILLING_SEB_TICKET, left + 20, y);
        draw(Text(item.GetProvisionValue()), left + number, Graphics::ANCHOR_RIGHT);
        draw(name, left + (Jp() ? 42 : 60));
        draw(unit, left + (Jp() ? 92 : 112));
    } else {
        draw(item.GetName(), left + 42);
    }
    // What has been bought already shows "売り切れ" in the place of its price, whatever priced says.
    if (item.GetState() == BillingItem::STATE_PURCHASED) {
        g.DrawString(u"売り切れ", float(left + 192), float(y + 2), Graphics::ANCHOR_RIGHT, Graphics::RED);
    } else {
        DrawPrice(g, priced ? item.GetPrice() : u"･･･", left + 192, y + 2);
    }
}

void BillingForm::DrawDeveloperKeys(Graphics& g, const Edges& window) const {
    const int32_t y = window.Top - 38, center = (window.Left + window.Right) / 2;
    Paint::DrawBox(g, window.Left - 5, window.Top - 44, window.Right + 5, window.Top - 20);
    // The key's index is also the value that select2_ takes for it, so the same number lights the
    // key and goes out with the touch.
    for (const int32_t key : {0, 1}) {
        g.SetColor(Graphics::BLACK);
        const Rect area = WindowKit::DrawCommand(g, key == 0 ? u"過去の購入履歴" : u"現在の購入状態",
                                                 center + (key == 0 ? -55 : 55), y, Graphics::ANCHOR_CENTER,
                                                 select2_ == key);
        GameView::AddTouch(g, GameView::ID_KEYCLICK, area.X, area.Y, area.Width, area.Height, key,
                           key == 0 ? TouchOption::Create().Margin(30, 12, 20, 20)
                                    : TouchOption::Create().Margin(12, 30, 20, 20));
    }
}

// The two buttons are numbered 0 for the terms and 1 for the way to the store, and select_ uses
// the same numbers.
void BillingForm::DrawItem(Graphics& g) {
    const Window window =
        DrawWindow(g, 222, 191, u"アイテムの購入",
                   {.SideSpace = 9, .TopSpace = 21, .BottomSpace = 25, .Flag = WNDFLAG_BOX});
    const Edges& box = window.Box;
    DrawButton(g, u"利用規約を読む(必読)", window.Area.Top + 5, 0, select_ == 0);

    const int32_t x = Jp() ? 23 : 21, width = Jp() ? 193 : 197, y = box.Top;
    WindowKit::DrawRect(g, x, y + 12, width - 1, 53, int32_t(0xFF134982));
    WindowKit::DrawGradation(g, x + 1, y + 13, 0, 0, width - 2, 52, 12, 175, 255, 140, 228, 255);
    {
        // The frame above starts at y + 12 and is 53 high, so it ends at y + 65 like this clip.
        // The figures are placed at y + 73 and y + 74, and without the clip they would reach over
        // the band below.
        const auto clip = Clip(g, 0, 0, Deref(view_).GetGameWidth(), y + 65);
        DrawSeb(g, RESBILLING_SEB_TALK_ASSIST01R, box.Left + 68, y + 74);
        DrawSeb(g, RESBILLING_SEB_TALK_ASSIST00R, box.Left + 84, y + 74);
        DrawSeb(g, RESBILLING_SEB_OWNER_L, window.Area.Left + 128, y + 73, 1);
    }
    DrawPlate(g, box);

    WindowKit::FillRect3(g, x, y + 67, width, 46, int32_t(0xFF07399F), int32_t(0xFFCED998),
                         int32_t(0xFF728CAE));
    g.DrawString(u"規約に同意してﾏｰｹｯﾄへ移動", Middle, float(y + 90),
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Pale);
    // skipUpdateSales_ changes only the wording; the button keeps its number and place.
    DrawButton(g, skipUpdateSales_ ? u"買いに行く" : u"規約に同意して買いに行く",
               GetBoxFooterY(box.Bottom) + 2, 1, select_ == 1);
}

// What is sold, and its price.
void BillingForm::DrawPlate(Graphics& g, const Edges& box) const {
    const int32_t y = box.Top + 30;
    WindowKit::FillRect2(g, box.Left + 35, box.Top + 25, 132, 21, Grey, int32_t(0xFFECF1F9));
    if (IsTicket(*item_)) {
        const String number = Text(item_->GetProvisionValue());
        const int32_t x = box.Left + 60;
        DrawSeb(g, RESBILLING_SEB_TICKET, box.Left + 39, box.Top + 27);
        g.DrawString(number, float(x), float(y), Graphics::ANCHOR_LEFT, Grey);
        // The text begins where the number ends, so it has to be measured. If "10" is 12 wide, the
        // text starts 60 + 12 + 2 = 74 from the box's left edge with Jp(), and at 76 without.
        g.DrawString(TicketName(*item_)[2], float(x + g.StringWidth(number) + (Jp() ? 2 : 4)), float(y),
                     Graphics::ANCHOR_LEFT, Grey);
    } else {
        g.DrawString(item_->GetName(), float(box.Left + 39), float(y), Graphics::ANCHOR_LEFT, Grey);
    }
    // Unlike a row of the list, the plate leaves the place empty while the price isn't known.
    if (const String price = item_->GetPrice(); !price.empty()) {
        DrawPrice(g, price, box.Left + 162, y);
    }
}

void BillingForm::DrawReceived(Graphics& g) {
    // All movement here follows from frame_. The name slides in until step 10, the burst shows
    // from 4 to 19 with its frames 0 to 3, the jump starts at 20, and the message unrolls from
    // MAKET_ITEM_GET_END_FRAME on.
    constexpr int32_t JumpFrame = 20, BurstFrame = 4, SlideFrames = 10;
    const Edges box = DrawWindow(g, 214, 118, u"報告",
                                 {.SideSpace = 6, .TopSpace = 4, .BottomSpace = 7, .Flag = WNDFLAG_BOX})
                          .Box;
    DrawSeb(g, RESBILLING_SEB_FOUNDATION, box.Left + 4, box.Top + 6);
    // The animation waits at its frame 0 and then goes on at frame 20 directly, because it is
    // given frame_ itself and not the steps since JumpFrame.
    DrawSeb(g, RESBILLING_SEB_JUMP_ASSIST01, box.Left + 46, box.Top + 70, frame_ < JumpFrame ? 0 : frame_);
    DrawSeb(g, RESBILLING_SEB_TICKET, box.Left + 24, box.Top + 15);
    DrawSeb(g, RESBILLING_SEB_GET, box.Left + 44, box.Top + 18);
    if (frame_ >= BurstFrame && frame_ < JumpFrame) {
        DrawSeb(g, RESBILLING_SEB_EFFECT00, box.Left + 32, box.Top + 23, (frame_ - BurstFrame) / 4);
    }
    {
        const auto clip = Clip(g, 117, box.Top + 16, 100, 16);
        // 167 is the middle of the clip, which starts at 117 and is 100 wide. Holding the step at
        // SlideFrames keeps the name from moving on afterwards.
        const int32_t x = 167 + Graph::Easing(-80, 0, SlideFrames, std::min(frame_, SlideFrames), -80);
        g.DrawString(ReceivedName(*task_), float(x), float(box.Top + 16), Graphics::ANCHOR_CENTER,
                     int32_t(0xFF0080FF));
    }
    if (const int32_t rows = frame_ - MAKET_ITEM_GET_END_FRAME; rows >= 0) { // a row of pixels in each step
        const int32_t y = box.Top + 41;
        const GameView& view = Deref(view_);
        // The text is laid out in full each time and only the clip grows: at frame 40 it is 15
        // pixels high. The minimum keeps it from reaching below the view.
        const auto clip = Clip(g, 0, y, view.GetGameWidth(), std::min(rows, view.GetGameHeight() - y));
        TextLayout::Draw(g, LT(u"アイテムが無事に\n届きました"), float(box.Left + 98), float(y), 100, 30, Ink,
                         4, Graphics::ANCHOR_LEFT);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void BillingForm::DrawChoice(Graphics& g) {
    WindowKit::FillRect3(g, 33, 67, 174, 107, int32_t(0xFF9699E1), int32_t(0xFF5557AB), int32_t(0xFFFDFDFD));
    Paint::DrawBox(g, 42, 91, 198, 168);
    g.DrawString(u"どちらに入店しますか", Middle, 75, Graphics::ANCHOR_CENTER, Ink);
    for (const int32_t shop : {0, 1}) {
        const int32_t y = shop == 0 ? 104 : 141;
        g.SetColor(Ink);
        const Rect area = WindowKit::DrawCommand(g, shop == 0 ? u"クインス商会" : u"チケットショップ", 125, y,
                                                 Graphics::ANCHOR_CENTER, select_ == shop);
        GameView::AddTouch(g, GameView::ID_DLGSEL, area.X, area.Y, area.Width, area.Height,
                           GameView::VALUE_SELECT | shop);
        // Each figure has a clip of its own, which ends with its turn of the loop. For shop 1, y
        // is 141: the clip ends at 155, and the figure, placed at 162 with frame 1, is cut off
        // there.
        const auto clip = Clip(g, 0, 0, Deref(view_).GetGameWidth(), y + 14);
        DrawSeb(g, RESBILLING_SEB_OWNER_R, 55, y + 22 - shop, shop);
    }
}

} // namespace game
