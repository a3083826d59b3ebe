// A glowing line through points, such as neon below a car: as wide from every side, or flat on the ground.
#pragma once

#include "engine/render/Drawable.h"

class LineRenderer : public Drawable {
    MEMBERS_BY_NAME

public:
    std::vector<Vec3> points; // in the object's space
    float width = 0.05f;
    Color color;
    bool liesFlat = false; // it looks up, as light on a road does

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

private:
    std::vector<Mat4> matrices; // for the camera that is being drawn
    std::vector<Vec4> colors;
};
