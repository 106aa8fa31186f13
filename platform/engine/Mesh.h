#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/engine/Values.h"

namespace platform {

struct Vertex {
    float x, y, z;
    float u, v;
    Color32 color;
};

// The card's names of an array and of the buffers that it reads.
struct VertexArray {
    uint32_t array = 0, vertices = 0, indices = 0;
};

// Triangles that are kept and drawn with a matrix; three indices for each.
class Mesh {
public:
    Mesh();
    ~Mesh();
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;

    void Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices);
    void Clear() { Set({}, {}); }
    // Draws the mesh with the material whose pass was set last, through the current projection.
    void DrawNow(const Matrix4& matrix) const;

private:
    VertexArray data_;
    int indexCount_ = 0;
};

} // namespace platform
