// Something to eat.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

namespace Hearthforge {

class FoodScript final : public Component {
    MEMBERS_BY_NAME

public:
    SpritePtr Sprite;
    int32_t FoodAmount = 0;
};

}
