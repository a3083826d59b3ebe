// The hook of the player's tow truck.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class TowingScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TowingScript> instance;

    Ref<SceneObject> TowingCar; // the truck
    Ref<SceneObject> towPoint;  // where cars hang

    void StartTowing(); // the car behind it
    void DetachCar();
    void DetachIfTowing(const SceneObject& car);

protected:
    void OnCreated() override { instance = this; }
};

}
