/*
 * Turns a line's points into one stretched square per stretch, computed anew for each camera, and
 * hands them to the collector together.
 */
#include "engine/render/LineRenderer.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"

KIND(LineRenderer, Drawable)
{
    FIELD(points);
    FIELD(width);
    FIELD(color);
    FIELD(liesFlat);
}

Bounds LineRenderer::WorldBounds() const
{
    // Added after the move to the world, because the width is in world units and ignores the
    // object's scale.
    const Vec3 reach(width / 2);
    const Bounds box = Bounds::Around(points).Moved(Object().ToWorld());
    return {box.min - reach, box.max + reach};
}

// Each stretch is a square, pulled long and turned about itself towards the camera or the sky.
void LineRenderer::Collect(Collector& collector)
{
    if (points.size() < 2 || materials.Count() == 0)
        return;
    matrices.clear();
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec3 from = Object().PointToWorld(points[i]),
                   along = Object().PointToWorld(points[i + 1]) - from;
        const Vec3 middle = from + along * 0.5f;
        const Vec3 face = liesFlat ? Object().Up() : collector.GetView().position - middle;
        const Vec3 across = glm::cross(along, face);
        const float length = glm::length(across);
        // Zero when two points coincide or the stretch runs straight along the facing direction;
        // such a stretch is left out, which also avoids dividing by zero.
        if (length > 0)
            matrices.push_back(
                {Vec4(along, 0), Vec4(across * (width / length), 0), Vec4(0), Vec4(middle, 1)});
    }
    // Sized by the matrices, not the points, since stretches may have been skipped.
    colors.assign(matrices.size(), Vec4(color.r, color.g, color.b, color.a));
    collector.AddSquares(*this, matrices, colors);
}
