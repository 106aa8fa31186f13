/*
 * Turns immediate drawing calls into vertices and settings for the Renderer. Projection, viewport,
 * clip and framebuffer go into Renderer::State(), while Vertex gathers corners until a shape is
 * complete and then hands them over. Clear acts on the card at once, and Blit leaves the current
 * target as it is. The target, the stack of frames and the half-built shape are shared without a
 * lock.
 */
#include "platform/engine/Gl.h"

#include <GLES3/gl3.h>

#include "platform/engine/Display.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

struct Frame {
    Projection projection;
    Box viewport;
};

std::vector<Frame> frames;
std::shared_ptr<RenderTexture> target;

Primitive primitive = Primitive::Triangles;
Vertex next{0, 0, 0, 0, 0, {}};
std::array<Vertex, 4> corners;
size_t cornerCount = 0;

// The card's depth runs from -1 in front to 1.
Projection Ortho(float left, float bottom, float width, float height, float near, float far) {
    // Centre and scale of each axis: for a width of 800 from 0, x = 800 gives (800 - 400) * 2 /
    // 800 = 1. With near 100 and far -100 the depth's scale is -0.01, so z = 100 lands at -1, in
    // front.
    return {{left + width / 2, bottom + height / 2, near + (far - near) / 2},
            {2 / width, 2 / height, 2 / (far - near)}};
}

} // namespace

void Gl::PushMatrix() {
    DrawState& state = Renderer::State();
    frames.push_back({state.projection, state.viewport});
}

void Gl::PopMatrix() {
    if (frames.empty()) {
        return;
    }
    DrawState& state = Renderer::State();
    state.projection = frames.back().projection;
    state.viewport = frames.back().viewport;
    frames.pop_back();
}

void Gl::LoadPixelMatrix() {
    Renderer::State().projection = Ortho(0, 0, float(TargetWidth()), float(TargetHeight()), 100, -100);
}

void Gl::LoadOrtho(float left, float bottom, float width, float height, float near, float far) {
    Renderer::State().projection = Ortho(left, bottom, width, height, near, far);
}

void Gl::Viewport(int x, int y, int width, int height) {
    Renderer::State().viewport = {x, y, width, height};
}

void Gl::SetClip(int x, int y, int width, int height) {
    DrawState& state = Renderer::State();
    state.scissor = true;
    // A negative size is an error to glScissor; 0 shows nothing.
    state.scissorBox = {x, y, std::max(0, width), std::max(0, height)};
}

void Gl::ClearClip() {
    DrawState& state = Renderer::State();
    state.scissor = false;
    state.scissorBox = {};
}

void Gl::Begin(Primitive kind) {
    primitive = kind;
    // Corners left from an unfinished shape are dropped. The colour starts afresh too, but the
    // texture coordinates stay from before.
    cornerCount = 0;
    next.color = {};
    Renderer::State().lines = kind == Primitive::Lines;
}

void Gl::SetColor(const Color& color) {
    next.color = ToColor32(color);
}

void Gl::TexCoord(float u, float v) {
    next.u = u;
    next.v = v;
}

void Gl::Vertex(float x, float y, float z) {
    next.x = x;
    next.y = y;
    next.z = z;
    // The whole of `next` is copied, so colour and texture coordinates have to be set before their
    // corner, and they hold for later ones until changed.
    corners[cornerCount++] = next;
    size_t needed = primitive == Primitive::Quads ? 4 : primitive == Primitive::Triangles ? 3 : 2;
    if (cornerCount < needed) {
        return;
    }
    cornerCount = 0;
    std::copy_n(corners.begin(), needed, Renderer::AddShape(needed));
}

void Gl::End() {
    Renderer::State().lines = false;
}

void Gl::Triangles(std::span<const platform::Vertex> vertices, std::span<const uint32_t> indices) {
    Renderer::Room room = Renderer::Add(vertices.size(), indices.size());
    std::copy(vertices.begin(), vertices.end(), room.vertices);
    // Indices count from the list's own first vertex: 0, 1, 2 become 40, 41, 42 when room.first is
    // 40.
    std::transform(indices.begin(), indices.end(), room.indices, [&](uint32_t i) { return room.first + i; });
}

void Gl::SetTarget(std::shared_ptr<RenderTexture> newTarget) {
    target = std::move(newTarget);
    DrawState& state = Renderer::State();
    state.framebuffer = target ? target->Framebuffer() : Display::Framebuffer();
    // The sizes are read from `target`, so it has to be set first. The viewport becomes the whole
    // target, also when a TargetScope ends; projection and clip stay.
    state.viewport = {0, 0, TargetWidth(), TargetHeight()};
}

const std::shared_ptr<RenderTexture>& Gl::Target() {
    return target;
}

int Gl::TargetWidth() {
    return target ? target->Width() : Display::Width();
}
int Gl::TargetHeight() {
    return target ? target->Height() : Display::Height();
}

void Gl::Clear(bool depth, bool color, const Color& background, bool stencil) {
    // Shapes added earlier must reach the card first, or they would be drawn over the cleared
    // picture.
    Renderer::Flush();
    glBindFramebuffer(GL_FRAMEBUFFER, Renderer::State().framebuffer);
    // glClear obeys the scissor and the depth and colour masks, so these are opened to clear the
    // whole target.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(background.r, background.g, background.b, background.a);
    glClearDepthf(1);
    glClearStencil(0);
    glClear((depth ? GL_DEPTH_BUFFER_BIT : 0) | (color ? GL_COLOR_BUFFER_BIT : 0) |
            (stencil ? GL_STENCIL_BUFFER_BIT : 0));
    Renderer::Forget();
}

void Gl::Blit(const RenderTexture& source, const std::shared_ptr<RenderTexture>& to, const Material& material,
              std::span<const Vector3> offsets) {
    std::vector<Vector3> parts(offsets.begin(), offsets.end());
    // From pixels to parts of the texture: 1 pixel of a source 256 wide becomes 1/256.
    for (Vector3& offset : parts) {
        offset.x /= float(source.Width());
        offset.y /= float(source.Height());
    }
    Renderer::DrawEverywhere(
        *material.GetShader(), source.Handle(), to ? to->Framebuffer() : Display::Framebuffer(),
        to ? to->Width() : Display::Width(), to ? to->Height() : Display::Height(), parts);
}

void Gl::Blit(const RenderTexture& source, const std::shared_ptr<RenderTexture>& to) {
    static const Material copy(Shader::Create(
        "Hidden/Copy",
        {.depthWrite = false, .depthTest = Compare::Always, .stages = TextureStages::Texture}));
    Blit(source, to, copy);
}

uint64_t Gl::DrawCalls() {
    return Renderer::Calls();
}

} // namespace platform
