// One more spot for the player's cars, for coins or for watching an advert.
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/GlobalFunctions.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using Hearthforge::AdvancedGameManager;
using Hearthforge::GameCanvas;

MEMBERS(ShowroomParkingSpots)
{
    FIELD(ParkingBuyPopup);
    OPERATION(BuyParkingSpot);
    OPERATION(UnlockParkingSpotRewarded);
}

void ShowroomParkingSpots::CheckAvailableParkingSpotToBuy()
{
    for (const Place& place : places) {
        place.spot->UpdateParking();
        if (place.spot->Object().IsActive() && !place.spot->IsUnlocked())
            return OfferSpot(*place.spot);
    }
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(
            "Please Sell the existing cars in your dealership, no more parking spots to buy!", false);
}

void ShowroomParkingSpots::OfferSpot(const ParkingSpot& spot)
{
    ParkingIdToBuy = spot.ParkingId;
    ParkingBuyPopup.SetActive(true);
    if (const SceneObject* panel = ParkingBuyPopup.Instance())
        panel->FindPath("Plate/Ways/Pay/Face/Price")
            ->Get<Label>()
            ->SetText(Utils::FormatPrice(GlobalFunctions::parkingSpotCost(), false));
}

void ShowroomParkingSpots::BuyParkingSpot()
{
    const EconReason reason{"parking", "parking_spot"};
    const int32_t price = GlobalFunctions::parkingSpotCost();
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (!hud || !hud->CanAfford(price, false, reason))
        return;
    AllOrNothing purchase;
    AdvancedGameManager::Instance->Spend(price, reason);
    UnlockOfferedSpot("coins", price);
    purchase.Keep();
}

void ShowroomParkingSpots::UnlockParkingSpotRewarded()
{
    if (!GameCanvas::Instance)
        return;
    GameCanvas::Instance->WatchRewarded("parking_unlock", [](GameCanvas&) {
        GameCanvas::RememberAdvert();
        if (instance)
            instance->UnlockOfferedSpot("ads", 0);
    });
}

void ShowroomParkingSpots::UnlockOfferedSpot(std::string_view method, int32_t cost)
{
    ParkingSpot* spot = GetSpotById(ParkingIdToBuy);
    if (!spot)
        return;
    spot->Unlock();
    Telemetry::FeatureUnlocked("parking_spot", method, cost, fmt::format("parking_{}", ParkingIdToBuy));
    RefreshUnlocks();
    AdvancedGameManager::Instance->Get(CollactableType::Experience, GlobalFunctions::parkingXp);
    GameCanvas::Instance->Show_SpendGetExperience(GlobalFunctions::parkingXp);
    GameCanvas::Instance->Show_Warning_Not("New Parking Spot Unlocked!", true);
    ParkingBuyPopup.SetActive(false);
}
