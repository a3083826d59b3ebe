// Makes the polygons of one tile of the walkable ground, with boxes cut out of it.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <span>
#include <vector>

struct NavSettings;

struct NavBox {
    Vec3 center{0};
    Vec3 halfSize{0};
    float yaw = 0; // degrees

    Vec2 Reach() const; // to its sides along x and z
};

// Empty when nothing walkable is left. Safe on any thread; throws when the tile is damaged.
std::vector<uint8_t> MakeTilePolygons(const NavSettings& settings, std::span<const uint8_t> heights,
                                      std::span<const NavBox> boxes = {});
