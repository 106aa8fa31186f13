#pragma once

#include <span>

#include "framework/core/Text.h"

namespace pelta {

// Huffman coding of bytes, with the code tree in front. Nothing stays nothing.
class Compressor {
public:
    static Bytes Compress(std::span<const uint8_t> data);
    // Bytes that aren't a compressed form are an IOException.
    static Bytes Expand(std::span<const uint8_t> data);
};

} // namespace pelta
