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

// Triangles that are kept and drawn with a matrix; three indices for each.
class Mesh {
public:
    Mesh();
    ~Mesh();
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;

    void Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices);
    void Clear() { Set({}, {}); }
    // With the material whose pass was set last, through the current projection.
    void DrawNow(const Matrix4& matrix) const;

private:
    uint32_t vertexBuffer_ = 0;
    uint32_t indexBuffer_ = 0;
    uint32_t vertexArray_ = 0;
    int indexCount_ = 0;
};

} // namespace platform
