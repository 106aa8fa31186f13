/*
 * Runs one list screen for many kinds of lists. The caller fills List and ListMax and then calls
 * Open, which stores the kind in FormPageNow and puts the cursor on a given entry. From then on
 * Draw and Key do the common work and find the kind's own functions in a table. FormX is the page
 * and StatusY the row on it, and Chosen turns the two back into an entry.
 */
#include "game/menus/PagedList.h"

#include "framework/app/TouchOption.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "game/menus/Advertisement.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/OwnConsolePlan.h"
#include "game/menus/PageArrows.h"
#include "game/menus/PastGames.h"
#include "game/menus/Recruitment.h"
#include "game/menus/StaffPaint.h"
#include "game/state/Amounts.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

namespace {

struct ListKind {
    int32_t Kind;
    StringView Title;
    bool HasPages;
    void (*DrawHead)(Graphics& g); // and what stands below the list
    void (*DrawEntry)(Graphics& g, int32_t entry, int32_t y);
    void (*Choose)(int32_t entry);
    void (*Back)();
};

void Close() {
    FlowState::ModeForm = 0;
}

// Current searches this table by Kind, so a new kind needs a row here before it is opened. Without
// one, Deref is handed a null pointer.
constexpr ListKind lists[] = {
    {PagedList::Genres, u"ジャンル選択 ", true, GenreChoice::DrawHead, GenreChoice::DrawEntry,
     GenreChoice::Choose, GenreChoice::Back},
    {PagedList::Contents, u"ゲーム内容選択 ", true, GenreChoice::DrawHead, GenreChoice::DrawEntry,
     GenreChoice::Choose, GenreChoice::Back},
    {PagedList::PastGames, u"過去製品 ", true, PastGames::DrawHead, PastGames::DrawEntry, PastGames::Choose,
     Close},
    {PagedList::Recruiting, u"何で探しますか", false, Recruitment::DrawHead, Recruitment::DrawEntry,
     Recruitment::Choose, Close},
    {PagedList::Advertising, u"宣伝方法 ", true, Advertisement::DrawHead, Advertisement::DrawEntry,
     Advertisement::Choose, Close},
    {PagedList::FirstConsolePart, u"自社ハードのCPU", false, OwnConsolePlan::DrawHead,
     OwnConsolePlan::DrawPart, OwnConsolePlan::ChoosePart, OwnConsolePlan::BackFromParts},
    {PagedList::FirstConsolePart + 1, u"自社ハードのメディア", false, OwnConsolePlan::DrawHead,
     OwnConsolePlan::DrawPart, OwnConsolePlan::ChoosePart, OwnConsolePlan::BackFromParts},
    {PagedList::LastConsolePart, u"自社ハードの形態", false, OwnConsolePlan::DrawHead,
     OwnConsolePlan::DrawPart, OwnConsolePlan::ChoosePart, OwnConsolePlan::BackFromParts},
};

const ListKind& Current() {
    const ListKind* list = std::ranges::find(lists, CursorState::FormPageNow, &ListKind::Kind);
    return Deref(list == std::end(lists) ? nullptr : list);
}

} // namespace

void PagedList::Open(int32_t kind, int32_t entry) {
    // Only the first ListMax places count, as the array may hold more than the current list.
    const auto end = List.begin() + ListMax;
    const auto found = std::find(List.begin(), end, entry);
    // An entry that isn't listed puts the cursor on the first row. If a page had 6 rows, index 8
    // would become page 1, row 2.
    const int32_t index = found == end ? 0 : int32_t(found - List.begin());
    FormX = index / Rows;
    StatusY = index % Rows;
    FormY = StatusX = 0;
    FormPageNow = kind;
    ModeForm = Number;
}

// Returns the entry itself, not its position, or -1 when the cursor is on a row past the end of
// the list.
int32_t PagedList::Chosen() {
    const int32_t index = StatusY + Rows * FormX;
    return index < ListMax ? List[index] : -1;
}

void PagedList::Draw(Graphics& g) {
    const ListKind& list = Current();
    String title = Language::LT(list.Title);
    if (list.HasPages) {
        title += Text(FormX + 1, u"/", Pages());
    }
    Look::DrawWindow(g, 218, 170, 11, title);
    Look::DrawBox(g, 18, 85, 220, 195);
    if (list.HasPages) {
        // When all entries fit on one page, the arrows are drawn but don't work.
        PageArrows::Draw(g, 30, 206, 50, ListMax <= Rows);
    }
    // The colour is set before DrawHead, so a head that sets none draws in this one.
    g.SetColor(Ink::Label);
    list.DrawHead(g);
    // The highlight has to come before the rows, or it would cover the text of the chosen one.
    Look::Fill(g, Ink::Highlight, 27, 93 + 16 * StatusY, 186, 14);
    for (int32_t row = 0; row < Rows; ++row) {
        DrawRow(g, row);
    }
}

void PagedList::DrawRow(Graphics& g, int32_t row) {
    const int32_t index = row + Rows * FormX, y = 93 + 16 * row;
    const bool filled = index < ListMax;
    // Empty rows take touches as well, but without the marker.
    GameView::AddTouch(g, GameView::ID_LIST, 27, y, 184, 14, GameView::VALUE_STATUSY | row,
                       filled ? TouchOption::Create(TouchOption::FLAG_MARKER) : TouchOption());
    if (filled) {
        Current().DrawEntry(g, List[index], y);
    }
}

void PagedList::DrawHint(Graphics& g, int32_t color, StringView text) {
    Look::Centred(g, color, text, 20, 198, 200, 12);
}

void PagedList::DrawPriceHead(Graphics& g) {
    Look::Line(g, Ink::Label, u"費用", 208, 82, Paint::EndsAt);
}

void PagedList::DrawPrice(Graphics& g, int32_t price, int32_t y) {
    Look::Line(g, Ink::Text, Amounts::YEN(u"万", price), 209, y + 13, Paint::EndsAt);
}

void PagedList::MoveCursor(int32_t rows) {
    if (StepY() != 0) {
        // The cursor moves over all rows of a page, even the empty ones on the last page.
        StatusY = (StatusY + StepY() + rows) % rows;
    }
    // Rounds up to whole pages: with 6 rows, 12 entries make 2 pages and 13 make 3. An empty list
    // still has one, since -1 / 6 is 0 in C++.
    PageArrows::Turn(FormX, (ListMax - 1) / rows + 1);
}

void PagedList::Key() {
    MoveCursor(Rows);
    switch (KeyFlag) {
    case GameKey::Back:
        return Current().Back();
    case GameKey::Select:
        // Selecting an empty row does nothing, so Choose is never called with -1.
        if (const int32_t entry = Chosen(); entry >= 0) {
            Current().Choose(entry);
        }
        break;
    }
}

} // namespace game
