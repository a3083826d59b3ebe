// Shows how a truck fetches a car that the player has bought.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class TruckPickupAnim final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> CarPickupSpot; // where the car stands when it is hooked
    Ref<SceneObject> TowingCar;     // the truck

    void Begin(SceneObject& car);
    void SendCarToDealership(); // at the end

private:
    Ref<SceneObject> currentCar;
};

}
