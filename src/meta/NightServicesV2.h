// The second economy's services close at night: lifts, paint shop, automatic wash and tuning garage. One that
// the player sees stays open until he has gone, and one that has a car until it is free.
#pragma once

#include "engine/core/Component.h"

#include <vector>

namespace Hearthforge {
class ServiceBay;
}

class NightServicesV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Ensure(); // in the scene
    static bool Closed(); // it is their night: whoever asks for a service is sent away

protected:
    void OnStarted() override;

private:
    struct Place {
        Ref<Hearthforge::ServiceBay> spot;
        std::vector<Ref<Component>> switchedOff; // by closing it

        void Close();
        void Open();
        bool IsInSight() const;
    };

    void Check();

    std::vector<Place> places;
};
