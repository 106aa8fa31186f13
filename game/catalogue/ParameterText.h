#pragma once

#include "framework/core/Text.h"

namespace game {

// Adds rows to the catalogue from a text, to try out values without building the program:
//
//     AddHousin("通常開発",0,"特に何も指示しません|通常の開発方針です")  // a call on each line
//
// A comma in a text is written "&sbquo;". Tabs, wide blanks, quotation marks and brackets vanish.
struct ParameterText {
    // The packaged "zz_data.txt" for a number below 0, else "zz_target0.txt" to "zz_target2.txt".
    static void LoadPara(int32_t target);
    // Calls that aren't known do nothing. A bad value ends the text; the lines before stay.
    static void Replay(pelta::StringView text);
};

} // namespace game
