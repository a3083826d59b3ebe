// What the player can do with a car of his own.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "state/CarCustomization.h"
#include "state/CarKeys.h"
#include "state/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_CarOptions);
    FIELD(PutOnSaleBtn);
    FIELD(RemoveFromSaleBtn);
    FIELD(DriveCarBtn);
    FIELD(CarInfoBtn);
    FIELD(TowCarBtn);
    FIELD(TowCarJunkyardBtn);
    FIELD(TeleportToRepairBtn);
    FIELD(TeleportToGasBtn);
    FIELD(TeleportToAutomaticWashBtn);
    FIELD(scrapBtnV2);
    FIELD(GarageCameras);
    FIELD(CarSelectTuningType);
    FIELD(hideDuringTuning);
    FIELD(bringToFrontDuringTuning);
    FIELD(BannerAdToUpgrade);
    FIELD(TriggerCarSpawns);
    FIELD(CarPurchasedPopup);
    FIELD(CarPurchasedImage);
    FIELD(CarPurchasedPrice);
    FIELD(CarPurchasedXPGain);
}

namespace Hearthforge {

void GameCanvas::RemoveOwnedCarV2(SceneObject& car)
{
    if (CarCustomization* custom = car.Get<CarCustomization>()) {
        OwnedCars::Remove(custom->CarPrefId);
        if (ShowroomParkingSpots::instance)
            ShowroomParkingSpots::instance->RemoveOwnedCar(car);
        custom->CarPrefId.clear(); // so that nothing on it writes to the save while it goes
    }
    car.Destroy();
}

std::vector<std::string_view> GameCanvas::ScrapKeys()
{
    std::vector<std::string_view> beginnings;
    for (const AnyCarKey* key : CarKeys::All())
        if (key->afterCar == AfterCar::Erase && key->ending.empty())
            beginnings.push_back(key->prefix);
    return beginnings;
}

}
