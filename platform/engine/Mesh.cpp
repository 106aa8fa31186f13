#include "platform/engine/Mesh.h"

#include <GLES3/gl3.h>

#include "platform/engine/Renderer.h"

namespace platform {

Mesh::Mesh() {
    glGenVertexArrays(1, &vertexArray_);
    glGenBuffers(1, &vertexBuffer_);
    glGenBuffers(1, &indexBuffer_);
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    Renderer::SetVertexFormat();
}

Mesh::~Mesh() {
    Renderer::Release([array = vertexArray_, vertices = vertexBuffer_, indices = indexBuffer_] {
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &vertices);
        glDeleteBuffers(1, &indices);
    });
}

void Mesh::Set(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_DYNAMIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_DYNAMIC_DRAW);
    indexCount_ = int(indices.size());
}

void Mesh::DrawNow(const Matrix4& matrix) const {
    if (indexCount_ > 0) {
        Renderer::Draw(vertexArray_, indexCount_, matrix);
    }
}

} // namespace platform
