// The entrance of the auction hall: whoever may come in buys a ticket for the evening.
#pragma once

#include "engine/prefs/Stored.h"
#include "town/LockedSpot.h"

class AuctionSystem;

class AuctionSpot final : public LockedSpot {
    MEMBERS_BY_NAME

public:
    static Ref<AuctionSpot> instance;

    Ref<SceneObject> GarageDoor; // shut as long as the auction is locked
    Ref<AuctionSystem> AuctionSystemObj;

    // Until the first hammer falls, or he leaves: a game that ended before that has cost him no ticket.
    static constexpr Stored<bool> HasTicket{"AuctionTicket"};
    static int32_t GoldPrice();
    static int32_t GemPrice();

    void TriggerAuctionStart();
    void BuyAuctionEntryGold();
    void BuyAuctionEntryGems();
    void ClosePopup();

protected:
    std::optional<LockedPlace> Place() const override { return LockedPlace::Auction; }
    void ShowStatus() override;
    void Answer() override { TriggerAuctionStart(); }
    void OnCreated() override { instance = this; }

private:
    void ShowTicketPrices() const;
    void Enter(bool byGems);
};
