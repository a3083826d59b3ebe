// A level of the player's house.
#pragma once

#include "meta/BuildingUpgradeCard.h"

class HouseUpgrade final : public BuildingUpgradeCard {
    MEMBERS_BY_NAME

public:
    int32_t CurrentLevel() const override;
    bool Upgrade() override;

protected:
    int32_t PriceV2() const override;
};
