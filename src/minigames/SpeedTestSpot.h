// Where one leaves for the speedway to find out how fast a car is.
#pragma once

#include "minigames/MiniGameKeys.h"
#include "minigames/MiniGameSpot.h"

class SpeedTestSpot final : public MiniGameSpot {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> SpeedTestSpawnSpot; // for whoever comes back

protected:
    PanelHandle Entry() const override;
    const Stored<int32_t>& ReturnKey() const override { return MiniGameKeys::FromSpeedTest; }
    SceneObject* ReturnPlace() const override { return SpeedTestSpawnSpot.Get(); }
};
