// A map on which players drive together. All clients list them in the same order.
#pragma once

#include "engine/ui/Sprite.h"

#include <string>

struct GameMap {
    std::string m_MapName;
    SpritePtr m_MapImage;

    static constexpr std::string_view Shared = "Miami City"; // the one that has a scene
};
