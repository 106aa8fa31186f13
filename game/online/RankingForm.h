#pragma once

#include <functional>

#include "framework/core/Text.h"

namespace pelta {
class Graphics;
struct TouchEvent;
} // namespace pelta

namespace game {

// Rankings on the maker's web pages, which open in the browser. Only players with a linked account (see
// LoginForm) have a place there. UI thread only.
struct RankingForm {
    static constexpr int32_t PROC_TYPE_OPEN = 10, // opens a ranking
        PROC_TYPE_SET = 20,                       // sends a ranking a value
        PROC_TYPE_SET_VIEW = 21,                  // sends it, and shows what came of that
        PROC_TYPE_SET_OPEN = 22;                  // sends it, and opens the ranking
    // A type is one of the product's rankings. A value may have "," between its thousands; 0 isn't sent.
    static void DoProcRanking(int32_t proc, pelta::StringView type, pelta::StringView value);
    static void OpenAllRankPage(); // of all products

    // A button for DoProcRanking. The one that was drawn last counts.
    static void DrawButton(pelta::Graphics& g, int32_t x, int32_t y, int32_t type, pelta::StringView value,
                           int32_t proc);
    static bool OnTouchEvent(const pelta::TouchEvent& event); // false: the event was the button's

protected:
    static inline pelta::String ret_; // what the server answered to the last value, until that is shown

private:
    static void OpenRankPage(pelta::StringView type);
    static void SetRankData(pelta::StringView value, pelta::StringView type, std::function<void()> then = {});
    static void ViewResult(pelta::StringView value);

    static inline pelta::String value_, type_; // of the button
    static inline int32_t proc_ = 0;
};

} // namespace game
