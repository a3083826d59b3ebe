// The building of the dealership: its doors, its name, and what is inside.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class BoxCollider;
class ClipPlayer;
class Collider;
class DealershipOpenSign;
class Label;

class DealershipDoor final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Label>> DealershipNames;  // the signs
    Ref<SceneObject> DoorMesh;                // the main door, which is outlined
    std::vector<Ref<ClipPlayer>> LinkedDoors; // they open with it
    std::vector<Ref<SceneObject>> LinkedDoorMeshes;
    std::vector<Ref<Collider>> LinkedDoorBlockers; // solid while it is closed
    Ref<BoxCollider> InteriorArea;
    std::vector<Ref<SceneObject>> NightExitPoints; // where the player is put at night
    std::vector<Ref<DealershipOpenSign>> OpenSigns;
};
