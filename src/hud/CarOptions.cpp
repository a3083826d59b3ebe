// What the player can do with a car of his own.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "state/CarCustomization.h"
#include "state/OwnedCars.h"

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
    if (const CarCustomization* custom = car.Get<CarCustomization>())
        OwnedCars::Remove(custom->CarPrefId);
    car.Destroy();
}

}
