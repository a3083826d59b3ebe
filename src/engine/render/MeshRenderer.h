// Shows a mesh where its object stands, and simpler ones from farther away.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/Mesh.h"
#include "engine/render/View.h"

struct DetailLevel {
    std::shared_ptr<Mesh> mesh;
    float from = 0; // metres from a camera with a field of view of 60 degrees
};

class MeshRenderer : public Drawable {
    MEMBERS_BY_NAME

public:
    MeshRenderer() { shape = &mesh; }

    std::shared_ptr<Mesh> mesh;
    std::vector<DetailLevel> levels; // the nearest first, which also throws the shadow

    DetailLevel plain; // below high quality, the finest without its smallest parts; none: it has few

    float vanishes = 0; // from that many metres on; 0: never

    // Small parts of a model belong to its main mesh, whose simpler levels show them too.
    Ref<MeshRenderer> detailOf;

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

protected:
    const Mesh* CollectShape(Collector& collector, const Mat4& toWorld,
                             KeywordSet keywords); // as Collector::Add

private:
    const Mesh* LevelFor(const View& view) const; // none where it has vanished
    bool IsAtItsFinest(const Mesh* level) const
    {
        return level && (level == mesh.get() || level == plain.mesh.get());
    }
    const Mesh* ShadowOf(const Mesh* level) const;

    mutable Bounds bounds;
    mutable uint32_t boundsMesh = 0; // what the bounds were made of
    mutable uint32_t boundsPose = 0;
};
