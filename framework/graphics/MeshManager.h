#pragma once

#include <array>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "framework/core/Types.h"
#include "framework/graphics/OverlapGrid.h"
#include "platform/engine/Mesh.h"
#include "platform/engine/Shader.h"

namespace pelta {

class Image;
class MeshManager;
struct AtlasRegion;
struct RenderTasks;

// The triangles of a rectangle, whose corners are given in turn.
inline constexpr std::array<uint32_t, 6> QuadIndices{0, 1, 2, 0, 2, 3};

// What triangles are drawn with. Those with the same material reach the card together.
struct Material {
    const std::shared_ptr<const platform::Shader>& Shader;
    const std::shared_ptr<platform::Texture>& Texture; // none: colours alone
    int32_t BlendColor = 0;
    int32_t RenderQueue = 0; // added to the shader's own
    // Of a shader for pictures with soft edges, its bits: then their full pixels can be drawn apart.
    uint32_t SplitBits = 0;
    StringView Picture = {}; // the name of the first one, for the log

    platform::Material Make() const;
};

class MeshBuilder;

// What reaches the card in one call.
struct MeshCall {
    MeshBuilder* Mesh;
    const platform::Shader* Shader;
    int32_t Layer;
    int32_t Queue; // by which calls are sorted; higher layers have higher ones

    // Draws the call after another one, or as the first: each layer begins with an empty depth.
    void Draw(const platform::Matrix4& matrix, const MeshCall* before) const;
};

// Triangles of one material, in the order in which they came.
class MeshBuilder {
private:
    friend struct MeshCall;
    friend class MeshManager;

    void Init(const Material& material, int32_t layer);
    void Release() { material_.SetMainTexture(nullptr); }
    bool Holds(const Material& material, int32_t layer) const;
    // `apart`: the full pixels before all that is translucent.
    void AddCalls(std::vector<MeshCall>& calls, bool apart);

    platform::Material material_{nullptr};
    int32_t blendColor_ = 0;
    int32_t renderQueue_ = 0;
    int32_t layer_ = 0;
    uint32_t splitBits_ = 0;
    String picture_;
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
    // Remembers what the other record does, too.
    void Combine(const MeshRecord& other);

private:
    friend class MeshManager;
    struct Content {
        std::weak_ptr<MeshManager* const> manager;
        uint64_t batch;
        std::vector<uint64_t> pieces;
    };
    std::vector<Content> contents_;
};

// Gathers what is drawn and draws it in few calls. What came later covers what came before: every piece gets
// a depth that is a little nearer, so that pieces can be sorted by their material. Translucent pieces can't
// hide each other by depth; they keep their order wherever they overlap. Pictures with soft edges are
// translucent, unless something was drawn behind what had come before it: then their full pixels hide it.
//
// Positions are pixels of the target, x to the right and y upward; depths run from 0, in front, to DEPTH_MAX.
class MeshManager {
public:
    static constexpr int32_t DEPTH_MAX = 1500000;

    MeshManager() = default;
    MeshManager(const MeshManager&) = delete;

    void BeginMesh(); // forgets what was gathered
    void NextMesh();  // forgets what was gathered, but what follows still lies before it
    // Adds triangles at the next depth. The z of a vertex says how far it lies behind that; indices count
    // from the first vertex.
    void Add(const Material& material, std::span<const platform::Vertex> vertices,
             std::span<const uint32_t> indices);
    // The calls, in the order in which they are to be drawn. `alone`: nothing else is drawn at these depths.
    std::span<const MeshCall> EndMesh(bool alone);
    void RenderMesh(const platform::Matrix4& matrix, bool alone);
    bool IsEmpty() const { return count_ == 0; }
    // The picture is part of what was gathered, and stays for as long as that is shown.
    void Keep(Image& image);
    const std::vector<std::shared_ptr<Image>>& Pictures() const { return pictures_; }
    // Whether a picture has lost its pixels since.
    bool CheckBrokenMesh() const;
    // What was drawn with the triangles but isn't made of them; none without such things.
    std::shared_ptr<RenderTasks> Tasks;

    // The depth of what follows: higher is nearer, and at one depth the later covers the earlier. With
    // `back`, counted from the far end.
    void SetDepth(int32_t depth, bool back);
    float CurrentDepth() const { return currentDepth_; } // of the last piece
    void SetDepthFront();                                // before all that was drawn so far
    // What follows lies before everything in lower layers, whatever its depth.
    void SetDepthLayer(int32_t layer) { depthLayer_ = layer; }
    int32_t GetDepthLayer() const { return depthLayer_; }
    static constexpr int32_t GetDepthBack() { return -DEPTH_MAX / 2; }
    static constexpr int32_t GetDepthMin() { return -DEPTH_MAX / 2 + 1; }
    static constexpr int32_t GetDepthMax() { return DEPTH_MAX / 2; }

    void BeginMeshRecord();
    MeshRecord EndMeshRecord();

private:
    friend class MeshRecord;

    static constexpr float DepthStart = DEPTH_MAX - 1024;
    static constexpr float DepthStep = 0.25f; // as close as the card still tells pieces apart
    static constexpr float VertexDepth = 1.5f; // for each unit of a vertex's own z

    // Where the vertices and indices of a recorded piece are.
    struct Place {
        size_t builder, vertex, vertices, index, indices;
    };

    size_t FindBuilder(const Material& material, const Bounds& piece);
    bool IsInOrder() const;
    void Record(const Place& place);
    void Remove(uint64_t piece);

    std::vector<std::unique_ptr<MeshBuilder>> builders_; // the first count_ are in use
    size_t count_ = 0;
    std::vector<MeshCall> calls_;
    std::vector<std::shared_ptr<Image>> pictures_;
    std::vector<std::shared_ptr<AtlasRegion>> places_; // of those that lie in an atlas
    const std::shared_ptr<MeshManager* const> self_ =
        std::make_shared<MeshManager* const>(this); // for records
    OverlapGrid translucent_;                       // the translucent pieces, by their builder
    uint64_t batch_ = 0;
    struct Level {
        float start, end; // the last piece at this depth
    };
    std::vector<Level> levels_; // the depths that were set, in order
    size_t level_ = 0;
    float currentDepth_ = DepthStart;
    float frontDepth_ = DepthStart;
    bool depthWentBack_ = false;
    int32_t depthLayer_ = 0;
    bool recording_ = false;
    MeshRecord meshRecord_;
    std::map<uint64_t, Place> recorded_; // by a number that never comes again
};

} // namespace pelta
