// Where the drag race begins.
#pragma once

#include "minigames/MiniGameKeys.h"
#include "minigames/MiniGameSpot.h"

class DragRacingSpot final : public MiniGameSpot {
    MEMBERS_BY_NAME

public:
    static Ref<DragRacingSpot> instance;

    Ref<SceneObject> DragRacingSpawnSpot; // for whoever comes back

protected:
    std::optional<LockedPlace> Place() const override { return LockedPlace::DragRace; }
    PanelHandle Entry() const override;
    const Stored<int32_t>& ReturnKey() const override { return MiniGameKeys::FromDragRace; }
    SceneObject* ReturnPlace() const override { return DragRacingSpawnSpot.Get(); }
    void OnCreated() override { instance = this; }
};
