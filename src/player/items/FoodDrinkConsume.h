// A row of the tool wheel: something to eat or drink, and how much of it is left.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

#include <string>

class Label;
class Picture;

namespace Hearthforge {

class FoodDrinkConsume final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;
    Ref<Picture> image;
    Ref<Label> text_name, text_amount;

    static int32_t Stock(const std::string& name);
    static void SetStock(const std::string& name, int32_t count);

    void Assign(const SpritePtr& sprite, const std::string& name, int32_t amount);
    void Consume();
};

}
