#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Requests to the maker's servers.
class Http {
public:
    // The address as it is asked for: by https, unless Config::HTTPS is off.
    static String GetHttpsUrl(StringView url);
};

} // namespace pelta
