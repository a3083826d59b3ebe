// A level of the dealership: more room for cars, and better nights.
#pragma once

#include "meta/BuildingUpgradeCard.h"

class DealershipUpgrade final : public BuildingUpgradeCard {
    MEMBERS_BY_NAME

public:
    int32_t CurrentLevel() const override;
    bool Upgrade() override;
    std::vector<BuildingGains::Gain> Gains() const override;
    const SceneObject& Building() const override;
    const char* News() const override { return "Your new office, level {0}"; }

protected:
    int32_t PriceV2() const override;
};
