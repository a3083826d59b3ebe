// A soft dark patch that holds a car or a person to the ground, above all where lamps throw no shadow.
#pragma once

#include "engine/render/Drawable.h"

class GroundPatch : public Drawable {
    MEMBERS_BY_NAME

public:
    Vec2 size{1, 1}; // metres, wide and long

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

protected:
    void OnCreated() override;

private:
    Mat4 place{1};
};
