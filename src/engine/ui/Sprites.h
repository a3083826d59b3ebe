// Sprites by name: those of the interface's own atlas, and pictures from assets/.
#pragma once

#include "engine/ui/Sprite.h"

#include <string_view>

class Texture;

namespace Sprites {

// "gold_button" from the atlas, else "CarIconsV3/car12" as a picture of its own. A missing one is reported
// once and reads as none.
SpritePtr Named(std::string_view name);
const std::shared_ptr<Texture>& Atlas();

}
