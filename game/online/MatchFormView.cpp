// What the screens of other players look like.
#include "framework/app/TouchOption.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/Image.h"
#include "game/menus/Writing.h"
#include "game/online/ConnectForm.h"
#include "game/online/MatchForm.h"
#include "game/online/WindowKit.h"
#include "game/screen/GameForm.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Blue = int32_t(0xFF3C64C8), Green = int32_t(0xFF3CC864), Line = int32_t(0xFFCEBB99);
// The board that the players of the list stand on.
constexpr int32_t DarkWood = int32_t(0xFF331912), Wood = int32_t(0xFF6C392E), LightWood = int32_t(0xFFA85F50),
                  Frame = int32_t(0xFF834437), Paper = int32_t(0xFFFEF2DE), Empty = int32_t(0xFFEECE95);

// A plate is 50 high, which leaves one pixel of the board between two rows.
constexpr int32_t RowStep = 51;

} // namespace

void MatchForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // Nothing is drawn before the first Update or while another screen has the turn.
    if (update_ == 0 || !Active()) {
        return;
    }
    if (!job_ || type_ == TYPE_MATCHING) { // a ranking has nothing to show before
        constexpr int32_t BelowBar = 13;
        const auto square = PushSquare(g);
        // A GameForm below shifts the content down by 13. With no form below, the cast gives null
        // and nothing is shifted.
        const bool inGame = dynamic_cast<const GameForm*>(formMan_->GetDownForm().get());
        g.PushOrigin(0, inGame ? BelowBar : 0, true);
        // Takes the origin back at the end of the block, also when the drawing throws, and before
        // the square is given up.
        const Finally ended([&g] { g.PopOrigin(); });
        type_ == TYPE_MATCHING ? DrawMatching(g) : DrawRanking(g);
    }
    if (job_) {
        ConnectForm::DrawConnect(g);
    }
}

void MatchForm::DrawRanking(Graphics& g) {
    const Edges box = DrawWindow(g, 226, 220, u"訪問者ランキング",
                                 {.SideSpace = 8, .TopSpace = 24, .BottomSpace = 21, .Flag = WNDFLAG_BOX})
                          .Box;
    const int32_t head = box.Top - 16;
    g.SetColor(Blue);
    g.DrawString(Text(LT(u"人気の旅館TOP"), TOPRANK_MAX), float(box.Left + 10), float(head));
    g.DrawString(u"女将", float(box.Left + 135), float(head), Graphics::ANCHOR_CENTER);
    g.DrawString(u"訪問者", float(box.Right - 5), float(head), Graphics::ANCHOR_RIGHT);
    // The lines are drawn for all seven places, even when fewer players have come. The first row
    // lies at box.Top + 11, the last at box.Top + 137.
    for (int32_t row = 0; row < TOPRANK_MAX; ++row) {
        const int32_t y = box.Top + 11 + 21 * row;
        WindowKit::DrawLine(g, box.Left + 9, y + 12, box.Right - 10, y + 12, Line);
        if (row < int32_t(userList_.size())) {
            const UserRecord& user = At(userList_, row);
            // Players who share a rank show it once: with ranks 1, 2, 2, 4 the third row has no
            // number. The test for row > 0 must come first, since the top row has none above it.
            DrawPlace(g, user, row > 0 && user.rank == At(userList_, row - 1).rank, box, y);
        }
    }
    // Without an own place in the ranking the footer stays empty.
    if (!self_.empty()) {
        const UserRecord& self = self_.front();
        const String text = Text(LT(u"貴方の旅館は <co=3c64c8>"), Comma(self.visitor),
                                 LT(u"人</co>に訪問され <co=3c64c8>"), self.rank, LT(u"位</co>です"));
        g.SetColor(Graphics::BLACK);
        g.DrawText(text, 13, float(GetBoxFooterY(box.Bottom)), 214, Graphics::ANCHOR_CENTER);
    }
}

void MatchForm::DrawPlace(Graphics& g, const UserRecord& user, bool sameRank, const Edges& box, int32_t y) {
    if (!sameRank) {
        g.DrawString(Text(user.rank, LT(u"位")), float(box.Left + 10), float(y), Graphics::ANCHOR_LEFT, Blue);
    }
    Writing::Centred(g, Ink::Text, user.innName, box.Left + 32, y, 76, 12);
    Writing::Centred(g, Blue, user.name, box.Left + 110, y, 50, 12);
    g.DrawString(Text(user.visitor, LT(u"人")), float(box.Right - 10), float(y), Graphics::ANCHOR_RIGHT,
                 Ink::Text);
}

void MatchForm::DrawMatching(Graphics& g) {
    const Edges box =
        DrawWindow(g, 226, 220, u"全国の旅館", {.SideSpace = 8, .TopSpace = 24, .BottomSpace = 21}).Box;
    // Three rows of 51 give 153.
    const int32_t width = box.Right - box.Left, height = USER_MAX * RowStep;
    g.DrawString(u"訪問する旅館を選びましょう", 120, float(box.Top - 16), Graphics::ANCHOR_CENTER, Blue);
    // The three fills lie on top of one another, each a little smaller. What stays visible is one
    // pixel of Wood at the top and left and one of DarkWood at the right and bottom, so the board
    // looks raised.
    WindowKit::FillRect(g, box.Left, box.Top + 2, width, height + 3, DarkWood);
    WindowKit::FillRect(g, box.Left, box.Top + 2, width - 1, height + 2, Wood);
    WindowKit::FillRect(g, box.Left + 1, box.Top + 3, width - 2, height + 1, LightWood);
    for (int32_t row = 0; row < USER_MAX; ++row) {
        // The reference height that the plates and texts of a row are placed around: box.Top + 39,
        // + 90 and + 141.
        const int32_t middle = box.Top + 39 + RowStep * row;
        // Null stands for a row that no player fills; its plates are still drawn, in the empty
        // colour.
        const UserRecord* user = row < int32_t(userList_.size()) ? &At(userList_, row) : nullptr;
        DrawPlates(g, user, box, middle);
        if (user) {
            DrawUser(g, *user, box, middle);
        }
        // While a request runs, the rows take no touches, so a second one can't be started from
        // here. The area reaches two pixels above and below the plates.
        if (user && !job_) {
            GameView::AddTouch(g, GameView::ID_LIST, box.Left, middle - 37, width, 54,
                               GameView::VALUE_SELECT | row, TouchOption::Create(TouchOption::FLAG_MARKER));
        }
    }
    DrawCommand(g, Refresh, u"リストを更新", 65, box.Bottom + 4);
    DrawCommand(g, ShowRanking, u"ランキング", 175, box.Bottom + 4);
}

// The plates for the picture and for the texts.
void MatchForm::DrawPlates(Graphics& g, const UserRecord* user, const Edges& box, int32_t middle) {
    const int32_t width = box.Right - box.Left;
    // The picture's plate covers Left + 2 to Left + 52. The text plate begins one pixel further on
    // and ends 2 before the right edge.
    WindowKit::FillRect2(g, box.Left + 2, middle - 35, 50, 50, Frame, Empty);
    WindowKit::FillRect2(g, box.Left + 53, middle - 35, width - 55, 50, Frame, user ? Paper : Empty);
}

void MatchForm::DrawUser(Graphics& g, const UserRecord& user, const Edges& box, int32_t middle) {
    // The plate is 50 wide with a frame of one pixel, so 48 fits inside it. The whole picture is
    // scaled to that, whatever its own size.
    constexpr int32_t PictureSize = 48;
    if (user.image) {
        g.DrawScaledImage(user.image, float(box.Left + 3), float(middle - 34), PictureSize, PictureSize, 0, 0,
                          user.image->GetWidth(), user.image->GetHeight());
    }
    const int32_t left = box.Left + 57, right = box.Right - 6;
    const auto atRight = [&](StringView text, int32_t x, int32_t y, int32_t color) {
        g.DrawString(text, float(x), float(y), Graphics::ANCHOR_RIGHT, color);
    };
    Writing::Box(g, Blue, user.innName, left, middle - 32, 66, 12);
    // The name begins 2 pixels after the 66 of the inn's name and ends 15 before the right edge,
    // where the country stands.
    Writing::Box(g, Ink::Text, user.name, left + 68, middle - 32, right - 15 - left - 68, 12,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    atRight(user.country, right, middle - 32, Green);
    // Both are counted from 0, so year 2 and month 3 are shown as 3 and 4.
    const String date = Text(StringUtil::Format(user.year + 1, 2), LT(u"年"),
                             StringUtil::Format(user.month + 1, 2), LT(u"月"));
    g.DrawString(date, float(left), float(middle - 16), Graphics::ANCHOR_LEFT, Ink::Text);
    // The width of the date depends on font and digits, so it is measured, and the money gets what
    // is left of the line.
    const int32_t besideDate = left + g.StringWidth(date) + 4;
    Writing::Box(g, Ink::Text, YEN(user.money), besideDate, middle - 16, right - besideDate, 12,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    g.DrawString(u"訪問者", float(left), float(middle), Graphics::ANCHOR_LEFT, Blue);
    atRight(Text(user.visitor, LT(u" 人")), right, middle, Ink::Text);
}

void MatchForm::DrawCommand(Graphics& g, Command command, StringView text, int32_t x, int32_t y) {
    g.SetColor(Graphics::BLACK);
    // Both commands share the last row, so being selected takes that row and the matching
    // command_. During a request neither is marked.
    const Rect area = WindowKit::DrawCommand(g, text, x, y, Graphics::ANCHOR_CENTER,
                                             select_ == USER_MAX && command_ == command && !job_, 10);
    if (!job_) {
        // One touch carries two values: the row, USER_MAX, and the command, which SetTouchValue
        // stores in command_. Select needs both to know what was meant.
        GameView::AddTouch(g, GameView::ID_DLGCMD, area.X, area.Y, area.Width, area.Height,
                           GameView::VALUE_SELECT | USER_MAX,
                           TouchOption::Create().ExtendValues({GameView::VALUE_SELMENU | command}));
    }
}

} // namespace game
