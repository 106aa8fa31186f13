#include "game/menus/Screens.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace game {

// By number.
static const std::vector<Screen> screens = {};

const Screen* FindScreen(int32_t number) {
    const auto screen =
        std::lower_bound(screens.begin(), screens.end(), number,
                         [](const Screen& each, int32_t wanted) { return each.Number < wanted; });
    return screen != screens.end() && screen->Number == number ? &*screen : nullptr;
}

} // namespace game
