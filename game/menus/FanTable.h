#pragma once

#include "game/state/CompanyState.h"
#include "game/state/FanState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// How screens show the company's fans: men and women of five generations, and what has become of them in a
// year.
struct FanTable : FanState, CompanyState {
    static void DrawTotal(pelta::Graphics& g, int32_t fans);
    static void DrawHeadline(pelta::Graphics& g, const pelta::String& text);
    // One cell's fans as a bar.
    static void DrawBar(pelta::Graphics& g, int32_t fans, int32_t x, int32_t y);
    static void DrawBarOfLength(pelta::Graphics& g, int32_t length, int32_t x, int32_t y);
    // `first` is what the text says while there was nobody a year ago.
    static void DrawGrowth(pelta::Graphics& g, int32_t fans, const pelta::String& first);

private:
    static int32_t BarLength(int32_t fans);
};

} // namespace game
