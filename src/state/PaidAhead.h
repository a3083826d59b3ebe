// What is paid for and takes a moment to come: a ride, an evening at the auction. Should the game end before
// the player had it, the next start gives him his money back.
#pragma once

#include "engine/core/Component.h"
#include "state/Till.h"

#include <vector>

class PaidAhead final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr float Ride = 5, Auction = 20, Rental = 60,
                           Deal = 20; // seconds until he had something of it

    static void Note(const Hearthforge::Price& price, float seconds); // together with the payment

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
