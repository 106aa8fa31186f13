/*
 * Keeps triangles in buffers on the graphics card: Set replaces them whole, and DrawNow hands the
 * array to the Renderer, or does nothing while there are no indices.
 */
#include "platform/engine/Mesh.h"

#include <GLES3/gl3.h>

#include "platform/engine/Renderer.h"

namespace platform {

Mesh::Mesh() : data_(Renderer::MakeVertexArray()) {}

Mesh::~Mesh() {
    // Captures the names by value, so the function doesn't depend on the mesh.
    Renderer::Release([data = data_] {
        glDeleteVertexArrays(1, &data.array);
        glDeleteBuffers(1, &data.vertices);
        glDeleteBuffers(1, &data.indices);
    });
}

void Mesh::Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    glBindVertexArray(data_.array);
    glBindBuffer(GL_ARRAY_BUFFER, data_.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_DYNAMIC_DRAW);
    // The index buffer's binding belongs to the vertex array bound above.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_DYNAMIC_DRAW);
    indexCount_ = int(indices.size());
}

void Mesh::DrawNow(const Matrix4& matrix) const {
    if (indexCount_ > 0) {
        Renderer::Draw(data_.array, indexCount_, matrix);
    }
}

} // namespace platform
