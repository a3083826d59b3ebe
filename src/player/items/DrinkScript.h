// Something to drink.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

namespace Hearthforge {

class DrinkScript final : public Component {
    MEMBERS_BY_NAME

public:
    SpritePtr Sprite;
    int32_t DrinkAmount = 0;
};

}
