// Sprites that code draws, point by point, where any size and softness must fit.
#pragma once

#include "engine/ui/Sprite.h"

#include <functional>

namespace DrawnSprite {

// The colour at a point, told from the middle of the picture; y goes up.
using Paint = std::function<Color(const Vec2& point)>;
SpritePtr Make(const std::string& name, int width, int height, const Paint& paint, float border = 0);

}
