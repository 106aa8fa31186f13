#include "framework/graphics/MeshManager.h"

#include "framework/core/Color.h"
#include "framework/core/Log.h"
#include "framework/graphics/StableSort.h"
#include "platform/engine/Texture.h"

namespace pelta {

platform::Material Material::Make() const {
    platform::Material material(Shader);
    material.SetMainTexture(Texture);
    platform::Color color = Color(BlendColor).GetColor();
    material.SetBlendColor({color.r, color.g, color.b, 1}, color.a);
    return material;
}

void MeshBuilder::Init(const Material& material) {
    material_ = material.Make();
    blendColor_ = material.BlendColor;
    queue_ = material.Shader->RenderQueue() + material.RenderQueue;
    vertices_.clear();
    indices_.clear();
}

bool MeshBuilder::Holds(const Material& material) const {
    return material_.GetShader() == material.Shader && material_.MainTexture() == material.Texture &&
           blendColor_ == material.BlendColor &&
           queue_ == material.Shader->RenderQueue() + material.RenderQueue;
}

void MeshBuilder::Draw(const platform::Matrix4& matrix) {
    if (!mesh_) {
        mesh_ = std::make_unique<platform::Mesh>();
    }
    if (std::exchange(change_, false)) {
        mesh_->Set(vertices_, indices_);
    }
    if (Log::IsLoggingDrawCall) {
        Log::AddLogDrawCall(Text(queue_, u' ', ToUtf16(material_.GetShader()->Name())), 1);
    }
    material_.SetPass();
    mesh_->DrawNow(matrix);
}

bool MeshRecord::Delete() {
    std::shared_ptr<MeshManager* const> manager = manager_.lock();
    if (!manager || (*manager)->batch_ != batch_) {
        return false;
    }
    // Triangles without an area don't show, and everything else stays where it is.
    for (const Range& range : ranges_) {
        MeshBuilder& builder = *(*manager)->builders_[range.builder];
        std::fill_n(builder.indices_.begin() + ptrdiff_t(range.first), range.count, 0);
        builder.change_ = true;
    }
    return true;
}

void MeshManager::BeginMesh() {
    NextMesh();
    Tasks.reset();
    currentDepth_ = frontDepth_ = DepthStart;
}

void MeshManager::NextMesh() {
    for (size_t i = 0; i < count_; i++) {
        builders_[i]->Release();
    }
    count_ = 0;
    translucent_.Clear();
    batch_++;
}

// The last one with this material, unless a translucent piece has to be drawn after others that came since.
size_t MeshManager::FindBuilder(const Material& material, const Bounds& piece) {
    const bool translucent = !material.Shader->Pass().depthWrite;
    size_t found = count_;
    if (count_ > 0 && builders_[count_ - 1]->Holds(material)) {
        found--;
    } else {
        size_t first = translucent ? size_t(translucent_.LastUnder(piece)) : 0;
        for (size_t i = count_; i-- > first && found == count_;) {
            found = builders_[i]->Holds(material) ? i : count_;
        }
    }
    if (translucent) {
        translucent_.Add(piece, int32_t(found));
    }
    return found;
}

void MeshManager::Add(const Material& material, std::span<const platform::Vertex> vertices,
                      std::span<const uint32_t> indices) {
    Bounds piece{vertices[0].x, vertices[0].y, vertices[0].x, vertices[0].y};
    for (const platform::Vertex& vertex : vertices) {
        piece.Include(vertex.x, vertex.y);
    }
    size_t index = FindBuilder(material, piece);
    if (index == builders_.size()) {
        builders_.push_back(std::make_unique<MeshBuilder>());
    }
    MeshBuilder& builder = *builders_[index];
    if (index == count_) {
        builder.Init(material);
        count_++;
    }
    // In front, what is equally near still covers what came before.
    currentDepth_ = std::max(0.0f, currentDepth_ - DepthStep);
    size_t first = builder.vertices_.size(), firstIndex = builder.indices_.size();
    builder.vertices_.insert(builder.vertices_.end(), vertices.begin(), vertices.end());
    for (size_t i = first; i < builder.vertices_.size(); i++) {
        builder.vertices_[i].z = currentDepth_;
    }
    builder.indices_.insert(builder.indices_.end(), indices.begin(), indices.end());
    for (size_t i = firstIndex; i < builder.indices_.size(); i++) {
        builder.indices_[i] += uint32_t(first);
    }
    if (recording_) {
        meshRecord_.ranges_.push_back({index, firstIndex, indices.size()});
    }
    builder.change_ = true;
}

std::span<MeshBuilder* const> MeshManager::EndMesh() {
    sorted_.clear();
    for (size_t i = 0; i < count_; i++) {
        sorted_.push_back(builders_[i].get());
    }
    StableSort(sorted_, [](const MeshBuilder* a, const MeshBuilder* b) { return a->queue_ < b->queue_; });
    return sorted_;
}

void MeshManager::RenderMesh(const platform::Matrix4& matrix) {
    for (MeshBuilder* builder : EndMesh()) {
        builder->Draw(matrix);
    }
}

void MeshManager::SetDepth(int32_t depth, bool back) {
    frontDepth_ = std::min(frontDepth_, currentDepth_);
    currentDepth_ = float(DEPTH_MAX / 2 - (back ? depth + GetDepthBack() : depth));
}

void MeshManager::SetDepthFront() {
    currentDepth_ = std::min(currentDepth_, frontDepth_);
}

void MeshManager::BeginMeshRecord() {
    recording_ = true;
    meshRecord_ = MeshRecord();
    meshRecord_.manager_ = self_;
    meshRecord_.batch_ = batch_;
}

MeshRecord MeshManager::EndMeshRecord() {
    recording_ = false;
    return std::move(meshRecord_);
}

} // namespace pelta
