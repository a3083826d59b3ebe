// A level of the player's house.
#pragma once

#include "meta/BuildingUpgradeCard.h"

class HouseUpgrade final : public BuildingUpgradeCard {
    MEMBERS_BY_NAME

public:
    int32_t CurrentLevel() const override;
    // False if Buy fails; the house then stays as it is.
    bool Upgrade() override;
    std::vector<BuildingGains::Gain> Gains() const override;
    const SceneObject& Building() const override;
    const char* News() const override { return "Your new house, level {0}"; }

protected:
    // Gives -1 for a level that the profile does not have.
    int32_t PriceV2() const override;
};
