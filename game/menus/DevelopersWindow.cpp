/*
 * A window of two pages of rows, plus a page for the pairing editor, from which developers set
 * values and start tools. Each row is a record of functions: Draw() asks it for its value, left
 * and right turn the value, and Select uses it. DebugFormY holds the page and DebugStatusY the
 * row, and keys and touches both work on this pair. What is turned to in a row lives in the
 * variables of this file, so it is still there when the window is opened again.
 */
#include "game/menus/DevelopersWindow.h"

#include <algorithm>

#include "framework/app/TouchOption.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/text/Balloon.h"
#include "game/media/Resources.h"
#include "game/media/Sounds.h"
#include "game/menus/CharacterViewer.h"
#include "game/menus/DeveloperTools.h"
#include "game/menus/PairingEditor.h"
#include "game/menus/Writing.h"
#include "game/office/Words.h"
#include "game/saves/AppData.h"
#include "game/state/AwardState.h"
#include "game/state/ClockState.h"
#include "game/state/ConsoleState.h"
#include "game/state/RecordState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

// What can be chosen or set in a line of the window.
struct DevelopersWindow::Row {
    // Any of the three functions may be null. Value, Turn and Choose are each tested before the
    // call, so a row needs only those that make sense for it.
    StringView Label;
    int32_t ValueX = 0;
    String (*Value)() = nullptr;
    void (*Turn)(int32_t step) = nullptr; // left (-1) and right (1)
    void (*Choose)() = nullptr;
    bool Closes = false; // after it was chosen, the screen below comes back
};

namespace {

constexpr StringView Arrows = u"<<"; // another pair stands behind the value

// What is chosen in each row. Sounds count from 1; 0 is silence.
constinit int32_t music = 0, effect = 0, change = 0, event = 0, office = 0, word = 0, award = 3, console = 0;

// Goes round at both ends. Adding count keeps the sum from going negative on a step left: 0 with
// step -1 of 5 gives 4, and 4 with step 1 gives 10 % 5 = 0. The count must be above 0.
void Turn(int32_t& value, int32_t step, int64_t count) {
    value = int32_t((value + step + count) % count);
}

String SoundName(StringView kind, int32_t number) {
    // The row counts from 1 but the name from 0, like the sounds themselves: number 1 reads bgm0.
    return number == 0 ? String(u"< 消す >") : Text(u"< ", kind, number - 1, u" >");
}

int64_t Effects() {
    // The sounds after the first BgmMax are effects. The lower bound of 0 matters, as the row
    // turns through Effects() + 1 values and that must not reach 0.
    return std::max<int64_t>(std::ssize(Deref(Resources::resSound_).sound) - Resources::BgmMax, 0);
}

const DeveloperTools::Tool& Chosen(std::span<const DeveloperTools::Tool> tools, int32_t number) {
    return At(tools, number);
}

// The place in this table is the office number that goes to MoveTo(), so the order can't be
// changed freely.
constexpr Table<StringView, 3> Offices{u"引っ越し 小オフィス", u"引っ越し 中オフィス",
                                       u"引っ越し 大オフィス"};
// The place here is the number that DebugNextContest is compared with and set to.
constexpr Table<StringView, 5> AwardNames{u"ｲﾗｽﾄ賞", u"音楽賞", u"ｸｿｹﾞｰ", u"準ｸﾞﾗﾝﾌﾟﾘ", u"ｸﾞﾗﾝﾌﾟﾘ"};

} // namespace

std::span<const DevelopersWindow::Row> DevelopersWindow::RowsOf(int32_t page) {
    // The row for measuring has Closes but no Choose, so Select merely leaves the window, while
    // left and right both switch the value over. The row of events doesn't close, since its tools
    // may open a screen of their own.
    static constexpr Row first[] = {
        {.Label = u"▼画像更新", .Choose = DeveloperTools::ReloadPictures, .Closes = true},
        {.Label = u"描画系測定",
         .ValueX = 142,
         .Value = [] { return String(DM_On == 1 ? u"< ON >" : u"< OFF >"); },
         .Turn = [](int32_t) { DM_On = 1 - DM_On; },
         .Closes = true},
        {.Label = u"BGM",
         .ValueX = 70,
         .Value = [] { return SoundName(u"bgm", music); },
         .Turn = [](int32_t step) { Turn(music, step, Resources::BgmMax + 1); },
         .Choose = [] { PlaySound(SoundPlayer::TYPE_BGM, music); }},
        {.Label = u"効果音",
         .ValueX = 70,
         .Value = [] { return SoundName(u"se", effect); },
         .Turn = [](int32_t step) { Turn(effect, step, Effects() + 1); },
         .Choose = [] { PlaySound(SoundPlayer::TYPE_SE, effect); }},
        {.Label = u"組合わせ結果編集ﾓｰﾄﾞ", .Choose = [] { DebugFormY = GridPage; }},
        {.Label = u"ｷｬﾗの顔と体確認", .Choose = CharacterViewer::Open},
        {.Label = Arrows,
         .ValueX = 38,
         .Value = [] { return String(Chosen(DeveloperTools::Changes(), change).Name); },
         .Turn = [](int32_t step) { Turn(change, step, std::ssize(DeveloperTools::Changes())); },
         .Choose = [] { Chosen(DeveloperTools::Changes(), change).Use(); },
         .Closes = true},
        {.Label = u"募集で全員出現", .Choose = DeveloperTools::OfferAllApplicants},
        {.Label = Arrows,
         .ValueX = 38,
         .Value = [] { return String(Chosen(DeveloperTools::Events(), event).Name); },
         .Turn = [](int32_t step) { Turn(event, step, std::ssize(DeveloperTools::Events())); },
         .Choose = [] { Chosen(DeveloperTools::Events(), event).Use(); }},
        {.Label = Arrows,
         .ValueX = 38,
         .Value = [] { return String(Offices[office]); },
         .Turn = [](int32_t step) { Turn(office, step, Offices.size()); },
         .Choose = [] { DeveloperTools::MoveTo(office); }},
    };
    // The shipment factor moves by 1 with left and right, not below 0, and by 10 with Select.
    static constexpr Row second[] = {
        {.Label = u"嘘ゲーム商品情報追加？", .Choose = DeveloperTools::ReleaseTestGame, .Closes = true},
        {.Label = u"全社員を帰らせる？", .Choose = DeveloperTools::SendHome, .Closes = true},
        {.Label = u"全社員をデスクに戻す？", .Choose = DeveloperTools::SendToDesks, .Closes = true},
        {.Label = u"ゲーム商品をログ出力？", .Choose = DeveloperTools::ListGames, .Closes = true},
        {.Label = u"フキダシ確認",
         .ValueX = 96,
         .Value = [] { return Text(word + 1, u"/", Words::fukiList.size()); },
         .Turn = [](int32_t step) { Turn(word, step, Words::fukiList.size()); }},
        {.Label = Arrows,
         .ValueX = 38,
         .Value =
             [] {
                 // The mark shows whether the award on display is the forced one. Select forces
                 // it, or sets -1 for none if it was forced already.
                 return Text(u"必ず", AwardNames[award], award == DebugNextContest ? u"『〇』" : u"『×』");
             },
         .Turn = [](int32_t step) { Turn(award, step, AwardNames.size()); },
         .Choose = [] { DebugNextContest = award == DebugNextContest ? -1 : award; }},
        {.Label = u"ﾊｰﾄﾞ終了3ヵ月前:",
         .ValueX = 112,
         .Value = [] { return Text(u"『", ConsoleState::HardName[console], u"』"); },
         .Turn = [](int32_t step) { Turn(console, step, std::max(ConsoleState::HardMax, 1)); },
         .Choose = [] { ConsoleState::HardEndDay[console] = ClockState::TimeDay + 12; }},
        {.Label = u"ｹﾞｰﾑの出荷本数倍率",
         .ValueX = 130,
         .Value = [] { return Text(u"『", DebugSyukkaMagni_, u"倍』"); },
         .Turn = [](int32_t step) { DebugSyukkaMagni_ = std::max(DebugSyukkaMagni_ + step, 0); },
         .Choose = [] { DebugSyukkaMagni_ += 10; }},
    };
    // Any page but First gets the second table, so GridPage has to be dealt with before this is
    // called.
    return page == First ? std::span<const Row>(first) : second;
}

void DevelopersWindow::Key() {
    // The grid has no rows, so its keys go to the editor before a row is looked up. Back is kept
    // from the editor and returns to the first page.
    if (DebugFormY == GridPage) {
        return KeyFlag == GameKey::Back ? void(DebugFormY = First) : PairingEditor::Key();
    }
    const std::span<const Row> rows = RowsOf(DebugFormY);
    // DebugStatusY has to lie within the page on show. Move() sees to that for the keys, and
    // AddTouches() sends row 0 along with a change of page.
    const Row& row = At(rows, DebugStatusY);
    if (StepY() != 0) {
        Move(StepY());
    } else if ((StepX() != 0) && row.Turn) {
        row.Turn(StepX());
    } else if (KeyFlag == GameKey::Select) {
        Choose(row);
    } else if (KeyFlag == GameKey::Back) {
        // Back goes to screen 0, unlike a row that closes, which returns to DebugBackForm. The key
        // is still down, so it is ignored until let go.
        ModeForm = 0;
        IgnoreHeldKey();
    }
}

void DevelopersWindow::Choose(const Row& row) {
    if (row.Choose) {
        row.Choose();
    }
    // This comes after the tool and overwrites ModeForm. A tool that opens a screen therefore
    // belongs in a row without Closes, like the one that lists all applicants.
    if (row.Closes) {
        ModeForm = DebugBackForm;
        IgnoreHeldKey();
    }
}

// The second page lies below the first.
void DevelopersWindow::Move(int32_t step) {
    // With ten rows on the first page and eight on the second, down from row 9 leads to row 0 of
    // the second, and up from there leads back to row 9. At the outer ends the cursor stays on its
    // page: up from the very top goes to row 9, down from the very bottom to row 0 of the second
    // page.
    DebugStatusY += step;
    if (DebugStatusY < 0) {
        DebugFormY = First;
        DebugStatusY = int32_t(RowsOf(First).size()) - 1;
    } else if (DebugStatusY >= std::ssize(RowsOf(DebugFormY))) {
        DebugFormY = Second;
        DebugStatusY = 0;
    }
}

// What is chosen is heard, however quiet the game was.
void DevelopersWindow::PlaySound(int32_t type, int32_t number) {
    constexpr int32_t Loud = 3;
    int32_t& volume = RecordState::SoundVolume[type];
    // Number 0 mutes this type, a muted type is raised to 3, and any other volume is kept. The
    // setting changed is the game's own, so it lasts beyond the window.
    volume = number == 0 ? 0 : volume == 0 ? Loud : volume;
    AppData::ApplyVolume();
    if (number == 0) {
        return;
    }
    if (type == SoundPlayer::TYPE_BGM) {
        // The rows count from 1 and the sounds from 0. For silence this isn't reached, so SoundBGM
        // keeps the last piece.
        SoundBGM = number - 1;
    }
    Sounds::SoundPlay(type, number - 1);
}

void DevelopersWindow::Draw(Graphics& g) {
    if (DebugFormY == GridPage) {
        return PairingEditor::Draw(g);
    }
    Writing::Fill(g, int32_t(0xFF1E1E1E), 0, 0, 216, 216);
    Writing::Fill(g, int32_t(0xFF414191), 10, 35 + 15 * DebugStatusY, 196, 15);
    Writing::Line(g, Graphics::WHITE, Text(u"ﾃﾞﾊﾞｯｸﾞｳｨﾝﾄﾞｳ ", DebugFormY + 1), 69, 24);
    DrawRows(g);
    // The balloon previews the word chosen in a row of the second page, so it is drawn only there.
    if (DebugFormY == Second) {
        Balloon(Words::fukiList[word], Balloon::COLOR_BLUE).Draw(g, 180, 113);
    }
    AddTouches(g);
}

void DevelopersWindow::DrawRows(Graphics& g) {
    int32_t y = 50;
    for (const Row& row : RowsOf(DebugFormY)) {
        Writing::Line(g, Graphics::WHITE, row.Label, 20, y);
        // The label itself marks the rows that need the closing pair of arrows, so their Label
        // must be Arrows.
        if (row.Label == Arrows) {
            Writing::Line(g, Graphics::WHITE, u">>", 164, y);
        }
        if (row.Value) {
            Writing::Line(g, Graphics::WHITE, row.Value(), row.ValueX, y);
        }
        y += 15;
    }
}

void DevelopersWindow::AddTouches(Graphics& g) {
    for (int32_t i = 0; i < std::ssize(RowsOf(DebugFormY)); ++i) {
        // The row number is joined to the constant by OR, so it must fit into the bits that the
        // constant leaves free. Row 3 sends VALUE_DEBUG_STATEY | 3.
        GameView::AddTouch(g, GameView::ID_DLGSEL, 10, 35 + 15 * i, 196, 15, GameView::VALUE_DEBUG_STATEY | i,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
    }
    const auto option = [](int32_t margin) {
        // The margins reach into the touch areas of the rows: the left arrow, 4 wide at x 9,
        // covers up to 33, where rows begin at 10. The priority decides for the arrow there.
        return TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY).Margin(margin, margin, margin, margin);
    };
    // The arrows follow the cursor, 5 below the top edge of its bar.
    const int32_t y = 40 + 15 * DebugStatusY;
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, 9, y, 4, 8, GameView::KEYID_LEFT, option(20));
    GameView::AddTouch(g, GameView::ID_DLGPAGE, 205, y, 4, 8, GameView::KEYID_RIGHT, option(20));
    const std::vector<int32_t> firstRow{GameView::VALUE_DEBUG_STATEY}; // the other page may have fewer
    GameView::AddTouch(g, GameView::ID_PREV, 30, 12, 20, 12, GameView::VALUE_DEBUG_FORMY | First,
                       option(10).ExtendValues(firstRow));
    GameView::AddTouch(g, GameView::ID_NEXT, 180, 12, 20, 12, GameView::VALUE_DEBUG_FORMY | Second,
                       option(10).ExtendValues(firstRow));
}

} // namespace game
