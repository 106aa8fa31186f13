/*
 * Measures a received picture before a single pixel is decoded, so an oversized one is refused by
 * its announced size alone.
 */
#include "framework/online/ReceivedPicture.h"

#include "framework/core/Exception.h"
#include "framework/resources/Image.h"
#include "platform/engine/Texture.h"

namespace pelta {

std::shared_ptr<Image> LoadReceivedPicture(std::span<const uint8_t> data) {
    constexpr int Largest = 2048;
    const auto [width, height] = platform::MeasurePicture(data);
    // A side of exactly 2048 still passes.
    if (width > Largest || height > Largest) {
        throw IOException(Text(u"A picture of ", width, u" x ", height, u" pixels was sent."));
    }
    return Image::Load(data);
}

} // namespace pelta
