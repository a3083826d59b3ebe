// What the player sees of the town: people and cars come and go where he doesn't look.
#pragma once

#include "engine/core/Math.h"

namespace Sight {

inline constexpr float Person = 2.5f, Car = 4; // metres, with the shadow

// For something of that size on the ground there: behind a house, or such.
bool IsCovered(const Vec3& place, float size);

// Covered, or out of the picture.
bool IsHidden(const Vec3& place, float size);

}
