// The entrance of the scrapyard, with its owner and his truck.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace Hearthforge {

class JunkyardSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<JunkyardSpot> instance;

    int32_t UnlockLevel = 0;
    Ref<SceneObject> EntryObject; // stands there as long as it is locked
    Ref<SceneObject> Sellers;
    Ref<SceneObject> JunkYardOwner;
    Ref<SceneObject> TowingTruck;

    bool isInside = false; // the player stands in the entrance

    bool IsUnlocked() const;
    void CheckStatus(); // after a new level
    void BringTruckBack();

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    Pose truckPlace;
    double begunAt = 0;
};

}
