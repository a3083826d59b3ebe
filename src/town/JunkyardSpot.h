// The entrance of the scrapyard, with its owner and his truck.
#pragma once

#include "engine/core/Math.h"
#include "town/LockedSpot.h"

namespace Hearthforge {

class JunkyardSpot final : public LockedSpot {
    MEMBERS_BY_NAME

public:
    static Ref<JunkyardSpot> instance;

    Ref<SceneObject> EntryObject; // stands there as long as it is locked
    Ref<SceneObject> Sellers;
    Ref<SceneObject> JunkYardOwner;
    Ref<SceneObject> TowingTruck;

    bool IsUnlocked() const override;
    void BringTruckBack();

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
    std::optional<LockedPlace> Place() const override { return LockedPlace::Junkyard; }
    void ShowStatus() override;
    void Answer() override;

private:
    Pose truckPlace;
};

}
