// A level of the dealership: more room for cars, and better nights.
#pragma once

#include "meta/BuildingUpgradeCard.h"

class DealershipUpgrade final : public BuildingUpgradeCard {
    MEMBERS_BY_NAME

public:
    int32_t CurrentLevel() const override;
    bool Upgrade() override;

protected:
    int32_t PriceV2() const override;
};
