#pragma once

#include "framework/core/Text.h"

namespace game {

// Numbers and money, as the player's language writes them.
struct Amounts {
    static pelta::String Unit(int64_t value, bool comma);
    static pelta::String Comma(int64_t value) { return Unit(value, true); }
    // An amount in a unit of the Japanese texts: u"円", u"万円", u"万", u"K" or u"\\". Other languages have a
    // currency of their own.
    static pelta::String YEN(pelta::StringView unit, int64_t value, bool comma = true);
    static pelta::String YEN(int64_t value) { return YEN(u"円", value); }
    // A number of pieces in ten thousands: u"万台" or u"万".
    static pelta::String UNI(pelta::StringView unit, int64_t value, bool comma = true);
};

} // namespace game
