// What a service adds to the car's worth, beside its price: green where that is more than it costs.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Label;
class Picture;

namespace Hearthforge {

class WorthChip final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> plate;
    Ref<Label> text;
    Color gain{0.086f, 0.192f, 0.122f, 1}, loss{0.196f, 0.275f, 0.478f, 1}; // of the plate

    void Show(int32_t worth, int32_t price); // coins; hidden where it adds nothing
    void Hide();
};

}
