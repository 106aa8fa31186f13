/*
 * Writes bytes as text in pairs of hex digits and reads such text back, so FromHex(ToHex(x)) gives
 * x again.
 */
#pragma once

#include <span>
#include <string>

#include "framework/core/Text.h"

namespace pelta {

// "00 FF"; blanks don't count when it is read.
inline std::string ToHex(std::span<const uint8_t> bytes) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string text;
    for (uint8_t byte : bytes) {
        text += {Digits[byte >> 4], Digits[byte & 15], ' '};
    }
    // Cuts the blank after the last byte; without the test, size() - 1 would wrap round for empty
    // input.
    text.resize(text.empty() ? 0 : text.size() - 1);
    return text;
}

inline Bytes FromHex(std::string text) {
    std::erase(text, ' ');
    Bytes bytes;
    for (size_t i = 0; i < text.size(); i += 2) {
        bytes.push_back(uint8_t(std::stoi(text.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

} // namespace pelta
