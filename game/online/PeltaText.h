#pragma once

#include "framework/text/Language.h"

namespace game {

// The texts of the online screens and the shop, in the player's language.
struct PeltaText {
    template <class... Arguments>
    static pelta::String LT(pelta::StringView text, const Arguments&... arguments) {
        return pelta::Language::LT(text, arguments...);
    }
};

} // namespace game
