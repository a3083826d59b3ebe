/*
 * Fills in what the general upgrade card needs to know about the house: the level reached, the
 * price, the gains and the building to show. Upgrade leaves the purchase to Buy and loads the new
 * house only when that succeeds.
 */
#include "town/HouseUpgrade.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "state/BuildingGains.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

using Hearthforge::GameCanvas;

KIND(HouseUpgrade, BuildingUpgradeCard) {}

int32_t HouseUpgrade::CurrentLevel() const
{
    return Progress::HouseLevel.Get();
}

int32_t HouseUpgrade::PriceV2() const
{
    const std::vector<Economy::HomeLevel>& levels = EconomyService::Profile().home.levels;
    // The cast turns a negative level into a huge one, so a single comparison catches both ends.
    // With 5 levels in the profile, 4 is the last that has a price and 5 gives -1.
    return size_t(upgradeLevel) < levels.size() ? levels[size_t(upgradeLevel)].cost : -1;
}

bool HouseUpgrade::Upgrade()
{
    if (!Buy("house", GameCanvas::HouseModels, Progress::HouseLevel))
        return false;
    GameCanvas::Instance->Show_Warning_Not("Succesfully upgraded your house!", true);
    GameCanvas::Instance->LoadHouse(true);
    return true;
}

std::vector<BuildingGains::Gain> HouseUpgrade::Gains() const
{
    return BuildingGains::OfHouse(upgradeLevel);
}

const SceneObject& HouseUpgrade::Building() const
{
    return *GameCanvas::Instance->HouseInstance;
}
