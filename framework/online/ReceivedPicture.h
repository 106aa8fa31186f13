#pragma once

#include <memory>
#include <span>

#include "framework/core/Text.h"

namespace pelta {

class Image;

// Decodes a picture that a server has sent, or an earlier run has kept of one. It is an error if it is larger
// than any screen has use for: a few bytes can announce an area that takes all memory.
std::shared_ptr<Image> LoadReceivedPicture(std::span<const uint8_t> data);

} // namespace pelta
