// New friends, and what friends earn.
#include "framework/core/Graph.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "game/online/FriendForm.h"
#include "game/online/WindowKit.h"
#include "game/saves/AppData.h"
#include "game/view/GameView.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

namespace {

// The blue that DrawGrant writes as <co=0,128,255> in its text.
constexpr int32_t Sky = int32_t(0xFF0080FF);

// Slides in from the left to the middle of the view.
int32_t SlideIn(int32_t width, int32_t frame) {
    // Starts just outside the left edge and ends with equal margins: in a view 240 wide, a panel
    // of 204 goes from -204 to 18. The frame counts from the start of the slide, so callers
    // subtract their own starting frame.
    return Graph::Easing(-width, (Square::Get().ViewWidth - width) / 2, 8, frame, 80);
}

} // namespace

// The page has to be made with a player, whose name is shown. Stage, burst and news all take their
// time from frame_, so they run together without any state of their own.
void FriendForm::DrawApproved(Graphics& g) {
    const WindowStyle style{.SideSpace = 5, .TopSpace = 6, .BottomSpace = 21, .Flag = WNDFLAG_BOX};
    const Edges box = DrawWindow(g, 212, 132, u"フレンドの承認", style).Box;
    DrawStage(g, box);
    DrawBurst(g, box, box.Left + 46);
    g.DrawString(u"フレンド増加", float(box.Left + 124), float(box.Top + 19), Graphics::ANCHOR_LEFT, Sky);
    DrawNews(g, LT(u"<co=0070FF><0>さん</co><br>を承認しました。", Deref(friend_).name_.Get()),
             box.Left + 102, box, Jp() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER);
    g.DrawString(u"ｹﾞｰﾑを進めるとﾎﾞｰﾅｽがあるかも", 120, float(GetBoxFooterY(box.Bottom)),
                 Graphics::ANCHOR_CENTER, Graphics::BLACK);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

// Serves both kinds of bonus. Dim comes first, so that the window lies on the darkened view and
// isn't darkened itself.
void FriendForm::DrawGrant(Graphics& g) {
    const bool play = type_ == TYPE_PLAY_BONUS2;
    Dim(g);
    const WindowStyle style{.SideSpace = 6, .TopSpace = 4, .BottomSpace = 7, .Flag = WNDFLAG_BOX};
    const Edges box = DrawWindow(g, 214, 118, u"報告", style).Box;
    DrawStage(g, box);
    DrawSeb(g, RESFRIEND_SEB_TICKET, box.Left + 14, box.Top + 15, frame_);
    // A new friend's page is about that one player, so it shows the bonus for one, 7 unless the
    // game sets another. The offer before it shows the sum for all new friends.
    DrawNumImage(g, RESFRIEND_SEB_NUM_TICKET, play ? value1_ : friendData_.PLAY_NEW_FRIEND_BONUS,
                 box.Left + 42, box.Top + 18, 0, Graphics::ANCHOR_CENTER);
    DrawSeb(g, RESFRIEND_SEB_GET, box.Left + 53, box.Top + 18);
    DrawBurst(g, box, box.Left + 22);
    DrawLabel(g, u"ﾌﾚﾝﾄﾞﾎﾞｰﾅｽGET", box.Left + 120, box.Top + 19, Graphics::ANCHOR_LEFT, Sky);
    if (play) {
        DrawNews(g, LT(u"<co=0070FF>チケット<0>枚</co><br>入手できました。", value1_), box.Left + 91, box,
                 Graphics::ANCHOR_CENTER);
    } else {
        DrawNews(g, LT(u"<co=0,128,255><0></co>さんが<br>ﾌﾚﾝﾄﾞになりました!", Deref(friend_).name_.Get()),
                 box.Left + 91, box, Jp() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
}

// Somebody on a stage, who begins to jump.
void FriendForm::DrawStage(Graphics& g, const Edges& box) {
    DrawSeb(g, RESFRIEND_SEB_FOUNDATION, box.Left + 4, box.Top + 6);
    // The first picture is held until JUMP_FRAME. From then on frame_ itself is passed, not the
    // time since the jump, so the animation is entered at its frame 30.
    DrawSeb(g, RESFRIEND_SEB_JUMP_ASSIST01, box.Left + 46, box.Top + 70, frame_ < JUMP_FRAME ? 0 : frame_);
}

// Starts with the jump in DrawStage, as both wait for JUMP_FRAME. The effect lasts 16 frames with
// 4 for each picture: at frame_ 41, 11 / 4 gives picture 2. Only the effect stands at x; the
// exclamation mark has its place in the box and shows from the beginning.
void FriendForm::DrawBurst(Graphics& g, const Edges& box, int32_t x) {
    constexpr int32_t Frames = 16;
    const int32_t frame = frame_ - JUMP_FRAME;
    if (frame >= 0 && frame < Frames) {
        DrawSeb(g, RESFRIEND_SEB_EFFECT00, x, box.Top + 23, frame / 4);
    }
    DrawSeb(g, RESFRIEND_SEB_EXCLAMATION_MARK00, box.Left + 94, box.Top + 13);
}

// The news comes from the top, a row of pixels in each frame.
void FriendForm::DrawNews(Graphics& g, StringView text, int32_t x, const Edges& box, int32_t anchor) {
    const int32_t y = box.Top + 41;
    // The text is drawn whole each time, and only the clip grows, from nothing at frame 0. Its
    // height is limited so that it ends at 240 at the latest.
    g.PushClip(0, float(y), 240, float(std::min(240 - y, frame_)));
    TextLayout::Draw(g, text, float(x), float(y), float(box.Right - 2 - x), 30, Graphics::BLACK, 4, anchor);
    g.PopClip();
}

// Behind a bonus the office is dark, unless the player wants it fast rather than beautiful.
void FriendForm::Dim(Graphics& g) {
    constexpr int32_t TopBar = 22;
    if (AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_QUALITY] == 0) {
        return;
    }
    const Square view = Square::Get();
    // Puts the caller's origin aside, since the darkness covers the whole width of the view below
    // the top bar, not just the square of the page.
    g.PushOrigin(0, 0, false);
    g.PushRenderMode(Graphics::OP_ADD, 48, 207);
    g.FillRect(0, TopBar, float(view.ViewWidth), float(view.ViewHeight - TopBar), Graphics::BLACK);
    g.PopRenderMode();
    g.PopOrigin();
}

// A band opens across the view, a title comes in, and then the panel.
void FriendForm::DrawOffer(Graphics& g) {
    constexpr int32_t TitleFrame = 8, PanelFrame = 16;
    Dim(g);
    // Only the vertical origin is kept; horizontally the band starts at the view's edge. The
    // center is relative to that origin: with top 24 it is 108, which is 132 in the view, midway
    // between 24 and 240.
    const int32_t viewWidth = Square::Get().ViewWidth, top = g.GetOriginY(), center = (240 - top) / 2;
    g.PushOrigin(0, float(top), false);
    // Restores the origin on the early return below, too.
    Finally origin([&g] { g.PopOrigin(); });

    // In a view 240 wide the band grows by 45 a frame and is complete at frame 6, when 270 is cut
    // to 240. The height gets there in the same frame, as 78 is cut to 66, so the band stands
    // still before the title comes at frame 8.
    const int32_t width = std::min(viewWidth, frame_ * ((viewWidth - 60) / 4));
    const int32_t height = std::min(frame_ * 13, 66);
    g.PushRenderMode(Graphics::OP_ADD, 192, 63);
    DrawBonusObi(g, 0, center - height / 2, width, height, int32_t(0xFFF1B232), int32_t(0xFFEAD70C),
                 int32_t(0xFFF6DE0C));
    g.PopRenderMode();
    if (frame_ < TitleFrame) {
        return;
    }

    const int32_t titleX = SlideIn(153, frame_ - TitleFrame);
    WindowKit::FillRect3(g, titleX, center - 39, 153, 19, int32_t(0xFFFFD219), int32_t(0xFFFFE048),
                         int32_t(0xFFFFFAE2));
    const bool play = type_ == TYPE_PLAY_BONUS1;
    const String title =
        play ? LT(u"ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ(<0>分毎)", friendData_.PLAY_BONUS_INTERVAL_MINUTE) : u"ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ";
    g.DrawString(title, float(titleX + 76), float(center - 36), Graphics::ANCHOR_CENTER, Graphics::BLACK);
    if (frame_ >= PanelFrame) {
        DrawOfferPanel(g, SlideIn(204, frame_ - PanelFrame), center);
    }
}

void FriendForm::DrawOfferPanel(Graphics& g, int32_t x, int32_t center) {
    // From this frame on the assistants clap instead of talking, and the buttons are there.
    const bool play = type_ == TYPE_PLAY_BONUS1, ready = frame_ >= PLAY_BONUS_END_FRAME;
    WindowKit::FillRect2(g, x, center - 16, 204, 54, int32_t(0xFF07389E), int32_t(0xFFCED998));
    WindowKit::DrawGradation(g, x + 2, center - 14, 0, 0, 200, 50, 0x72, 0x8E, 0xB0, 0x50, 0x56, 0x9B);
    // The inside of the panel without its border of 2 pixels; what reaches beyond it of the
    // assistants is cut off.
    g.PushClip(float(x + 2), float(center - 14), 200, 50);
    DrawSeb(g, ready ? RESFRIEND_SEB_CLAP_ASSIST01R : RESFRIEND_SEB_TALK_ASSIST01R, x + 16, center + 41,
            frame_);
    DrawSeb(g, ready ? RESFRIEND_SEB_CLAP_ASSIST00D : RESFRIEND_SEB_TALK_ASSIST00D, x + 190, center + 41,
            frame_);
    g.PopClip();

    const int32_t friends = int32_t(friendData_.newFriendList_.size()), bonus = friendData_.GetPlayBonus();
    const int32_t minutes = friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF];
    const String text =
        play ? PlayTime(u"ﾌﾚﾝﾄﾞから <co=254,233,1><0></co>時間<co=254,233,1><1></co>分 取得", minutes)
             : LT(u"フレンドが<co=254,233,1><0>人</co>増えました!", friends);
    TextLayout::Draw(g, text, float(x + 102), float(center - 11), Graphics::WHITE, Graphics::ANCHOR_CENTER);
    DrawSeb(g, RESFRIEND_SEB_TICKET, x + 59, center + 2, frame_);
    // The sum for all new friends: 3 of them at 7 each show 21.
    DrawNumImage(g, RESFRIEND_SEB_NUM_TICKET, play ? bonus : friends * friendData_.PLAY_NEW_FRIEND_BONUS,
                 x + 87, center + 5, 0, Graphics::ANCHOR_CENTER);
    DrawSeb(g, RESFRIEND_SEB_GET, x + 98, center + 4);
    if (play && bonus >= friendData_.PLAY_BONUS_MAX) {
        DrawLabel(g, u"(最大)", x + 133, center + 5, Graphics::ANCHOR_LEFT, Graphics::WHITE);
    }
    if (ready) {
        g.SetColor(Graphics::WHITE);
        // The values 0 and 1 are those of select_, for yes and no. The touch margins are 20 on the
        // outer sides but 10 between the buttons, which keeps the two areas apart.
        DrawButton(g, u"受け取る", x + 67, center + 21, 0, select_ == 0, {20, 10, 15, 15});
        DrawButton(g, u"また次回", x + 139, center + 21, 1, select_ == 1, {10, 20, 15, 15});
    }
}

// Draws nothing up to a height of 5. The lower stripe comes last and so lies over the rest where a
// low band has no room for all parts; at 6 the two stripes overlap.
void FriendForm::DrawBonusObi(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                              int32_t color1, int32_t color2, int32_t color3) {
    constexpr int32_t Stripe = 5;
    if (height <= Stripe) {
        return;
    }
    WindowKit::FillRect(g, x, y, width, Stripe, color1);
    if (height >= 7) {
        WindowKit::FillRect(g, x, y + Stripe, width, 1, color2);
        if (height >= 13) {
            // 12 rows go to the two stripes and the two lines next to them, so a height of 66
            // leaves 54 for the middle and 13 leaves a single row.
            WindowKit::FillRect(g, x, y + Stripe + 1, width, height - 12, color3);
        }
        WindowKit::FillRect(g, x, y + height - Stripe - 1, width, 1, color2);
    }
    WindowKit::FillRect(g, x, y + height - Stripe, width, Stripe, color1);
}

void FriendForm::DrawNumImage(Graphics& g, int32_t seb, int64_t value, int32_t x, int32_t y, int32_t padding,
                              int32_t anchor) {
    constexpr int32_t Minus = 45;
    if (!resFriend_) {
        return;
    }
    const Seb& images = *resFriend_->GetSeb(seb);
    // The size of the 0 counts for every digit, so numbers keep even steps.
    const Sprite digit = images.GetSprite(0, 0);
    const String text = Text(value);
    const int32_t step = digit.W + padding;
    // No padding follows the last digit: two digits of 8 with a padding of 1 take 2 * 9 - 1 = 17
    // pixels. A minus sign takes as much room as a digit.
    const auto corner =
        Graphics::GetAnchorPosition(x, y, int32_t(text.size()) * step - padding, digit.H, anchor);
    x = corner.x;
    for (const char16_t unit : text) {
        if (unit != u'-') {
            images.DrawFrame(g, float(x), float(corner.y), unit - u'0');
        } else if (images.GetMaxFrame() > Minus) {
            images.DrawFrame(g, float(x), float(corner.y), Minus);
        } else {
            // These pictures have no minus sign, so it is written as text, with a white copy one
            // pixel to the lower right beneath the black one.
            g.DrawString(u"-", float(x + 1), float(corner.y + 1), Graphics::TopLeft, Graphics::WHITE);
            g.DrawString(u"-", float(x), float(corner.y), Graphics::TopLeft, Graphics::BLACK);
        }
        x += step;
    }
}

std::optional<Rect> FriendForm::DrawRandomFriend(Graphics& g, int32_t center, int32_t top) {
    // Other screens call this without any page of friends having been opened, so the pictures may
    // not be loaded yet.
    LoadResource();
    const std::optional<Friend>& player = MyFriend::GetInstance().GetRandomFriend();
    if (!resFriend_ || !player) {
        return std::nullopt;
    }
    const auto line = [&](StringView text, int32_t y) {
        g.DrawString(text, float(center), float(y), Graphics::ANCHOR_CENTER, Graphics::WHITE);
    };
    const Rect area(center - 75, top, 150, 53);
    g.PushRenderMode(Graphics::OP_ADD, 200, 55);
    WindowKit::DrawGradation(g, area.X + 1, top + 1, 0, 0, 148, 51, 0x63, 0x54, 0x95, 0x9F, 0x80, 0xBA);
    g.PopRenderMode();
    WindowKit::DrawRect(g, area.X, top, 148, 51, int32_t(0xFF5C3268));
    line(Name(*player), top + 4);
    line(PlayTime(u"ﾌﾟﾚｲ <0>時間<1>分", player->minute_), top + 20);
    g.SetColor(int32_t(0xFF553210));
    g.DrawStringBold(u"申請してみる", float(center), float(top + 37), int32_t(0xFFFFF6DE),
                     Graphics::ANCHOR_CENTER);
    DrawSeb(g, RESFRIEND_SEB_STUDENT, center - 71, top + 50, 2);
    DrawSeb(g, RESFRIEND_SEB_STUDENT, center + 54, top + 50, 1);
    DrawSeb(g, RESFRIEND_SEB_TRIAL, center - 33, top - 11);
    // The panel adds no touch itself; the caller gets the area to do so.
    return area;
}

} // namespace game
