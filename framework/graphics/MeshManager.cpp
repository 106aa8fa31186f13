/*
 * Gathers triangles into as few meshes as their order allows and lists the calls that draw them.
 * BeginMesh starts over, SetDepth picks a level, and Add puts each piece into a builder of its
 * material, a little nearer than the one before. EndMesh turns the builders into sorted calls,
 * which RenderMesh draws. Pieces added between BeginMeshRecord and EndMeshRecord can be taken out
 * again through the MeshRecord, as long as the manager is in the same batch.
 */
#include "framework/graphics/MeshManager.h"

#include "framework/core/Color.h"
#include "framework/core/Log.h"
#include "framework/graphics/ShaderBuilder.h"
#include "framework/graphics/StableSort.h"
#include "framework/resources/Image.h"
#include "framework/resources/ImageAtlas.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Texture.h"

namespace pelta {

platform::Material Material::Make() const {
    platform::Material material(Shader);
    material.SetMainTexture(Texture);
    platform::Color color = Color(BlendColor).GetColor();
    material.SetBlendColor({color.r, color.g, color.b, 1}, color.a);
    return material;
}

// Makes a used builder ready for another material. Clearing the lists keeps their memory, which
// saves allocations from one batch to the next.
void MeshBuilder::Init(const Material& material, int32_t layer) {
    material_ = material.Make();
    blendColor_ = material.BlendColor;
    renderQueue_ = material.RenderQueue;
    layer_ = layer;
    splitBits_ = 0;
    picture_ = material.Picture;
    vertices_.clear();
    indices_.clear();
}

// SplitBits and Picture aren't compared: Add gathers the bits of all pieces, and the picture is
// just named in the log, where the first one stands for all.
bool MeshBuilder::Holds(const Material& material, int32_t layer) const {
    return material_.GetShader() == material.Shader && material_.MainTexture() == material.Texture &&
           blendColor_ == material.BlendColor && renderQueue_ == material.RenderQueue && layer_ == layer;
}

void MeshBuilder::AddCalls(std::vector<MeshCall>& calls, bool apart) {
    constexpr int32_t LayerQueues = 100000;
    auto add = [&](const platform::Shader& shader) {
        // Layers are 100000 apart, so a whole layer sorts before the next one if its own queues
        // span less than that. Queue 3000 in layer 2 becomes 203000.
        calls.push_back({this, &shader, layer_, shader.RenderQueue() + renderQueue_ + layer_ * LayerQueues});
    };
    // The same mesh is then drawn twice, once for its full pixels and once for its soft ones, each
    // with a shader and a queue of its own.
    if (apart && splitBits_ != 0) {
        add(*ShaderBuilder::GetShader(ShaderBuilder::FullPixels(splitBits_)));
        add(*ShaderBuilder::GetShader(ShaderBuilder::SoftPixels(splitBits_)));
    } else {
        add(*material_.GetShader());
    }
}

void MeshCall::Draw(const platform::Matrix4& matrix, const MeshCall* before) const {
    // The first call of a new layer clears first. This relies on the calls being sorted, so that
    // each layer is one unbroken run.
    if (before && before->Layer != Layer) {
        platform::Gl::Clear(true, false, {});
    }
    if (!Mesh->mesh_) {
        Mesh->mesh_ = std::make_unique<platform::Mesh>();
    }
    // The mesh is filled again only after a change. When a builder has two calls, the second uses
    // what the first has set.
    if (std::exchange(Mesh->change_, false)) {
        Mesh->mesh_->Set(Mesh->vertices_, Mesh->indices_);
    }
    if (Log::IsLoggingDrawCall) {
        Log::AddLogDrawCall(Text(Queue, u' ', ToUtf16(Shader->Name())), Mesh->picture_, 1);
    }
    Mesh->material_.SetPass(*Shader);
    Mesh->mesh_->DrawNow(matrix);
}

bool MeshRecord::Delete() {
    bool deleted = false;
    for (const Content& content : contents_) {
        std::shared_ptr<MeshManager* const> manager = content.manager.lock();
        // The manager may be gone or have moved on to another batch, where these numbers mean
        // nothing. Batch numbers are shared by all managers and never come back, so a match is
        // certain.
        if (!manager || (*manager)->batch_ != content.batch) {
            continue;
        }
        for (uint64_t piece : content.pieces) {
            (*manager)->Remove(piece);
        }
        deleted = true;
    }
    return deleted;
}

void MeshRecord::Combine(const MeshRecord& other) {
    contents_.insert(contents_.end(), other.contents_.begin(), other.contents_.end());
}

void MeshManager::BeginMesh() {
    NextMesh();
    Tasks.reset();
    pictures_.clear();
    places_.clear();
    levels_.clear();
    currentDepth_ = frontDepth_ = DepthStart;
    depthLayer_ = 0;
}

void MeshManager::NextMesh() {
    // The builders stay in the list for later use; count_ tells how many of them are in the
    // current batch.
    for (size_t i = 0; i < count_; i++) {
        builders_[i]->Release();
    }
    count_ = 0;
    recorded_.clear();
    translucent_.Clear();
    depthWentBack_ = false;
    static uint64_t lastBatch = 0;
    batch_ = ++lastBatch;
}

// The last builder with this material, unless a translucent piece has to come after others since then.
size_t MeshManager::FindBuilder(const Material& material, const Bounds& piece) {
    const bool translucent = !material.Shader->Pass().depthWrite;
    size_t found = count_;
    // Nothing was added after the last builder, so joining it can't break the order.
    if (count_ > 0 && builders_[count_ - 1]->Holds(material, depthLayer_)) {
        found--;
    } else {
        // A translucent piece may not go to a builder before the last one that it overlaps, or it
        // would be drawn under that. Covering pieces may join any builder, as depth sorts them
        // out.
        size_t first = translucent ? size_t(translucent_.LastUnder(piece)) : 0;
        for (size_t i = count_; i-- > first && found == count_;) {
            found = builders_[i]->Holds(material, depthLayer_) ? i : count_;
        }
    }
    if (translucent) {
        // If no builder was found, this is the number of the one that Add is about to start.
        translucent_.Add(piece, int32_t(found));
    }
    return found;
}

void MeshManager::Add(const Material& material, std::span<const platform::Vertex> vertices,
                      std::span<const uint32_t> indices) {
    // The bounds start from the first vertex, so a piece needs at least one.
    Bounds piece{vertices[0].x, vertices[0].y, vertices[0].x, vertices[0].y};
    for (const platform::Vertex& vertex : vertices) {
        piece.Include(vertex.x, vertex.y);
    }
    size_t index = FindBuilder(material, piece);
    // Beyond the builders in use there may be older ones to take over. A new one is made just when
    // those have run out.
    if (index == builders_.size()) {
        builders_.push_back(std::make_unique<MeshBuilder>());
    }
    MeshBuilder& builder = *builders_[index];
    if (index == count_) {
        builder.Init(material, depthLayer_);
        count_++;
    }
    builder.splitBits_ |= material.SplitBits;
    // In front, what is equally near still covers what came before.
    currentDepth_ = std::max(0.0f, currentDepth_ - DepthStep);
    size_t first = builder.vertices_.size(), firstIndex = builder.indices_.size();
    builder.vertices_.insert(builder.vertices_.end(), vertices.begin(), vertices.end());
    for (size_t i = first; i < builder.vertices_.size(); i++) {
        // The vertex's own z is scaled down and moves it around the depth of its piece.
        builder.vertices_[i].z = builder.vertices_[i].z * VertexDepth + currentDepth_;
    }
    builder.indices_.insert(builder.indices_.end(), indices.begin(), indices.end());
    for (size_t i = firstIndex; i < builder.indices_.size(); i++) {
        // Indices count from 0 within a piece. After 4 vertices, 0 1 2 becomes 4 5 6.
        builder.indices_[i] += uint32_t(first);
    }
    if (recording_) {
        Record({index, first, vertices.size(), firstIndex, indices.size()});
    }
    builder.change_ = true;
}

// Whether what is drawn later always lies on top. What covers goes first and hides by depth, so that only the
// translucent pieces have to agree.
bool MeshManager::IsInOrder() const {
    int32_t covering = std::numeric_limits<int32_t>::min(), lowest = std::numeric_limits<int32_t>::max(),
            highest = covering;
    for (size_t i = 0; i < count_; i++) {
        const platform::Shader& shader = *builders_[i]->material_.GetShader();
        int32_t queue = shader.RenderQueue() + builders_[i]->renderQueue_;
        if (shader.Pass().depthWrite) {
            covering = std::max(covering, queue);
        } else {
            lowest = std::min(lowest, queue);
            highest = std::max(highest, queue);
        }
    }
    // Translucent pieces need one queue between them, because the sort keeps their order just
    // within a queue, and it has to come after the covering ones. With no translucent pieces, the
    // starting values pass both tests.
    return !depthWentBack_ && lowest >= highest && covering < lowest;
}

std::span<const MeshCall> MeshManager::EndMesh(bool alone) {
    calls_.clear();
    const bool apart = !alone || !IsInOrder();
    for (size_t i = 0; i < count_; i++) {
        builders_[i]->AddCalls(calls_, apart);
    }
    // Equal queues keep the order of the builders, which FindBuilder counts on for translucent
    // pieces.
    StableSort(calls_, [](const MeshCall& a, const MeshCall& b) { return a.Queue < b.Queue; });
    // The span looks into calls_ and holds until the next EndMesh.
    return calls_;
}

void MeshManager::RenderMesh(const platform::Matrix4& matrix, bool alone) {
    const MeshCall* before = nullptr;
    for (const MeshCall& call : EndMesh(alone)) {
        call.Draw(matrix, before);
        before = &call;
    }
}

void MeshManager::Keep(Image& image) {
    // A picture that is drawn elsewhere meanwhile seems new each time.
    if (!image.EnterBatch(batch_) ||
        std::any_of(pictures_.begin(), pictures_.end(), [&](const auto& i) { return i.get() == &image; })) {
        return;
    }
    // Holding the picture keeps it alive until the next BeginMesh, so that CheckBrokenMesh can
    // still ask it.
    pictures_.push_back(image.shared_from_this());
    if (const auto& place = image.AtlasRegion(); place && place->IsValid()) {
        places_.push_back(place);
    }
}

// Tells whether the meshes refer to a picture that was disposed, or to a place in an atlas that is
// no longer valid.
bool MeshManager::CheckBrokenMesh() const {
    return std::any_of(pictures_.begin(), pictures_.end(), [](const auto& i) { return i->IsDisposed(); }) ||
           std::any_of(places_.begin(), places_.end(), [](const auto& place) { return !place->IsValid(); });
}

void MeshManager::SetDepth(int32_t depth, bool back) {
    frontDepth_ = std::min(frontDepth_, currentDepth_);
    // After BeginMesh there are no levels, and level_ may still be an old number. Otherwise the
    // level that is left notes how far it came, to go on from there later.
    if (level_ < levels_.size()) {
        levels_[level_].end = currentDepth_;
    }
    // Nearer means smaller, so a greater depth gives a smaller start.
    const float start = float(DEPTH_MAX / 2 - (back ? depth + GetDepthBack() : depth));
    auto level = std::lower_bound(levels_.begin(), levels_.end(), start,
                                  [](const Level& a, float b) { return a.start < b; });
    if (level == levels_.end() || level->start != start) {
        level = levels_.insert(level, {start, start});
    }
    // Taken after the insertion, which moves the levels behind it.
    level_ = size_t(level - levels_.begin());
    constexpr float Most = 25; // however many there are, they stay behind the next row of pixels
    // A level that started at 100 and came down to 60 goes on at 75.
    currentDepth_ = std::max(level->end, start - Most);
    // What follows now lies behind something drawn earlier, so the order of drawing no longer
    // matches the depth and IsInOrder has to say no.
    depthWentBack_ = depthWentBack_ || (count_ > 0 && currentDepth_ > frontDepth_);
}

void MeshManager::SetDepthFront() {
    currentDepth_ = std::min(currentDepth_, frontDepth_);
}

void MeshManager::BeginMeshRecord() {
    recording_ = true;
    // Record writes to this first entry, so it has to exist before any piece is added.
    meshRecord_.contents_ = {{self_, batch_, {}}};
}

void MeshManager::Record(const Place& place) {
    static uint64_t lastPiece = 0;
    // Pieces are known by a number that is never used twice, because Remove changes their places.
    recorded_[++lastPiece] = place;
    meshRecord_.contents_[0].pieces.push_back(lastPiece);
}

// What came later in the same builder moves up.
void MeshManager::Remove(uint64_t piece) {
    auto found = recorded_.find(piece);
    if (found == recorded_.end()) {
        return; // removed before
    }
    const Place gone = found->second;
    recorded_.erase(found);
    MeshBuilder& builder = *builders_[gone.builder];
    auto vertex = builder.vertices_.begin() + ptrdiff_t(gone.vertex);
    builder.vertices_.erase(vertex, vertex + ptrdiff_t(gone.vertices));
    auto index = builder.indices_.begin() + ptrdiff_t(gone.index);
    index = builder.indices_.erase(index, index + ptrdiff_t(gone.indices));
    // Each piece adds its vertices and indices at the end, so the indices after the gap all point
    // past the removed vertices. If 4 vertices go, 8 becomes 4.
    std::for_each(index, builder.indices_.end(), [&](uint32_t& i) { i -= uint32_t(gone.vertices); });
    builder.change_ = true;
    for (auto& [number, place] : recorded_) {
        // The notes of later pieces in this builder have to move along, or removing one of them
        // would cut at the wrong place.
        if (place.builder == gone.builder && place.index > gone.index) {
            place.vertex -= gone.vertices;
            place.index -= gone.indices;
        }
    }
}

MeshRecord MeshManager::EndMeshRecord() {
    recording_ = false;
    return std::move(meshRecord_);
}

} // namespace pelta
