// A part of a picture that interface elements show, with the width of its frame.
#pragma once

#include "engine/core/Math.h"

#include <memory>
#include <string>
#include <string_view>

class Texture;

struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture; // none: the interface's own atlas
    Vec2 uvMin{0};                    // lower left
    Vec2 uvMax{1};                    // upper right
    Vec2 size{0};                     // units
    Vec4 border{0};                   // left, bottom, right, top, in units
    Vec2 pivot{0.5f};
};

using SpritePtr = std::shared_ptr<const Sprite>;

// A sprite by its name, as templates write it.
bool ValueFromText(SpritePtr& sprite, std::string_view text);
