// The purchase itself: either the player has the car and has paid for it, or neither.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/CountersV2.h"
#include "meta/XpV2.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "store/ContextOfferV2.h"
#include "trading/CarCard.h"
#include "trading/CarPurchasedPopupCloseHook.h"
#include "trading/CarSellerScript.h"
#include "trading/ChatControl.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <utility>

using namespace Hearthforge;

MEMBERS(PanelStatsChat)
{
    OPERATION(BuyCar);
    OPERATION(HideThisGameOBject);
}

static constexpr float ClosesAfterPurchase = 0.5f; // seconds
static constexpr int32_t Totaled = 10;             // as much damage as there can be

// Who has learned to haggle in the first economy pays a little less than what is asked.
int32_t PanelStatsChat::Price() const
{
    const float part = Prefs::Has("carpurchasing1") && !IsV2Car() ? 0.99f : 1;
    return SaturateToInt32(part * float(deal.askingPrice));
}

bool PanelStatsChat::HasMoneyFor(int32_t price) const
{
    const int32_t money = AdvancedGameManager::Instance->playerValues.Money;
    if (money >= price)
        return true;
    GameCanvas& hud = *GameCanvas::Instance;
    const std::string model = fmt::format("car{}", currentCarId);
    Telemetry::InsufficientFunds("coins", price, money, {"car_purchase", model});
    if (IsV2Car() && ContextOfferV2::ShowCoins(price - money))
        return false;
    Telemetry::NextStoreSource = "insufficient_coins";
    Telemetry::NextStoreCtxItem = model;
    hud.Show_Warning_Not("Insufficent Money!", false);
    hud.ShowIapPopup();
    return false;
}

bool PanelStatsChat::HasRoom() const
{
    ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    const int32_t owned = PlayerStats::CarsInGarage(), places = showroom ? showroom->UnlockedParkingNbr : 0;
    if (owned < places)
        return true;
    Telemetry::InsufficientFunds("capacity", owned + 1, places,
                                 {"car_purchase", fmt::format("car{}", currentCarId)});
    GameCanvas::Instance->Show_Warning_Not(
        Texts::GetOrTerm("Insufficent Parking Spots! Please Purchase More Parking Spots!"), false);
    if (showroom)
        showroom->CheckAvailableParkingSpotToBuy();
    return false;
}

// The buttons stay for a moment after a purchase, and an advert's reward may come late: a car that is bought
// isn't bought again.
void PanelStatsChat::BuyCar()
{
    if (!RandomizerInfo || !carcustom || RandomizerInfo->isPurchased)
        return;
    const int32_t price = Price();
    if (!HasMoneyFor(price) || !HasRoom())
        return;
    Pay(price);

    GameCanvas& hud = *GameCanvas::Instance;
    HudPart::Show(Chat, false); // the panel itself stays a moment longer
    card->Object().SetActive(false);
    hud.ResetPlayerTouch();
    RandomizerInfo->PutCarOutOfSale();
    pendingKeySeller = V2Seller() ? V2Seller()->Get<CarSellerScript>() : nullptr;
    if (pendingKeySeller)
        pendingKeySeller->hasSoldCar = true;
    hud.Hide_Warning();
    OpenCarPurchased();
}

// The car itself comes last: what is written on it doesn't go back with the save.
void PanelStatsChat::Pay(int32_t price)
{
    SellerCarSpawn* spot = V2Seller();
    const char* source =
        (spot ? spot->isJunkYard : RandomizerInfo->rustEnable) ? "junkyard" : "street_seller";
    const std::string id = OwnedCars::NextId(currentCarId);

    AllOrNothing purchase;
    AdvancedGameManager::Instance->Spend(price, {"car_purchase", source, id});
    PlayerStats::RecordCarBought(price);
    GiveExperience(price);
    if (IsV2Car() && spot)
        TellMarket(*spot);
    OwnedCar record(id);
    record.Set(CarKeys::IsInspected, 1);
    if (RandomizerInfo->damage == Totaled)
        record.Set(CarKeys::IsTotaled, 1);
    Telemetry::CarAcquired({.carKey = id,
                            .carId = currentCarId,
                            .tier = ShowroomParkingSpots::TelemetryTier(currentCarId),
                            .source = source,
                            .price = price,
                            .listPrice = deal.baseAskingPrice,
                            .inspected = RandomizerInfo->carHasBeenInspected,
                            .negotiationRounds = deal.telemetryOfferRounds,
                            .discount = telemetryDiscount,
                            .ownedAfter = PlayerStats::CarsInGarage() + 1,
                            .capacity = ShowroomParkingSpots::TelemetryCapacity()});
    OwnedCars::Take(*currentCar, price);
    RandomizerInfo->carHasBeenInspected = true;
    purchase.Keep();
}

void PanelStatsChat::TellMarket(SellerCarSpawn& spot)
{
    if (spot.v2Location == Economy::MarketLocation::Main)
        CountersV2::Add(CountersV2::BuysMain, 1);
    if (spot.v2Location == Economy::MarketLocation::Scrapyard)
        CountersV2::Add(CountersV2::BuysScrapyard, 1);
    Telemetry::NextCarMarket = Economy::MarketV2::MarketKey(spot.v2Location);
    spot.MarkBoughtV2();
}

void PanelStatsChat::GiveExperience(int32_t price) const
{
    const int32_t experience = ExperienceFor(price);
    if (IsV2Car()) {
        XpV2::Grant(experience);
        return;
    }
    AdvancedGameManager::Instance->Get(CollactableType::Experience, experience);
    GameCanvas::Instance->Show_SpendGetExperience(experience);
}

int32_t PanelStatsChat::ExperienceFor(int32_t price) const
{
    return IsV2Car() ? EconomyService::Profile().xp.buy
                     : SaturateToInt32(GlobalFunctions::XpMultiplier * float(price));
}

void PanelStatsChat::OpenCarPurchased()
{
    const GameCanvas& hud = *GameCanvas::Instance;
    const int32_t price = RandomizerInfo->SavedInitialBuyPrice();
    HudPart::Write(hud.CarPurchasedPrice, Utils::FormatPrice(price, false));
    HudPart::Write(hud.CarPurchasedXPGain, fmt::to_string(ExperienceFor(price)));
    if (hud.CarPurchasedImage)
        if (const carInfo* model = CarsInfo::Row(currentCarId))
            hud.CarPurchasedImage->SetSprite(
                Sprites::Named(fmt::format("CarIconsV3/car{}", model->carImage)));
    CarPurchasedPopupCloseHook::Attach(hud.CarPurchasedPopup.Get(), *this);
    PopupQueue::ShowNow(hud.CarPurchasedPopup.Get());

    if (!Prefs::Has("FirstReopen")) {
        CallLater(&PanelStatsChat::HideThisGameOBject, ClosesAfterPurchase);
        return;
    }
    Telemetry::NextInterstitialPlacement = "int_car_bought";
    QorSegmentation::ShowInterstitialAdIfNeeded([panel = Ref(this)](bool) {
        if (panel)
            panel->CallLater(&PanelStatsChat::HideThisGameOBject, ClosesAfterPurchase);
    });
}

// By now the player may have begun to talk about another car.
void PanelStatsChat::HideThisGameOBject()
{
    if (!card->Object().IsActiveItself())
        Object().SetActive(false);
}

void PanelStatsChat::OnCarPurchasedPopupClosed()
{
    HideThisGameOBject();
    if (CarSellerScript* seller = std::exchange(pendingKeySeller, {}).Get();
        seller && seller->Object().IsActive())
        KeyHandover::Give(seller);
}
