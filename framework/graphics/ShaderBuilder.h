#pragma once

#include <memory>

#include "framework/core/Text.h"

namespace platform {
class Shader;
}

namespace pelta {

// Makes the shaders that drawing needs, by what they have to do. Each is made once, unless there is already
// one of its name: that takes its place.
class ShaderBuilder {
public:
    enum NameBits : uint32_t {
        NAMEBIT_NONE = 0,
        NAMEBIT_GUI = 0x1,      // drawn at once, over everything
        NAMEBIT_SETCLIP = 0x2,  // marks the pixels that later draws may touch
        NAMEBIT_MASKMODE = 0x8, // with SETCLIP: marks those that they may not touch
        NAMEBIT_USECLIP = 0x4,
        NAMEBIT_TEXTURE = 0x10,
        NAMEBIT_BLEND = 0x20, // towards a colour
        NAMEBIT_ADD = 0x40,
        NAMEBIT_SUB = 0x80,
        NAMEBIT_OPAQUE = 0x100,
        NAMEBIT_TRANSPARENT = 0x200,
        NAMEBIT_ALPHATEST = 0x400,
        NAMEBIT_OPATRANS1 = 0x800,  // full pixels only
        NAMEBIT_OPATRANS2 = 0x1000, // translucent pixels only
        NAMEBIT_INDEX0 = 0x2000,    // a mix of both
        NAMEBIT_INDEX1 = 0x4000,    // the source alone
        NAMEBIT_INDEX2 = 0x8000,    // the target alone
        NAMEBIT_GRAYSCALE = 0x10000,
    };

    static const std::shared_ptr<const platform::Shader>& GetShader(uint32_t nameBits);
    static String GetName(uint32_t nameBits);
    // Of a translucent shader, the variants that draw only the pixels that hide what is behind them, and the
    // others.
    static constexpr uint32_t FullPixels(uint32_t nameBits) {
        return (nameBits & ~NAMEBIT_TRANSPARENT) | NAMEBIT_ALPHATEST | NAMEBIT_OPATRANS1;
    }
    static constexpr uint32_t SoftPixels(uint32_t nameBits) { return nameBits | NAMEBIT_OPATRANS2; }
};

} // namespace pelta
