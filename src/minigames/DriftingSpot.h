// Where the drift begins.
#pragma once

#include "minigames/MiniGameKeys.h"
#include "minigames/MiniGameSpot.h"

class DriftingSpot final : public MiniGameSpot {
    MEMBERS_BY_NAME

public:
    static Ref<DriftingSpot> instance;

    Ref<SceneObject> DriftingSpawnSpot; // for whoever comes back

protected:
    std::optional<LockedPlace> Place() const override { return LockedPlace::Drift; }
    bool IsThere() const override;
    PanelHandle Entry() const override;
    const Stored<int32_t>& ReturnKey() const override { return MiniGameKeys::FromDrift; }
    SceneObject* ReturnPlace() const override { return DriftingSpawnSpot.Get(); }
    void OnCreated() override { instance = this; }
};
