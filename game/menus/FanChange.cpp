/*
 * Shows how the fans of each group change and then makes the change permanent. Open resets the
 * clock and remembers the way back, and Step drives the animation: the changes blink, the new
 * counts roll in, and FormUnload becomes 1. Until Key accepts Select after that, GameZinko keeps
 * the old counts and ZinkoHenka the changes, so the drawing code adds the two itself.
 */
#include "game/menus/FanChange.h"

#include "game/media/Sounds.h"
#include "game/menus/FanTable.h"
#include "game/menus/Ink.h"
#include "game/menus/PagedList.h"
#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Generations = 5;
// The roll lasts 61 - 44 = 17 frames at a pixel a frame, which is the height of a table row.
constexpr int32_t RollFrom = 44, RollTo = 61; // frames

// Visits the ten groups, row by row, so that every pass over the table covers the same ones.
template <class Each> void ForEachGroup(const Each& each) {
    for (int32_t generation = 0; generation < Generations; ++generation) {
        for (const int32_t sex : {0, 1}) {
            each(generation, sex);
        }
    }
}

} // namespace

bool FanChange::IsPending() {
    bool pending = false;
    ForEachGroup([&](int32_t generation, int32_t sex) { pending |= ZinkoHenka[generation][sex] != 0; });
    return pending;
}

int32_t FanChange::Limit() {
    int32_t sum = 0;
    ForEachGroup([&](int32_t generation, int32_t sex) {
        const int32_t fans = GameZinko[generation][sex];
        int32_t& change = ZinkoHenka[generation][sex];
        // The new count is clamped, and the change is then worked back from it: 990 fans with +20
        // get +9, and 5 fans with -8 get -5. A second call changes nothing more.
        change = std::clamp(fans + change, 0, 999) - fans;
        sum += change;
    });
    return sum;
}

void FanChange::Open(int32_t back) {
    FormTime = FormX = FormUnload = 0;
    ZinkoBackForm = back;
    ModeForm = ScreenNumber::FanChange;
}

void FanChange::Key() {
    // Select is ignored until the roll is over, so a change can't be applied half shown.
    if (KeyFlag != GameKey::Select || FormUnload != 1) {
        return;
    }
    FormUnload = 0;
    ForEachGroup([](int32_t generation, int32_t sex) {
        // The exchange adds the change and zeroes it in one go. IsPending is then false and the
        // change can't be counted twice.
        GameZinko[generation][sex] += std::exchange(ZinkoHenka[generation][sex], 0);
    });
    // Open set FormX to 0, so the paged list needs its page and its position put back.
    if (ZinkoBackForm == ScreenNumber::PagedList) {
        FormPageNow = PagedList::Advertising;
        FormX = FormPageX[ScreenNumber::PagedList];
    }
    ModeForm = ZinkoBackForm;
}

void FanChange::Step() {
    if (++FormTime == 1) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
        // Limiting on the first step means that the changes shown are the ones that will be
        // applied.
        Limit();
    }
    if (FormTime > RollTo) {
        FormUnload = 1;
    }
}

void FanChange::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, u"自社ファンの変化");
    int32_t total = 0;
    // The total goes through Shown, so it jumps to the new sum only when FormUnload is set, at
    // frame 62.
    ForEachGroup([&](int32_t generation, int32_t sex) { total += Shown(generation, sex); });
    FanTable::DrawTotal(g, total);
    Paint::DrawFan(g);
    FanTable::DrawGrowth(g, total, Talk::Say(u"<0>人", total));

    // The message gives way to the plain counts at frame 44, even if nothing has changed.
    if (FormTime < RollFrom && !IsPending()) {
        g.SetColor(Ink::Text);
        Paint::DrawString(g, u"特に変化は", 146, 143, Paint::CentredAt);
        Paint::DrawString(g, u"ありませんでした", 146, 160, Paint::CentredAt);
    } else {
        ForEachGroup([&](int32_t generation, int32_t sex) { DrawGroup(g, generation, sex); });
    }
    if (FormTime >= 67) {
        Paint::DrawImage(g, Pictures::imgMain, 212, 206, 60, 0, 6, 3 * (FormTime / 8 % 2));
    }
    GameView::AddTouch(GameView::ID_KEYCLICK);
}

void FanChange::DrawGroup(Graphics& g, int32_t generation, int32_t sex) {
    if (FormTime < RollFrom) {
        DrawChange(g, generation, sex);
    } else {
        DrawNewCount(g, generation, sex);
    }
    FanTable::DrawBar(g, Shown(generation, sex), 101 + 66 * sex, 110 + 17 * generation);
}

// The change blinks twice.
void FanChange::DrawChange(Graphics& g, int32_t generation, int32_t sex) {
    const int32_t change = ZinkoHenka[generation][sex];
    // Visible in frames 6 to 15 and again from 23, until DrawGroup changes over to the new count
    // at 44.
    const bool shown = (FormTime >= 6 && FormTime <= 15) || FormTime >= 23;
    if (change != 0 && shown) {
        g.SetColor(change > 0 ? Ink::More : Ink::Less);
        Paint::DrawString(g, Text(change > 0 ? u"+" : u"", change), 98 + 66 * sex, 119 + 17 * generation,
                          Paint::EndsAt);
    }
}

// More fans come up from below, fewer sink from above.
void FanChange::DrawNewCount(Graphics& g, int32_t generation, int32_t sex) {
    const int32_t change = ZinkoHenka[generation][sex];
    // At frame 44 the number is 17 pixels away, at 50 it is 11, and from 61 on it is in place. An
    // unchanged group doesn't move.
    const int32_t way = std::max(RollTo - FormTime, 0);
    const int32_t shift = change > 0 ? way : change < 0 ? -way : 0;
    g.SetColor(change > 0 ? Ink::More : change < 0 ? Ink::Less : Ink::Text);
    // The clip is a single row high, so a number on its way in doesn't run over the neighbouring
    // rows.
    g.PushClip(0, float(105 + 17 * generation), 240, 16);
    Paint::DrawString(g, Text(GameZinko[generation][sex] + change), 98 + 66 * sex,
                      119 + 17 * generation + shift, Paint::EndsAt);
    g.PopClip();
}

} // namespace game
