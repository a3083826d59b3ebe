// An evening at the auction: four cars, one after the other.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Animator;
class AudioSource;

class AuctionSystem final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Animator>> CarPositions;          // each drives a car to the ring
    std::vector<Ref<SceneObject>> CarSpawnContainers; // the cars are made in these
    std::vector<Ref<SceneObject>> CarExitPoints;
    Ref<SceneObject> ExitPointPlayer;
    Ref<SceneObject> CameraMainAuction; // with all that is seen only during a visit
    Ref<AudioSource> auctioneerSource;
};
