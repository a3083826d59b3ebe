// The bay where cars are washed by hand.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CarWashSpot final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> TonomatCarWash; // the machine that takes the money
    Ref<SceneObject> FurtunSpalat;   // the stand of the pump
};

}
