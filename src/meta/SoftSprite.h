// White pictures made of nothing but soft edges, such as halos and rings.
#pragma once

#include "engine/ui/Sprite.h"

#include <functional>
#include <string>

// `alphaAt` is asked for the distance from the picture's middle, to the right and up, in pixels.
SpritePtr MakeSoftSprite(const std::string& name, int size, float border,
                         const std::function<float(const Vec2&)>& alphaAt);
