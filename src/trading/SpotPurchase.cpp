// One more spot for the player's cars, for coins or for watching an advert.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/GlobalFunctions.h"
#include "state/PlayerStats.h"
#include "state/Till.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

MEMBERS(ShowroomParkingSpots)
{
    FIELD(ParkingBuyPopup);
    OPERATION(BuyParkingSpot);
    OPERATION(UnlockParkingSpotRewarded);
}

bool ShowroomParkingSpots::IsFull() const
{
    return PlayerStats::CarsInGarage() >= UnlockedParkingNbr;
}

const ParkingSpot* ShowroomParkingSpots::NextSpotToBuy() const
{
    const auto next = std::ranges::find_if(places, [](const Place& place) {
        return place.spot->Object().IsActive() && !place.spot->IsUnlocked();
    });
    return next == places.end() ? nullptr : next->spot.Get();
}

void ShowroomParkingSpots::CheckAvailableParkingSpotToBuy()
{
    for (const Place& place : places)
        place.spot->UpdateParking();
    if (const ParkingSpot* next = NextSpotToBuy())
        OfferSpot(*next);
    else if (GameCanvas::Instance)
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
    const int32_t price = GlobalFunctions::parkingSpotCost();
    if (OfferedSpot())
        Till::Sell(Coins(price), {"parking", "parking_spot"}, [&] { UnlockOfferedSpot("coins", price); });
}

void ShowroomParkingSpots::UnlockParkingSpotRewarded()
{
    Till::SellForAdvert(*this, "parking_unlock", [](ShowroomParkingSpots& showroom) {
        GameCanvas::RememberAdvert();
        if (showroom.OfferedSpot())
            showroom.UnlockOfferedSpot("ads", 0);
    });
}

// None once it is his.
ParkingSpot* ShowroomParkingSpots::OfferedSpot() const
{
    ParkingSpot* spot = GetSpotById(ParkingIdToBuy);
    return spot && !spot->IsUnlocked() ? spot : nullptr;
}

void ShowroomParkingSpots::UnlockOfferedSpot(std::string_view method, int32_t cost)
{
    OfferedSpot()->Unlock();
    Telemetry::FeatureUnlocked("parking_spot", method, cost, fmt::format("parking_{}", ParkingIdToBuy));
    RefreshUnlocks();
    AdvancedGameManager::Instance->Get(CollactableType::Experience, GlobalFunctions::parkingXp);
    GameCanvas::Instance->Show_SpendGetExperience(GlobalFunctions::parkingXp);
    GameCanvas::Instance->Show_Warning_Not("New Parking Spot Unlocked!", true);
    ParkingBuyPopup.SetActive(false);
}
