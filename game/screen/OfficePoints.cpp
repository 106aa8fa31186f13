// The points that work throws up: an icon that rises over the desk, with a count that follows in a small
// wave.
#include <algorithm>

#include "game/office/Activity.h"
#include "game/screen/Counters.h"
#include "game/screen/OfficeView.h"

namespace game {

using namespace pelta;

namespace {

// Pixels above the start: up to 24 at ticks 9 and 10, then down to 19, where it stays. The clamp
// also lets callers subtract a delay, which makes the time negative at first.
int32_t Rise(int32_t time) {
    static constexpr Ints<16> Heights{0, 4, 8, 12, 16, 18, 20, 22, 23, 24, 24, 23, 22, 21, 20, 19};
    return Heights[std::clamp(time, 0, Heights.Length - 1)];
}

} // namespace

OfficeView::Place OfficeView::PointPlace(int32_t human, int32_t computer) {
    const int32_t seat = HumanNowPoint[human];
    // Somebody whose seat isn't in the table gets the point 12 pixels above the computer instead
    // of beside a desk.
    if (seat < 0 || seat >= SEAT_SIDES.Length) {
        return {LeftOf(computer), TopOf(computer) - 12};
    }
    const Ints<2>& desk = DeskZahyou[KaishaOffice][seat];
    return SeatSide(KaishaOffice, seat) == 1 ? Place{desk[0] + 15, desk[1] - 10}
                                             : Place{desk[0] + 20, desk[1] - 8};
}

void OfficeView::DrawPoint(Graphics& g, int32_t human, int32_t computer) {
    const int32_t count = HumanBallNumber[human];
    const bool powerful = HumanBallMode[human] >= PointSize::Powerful;
    Place place = PointPlace(human, computer);

    // A count of 12 needs 14 + 26 = 40 pixels, so x is held to 200 at most. Only the right edge is
    // guarded.
    const int32_t width = 7 * Counters::Length(count) + 26;
    if (count > 1 && !powerful) {
        place.x -= 10; // the icon and its count stand in the middle
    }
    place.x = std::min(place.x, 240 - width);

    DrawPointIcon(g, human, place.x, place.y);
    if (count > 1 || powerful) {
        DrawPointCount(g, human, place.x, place.y);
    }
}

void OfficeView::DrawPointIcon(Graphics& g, int32_t human, int32_t x, int32_t y) {
    const int32_t time = HumanBallTime[human];
    int32_t kind = HumanBallIndex[human];
    y -= Rise(time);
    if (HumanBallMode[human] < PointSize::Powerful) {
        x += 2;
        // A removed bug looks like a bug up to tick 8 and has its own icon from 9 to 12. Then come
        // three effect pictures of three ticks each, 13 to 21, and after that no icon at all.
        if (kind == PointKind::RemovedBug && time > 12) {
            const int32_t frame = (time - 13) / 3;
            if (frame < 3) {
                Paint::DrawImage(g, Pictures::bugEff_, x - 7, y - 2, 33 * frame, 0, 33, 26);
            }
            return;
        }
        if (kind == PointKind::RemovedBug && time < 9) {
            kind = PointKind::Bug;
        }
    }
    // Six icons make a row: kind 7 lies at (150, 129).
    Paint::DrawImage(g, Pictures::imgMain, x, y + 2, 132 + 18 * (kind % 6), 111 + 18 * (kind / 6), 18, 18);
}

void OfficeView::DrawPointCount(Graphics& g, int32_t human, int32_t x, int32_t y) {
    const int32_t time = HumanBallTime[human];
    const bool red = HumanBallIndex[human] == PointKind::Bug;
    // The sign trails the icon by one tick and the digits by two, which makes the wave. With a
    // powerful point both trail by two.
    const int32_t signTime = HumanBallMode[human] < PointSize::Powerful ? time - 1 : time - 2;
    Paint::DrawImage(g, Pictures::imgMain, x + 19, y - Rise(signTime) + 8, red ? 103 : 89, 87, 7, 7);

    int32_t count = HumanBallNumber[human];
    int32_t digitX = x + 7 * Counters::Length(count) + 19;
    y += 6 - Rise(time - 2);
    // Goes from right to left, two digits at most: 12 puts the 2 at x + 33 and the 1 at x + 26.
    // The first place is drawn even for 0.
    for (int32_t place = 0; place < 2 && (place == 0 || count > 0); ++place, count /= 10, digitX -= 7) {
        Paint::DrawImage(g, Pictures::imgMain, digitX, y, 168 + 7 * (count % 10), red ? 101 : 91, 7, 10);
    }
}

} // namespace game
