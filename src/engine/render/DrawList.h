// What one pass draws: collected in any order, sorted by material and mesh, and merged, so that all that
// differs only in numbers is one draw, whatever its meshes are.
#pragma once

#include "engine/render/InstanceData.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

class DrawList {
public:
    enum class Order { ByLook, BackToFront };
    static constexpr size_t WholeMesh = SIZE_MAX;

    explicit DrawList(Order drawOrder) : order(drawOrder) {}

    void Clear();
    bool IsEmpty() const { return items.empty(); }

    // What is handed over must live until the list is drawn. A skinned instance's matrix only carries the
    // number of its first bone, at [0][0].
    struct Item {
        const Mesh* mesh = nullptr;
        size_t part = 0;
        const Material* material = nullptr;
        const MaterialValues* values = nullptr; // over the material's
        PropertyId eachName;                    // a value that differs from instance to instance
        std::span<const Vec4> each;
        std::span<const Mat4> matrices;
        float distance = 0;
        KeywordSet keywords = 0; // beside those of the material
    };
    void Add(const Item& item);

    void Prepare(InstanceData& data); // appends what the instances carry
    void Draw(const InstanceData& data, int pass = 0) const;

private:
    struct Place {
        uint64_t first;
        uint64_t second;
        uint32_t item;
    };
    struct Batch {
        const Item* item; // the first; all look alike
        InstanceData::Batch draws;
    };
    Order order;
    std::vector<Item> items;
    std::vector<Place> places;
    std::vector<Batch> batches;
};
