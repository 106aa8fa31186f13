#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Queries of the game's servers: a blank is "+", "*", "-", "." and "_" stay, and all else is percent-encoded,
// letters and digits too.
class URLEncoder {
public:
    static String Encode(StringView text, StringView encoding = u"UTF-8");
};

class URLDecoder {
public:
    // A "%" without two hexadecimal digits is a FormatException.
    static String Decode(StringView text, StringView encoding = u"UTF-8");
};

} // namespace pelta
