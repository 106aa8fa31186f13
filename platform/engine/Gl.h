#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "platform/engine/Mesh.h"
#include "platform/engine/Values.h"

namespace platform {

class Material;
class RenderTexture;

enum class Primitive { Lines, Triangles, Quads };

// Immediate drawing with the material whose pass was set last (Material::SetPass). What is drawn one after
// the other with the same settings reaches the card as one call.
//
// x runs to the right and y upward from the target's lower left corner; of two points the one with the
// smaller depth is nearer.
class Gl {
public:
    // The projection and the viewport, kept and brought back.
    static void PushMatrix();
    static void PopMatrix();
    // One unit is one pixel of the target; visible is z from -100 (far) to 100 (near).
    static void LoadPixelMatrix();
    // One unit is one pixel; visible is z from `near` (in front) to `far`. Precise to far / 2^24: the centre
    // is taken off before the scale.
    static void LoadOrtho(float left, float bottom, float width, float height, float near, float far);
    static void Viewport(int x, int y, int width, int height);
    // Nothing shows outside this part of the target, until the clip ends.
    static void SetClip(int x, int y, int width, int height);
    static void ClearClip();

    static void Begin(Primitive primitive);
    static void SetColor(const Color& color);
    static void TexCoord(float u, float v);
    static void Vertex(float x, float y, float z = 0);
    static void End();
    // Draws a whole list of triangles at once.
    static void Triangles(std::span<const platform::Vertex> vertices, std::span<const uint32_t> indices);

    // Where drawing goes; none is the screen.
    static void SetTarget(std::shared_ptr<RenderTexture> target);
    static const std::shared_ptr<RenderTexture>& Target();
    // While a scope lives, drawing goes to its target.
    class TargetScope {
    public:
        explicit TargetScope(std::shared_ptr<RenderTexture> target) : before_(Target()) {
            SetTarget(std::move(target));
        }
        ~TargetScope() { SetTarget(std::move(before_)); }
        TargetScope(const TargetScope&) = delete;

    private:
        std::shared_ptr<RenderTexture> before_;
    };
    static int TargetWidth();
    static int TargetHeight();
    static void Clear(bool depth, bool color, const Color& background, bool stencil = false);

    // Draws the whole source over the whole target with the material. The offsets, in pixels of the source,
    // are those of the samples that TextureStages::AverageTaps takes.
    static void Blit(const RenderTexture& source, const std::shared_ptr<RenderTexture>& target,
                     const Material& material, std::span<const Vector3> offsets = {});
    static void Blit(const RenderTexture& source, const std::shared_ptr<RenderTexture>& target);

    // Calls that reached the card since the process began.
    static uint64_t DrawCalls();
};

} // namespace platform
