// The entrance of the scrapyard, with its owner and his truck.
#pragma once

#include "engine/core/Component.h"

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

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};

}
