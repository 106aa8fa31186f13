#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/engine/Texture.h"

namespace platform {

// The first picture of a GIF on the file's whole area, whose size the caller has checked; the upper row
// first. What it leaves free is transparent. A damaged file is an Error.
std::vector<Color32> DecodeGif(std::span<const uint8_t> file);

} // namespace platform
