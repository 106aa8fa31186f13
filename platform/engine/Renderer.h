#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "platform/engine/Mesh.h"
#include "platform/engine/Shader.h"
#include "platform/engine/Texture.h"

namespace platform {

// A projection without perspective: what is seen lies around the centre, and the centre comes off before the
// scale, which keeps apart what lies close together far away from 0.
struct Projection {
    Vector3 center;
    Vector3 scale;
    bool operator==(const Projection& other) const {
        return center.x == other.center.x && center.y == other.center.y && center.z == other.center.z &&
               scale.x == other.scale.x && scale.y == other.scale.y && scale.z == other.scale.z;
    }
};

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Box&) const = default;
};

// All that decides how triangles come out, but for the triangles.
struct DrawState {
    const Shader* shader = nullptr;
    uint32_t texture = 0;
    bool premultiplied = false; // the texture
    Color blendColor;
    float blendAlpha = 1;
    Projection projection;
    Box viewport;
    bool scissor = false;
    Box scissorBox;
    uint32_t framebuffer = 0;
    bool lines = false;
    bool operator==(const DrawState&) const = default;
};

// Gathers what is drawn one after the other with one state into one call. Everything in platform/engine that
// draws goes through here; it lives as long as the display.
class Renderer {
public:
    static void Open();
    static void Close();
    static bool IsOpen();

    // The state of what is drawn next. Setting it costs nothing until something is drawn.
    static DrawState& State();
    // Adds room for vertices and indices and answers the first new one of each; indices count from `first`.
    struct Room {
        Vertex* vertices;
        uint32_t* indices;
        uint32_t first;
    };
    static Room Add(size_t vertices, size_t indices);
    // Adds a line, a triangle or a quad, by its number of corners, and answers the first of them.
    static Vertex* AddShape(size_t corners);
    static void Flush();
    // Draws a vertex array of its own, with a matrix before the projection.
    static void Draw(uint32_t vertexArray, int indices, const Matrix4& model);
    // Draws the whole target; the offsets are those of the samples, in parts of the texture.
    static void DrawEverywhere(const Shader& shader, uint32_t texture, uint32_t framebuffer, int width,
                               int height, std::span<const Vector3> offsets);
    // After calls that went past the renderer: it can't rely on what the card was told last.
    static void Forget();
    static uint64_t Calls();

    static uint32_t WhiteTexture();
    // A vertex array with its buffers, which are empty.
    static VertexArray MakeVertexArray();
    static uint32_t MakeTexture(int width, int height, uint32_t internalFormat);

    // Runs once nothing that is still gathered can need the resource. From any thread.
    static void Release(std::function<void()> release);
};

} // namespace platform
