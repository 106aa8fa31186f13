/*
 * Builds an animation's bytes in memory: a head, then for each layer the number of its keys and
 * the keys themselves, whose length depends on what they show.
 */
#pragma once

#include "framework/core/Text.h"
#include "framework/resources/Sprite.h"

namespace pelta {

struct SebKey {
    int frame;
    pelta::Sprite sprite;
};

// An animation's file, written number by number.
class SebFile {
public:
    SebFile(int frames, const std::vector<std::vector<SebKey>>& layers) {
        Put(1, -1).Put(2, int(layers.size())).Put(2, frames);
        for (const std::vector<SebKey>& keys : layers) {
            Put(2, int(keys.size()));
            for (const SebKey& key : keys) {
                PutKey(key);
            }
        }
    }
    SebFile& Put(int bytes, int64_t value) {
        // The highest byte goes first: 258 in two bytes gives 1, 2, and -1 gives 255, 255. Higher
        // bytes that don't fit are dropped.
        for (int i = bytes; i-- > 0;) {
            data.push_back(uint8_t(value >> i * 8));
        }
        return *this;
    }
    SebFile& Put(std::string_view text) {
        data.insert(data.end(), text.begin(), text.end());
        return *this;
    }

    Bytes data;

private:
    void PutKey(const SebKey& key) {
        const Sprite& s = key.sprite;
        bool isPicture = s.TexId >= 0;
        Put(2, key.frame).Put(2, s.TexId).Put(2, s.X).Put(2, s.Y).Put(1, s.Blend);
        // A picture has a colour if it is blended, so its key takes 22 bytes instead of 18.
        if (isPicture ? s.Blend != 0 : s.TexId <= -2 && s.TexId >= -6) {
            Put(4, s.Color);
        }
        if (isPicture || s.TexId == Sprite::TEXID_HIDELINE) {
            Put(2, s.U).Put(2, s.V);
        }
        Put(2, s.W).Put(2, s.H);
        if (isPicture) {
            // Both flips share a byte: 1 for U, 2 for V, 3 for both.
            Put(1, int(s.ReverseU) + 2 * int(s.ReverseV));
        }
    }
};

} // namespace pelta
