#include "engine/render/GroundPatch.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"

KIND(GroundPatch, Drawable)
{
    FIELD(size);
}

void GroundPatch::OnCreated()
{
    shadowMode = ShadowMode::Off;
    if (materials.Count() == 0)
        materials.Set(0, Material::Find("GroundPatch"));
}

Bounds GroundPatch::WorldBounds() const
{
    return Bounds::Around(Vec3(0), {size.x / 2, 0.01f, size.y / 2}).Moved(Object().ToWorld());
}

void GroundPatch::Collect(Collector& collector)
{
    // The square stands upright: its height becomes the length on the ground.
    const Mat4 lying{{size.x, 0, 0, 0}, {0, 0, size.y, 0}, {0, 1, 0, 0}, {0, 0.01f, 0, 1}};
    place = Object().ToWorld() * lying;
    collector.AddSquares(*this, {&place, 1}, {});
}
