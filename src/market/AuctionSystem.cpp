#include "market/AuctionSystem.h"

#include "engine/anim/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"

KIND(AuctionSystem, Component)
{
    FIELD(CarPositions);
    FIELD(CarSpawnContainers);
    FIELD(CarExitPoints);
    FIELD(ExitPointPlayer);
    FIELD(CameraMainAuction);
    FIELD(auctioneerSource);
}
