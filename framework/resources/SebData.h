#pragma once

#include <span>
#include <vector>

#include "framework/core/Rect.h"
#include "framework/resources/Seb.h"

namespace pelta {

class DataInputStream;

// What an animation's file holds, shared by all that play it.
struct Seb::Data {
    // A sprite, and the frame from which on it shows.
    struct Key {
        int32_t Frame;
        pelta::Sprite Sprite;
    };

    int32_t MaxFrame = 0;
    std::vector<std::vector<Key>> Layers; // frames ascend
    std::vector<Rect> Bounds;             // by frame
    std::vector<Rect> PixelBounds;        // by frame; empty where the file has none
    Rect Bound;                           // of all frames
    Rect PixelBound;

    Data() = default;
    explicit Data(std::span<const uint8_t> file);

    Sprite GetSprite(int32_t frame, int32_t layer, bool flipHorizontal, bool flipVertical) const;

private:
    void ReadLayers(DataInputStream& in);
    void ReadPart(std::span<const uint8_t> part);
    void Measure();
};

// Where something lies when the whole is mirrored at its origin.
inline int32_t Mirrored(int32_t at, int32_t size) {
    return -size / 2 * 2 - at;
}

// The smallest area that holds all that were added.
class Extent {
public:
    void Add(int32_t x, int32_t y, int32_t width, int32_t height) {
        left_ = std::min(left_, x);
        top_ = std::min(top_, y);
        right_ = std::max(right_, x + width);
        bottom_ = std::max(bottom_, y + height);
        empty_ = false;
    }
    void Add(const Rect& area) { Add(area.X, area.Y, area.Width, area.Height); }
    void Add(const Sprite& sprite) { Add(sprite.X, sprite.Y, sprite.W, sprite.H); }
    // 0, 0, 0, 0 for nothing.
    Rect Get() const { return empty_ ? Rect() : Rect(left_, top_, right_ - left_, bottom_ - top_); }

private:
    bool empty_ = true;
    int32_t left_ = INT32_MAX, top_ = INT32_MAX;
    int32_t right_ = INT32_MIN, bottom_ = INT32_MIN;
};

} // namespace pelta
