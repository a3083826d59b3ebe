// The purchase itself: either the player has the car and has paid for it, or neither.
#include "base/Rounding.h"
#include "economy/MarketV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/CarCard.h"
#include "trading/CarPurchasedPopupCloseHook.h"
#include "trading/CarSellerScript.h"
#include "trading/CarTrade.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"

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
int32_t PanelStatsChat::PriceFor(int32_t asked) const
{
    const float part = Prefs::Has("carpurchasing1") && !IsV2Car() ? 0.99f : 1;
    return SaturateToInt32(part * float(asked));
}

void PanelStatsChat::BuyCar()
{
    if (!RandomizerInfo || !carcustom)
        return;
    const SellerCarSpawn* spot = V2Seller();
    const bool isWreck = spot ? spot->isJunkYard : RandomizerInfo->rustEnable;
    if (!CarTrade::Buy(*currentCar,
                       {.source = isWreck ? "junkyard" : "street_seller",
                        .price = Coins(PriceFor(deal.askingPrice)),
                        .listPrice = deal.baseAskingPrice,
                        .discount = telemetryDiscount,
                        .negotiationRounds = deal.telemetryOfferRounds,
                        .isInspected = RandomizerInfo->carHasBeenInspected,
                        .needsSpot = true},
                       [this](OwnedCar& record) { NotePurchase(record); }))
        return;
    carcustom->SavePos(); // it stands here until he drives it

    GameCanvas& hud = *GameCanvas::Instance;
    HudPart::Show(Chat, false); // the panel itself stays a moment longer
    card->Object().SetActive(false);
    hud.ResetPlayerTouch();
    RandomizerInfo->carHasBeenInspected = true;
    pendingKeySeller = V2Seller() ? V2Seller()->Get<CarSellerScript>() : nullptr;
    if (pendingKeySeller)
        pendingKeySeller->hasSoldCar = true;
    hud.Hide_Warning();
    OpenCarPurchased();
}

void PanelStatsChat::NotePurchase(OwnedCar& record)
{
    record.Set(CarKeys::IsInspected, 1);
    if (RandomizerInfo->damage == Totaled)
        record.Set(CarKeys::IsTotaled, 1);
    SellerCarSpawn* spot = V2Seller();
    if (!IsV2Car() || !spot)
        return;
    if (spot->v2Location == Economy::MarketLocation::Main)
        Deeds::Count(CountersV2::BuysMain);
    if (spot->v2Location == Economy::MarketLocation::Scrapyard)
        Deeds::Count(CountersV2::BuysScrapyard);
    Telemetry::NextCarMarket = Economy::MarketV2::MarketKey(spot->v2Location);
    spot->MarkBoughtV2();
}

void PanelStatsChat::OpenCarPurchased()
{
    GameCanvas& hud = *GameCanvas::Instance;
    CarPurchasedPopupCloseHook::Attach(hud.CarPurchasedPopup.Get(), *this);
    hud.ShowCarPurchased(currentCarId, RandomizerInfo->SavedInitialBuyPrice());

    if (!QorPlayerPref::IsFirstReopen.Exists()) {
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
