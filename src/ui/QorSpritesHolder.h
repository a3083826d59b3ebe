// Sprites that code asks for by name.
#pragma once

#include "engine/ui/Sprite.h"

#include <string>
#include <vector>

struct QorSpritesHolder {
    struct SpriteResource {
        std::string name;
        SpritePtr sprite;
    };

    std::vector<SpriteResource> sprites;

    static const QorSpritesHolder* Instance(); // none while the file is missing
    SpritePtr SpriteOfName(const std::string& name) const;
};
