// A car that the player can take to the speedway, for a fee or an advert.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;
class TopSpeedXMenu;

class MyCarPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    std::string carIdString; // "car12": the speedway asks for the model alone
    Ref<Label> BuyEntryPriceTxt;
    Ref<TopSpeedXMenu> menu;
    const char* telemetryEntry = "free";

    void BuyEntry();
    void UnlockSpeedwayRewarded();
    void GoToSpeedway();

protected:
    void OnStarted() override;
};
