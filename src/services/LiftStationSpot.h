// A lift of the repair garage.
#pragma once

#include "engine/core/Component.h"

class Animator;

namespace Hearthforge {

class LiftStationSpot final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Animator> LiftAnimation;
    int32_t UnlockLevel = 1;
    Ref<SceneObject> CarMechanic;
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;
    Ref<SceneObject> TowTruckSpot;
};

}
