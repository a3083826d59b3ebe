// Draws all trees that stand around, each as fine as it looks big, a thousand in one go.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/render/Material.h"
#include "world/TreeTileData.h"

#include <map>
#include <tuple>
#include <unordered_map>

class Camera;
struct Frustum;

namespace Dunmarrow::Streaming {

class InstancedTreeRenderer final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InstancedTreeRenderer> Instance;
    static float Lod0DistanceOverride; // nearer trees are always at their finest; below 0: off
    static constexpr size_t MaxBatch = 1023;

    Ref<Camera> targetCamera; // none: the main one
    float shadowDistance = 0; // 0: as far as all others throw shadows
    int32_t layer = 0;
    bool Visible = true;

    int32_t LastDrawCalls = 0;
    int32_t LastVisibleTrees = 0;

    void Register(std::shared_ptr<const TreeTileData> data);
    void Unregister(const std::shared_ptr<const TreeTileData>& data);

    float TreeShadowDistance() const { return treeShadowDistance; }
    void SetTreeShadowDistance(float metres) { treeShadowDistance = std::max(metres, 0.0f); } // 0: no limit
    float LodBiasMultiplier() const { return lodBiasMultiplier; }
    void SetLodBiasMultiplier(float multiplier) { lodBiasMultiplier = std::clamp(multiplier, 0.3f, 2.0f); }

    void Draw(const Camera& camera);
    std::vector<Vec3> TreesAround(const Vec3& place, float metres) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Look = std::tuple<const Mesh*, const Material*, size_t, ShadowMode>; // the third: the mesh's part
    struct Eye;

    void DrawForFrame();
    void AddChunk(const TreeChunk& chunk, const TreePrototype& prototype, const Eye& eye);
    void AddShade(const TreeChunk& chunk, const TreePrototype& prototype, const Eye& eye);
    void AddTree(const Mat4& tree, float scale, const TreePrototype& prototype, const Eye& eye,
                 bool throwsByProxy, bool throwsByLevel);
    void Add(const TreeLodLevel& level, std::span<const Mat4> trees, ShadowMode mode);
    void Submit(const Camera& camera);
    const MaterialValues& CrownOf(const Mesh& mesh, const Material& material);

    float treeShadowDistance = 0;
    float lodBiasMultiplier = 0.8f;

    std::vector<std::shared_ptr<const TreeTileData>> tiles;
    std::map<Look, std::vector<Mat4>> buckets;
    std::vector<Mat4> shades;
    std::unordered_map<const TreeChunk*, float> largestScales;
    std::unordered_map<const Mesh*, MaterialValues> crowns;
    ListenerId contextBegins{};
};

}
