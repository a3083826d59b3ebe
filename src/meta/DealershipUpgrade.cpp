#include "meta/DealershipUpgrade.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/BuildingGains.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DealershipDoor.h"

using Hearthforge::GameCanvas;

KIND(DealershipUpgrade, BuildingUpgradeCard) {}

int32_t DealershipUpgrade::CurrentLevel() const
{
    return Progress::DealershipLevel.Get();
}

int32_t DealershipUpgrade::PriceV2() const
{
    const std::vector<Economy::OfficeLevel>& levels = EconomyService::Profile().office.levels;
    return size_t(upgradeLevel) < levels.size() ? levels[size_t(upgradeLevel)].cost : -1;
}

bool DealershipUpgrade::Upgrade()
{
    if (!Buy("dealership", GameCanvas::DealershipModels, Progress::DealershipLevel))
        return false;
    Telemetry::SetDealerLevel(upgradeLevel);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.Show_Warning_Not("Succesfully upgraded your dealership!", true);
    const bool wasOpen = ShowroomParkingSpots::instance->DealershipOpen;
    hud.LoadDealership();
    hud.CloseDealership();
    if (DealershipDoor* door = hud.DealershipInstance->GetBelow<DealershipDoor>(true))
        door->replacesOpenOne = wasOpen;
    return true;
}

std::vector<BuildingGains::Gain> DealershipUpgrade::Gains() const
{
    return BuildingGains::OfOffice(upgradeLevel);
}

const SceneObject& DealershipUpgrade::Building() const
{
    return *GameCanvas::Instance->DealershipInstance;
}
