// A car is sold to a buyer: money and car change hands in one, then the player reads what he has earned, and
// the buyer pays.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/QorPlayerPref.h"
#include "startup/ReviewPrompt.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "store/BrothersDealV2.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarSoldPopupCloseHook.h"
#include "trading/CarTrade.h"
#include "trading/SpawnBuyers.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <algorithm>
#include <utility>

using namespace Hearthforge;

MEMBERS(BuyerPanelStatsChat)
{
    FIELD(CarSoldPopup);
    FIELD(CarSoldImage);
    FIELD(CarSoldName);
    FIELD(CarSoldPrice);
    FIELD(CarSoldProfit);
    FIELD(CarSoldXPGain);
    FIELD(CarSoldGems);
    OPERATION(SellCar);
}

// One sale in a talk, of a car that is still his.
bool BuyerPanelStatsChat::CanSell() const
{
    return Object().IsActive() && currentCar && OwnedCars::Has(carcustom->CarPrefId);
}

void BuyerPanelStatsChat::SellCar()
{
    if (!CanSell())
        return;
    const auto sale = CarTrade::Sell(*currentCar, {.price = deal.askingPrice,
                                                   .negotiationRounds = deal.telemetryOfferRounds,
                                                   .isRaisedByAdvert = telemetryAdBoost});
    if (sale)
        OpenCarSellPopup(*sale);
}

void BuyerPanelStatsChat::OpenCarSellPopup(const CarTrade::Sale& sale)
{
    GameCanvas& hud = *GameCanvas::Instance;
    const int32_t profit = sale.price - sale.paid - sale.invested;
    CarSoldPrice->SetText(Utils::FormatPrice(sale.price, false));
    HudPart::Write(CarSoldName, NamesV2::Car(currentCarId));
    HudPart::Write(CarSoldProfit, (profit >= 0 ? "+" : "") + Utils::FormatPrice(profit, false));
    CarSoldXPGain->SetText("+" + Utils::FormatPrice(sale.xp, false));
    HudPart::Write(CarSoldGems, "+" + Utils::FormatPrice(sale.gems, false));
    if (CarSoldGems)
        CarSoldGems->Object().Parent()->SetActive(sale.gems > 0);
    if (CarSoldImage)
        CarSoldImage->SetSprite(CarsInfo::PictureOf(currentCarId));

    // He keeps his place until the player has read it; closing the talk mustn't send him home.
    pendingSalePrice = sale.price;
    pendingCelebrant = currentBuyer ? currentBuyer->Get<BuyerController>().Get() : nullptr;
    currentBuyer = {};
    if (pendingCelebrant)
        pendingCelebrant->HoldForCelebration();
    hud.CurrentCarToSell = {};
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->InteractableObject = {};
    hud.Hide_Warning();

    PopupQueue::ShowNow(CarSoldPopup.Get(), PopupQueue::Kind::Answer);
    CarSoldPopupCloseHook::Attach(CarSoldPopup.Get(), *this);
    HudPart::Show(hud.Panel_CarBuyer, false);
    if (SpawnBuyers::instance && !SpawnBuyers::instance->HasCarsNeedingBuyers())
        hud.Hide_BuyerSpawnInstantBtns();
    if (QorPlayerPref::IsFirstReopen.Exists())
        QorSegmentation::ShowInterstitialAdIfNeeded({}, "int_car_sold");
}

void BuyerPanelStatsChat::OnCarSoldPopupClosed()
{
    GameCanvas::Instance->Hide_Panel_CarBuyer();
    if (BuyerController* buyer = std::exchange(pendingCelebrant, {}).Get();
        buyer && buyer->Object().IsActive())
        buyer->PayThenCelebrate(pendingSalePrice);
    ReviewPrompt::Request("car sold");
    BrothersDealV2::Trigger("after_sale", {}, 1.5f);
}

void BuyerPanelStatsChat::RemoveCarFromGarage(std::string_view carToken)
{
    OwnedCars::Unlist(carToken);
}
