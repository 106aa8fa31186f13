// The list, and the windows that ask and tell about a friend.
#include "framework/app/TouchOption.h"
#include "game/online/FriendForm.h"
#include "game/online/WindowKit.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Middle = 120;
constexpr int32_t Note = int32_t(0xFFB5B5BA);

void DrawLine(Graphics& g, StringView text, int32_t y, int32_t color = Graphics::BLACK) {
    g.DrawString(text, Middle, float(y), Graphics::ANCHOR_CENTER, color);
}

} // namespace

void FriendForm::DrawList(Graphics& g) {
    const auto& minutes = friendData_.friSave_.ints;
    const int32_t played = minutes[FriendData::FRISAVEI_MINUTE_MY];
    WindowStyle style{.SideSpace = 11, .TopSpace = 2, .BottomSpace = 21, .Flag = WNDFLAG_BOX};
    // Page numbers are given to the window only when there is something to turn.
    if (GetPageMax() > 1) {
        style.Page = page_;
        style.PageMax = GetPageMax();
    }
    // The name fills <0>, so the time moves on to <1> and <2>: 135 minutes show as 2 and 15.
    const String title =
        LT(u"<0>  <1>時間 <2>分", Text(friendData_.GetFriendName(), u'\t', played / 60, u'\t', played % 60));
    // The window comes first, because everything below is placed relative to the box it returns.
    const Edges box = DrawWindow(g, 224, 224, title, style).Box;
    DrawLabel(g, u"前回起動時", box.Left + 6, box.Top + 5, Graphics::TopLeft, Graphics::BLACK);
    DrawLabel(g, u"累計", box.Left + 91, box.Top + 5, Graphics::TopLeft, Graphics::BLUE);
    DrawLabel(g, PlayTime(u"<0>時間<1>分", minutes[FriendData::FRISAVEI_MINUTE_PREVIOUS]), box.Right - 5,
              box.Top + 5, Graphics::ANCHOR_RIGHT, Graphics::BLUE);
    for (int32_t row = 0; row < FRIEND_LIST_MAX; ++row) {
        constexpr int32_t Height = 32;
        const int32_t y = box.Top + 20 + Height * row;
        // Places beyond FRIEND_MAX get neither a picture nor a touch area, so on a short last page
        // they can't be chosen by touch.
        if (const Row content = GetRow(row); content.Kind != Row::Missing) {
            DrawRow(g, content, box, y);
            AddTouch(g, {box.Left + 3, y, 196, Height}, GameView::VALUE_SELECT | row, {5, 5, 0, 0});
        }
    }
    // -1 matches neither button, so both stay unlit while a list row is selected.
    const int32_t footer = GetBoxFooterY(box.Bottom), button = select_ == FRIEND_LIST_MAX ? select2_ : -1;
    g.SetColor(Graphics::BLACK);
    // The buttons' values carry on after the rows, which use 0 to FRIEND_LIST_MAX - 1. They sit at
    // a third and two thirds of the box, each moved 16 outwards: in a box 210 wide, at 54 and 156.
    DrawButton(g, u"ﾌﾚﾝﾄﾞ説明", box.Left + box.Width() / 3 - 16, footer, FRIEND_LIST_MAX, button == 0,
               {20, 20, 10, 10});
    DrawButton(g, u"IDを教える", box.Left + 2 * box.Width() / 3 + 16, footer, FRIEND_LIST_MAX + 1,
               button == 1, {20, 20, 10, 10});
}

void FriendForm::DrawRow(Graphics& g, const Row& row, const Edges& box, int32_t y) {
    const int32_t left = box.Left + 10, right = box.Right - 10;
    const int32_t ground = row.Who ? Graphics::WHITE : int32_t(0xFF59A799);
    WindowKit::FillRect2(g, box.Left + 3, y, 196, 32, int32_t(0xFF1F504B), ground);
    // DrawList leaves out missing rows, so a row without a friend is a free place here. It has to
    // return before Who is dereferenced below.
    if (!row.Who) {
        return DrawLabel(g, u"フレンドを探す", Middle, y + 10, Graphics::ANCHOR_CENTER, Graphics::WHITE);
    }
    const bool asks = row.Kind == Row::Request;
    // A request needs two lines, so its first one starts higher; a friend's single line sits in
    // the middle of the row.
    const int32_t line = y + (asks ? 2 : 10);
    DrawLabel(g, Name(*row.Who), left, line, Graphics::ANCHOR_LEFT, Graphics::BLACK);
    DrawLabel(g, PlayTime(u"<0>時間<1>分", row.Who->minute_), right, line, Graphics::ANCHOR_RIGHT,
              asks ? Graphics::BLACK : Graphics::RED);
    if (asks) {
        DrawLabel(g, u"から申請があります。", left, y + 18, Graphics::ANCHOR_LEFT, Graphics::BLACK);
        // Counts the requests besides the one shown: three waiting give 2, a single one gives no
        // text.
        if (const int64_t others = int64_t(friendData_.applyList_.size()) - 1; others > 0) {
            DrawLabel(g, LT(u"他<0>件", others), right, y + 18, Graphics::ANCHOR_RIGHT, Graphics::BLACK);
        }
    }
}

// A window with a mark on both sides of its text.
FriendForm::Edges FriendForm::DrawWarning(Graphics& g, StringView title) {
    const WindowStyle style{.SideSpace = 5, .TopSpace = 6, .BottomSpace = 7, .Flag = WNDFLAG_BOX};
    // The box is handed back so that callers can place their text between the two marks.
    const Edges box = DrawWindow(g, 212, 118, title, style).Box;
    DrawSeb(g, RESFRIEND_SEB_EXCLAMATION_MARK00, box.Left + 13, box.Top + 13);
    DrawSeb(g, RESFRIEND_SEB_EXCLAMATION_MARK00, box.Right - 34, box.Top + 13);
    return box;
}

void FriendForm::DrawQuestion(Graphics& g) {
    // All the questions are about one person, so friend_ must be set before such a page is drawn.
    const Friend& player = Deref(friend_);
    const Edges box = DrawWarning(g, u"確認");
    if (type_ == TYPE_REFUSE2) {
        // Starting at 30 with a width of 180, the text is centred on 120, the same as Middle.
        TextLayout::Draw(g, LT(u"<0>さん\nを削除しますか?", player.name_.Get()), 30, float(box.Top + 11), 180,
                         28, int32_t(0xFF373737), 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else {
        const auto line = [&](StringView text, int32_t y) {
            // Leaves 36 free on the left and the right, so that the text keeps clear of the marks.
            TextLayout::Draw(g, text, float(box.Left + 36), float(y), float(box.Width() - 72), 12,
                             Graphics::BLACK, 0, Graphics::ANCHOR_CENTER);
        };
        line(Name(player), box.Top + 11);
        line(PlayTime(u"ﾌﾟﾚｲ <0>時間<1>分", player.minute_), box.Top + 27);
    }
    if (type_ == TYPE_APPLY) {
        DrawLine(g, u"承認まで時間がかかります", box.Top + 46, Note);
        DrawButtons(g, box, u"申請する", u"やめる", 0);
    } else if (type_ == TYPE_APPROVE) {
        DrawLine(g, u"反映まで時間がかかります", box.Top + 46, Note);
        DrawButtons(g, box, u"承認する", u"拒否する", 0);
    } else {
        DrawLine(g, u"※相手には通知されません※", box.Top + 46, Note);
        // Refusing and deleting share this branch, and the state decides the word: a friend is
        // deleted, someone who only asked is refused. Accept uses the same state to decide on a
        // second question.
        DrawButtons(g, box, player.state_ == Friend::STATE_FRIEND ? u"削除する" : u"拒否する", u"もどる", 0);
    }
}

void FriendForm::DrawButtons(Graphics& g, const Edges& box, StringView first, StringView second,
                             int32_t shift) {
    const int32_t y = box.Bottom - 19;
    g.SetColor(Graphics::BLACK);
    // The values 0 and 1 are those of select_ in StepQuestion: the first button leads to Accept,
    // the second to Decline. Callers must therefore pass the agreeing text first.
    DrawButton(g, first, box.Left + box.Width() / 3 - 16 + shift, y, 0, select_ == 0, {20, 20, 10, 10});
    DrawButton(g, second, box.Left + 2 * box.Width() / 3 + 16 + shift, y, 1, select_ == 1, {20, 20, 10, 10});
}

void FriendForm::DrawApplied(Graphics& g) {
    // The name comes last in other languages.
    static const TextFormat down(u",,+16"), up(u",,-16");
    const WindowStyle style{.SideSpace = 4, .TopSpace = 6, .BottomSpace = 7, .Flag = WNDFLAG_BOX};
    const Edges box = DrawWindow(g, 232, 118, u"報告", style).Box;
    g.DrawString(down, Name(Deref(friend_)), Middle, float(box.Top + 11), Graphics::ANCHOR_CENTER,
                 Graphics::BLACK);
    g.DrawString(up, u"に申請しました。", Middle, float(box.Top + 27), Graphics::ANCHOR_CENTER,
                 Graphics::BLACK);
    DrawLine(g, u"許可されるまでお待ちください", box.Top + 46, Note);
    // The first button sends the mail through Accept, which leaves this page open; the second
    // closes it through Decline.
    DrawButtons(g, box, u"友達に知らせよう", u"閉じる", 8);
}

void FriendForm::DrawError(Graphics& g) {
    const Edges box = DrawWarning(g, u"報告");
    // The layout must have been made before the first drawing. text_, which holds the typed words
    // on the entry pages, is the small line below the message here.
    Deref(textLay_).Draw(g, float(box.Left + 37), float(box.Top + 8));
    DrawLabel(g, text_, Middle, box.Top + 61, Graphics::ANCHOR_CENTER, Note);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void FriendForm::DrawAbout(Graphics& g) {
    const WindowStyle style{.SideSpace = 10, .TopSpace = 5, .BottomSpace = 25, .Flag = WNDFLAG_BOX};
    const Edges box = DrawWindow(g, 224, 173, u"フレンドについて", style).Box;
    Deref(textLay_).Draw(g, float(box.Left), float(box.Top));
    // frame_ makes these two figures move; the marks in DrawWarning are drawn without it.
    DrawSeb(g, RESFRIEND_SEB_TALK_ASSIST01R, box.Left + 17, box.Bottom - 5, frame_);
    DrawSeb(g, RESFRIEND_SEB_TALK_ASSIST00D, box.Right - 17, box.Bottom - 5, frame_);
    g.SetColor(Graphics::BLACK);
    // Calls DrawCommand directly, not DrawButton, so the label gets no touch area of its own; the
    // touch added below serves for closing.
    WindowKit::DrawCommand(g, u"閉じる", Middle, GetBoxFooterY(box.Bottom), Graphics::ANCHOR_CENTER, true,
                           10);
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

} // namespace game
