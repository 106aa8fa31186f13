#pragma once

#include "framework/core/Text.h"

namespace pelta {

class Font;

// The largest size of the font from `size` down to `smallest` at which the text is no wider than its room.
// Texts are drawn anew in every frame, so the answers are remembered; for the UI thread.
int32_t FittingSize(Font font, StringView text, int32_t size, int32_t smallest, float room,
                    int32_t (*widthOf)(const Font& font, StringView text));

} // namespace pelta
