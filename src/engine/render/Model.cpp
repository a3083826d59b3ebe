#include "engine/render/Model.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/CoarseMesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

// Simpler levels are used beyond these distances, in radii of the mesh: for a car 22 and 60 metres.
// What is big isn't seen any sharper for that, least of all whole halls with all that stands in them.
static constexpr std::array<float, 2> LevelRadii{10, 27}, Farthest{60, INFINITY}, FarthestOfHalls{45, 110};
static constexpr size_t IndicesOfHalls = 3 * 7000;

// Big things get more levels by themselves: from each distance on without what is smaller than a pixel or
// two.
struct OwnLevel {
    float from, size;
};
static constexpr OwnLevel PlainLevel{28, 0.12f};
static constexpr std::array<OwnLevel, 2> FarLevels{{{110, 0.22f}, {230, 0.45f}}};

static constexpr std::string_view LevelMark = "_LOD";

namespace {

// Builds the objects for one model.
class Builder {
public:
    Builder(const ModelData& modelData, Models::Meshes packed)
        : model(modelData), objects(modelData.nodes.size()), meshes(std::move(packed)), isShown(meshes.size())
    {
    }

    SceneObject& Build()
    {
        const auto isTop = [](const ModelNode& node) { return node.parent < 0; };
        SceneObject* top =
            std::ranges::count_if(model.nodes, isTop) == 1
                ? nullptr
                : SceneObject::CreateTemplate(std::filesystem::path(model.path).stem().string());
        for (size_t i = 0; i < model.nodes.size(); ++i) {
            const ModelNode& node = model.nodes[i];
            if (IsLevel(node))
                continue;
            objects[i] =
                SceneObject::CreateTemplate(node.name, node.parent < 0 ? top : objects[size_t(node.parent)]);
            objects[i]->SetLocalPose(node.pose);
        }
        for (size_t i = 0; i < model.nodes.size(); ++i)
            if (objects[i] && model.nodes[i].mesh >= 0)
                AddRenderer(i);
        for (const ModelNode& node : model.nodes)
            if (IsLevel(node))
                AddLevel(node);
        if (withLevels)
            for (MeshRenderer* renderer : renderers)
                if (renderer->levels.empty())
                    renderer->detailOf = withLevels;
        for (MeshRenderer* renderer : renderers)
            if (!renderer->detailOf)
                AddOwnLevels(*renderer);
        return top ? *top : *objects.front();
    }

private:
    static bool IsLevel(const ModelNode& node)
    {
        return node.mesh >= 0 && node.name.find(LevelMark) != std::string::npos;
    }

    static MaterialSlots MaterialsOf(const Mesh& mesh)
    {
        std::vector<std::shared_ptr<Material>> materials;
        for (const MeshPart& part : mesh.Parts())
            materials.push_back(Material::Find(part.material));
        return materials;
    }

    std::shared_ptr<Mesh> MeshOf(const ModelNode& node, MaterialSlots* mainMaterials = nullptr)
    {
        const std::shared_ptr<Mesh>& mesh = meshes[size_t(node.mesh)];
        if (!isShown[size_t(node.mesh)]) {
            isShown[size_t(node.mesh)] = true;
            Uploads::Add(mesh);
            if (mainMaterials)
                mesh->SetParts(Matching(mesh->Parts(), *mainMaterials));
        }
        return mesh;
    }

    const MeshData& DataOf(const Mesh& mesh) const
    {
        const auto isIt = [&mesh](const auto& packed) { return packed.get() == &mesh; };
        return model.meshes[size_t(std::ranges::find_if(meshes, isIt) - meshes.begin())];
    }

    void AddRenderer(size_t index)
    {
        const ModelNode& node = model.nodes[index];
        MeshRenderer* renderer = nullptr;
        if (node.skin < 0) {
            renderer = objects[index]->Add<MeshRenderer>();
        } else {
            SkinnedRenderer* skinned = objects[index]->Add<SkinnedRenderer>();
            for (const int joint : model.skins[size_t(node.skin)].joints)
                skinned->bones.push_back(objects[size_t(joint)]);
            renderer = skinned;
        }
        renderer->mesh = MeshOf(node);
        renderer->materials = MaterialsOf(*renderer->mesh);
        renderers.push_back(renderer);
    }

    void AddLevel(const ModelNode& node)
    {
        const std::string_view base = std::string_view(node.name).substr(0, node.name.find(LevelMark));
        for (MeshRenderer* renderer : renderers)
            if (renderer->Object().Name() == base && renderer->levels.size() < LevelRadii.size()) {
                const float radius = glm::length(renderer->mesh->LocalBounds().HalfSize());
                const size_t level = renderer->levels.size();
                const bool isHall = DataOf(*renderer->mesh).indices.size() > IndicesOfHalls;
                renderer->levels.push_back(
                    {MeshOf(node, &renderer->materials),
                     std::min(LevelRadii[level] * radius, (isHall ? FarthestOfHalls : Farthest)[level])});
                withLevels = renderer;
                return;
            }
        Log::Error("{}: no mesh for the level \"{}\"", model.path, node.name);
    }

    // None where it wouldn't save much.
    std::shared_ptr<Mesh> MakeCoarser(const MeshData& fine, float size, size_t& indices,
                                      MaterialSlots& materials)
    {
        const MeshData coarse = MakeCoarse(fine, size);
        if (coarse.indices.empty() || coarse.indices.size() > indices * 3 / 4)
            return nullptr;
        indices = coarse.indices.size();
        const std::shared_ptr<Mesh> mesh = Mesh::Make(coarse);
        mesh->SetParts(Matching(mesh->Parts(), materials));
        return mesh;
    }

    void AddOwnLevels(MeshRenderer& renderer)
    {
        constexpr float SmallRadius = 1.5f, BigRadius = 4;
        constexpr size_t ManyIndices = 3 * 1000, FewIndices = 3 * 150;
        const MeshData& finest = DataOf(*renderer.mesh);
        const float radius = glm::length(renderer.mesh->LocalBounds().HalfSize());
        const bool isSmall = renderer.levels.size() < 2 ? radius < SmallRadius : radius < BigRadius;
        if (!finest.joints.empty() || isSmall)
            return;
        size_t indices = finest.indices.size();
        if (indices > ManyIndices && radius > BigRadius)
            renderer.plain = {MakeCoarser(finest, PlainLevel.size, indices, renderer.materials),
                              PlainLevel.from};
        const MeshData& last = renderer.levels.empty() ? finest : DataOf(*renderer.levels.back().mesh);
        const float lastFrom = renderer.levels.empty() ? 0 : renderer.levels.back().from;
        indices = last.indices.size();
        for (const OwnLevel& level : FarLevels)
            if (indices > FewIndices)
                if (const std::shared_ptr<Mesh> mesh =
                        MakeCoarser(last, level.size, indices, renderer.materials))
                    renderer.levels.push_back({mesh, std::max(level.from, lastFrom)});
    }

    // The parts of a level in the order of the main mesh's materials; some may have nothing to show there.
    static std::vector<MeshPart> Matching(const std::vector<MeshPart>& level, MaterialSlots& materials)
    {
        std::vector<MeshPart> parts(materials.Count());
        for (const MeshPart& part : level) {
            const auto isSame = [&part](const std::shared_ptr<Material>& material) {
                return material->Name() == part.material;
            };
            const size_t slot =
                size_t(std::ranges::find_if(materials.All(), isSame) - materials.All().begin());
            if (slot == materials.Count()) {
                materials.Set(slot, Material::Find(part.material));
                parts.emplace_back();
            }
            parts[slot] = part;
        }
        return parts;
    }

    const ModelData& model;
    std::vector<SceneObject*> objects;
    std::vector<MeshRenderer*> renderers;
    Models::Meshes meshes;
    std::vector<bool> isShown; // already
    MeshRenderer* withLevels = nullptr;
};

}

Models::Meshes Models::Pack(const ModelData& model)
{
    Meshes meshes(model.meshes.size());
    for (const ModelNode& node : model.nodes)
        if (node.mesh >= 0 && !meshes[size_t(node.mesh)])
            meshes[size_t(node.mesh)] = std::make_shared<Mesh>(
                model.meshes[size_t(node.mesh)],
                node.skin < 0 ? std::vector<Mat4>() : model.skins[size_t(node.skin)].inverseBindPoses);
    return meshes;
}

SceneObject& Models::MakeTemplate(const ModelData& model, Meshes packed)
{
    return Builder(model, std::move(packed)).Build();
}

ModelData Models::StandIn(const std::string& path)
{
    ModelData model;
    model.path = path;
    model.meshes = {MakeBox()};
    model.meshes.front().parts.front().material = "StandIn";
    model.nodes = {{.name = std::filesystem::path(path).stem().string(), .mesh = 0}};
    return model;
}

bool ValueFromText(std::shared_ptr<Mesh>& mesh, std::string_view text)
{
    static const std::shared_ptr<Mesh> box = Mesh::Make(MakeBox()), quad = Mesh::Make(MakeQuad());
    if (text == "Box" || text == "Quad") {
        mesh = text == "Box" ? box : quad;
        return true;
    }
    const size_t colon = std::min(text.find(':'), text.size());
    const SceneObject* model = Content::Template(text.substr(0, colon));
    if (!model || colon == text.size())
        return false;
    const std::string_view name = text.substr(colon + 1);
    const size_t mark = std::min(name.find(LevelMark), name.size()); // "town/bench:bench_LOD1"
    const std::string_view base = name.substr(0, mark);
    const SceneObject* part = model->Name() == base ? model : model->FindBelow(base);
    const MeshRenderer* renderer = part ? part->Get<MeshRenderer>() : nullptr;
    if (!renderer)
        return false;
    if (mark == name.size()) {
        mesh = renderer->mesh;
        return true;
    }
    const size_t level = size_t(name.back() - '1');
    if (level < renderer->levels.size())
        mesh = renderer->levels[level].mesh;
    return level < renderer->levels.size();
}
