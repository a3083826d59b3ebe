// What is paid for and takes a moment to come: a ride, a better price. Should the game end before
// the player had it, the next start gives him his money back.
#pragma once

#include "engine/core/Component.h"
#include "state/Till.h"

#include <vector>

class PaidAhead final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr float Ride = 5, Deal = 20; // seconds until he had something of it

    static void Note(const Hearthforge::Price& price, float seconds); // together with the payment
    static void HasAll(); // sooner than that: a deal is made, or refused

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    struct Thing {
        Hearthforge::Price price;
        double had; // in game time
    };
    static Ref<PaidAhead> instance;
    std::vector<Thing> things;
};
