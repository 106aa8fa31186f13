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

    Blending How = Blending::Replace;
    int32_t ColorRatio = 255;
    int32_t AlphaRatio = 255;
};

struct RenderPasses {
    std::array<RenderPass, 2> Passes;
    size_t Count = 0;

    static RenderPasses Of(const RenderMode& mode);
    const RenderPass* begin() const { return Passes.data(); }
    const RenderPass* end() const { return Passes.data() + Count; }
};

} // namespace pelta
