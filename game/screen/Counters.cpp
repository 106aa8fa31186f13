/*
 * Draws numbers from the digit pictures of the sheet and lets them hop when they change. Step
 * moves the counters in ParaTime on and writes the offsets to hop_ and shake_, which Draw and
 * Shake only read. It therefore belongs before the drawing, and a second call in a frame would
 * double the speed.
 */
#include "game/screen/Counters.h"

#include <algorithm>

#include "game/view/Paint.h"

namespace game {

using namespace pelta;

int32_t Counters::Hop(int32_t& step) {
    static constexpr Ints<9> Heights{2, 3, 3, 3, 2, 1, 0, 0, 0};
    if (step <= 0) {
        return 0;
    }
    // Steps count from 1 to 9, and 0 means at rest. The last three heights are 0, so the digit
    // stands still for three frames before the step returns to 0.
    const int32_t height = Heights[step - 1];
    step = step < Heights.Length ? step + 1 : 0;
    return height;
}

void Counters::Step() {
    // Cleared before the check, so under a form or menu everything stands straight, while ParaTime
    // keeps its steps and the hop goes on afterwards.
    hop_ = {};
    shake_ = {};
    if (ModeForm != 0 || ModeMenu != 0) {
        return;
    }
    constexpr int32_t TensFollow = 3; // the step of the ones at which the tens begin
    static constexpr Ints<5> Shakes{-1, -2, -2, -1, 0};
    for (int32_t value = 0; value < shake_.Length; ++value) {
        auto& steps = ParaTime[value];
        hop_[value][0] = Hop(steps[0]);
        // Hop has already moved the step on, so the tens start in the same frame in which the ones
        // take their second height.
        if (steps[0] == TensFollow) {
            steps[1] = 1;
        }
        hop_[value][1] = Hop(steps[1]);
        if (ParaHonou[value] == 1) {
            shake_[value] = Shakes[KeyAnimeT % Shakes.Length];
        }
    }
}

int32_t Counters::Length(int32_t number) {
    // A minus sign counts as a place: -12 has a length of 3.
    int32_t length = number < 0 ? 2 : 1;
    for (; number > 9 || number < -9; number /= 10) {
        ++length;
    }
    return length;
}

void Counters::Draw(Graphics& g, int32_t number, int32_t x, int32_t y, int32_t value, int32_t row) {
    constexpr int32_t Digits = 3, Step = 9;
    number = std::max(number, 0);
    // Goes from the ones to the left and stops when nothing is left, but a 0 still gets its one
    // digit. 1234 appears as 234.
    for (int32_t place = 0; place < Digits && (place == 0 || number > 0); ++place, number /= 10) {
        // hop_ has entries for ones and tens only; the hundreds stay where they are.
        const int32_t height = value >= 0 && place < 2 ? hop_[value][place] : 0;
        Paint::DrawImage(g, Pictures::imgMain, x - Step * place, y - height, number % 10 * 10, row, 10, 11);
    }
}

} // namespace game
