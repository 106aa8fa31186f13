/*
 * Turns an operator and its ratios into passes: a replacement, or ratios that sum to 255, need
 * one, and other mixes up to two.
 */
#include "framework/graphics/RenderMode.h"

#include "framework/graphics/Graphics.h"

namespace pelta {

bool RenderMode::IsReplace() const {
    return SrcRatio > 254 &&
           (Operator == Graphics::OP_REPL || (Operator == Graphics::OP_ADD && DstRatio == 0));
}

RenderPasses RenderPasses::Of(const RenderMode& mode) {
    using enum RenderPass::Blending;
    const auto& [op, src, dst] = mode;
    RenderPasses out;
    auto add = [&](RenderPass::Blending how, int32_t colorRatio, int32_t alphaRatio) {
        out.Passes[out.Count++] = {how, colorRatio, alphaRatio};
    };
    bool subtract = op == Graphics::OP_SUB;
    if (mode.IsReplace() || (op != Graphics::OP_ADD && !subtract)) {
        add(Replace, src, 255);
    } else if (src + dst == 255) {
        add(subtract ? SubtractMix : AddMix, 255, src);
    } else {
        // Darkening comes first, or it would dim the new colour too. Adding 255 to a target kept
        // at 128 gives Darken 127, then Add 255.
        if (dst < 255) {
            add(Darken, 255, 255 - dst);
        }
        if (src > 0) {
            add(subtract ? Subtract : Add, 255, src);
        }
    }
    return out;
}

} // namespace pelta
