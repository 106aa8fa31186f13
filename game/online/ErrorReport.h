#pragma once

#include <exception>

#include "framework/core/Text.h"

namespace game {

struct ErrorReport {
    // Tells the player that something went wrong, and takes all screens away. While "#" is held, the saves
    // can be sent to the support then.
    static void Show(const std::exception& error, pelta::StringView text = u"エラーが発生しました。");
};

} // namespace game
