// A car is sold to a buyer: money and car change hands in one, then the player reads what he has earned, and
// the buyer pays.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/CollectionV2.h"
#include "meta/CountersV2.h"
#include "meta/XpV2.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/FirebaseDispatch.h"
#include "startup/ReviewPrompt.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/NamesV2.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "store/BrothersDealV2.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarSoldPopupCloseHook.h"
#include "trading/ShowroomParkingSpots.h"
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

static constexpr float ProfitSkillMultiplier = 1.01f;
static constexpr int32_t SecondSaleXp = 116; // of a newcomer's first day

static void Raise(std::string_view key, int32_t amount)
{
    Prefs::SetInt(key, SaturateToInt32(double(Prefs::GetInt(key)) + amount));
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
    AllOrNothing sale;
    const Sale sold = BookSale();
    GameCanvas::RemoveOwnedCarV2(*currentCar);
    sale.Keep();

    AudioManager::Instance->Play_SaleSuccess();
    OpenCarSellPopup(sold);
}

BuyerPanelStatsChat::Sale BuyerPanelStatsChat::BookSale()
{
    const std::string id = carcustom->CarPrefId;
    const float multiplier = !IsV2Car() && Prefs::Has("carprofit1") ? ProfitSkillMultiplier : 1;
    Sale sale{.asked = deal.askingPrice,
              .paid = OwnedCar(id).Get(CarKeys::InitialBuyPrice),
              .invested = CarInvestment::Of(currentCar.Get())};
    sale.price = SaturateToInt32(float(sale.asked) * multiplier);

    sale.xp = GrantExperience(sale);
    AdvancedGameManager::Instance->Get(CollactableType::Money, sale.price, {"car_sale", "", id});
    sale.gems = IsV2Car() ? 0 : GrantGems();
    Raise("CarsSold", 1);
    PlayerStats::RecordSale(sale.asked, sale.paid);
    Raise("CarsSoldToday", 1);
    Raise("CarsTotalPriceToday", sale.asked);
    if (Prefs::GetInt("CarsSoldToday") == 2 && Prefs::GetInt("PlayerLevel") == 0)
        AdvancedGameManager::Instance->Get(CollactableType::Experience, SecondSaleXp);
    Telemetry::CarSold({.carKey = id,
                        .carId = currentCarId,
                        .tier = ShowroomParkingSpots::TelemetryTier(currentCarId),
                        .price = sale.price,
                        .listPrice = RandomizerInfo->carSellingPrice,
                        .buyPrice = sale.paid,
                        .invested = sale.invested,
                        .negotiationRounds = deal.telemetryOfferRounds,
                        .adBoost = std::exchange(telemetryAdBoost, false),
                        .gems = sale.gems,
                        .xp = sale.xp,
                        .channel = "client"});
    return sale;
}

int32_t BuyerPanelStatsChat::GrantExperience(const Sale& sale)
{
    if (IsV2Car()) {
        const int32_t xp = EconomyService::Profile().xp.sell;
        XpV2::Grant(xp);
        CollectionV2::Sold(currentCarId);
        CountersV2::Sale(currentCarId, sale.price, sale.paid);
        return xp;
    }
    const int32_t xp =
        SaturateToInt32(GlobalFunctions::XpMultiplier * float(RandomizerInfo->carSellingPrice) *
                        FirebaseDispatch::Instance().GetXpMultiplier());
    AdvancedGameManager::Instance->Get(CollactableType::Experience, xp);
    GameCanvas::Instance->Show_SpendGetExperience(xp);
    return xp;
}

// The publisher chooses a row; newcomers get the most.
int32_t BuyerPanelStatsChat::GrantGems()
{
    static constexpr int32_t ByLevel[3][6] = {
        {20, 20, 10, 5, 3, 3}, {15, 15, 15, 10, 5, 5}, {15, 15, 15, 15, 10, 10}};
    const int32_t option = FirebaseDispatch::Instance().GetGemRewardOption();
    const int32_t level = std::max(Prefs::GetInt("PlayerLevel"), 0);
    const auto& row = ByLevel[option == 0 || option == 1 ? option : 2];
    const int32_t gems = level < 6 ? row[level] : option == 0 ? 3 : 5;
    AdvancedGameManager::Instance->Get(CollactableType::Gems, gems,
                                       {"car_bonus", "sale_gems", carcustom->CarPrefId});
    return gems;
}

void BuyerPanelStatsChat::OpenCarSellPopup(const Sale& sale)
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
    if (const carInfo* model = CarsInfo::Row(currentCarId); model && CarSoldImage)
        CarSoldImage->SetSprite(Sprites::Named("CarIconsV3/car" + std::to_string(model->carImage)));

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

    PopupQueue::ShowNow(CarSoldPopup.Get());
    CarSoldPopupCloseHook::Attach(CarSoldPopup.Get(), *this);
    HudPart::Show(hud.Panel_CarBuyer, false);
    if (SpawnBuyers::instance && !SpawnBuyers::instance->HasCarsNeedingBuyers())
        hud.Hide_BuyerSpawnInstantBtns();
    if (Prefs::Has("FirstReopen"))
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
