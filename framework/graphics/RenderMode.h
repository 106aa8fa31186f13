#pragma once

#include <array>
#include <cstdint>

namespace pelta {

// How what is drawn joins what is there: the target keeps DstRatio/255 of itself, and SrcRatio/255 of the
// colour is added to it or taken from it. As a replacement, the colour itself is darkened by its ratio.
struct RenderMode {
    int32_t Operator = 0; // Graphics::OP_REPL, OP_ADD, OP_SUB
    int32_t SrcRatio = 255;
    int32_t DstRatio = 0;

    bool IsReplace() const;
    bool operator==(const RenderMode&) const = default;
};

// One of the passes that a draw is made of, because the card blends in one way at a time.
struct RenderPass {
    // How the card blends.
    enum class Blending : uint8_t {
        Replace,
        AddMix, // the two ratios make up the whole
        Add,    // on a target that keeps its colour
        SubtractMix,
        Subtract,
        Darken, // takes from the target alone
    };
    // Pictures with full and with partly transparent pixels are drawn in two passes, so that the full ones
    // cover what is behind them.
    enum class Pixels : uint8_t { All, Full, Translucent };

    Blending How = Blending::Replace;
    Pixels Which = Pixels::All;
    int32_t ColorRatio = 255;
    int32_t AlphaRatio = 255;
};

struct RenderPasses {
    std::array<RenderPass, 4> Passes;
    size_t Count = 0;

    // With `split`, the full pixels of all passes come before the translucent ones.
    static RenderPasses Of(const RenderMode& mode, bool split);
    const RenderPass* begin() const { return Passes.data(); }
    const RenderPass* end() const { return Passes.data() + Count; }
};

} // namespace pelta
