// The entrance of the scrapyard, with its owner and his truck.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class JunkyardSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<JunkyardSpot> instance;

    Ref<SceneObject> TowingTruck;
    Ref<SceneObject> JunkYardOwner;

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};

}
