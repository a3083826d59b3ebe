// The entrance of the auction hall: whoever may come in buys a ticket for the evening.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

class AuctionSystem;

class AuctionSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AuctionSpot> instance;

    int32_t UnlockLevel = 5;
    Ref<SceneObject> GarageDoor; // shut as long as the auction is locked
    Ref<AuctionSystem> AuctionSystemObj;
    bool isInside = false; // the player stands in the entrance

    static int32_t GoldPrice();
    static int32_t GemPrice();

    bool IsUnlocked() const;
    void CheckStatus(); // after a new level
    void TriggerAuctionStart();
    void BuyAuctionEntryGold();
    void BuyAuctionEntryGems();
    void ClosePopup();

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    void ShowTicketPrices() const;
    void Enter(bool byGems);

    double begunAt = 0;
};
