/*
 * Keeps four channels of 8 bits in one int32_t and reaches each by its shift. Numbers from outside
 * are clamped by the constructors that take channels, but masked by the setters.
 */
#pragma once

#include "framework/core/GeometryValue.h"
#include "platform/engine/Values.h"

namespace pelta {

// A colour packed as 0xAARRGGBB.
class Color {
public:
    constexpr Color(int32_t argb = 0) : color_(argb) {}
    // A literal such as 0xFF000000 doesn't fit into int and is unsigned, so it comes here and
    // keeps its bits.
    constexpr explicit Color(uint32_t argb) : color_(int32_t(argb)) {}
    // Each channel is held to 0..255.
    constexpr Color(int32_t r, int32_t g, int32_t b, int32_t a = 255)
        : color_(int32_t(uint32_t(Clamp(a)) << 24 | uint32_t(Clamp(r)) << 16 | uint32_t(Clamp(g)) << 8 |
                         uint32_t(Clamp(b)))) {}
    // Float rounding can leave a product just under the whole number that GetColor divided by 255;
    // the 0.001 lifts it over before ToInt.
    explicit Color(const platform::Color& color)
        : Color(ToInt(color.r * 255 + 0.001f), ToInt(color.g * 255 + 0.001f), ToInt(color.b * 255 + 0.001f),
                ToInt(color.a * 255 + 0.001f)) {}

    constexpr int32_t A() const { return Channel(24); }
    constexpr int32_t R() const { return Channel(16); }
    constexpr int32_t G() const { return Channel(8); }
    constexpr int32_t B() const { return Channel(0); }
    // The low 8 bits take the channel's place.
    constexpr void SetA(int32_t value) { SetChannel(24, value); }
    constexpr void SetR(int32_t value) { SetChannel(16, value); }
    constexpr void SetG(int32_t value) { SetChannel(8, value); }
    constexpr void SetB(int32_t value) { SetChannel(0, value); }

    constexpr int32_t GetArgb() const { return color_; }
    // Opaque colours come out negative, because alpha fills the sign bit: white is -1.
    constexpr operator int32_t() const { return color_; }
    constexpr platform::Color GetColor() const {
        return {float(R()) / 255, float(G()) / 255, float(B()) / 255, float(A()) / 255};
    }
    String ToString() const { return Text(u"ARGB(", A(), u',', R(), u',', G(), u',', B(), u')'); }
    void Serialize(OutputStream& stream) const { WriteField(stream, color_); }
    void Deserialize(InputStream& stream) { ReadField(stream, color_); }

private:
    static constexpr int32_t Clamp(int32_t value) { return value < 0 ? 0 : value > 255 ? 255 : value; }
    // For 0x80FF4000 a shift of 24 gives 128, and one of 16 gives 255.
    constexpr int32_t Channel(int shift) const { return int32_t(uint32_t(color_) >> shift & 255); }
    // Clears the channel's bits before the new ones go in. 256 becomes 0 and -1 becomes 255, the
    // reverse of what the constructor makes of them.
    constexpr void SetChannel(int shift, int32_t value) {
        color_ = int32_t((uint32_t(color_) & ~(255u << shift)) | (uint32_t(value) & 255) << shift);
    }

    int32_t color_;
};

} // namespace pelta
