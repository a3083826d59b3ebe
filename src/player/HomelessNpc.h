// The man who lives beside the dealership.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class HomelessNpc final : public Component {
    MEMBERS_BY_NAME

public:
    struct Spot {
        Vec3 position{0};
        float yaw = 0; // degrees
    };

    static Ref<HomelessNpc> Instance;

    std::vector<Spot> spots; // for each level of the dealership

    static void OnDealershipLoaded(); // he finds his corner again

    void Interact();
    void OnGiven();
    void OnHired();
    void OnFired();

protected:
    void OnCreated() override { Instance = this; }

private:
    void PlaceOnSpot();
};
