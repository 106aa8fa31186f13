#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "framework/core/Types.h"
#include "framework/graphics/OverlapGrid.h"
#include "platform/engine/Mesh.h"
#include "platform/engine/Shader.h"

namespace pelta {

class MeshManager;
struct RenderTasks;

// The triangles of a rectangle, whose corners are given in turn.
inline constexpr std::array<uint32_t, 6> QuadIndices{0, 1, 2, 0, 2, 3};

// What triangles are drawn with. Those with the same material reach the card together.
struct Material {
    const std::shared_ptr<const platform::Shader>& Shader;
    const std::shared_ptr<platform::Texture>& Texture; // none: colours alone
    int32_t BlendColor = 0;
    int32_t RenderQueue = 0; // added to the shader's own

    platform::Material Make() const;
};

// Triangles of one material, in the order in which they came.
class MeshBuilder {
public:
    int32_t Queue() const { return queue_; }
    void Draw(const platform::Matrix4& matrix);

private:
    friend class MeshManager;
    friend class MeshRecord;

    void Init(const Material& material);
    void Release() { material_.SetMainTexture(nullptr); }
    bool Holds(const Material& material) const;

    platform::Material material_{nullptr};
    int32_t blendColor_ = 0;
    int32_t queue_ = 0;
    std::vector<platform::Vertex> vertices_;
    std::vector<uint32_t> indices_;
    std::unique_ptr<platform::Mesh> mesh_; // on the card
    bool change_ = false;
};

// Remembers what was drawn while it was current, so that it can be taken out of kept content again. It is
// valid until the content is drawn anew.
class MeshRecord {
public:
    // False when the content has gone.
    bool Delete();

private:
    friend class MeshManager;
    struct Range {
        size_t builder, first, count;
    };
    std::weak_ptr<MeshManager* const> manager_;
    uint64_t batch_ = 0;
    std::vector<Range> ranges_;
};

// Gathers what is drawn and draws it in few calls. What came later covers what came before: every piece gets
// a depth that is a little nearer, so that pieces can be sorted by their material. Translucent pieces can't
// hide each other by depth; they keep their order wherever they overlap.
//
// Positions are pixels of the target, x to the right and y upward; depths run from 0, in front, to DEPTH_MAX.
class MeshManager {
public:
    static constexpr int32_t DEPTH_MAX = 1500000;

    MeshManager() = default;
    MeshManager(const MeshManager&) = delete;

    void BeginMesh(); // forgets what was gathered
    void NextMesh();  // as well, but what follows still lies before it
    // Adds triangles at the next depth. The z of the vertices is replaced; indices count from the first of
    // them.
    void Add(const Material& material, std::span<const platform::Vertex> vertices,
             std::span<const uint32_t> indices);
    // By the order in which they are to be drawn.
    std::span<MeshBuilder* const> EndMesh();
    void RenderMesh(const platform::Matrix4& matrix);
    bool IsEmpty() const { return count_ == 0; }
    // What was drawn with the triangles but isn't made of them; none without such things.
    std::shared_ptr<RenderTasks> Tasks;

    // The depth of what follows: higher is nearer. With `back`, counted from the far end.
    void SetDepth(int32_t depth, bool back);
    void SetDepthFront(); // before all that was drawn so far
    static constexpr int32_t GetDepthBack() { return -DEPTH_MAX / 2; }
    static constexpr int32_t GetDepthMin() { return -DEPTH_MAX / 2 + 1; }
    static constexpr int32_t GetDepthMax() { return DEPTH_MAX / 2; }

    void BeginMeshRecord();
    MeshRecord EndMeshRecord();

private:
    friend class MeshRecord;

    static constexpr float DepthStart = DEPTH_MAX - 1024;
    static constexpr float DepthStep = 0.25f; // as close as the card still tells pieces apart

    size_t FindBuilder(const Material& material, const Bounds& piece);

    std::vector<std::unique_ptr<MeshBuilder>> builders_; // the first count_ are in use
    std::vector<MeshBuilder*> sorted_;
    size_t count_ = 0;
    const std::shared_ptr<MeshManager* const> self_ =
        std::make_shared<MeshManager* const>(this); // for records
    OverlapGrid translucent_;                       // the translucent pieces, by their builder
    uint64_t batch_ = 0;
    float currentDepth_ = DepthStart;
    float frontDepth_ = DepthStart;
    bool recording_ = false;
    MeshRecord meshRecord_;
};

} // namespace pelta
