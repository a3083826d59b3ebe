// Sends buyers to the cars that are for sale.
#pragma once

#include "engine/core/Component.h"

#include <map>

class SpawnBuyers final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<SpawnBuyers> instance;

    Ref<SceneObject> SpawnPosition; // where they come from, and go back to

    void RemoveFromPending(const SceneObject& car); // nobody comes for it any more
    bool HasCarsNeedingBuyers();                    // then the player is offered one at once
    bool CanForceBuyer() const;
    void ForceSpawnAllPending(); // a buyer for the next car that has none

protected:
    void OnCreated() override { instance = this; }

private:
    std::map<Ref<SceneObject>, RoutineHandle, RefOrder> pending; // who is still to come, by car
};
