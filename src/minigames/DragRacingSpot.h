// Where the drag race begins.
#pragma once

#include "minigames/MiniGameSpot.h"

class DragRacingSpot final : public MiniGameSpot {
    MEMBERS_BY_NAME

public:
    static Ref<DragRacingSpot> instance;

    Ref<SceneObject> DragRacingSpawnSpot; // for whoever comes back

protected:
    const Lock* GetLock() const override;
    PanelHandle Entry() const override;
    const char* ReturnKey() const override { return "ComingFromDragRacing"; }
    SceneObject* ReturnPlace() const override { return DragRacingSpawnSpot.Get(); }
    void OnCreated() override { instance = this; }
};
