// What the network rankings look like.
#include "framework/app/TouchOption.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "framework/text/Balloon.h"
#include "framework/text/TextLayout.h"
#include "game/media/Resources.h"
#include "game/menus/Writing.h"
#include "game/online/RankForm.h"
#include "game/state/Amounts.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

namespace {

// Title is a colour here and a function in RankForm.cpp. Both are in unnamed namespaces, so they
// don't clash.
constexpr int32_t Navy = int32_t(0xFF000064), Title = int32_t(0xFF2035E3), Yellow = int32_t(0xFFEFE320),
                  Players = int32_t(0xFFAAAAFF), PagePlayers = int32_t(0xFF6A67E1);

constexpr int32_t Middle = Graphics::ANCHOR_MIDDLE, RightMiddle = Graphics::ANCHOR_RIGHT | Middle,
                  LowerRight = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;

// Animations of the common set, and their frames.
enum Picture : int32_t {
    Icons = 14, // laurel, medal
    Arrows = 15,
    // The frames count from 0 in the order of the notes: DrawList takes frame 0 of this one,
    // DrawPage frame 1.
    WindowFrame = 22, // of the list, of a page
    Plates = 23,      // of the player's result, of the best players
    Back = 24,
    Confetti = 25,
    Glory = 26,
    Button = 27, // as it is, chosen
};

void DrawPicture(Graphics& g, Picture picture, int32_t x, int32_t y, int32_t frame = 0) {
    Deref(Resources::resCom_).DrawSeb(g, float(x), float(y), picture, frame);
}

String Place(int32_t rank) {
    return Language::LT(u"<0>位", Amounts::Comma(rank));
}

String OfPlayers(int32_t count) {
    return Language::LT(u"<0>人中", Amounts::Comma(count));
}

} // namespace

void RankForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    DrawBackground(g);
    if (state_ == Loading) {
        return DrawLoading(g);
    }
    {
        // The block ends the square's lifetime before the hint, which is placed by the size of the
        // whole view and not by the 240 units of the square.
        const auto square = PushSquare(g);
        state_ == Top ? DrawList(g) : DrawPage(g);
    }
    // Asks all rankings, not only the rows in sight, so scrolling doesn't make the hint come and
    // go.
    if (state_ == Top && std::ranges::any_of(rankings_, &Ranking::NowLoad)) {
        DrawHint(g);
    }
}

void RankForm::DrawBackground(Graphics& g) {
    const Square view = Square::Get();
    Deref(Resources::resCom_).GetSeb(Back)->DrawRepeat(g, 0, 0, view.ViewWidth, view.ViewHeight, 0);
}

void RankForm::DrawLoading(Graphics& g) {
    const Square view = Square::Get();
    // A veil over the background, which Draw has painted before; the animation goes on top of
    // both.
    g.FillRect(0, 0, float(view.ViewWidth), float(view.ViewHeight), Graphics::GetColorOfRGB(0, 0, 0, 64));
    Peltalib::DrawConnectingAnim(g, float(view.ViewWidth / 2), float(view.ViewHeight / 2 + 12), true);
}

void RankForm::DrawList(Graphics& g) const {
    DrawPicture(g, WindowFrame, 120, 120);
    Writing::Centred(g, Graphics::WHITE, u"現在開催中のNetﾗﾝｷﾝｸﾞ", 40, 5, 160, 20);
    // The strip ends at 47, just above the first button at 51, so the figures are cut off there
    // and don't reach into the rows.
    g.PushClip(0, 25, 240, 22); // they look over the edge
    Paint::DrawHuman(g, 30, 27, 2, 0, 4);
    Paint::DrawHuman(g, 195, 27, 10, 15, 8);
    g.PopClip();
    Writing::Centred(g, Ink::Text, LT(u"<0>さんの順位", u"(ユーザー名未取得)"), 50, 30, 140, 16);
    if (rankings_.empty()) {
        return Writing::Centred(g, Graphics::WHITE, u"現在開催されていません", 30, 45, 180, 190);
    }
    const int32_t rows = int32_t(rankings_.size());
    for (int32_t row = scrollY_; row < std::min(scrollY_ + Shown, rows); ++row) {
        // y lies near the lower edge of a row, and DrawRow measures upwards from it. With scrollY_
        // at 1, rows 1 to 4 get 89, 133, 177 and 221, and their buttons start 38 higher.
        const int32_t y = 89 + 44 * (row - scrollY_);
        DrawPicture(g, Button, 15, y - 38, row == select_ ? 1 : 0);
        DrawRow(g, At(rankings_, row), y);
        // The row shares one number with the VALUE_SELECT flag, which works as long as row numbers
        // stay below the flag's bits.
        GameView::AddTouch(g, GameView::ID_DLGSEL, 15, y - 38, 198, 40, GameView::VALUE_SELECT | row);
    }
    // VALUE_FORMY ties the bar to scrollY_ through GetTouchValue and SetTouchValue. It is given
    // the number of rows and how many of them show, here 5 and 4.
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 225, 54, 3, 169, GameView::VALUE_FORMY,
                       TouchOption::Create(std::vector{rows, Shown}));
}

void RankForm::DrawRow(Graphics& g, const Ranking& ranking, int32_t y) {
    {
        Writing::Box(g, Title, ranking.Name, 25, y - 33, 120, 14);
        // Pushed after the name, so the name keeps the size that was set before and only the time
        // is small. The blocks end each font before the next one is pushed.
        const auto font = PushFontSize(g, 10);
        Writing::Centred(g, Graphics::WHITE, ListTime(GetRankngEndTime(ranking.Date)), 154, y - 32, 52, 13);
    }
    {
        const auto font = PushFontSize(g, 16);
        const String place = ranking.Rank < 1 ? u"-----" : Place(ranking.Rank);
        Writing::Box(g, Navy, place, 23, y - 21, 110, 20, LowerRight);
        // The slash has its own place between the two boxes: the rank ends at 23 + 110 = 133 and
        // the number of players starts at 143. Both are aligned to the right, so the slash stays
        // put whatever their length.
        g.DrawString(u"/", 139, float(y - 1), Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, Navy);
    }
    const auto font = PushFontSize(g, 11);
    Writing::Box(g, Players, OfPlayers(ranking.All), 143, y - 21, 65, 20, LowerRight);
}

// How long a ranking still runs; in its last minute nothing is said.
String RankForm::ListTime(const std::optional<TimeLeft>& left) {
    if (!left) {
        return LT(u"開催中");
    }
    // The order of the tests matters, as Hours and Minutes are totals: a ranking with 3 days left
    // has 73 hours too, and has to stop at the days.
    const String text = left->Seconds < 1   ? LT(u"<co=3c64c8>終了</co>")
                        : left->Days >= 1   ? LT(u"<co=3c64c8>残り</co> <0>日", left->Days)
                        : left->Hours >= 1  ? LT(u"<co=3c64c8>残り</co> <0>時間", left->Hours)
                        : left->Minutes > 0 ? LT(u"<co=3c64c8>残り</co> <0>分", left->Minutes)
                                            : String();
    return TextLayout::RemoveColorTag(text); // the plate is dark
}

String RankForm::PageTime(const std::optional<TimeLeft>& left) {
    // The same order as in ListTime, but the last minute does get a text, with 0 minutes. An end
    // 600 seconds away reads as 10 minutes, and a second later as 9, as fractions are dropped.
    return !left               ? LT(u"開催中です")
           : left->Seconds < 1 ? LT(u"開催終了しています")
           : left->Days >= 1   ? LT(u"あと<0>日で終了します", left->Days)
           : left->Hours >= 1  ? LT(u"あと<0>時間で終了します", left->Hours)
                               : LT(u"あと<0>分で終了します", left->Minutes);
}

// At the lower edge of the view, said by the mascot.
void RankForm::DrawHint(Graphics& g) {
    const Square view = Square::Get();
    const int32_t x = view.ViewWidth / 2, bottom = view.ViewHeight;
    // Made without a text, to serve as an empty frame; the words are laid out separately below,
    // over it.
    Balloon balloon(u"", Balloon::COLOR_BLUE);
    balloon.SetSpace(100, 100, 0, 10);
    balloon.SetTail(false);
    balloon.Draw(g, float(x + 5), float(bottom));
    const String text = LT(u"<po=m>※たまにスコアの反映が遅れるときがあるので<br>その時は開きなおしてね");
    // The mark is taken out of the result and not out of the literal, so that LT is still asked
    // for the text with the mark.
    TextLayout::Draw(g, StringUtil::Replace(text, u"※", u""), float(x - 100), float(bottom - 26), 195, 20,
                     Balloon::COLOR_BLUE, 2, RightMiddle);
    Paint::DrawHuman(g, x + 100, bottom - 20, 32, 20, 17);
}

void RankForm::DrawPage(Graphics& g) const {
    const Ranking& ranking = At(rankings_, page_);
    DrawPicture(g, WindowFrame, 120, 120, 1);
    Writing::Centred(g, Graphics::WHITE,
                     Text(LT(u"現在開催中のNetﾗﾝｷﾝｸﾞ"), u" ", page_ + 1, u"/", rankings_.size()), 40, 5, 160,
                     20);
    Writing::Centred(g, Navy, ranking.Name, 10, 28, 220, 20);
    DrawResult(g, ranking);

    // The glow comes before DrawUsers, so that the table lies over it. Clip, blending and matrix
    // are popped in the reverse order of their pushes; one left behind would affect all that is
    // drawn after it.
    g.PushClip(0, 136, 240, 80);
    g.PushRenderMode(Graphics::OP_ADD, 150, 255 - 150);
    g.PushMatrix(Matrix::Scale(0.2f, 0.2f));
    DrawPicture(g, Glory, 120, 175);
    g.PopMatrix();
    g.PopRenderMode();
    g.PopClip();

    DrawPicture(g, Plates, 5, 120, 1);
    Writing::Centred(g, Ink::Text, u"あなたの順位", 80, 120, 80, 16);
    // The figures come after the plate, but the strip ends at 120, where the heading begins, so
    // they seem to stand behind it.
    g.PushClip(0, 90, 240, 30);
    Paint::DrawHuman(g, 15, 97, 10, 15, 4);
    Paint::DrawHuman(g, 210, 96, 33, 24, 8);
    g.PopClip();
    DrawUsers(g, ranking);

    Writing::Centred(g, Yellow, PageTime(GetRankngEndTime(ranking.Date)), 10, 218, 220, 16);
    DrawArrows(g);
}

void RankForm::DrawResult(Graphics& g, const Ranking& ranking) {
    // Drawn first, so that the plate covers its middle. A ranking without a score gets none.
    if (ranking.Score) {
        DrawPicture(g, Confetti, 120, 50);
    }
    DrawPicture(g, Plates, 120, 50);
    DrawPicture(g, Icons, 50, 67, 1);
    g.SetColor(Yellow);
    g.DrawText(u"記録", 60, 67, 35, Middle);
    if (ranking.Score) {
        Writing::Box(g, Graphics::WHITE, *ranking.Score, 97, 59, 90, 16, RightMiddle);
    } else {
        g.DrawString(u"----", 157, 67, RightMiddle, Graphics::WHITE);
    }
    {
        const auto font = PushFontSize(g, 10);
        g.DrawString(u"/", 120, 108, Graphics::ANCHOR_CENTER | Middle, PagePlayers);
        Writing::Box(g, PagePlayers, OfPlayers(ranking.All), 125, 101, 65, 14);
    }
    const auto font = PushFontSize(g, 15);
    if (ranking.Rank < 1) {
        Writing::Centred(g, Navy, u"----", 77, 82, 87, 20);
    } else {
        // This box is wider than the one for the dashes, to hold places like 324584, but both have
        // their middle at 120.5.
        Writing::Centred(g, Navy, Place(ranking.Rank), 67, 83, 107, 20);
    }
    DrawPicture(g, Icons, 180, 93);
    DrawPicture(g, Icons, 60, 93);
}

void RankForm::DrawUsers(Graphics& g, const Ranking& ranking) {
    static constexpr StringView Praise[] = {u"ステキ", u"さすがだね", u"いい感じ", u"まずまず"};
    constexpr int32_t Rows = 5;
    // Leaves before the praise as well: without a place there is nothing for GetRankingRank to
    // judge.
    if (ranking.Rank < 1) {
        return Writing::Centred(g, Ink::Text, u"記録がありません", 6, 136, 228, 80);
    }
    const auto font = PushFontSize(g, 10);
    for (int32_t i = 0; i < std::min(Rows, int32_t(ranking.Users.size())); ++i) {
        const User& user = At(ranking.Users, i);
        const int32_t y = 138 + 15 * i;
        Writing::Box(g, Ink::Text, Place(user.Rank), 20, y, 44, 16, RightMiddle);
        g.SetColor(Ink::Text);
        g.DrawText(user.Name, 69, float(y + 8), 70, Middle);
        Writing::Box(g, Ink::Text, user.Score, 140, y, 80, 16, RightMiddle);
        // The player's row is found by its rank alone. In the first ranking, rank 5 is the third
        // row, at y = 168; a player at 324584 is not among ranks 3 to 7, and no row is marked.
        if (user.Rank == ranking.Rank) {
            DrawPicture(g, Arrows, 19, y + 8, 1);
        }
    }
    // GetRankingRank gives 0 to 3, the best first, so Praise needs exactly four entries in that
    // order.
    Balloon praise(Praise[GetRankingRank(ranking.Rank, ranking.All)], Balloon::COLOR_BLUE);
    praise.SetWidthMax(46); // up to the edge of the view
    praise.Draw(g, 215, 105);
}

void RankForm::DrawArrows(Graphics& g) const {
    // Goes 0, 1, 2 and back to 0, with five updates for each step. The left arrow subtracts it and
    // the right one adds it, so they move apart together; their margins are mirrored too.
    const int32_t swing = update_ / 5 % 3;
    const auto option = [](int32_t left, int32_t right) {
        return TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY).Margin(left, right, 30, 40);
    };
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, 28 - swing, 12, 4, 8, GameView::KEYID_LEFT,
                       option(35, 50));
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 208 + swing, 12, 4, 8, GameView::KEYID_RIGHT, option(50, 35));
}

} // namespace game
