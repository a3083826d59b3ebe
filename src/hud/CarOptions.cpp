// What the player can do with a car of his own, and with the one that he has driven into the tuning garage.
#include "engine/content/Content.h"
#include "engine/core/Handlers.h"
#include "engine/physics/Body.h"
#include "engine/text/Texts.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/FirstUseHint.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/FreeLookCarCamera.h"
#include "services/GarageSpot.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarKeys.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarTrade.h"
#include "trading/DealView.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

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
    FIELD(takeOffSaleQuestion);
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

    OPERATION(Show_Panel_CarOptions);
    OPERATION(Show_Panel_TowCarOptions);
    OPERATION(ScrapCarV2);
    OPERATION(RemoveFromSale);
    OPERATION(Show_Panel_CarBuyer);
    OPERATION(Hide_Panel_CarBuyer);
    OPERATION(Hide_Panel_GarageTuning);
}

namespace Hearthforge {

static const ItemUse cars(ItemType::Car, [](ItemScript& item) {
    SceneObject& car = item.Object();
    if (!ServicePrices::Info(&car)->isPurchased) {
        if (!ItemScript::TalkToSellerOf(car))
            GameCanvas::Instance->Show_Warning_Not("carNotPurchased", false);
        return;
    }
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = hud.CurrentCarPanelStats = &car;
    hud.Show_Panel_CarOptions();
    FirstUseHint::MarkUsed(ItemType::Car);
});

static const ItemUse towTrucks(ItemType::TowingCar, [](ItemScript& item) {
    GameCanvas& hud = *GameCanvas::Instance;
    const CarInfoRandomizer* truck = ServicePrices::Info(&item.Object());
    if ((truck && truck->isPurchased) || Progress::OwnsTowTruck.Exists()) {
        hud.CurrentSelectedCar = &item.Object();
        hud.Show_Panel_TowCarOptions();
    } else {
        hud.Show_Panel_JunkyardBuyCarTow();
    }
});

namespace {

// Which buttons the panel has for a car; all that aren't named are hidden.
struct Options {
    bool putOnSale = false, removeFromSale = false, drive = false, details = false, tow = false,
         towFromJunkyard = false, toRepair = false, toGasStation = false, toAutomaticWash = false;
};

Options OptionsOf(const CarInfoRandomizer& car)
{
    if (car.isOnSale)
        return {.removeFromSale = true};

    const bool isHome = ShowroomParkingSpots::IsAtYard(car.Object());
    const bool isWhereBought = !isHome && SellerCarSpawn::StillHas(car);
    // Nobody pays for a way to where his car stands, nor to where a wreck couldn't drive away from.
    const SceneObject* self = &car.Object();
    const bool isOnLift = std::ranges::any_of(LiftStationSpot::all,
                                              [self](const auto& lift) { return lift->currentCar == self; });
    return {
        .putOnSale = isHome,
        .drive = !car.rustEnable,
        .details = true,
        .tow = isWhereBought && !car.rustEnable,
        .towFromJunkyard = isWhereBought && car.rustEnable,
        .toRepair = !isOnLift && ServicePrices::NeedsRepair(self) && Progress::CanRepair.Exists(),
        .toGasStation = car.carFuel < 100 && !car.rustEnable && CarAt<GasStationSpot>() != self,
        .toAutomaticWash = !EconomyService::IsV2() && car.dirty > 0 && !car.rustEnable &&
                           CarAt<AutomaticCarWashTrigger>() != self,
    };
}

void Show(const GameCanvas& hud, const Options& options)
{
    HudPart::Show(hud.PutOnSaleBtn, options.putOnSale);
    HudPart::Show(hud.RemoveFromSaleBtn, options.removeFromSale);
    HudPart::Show(hud.DriveCarBtn, options.drive);
    HudPart::Show(hud.CarInfoBtn, options.details);
    HudPart::Show(hud.TowCarBtn, options.tow);
    HudPart::Show(hud.TowCarJunkyardBtn, options.towFromJunkyard);
    HudPart::Show(hud.TeleportToRepairBtn, options.toRepair);
    HudPart::Show(hud.TeleportToGasBtn, options.toGasStation);
    HudPart::Show(hud.TeleportToAutomaticWashBtn, options.toAutomaticWash);
}

}

void GameCanvas::OpenOptions()
{
    HudPart::Show(Panel_CarOptions, true);
    Hide_Warning();
}

void GameCanvas::Show_Panel_CarOptions()
{
    CarInfoRandomizer* car = ServicePrices::Info(CurrentSelectedCar.Get());
    if (!car)
        return;
    car->RefreshV2Value(); // it gathers dust
    ServicePrices::TowFromListCar = {};
    OpenOptions();
    DealView::Show(car->Object());
    if (car->CurrentCarSeller)
        CurrentCarSeller = car->CurrentCarSeller;
    const Options options = OptionsOf(*car);
    Show(*this, options);
    if (EconomyService::IsV2() && options.tow)
        TowButtonV2();
    if (EconomyService::IsV2() && options.toRepair) // a tow truck does it there
        TeleportToRepairBtn->FindPath("Face/Text")->Get<Label>()->SetTerm("Tow it to repair");
    ShowScrapButtonV2();
    Hide_BuyerSpawnInstantBtns();
}

void GameCanvas::Show_Panel_CarOptionsFromListV2(SceneObject& car)
{
    CurrentSelectedCar = &car;
    CurrentCarPanelStats = &car;
    Show_Panel_CarOptions();
    ServicePrices::TowFromListCar = &car;
    HudPart::Show(DriveCarBtn, false);
    HudPart::Show(PutOnSaleBtn, false);
    HudPart::Show(TowCarBtn, false);
}

void GameCanvas::Show_Panel_TowCarOptions()
{
    OpenOptions();
    Show(*this, {.drive = true});
    HudPart::Show(scrapBtnV2, false);
}

void GameCanvas::RemoveFromSale()
{
    CarInfoRandomizer* car = ServicePrices::Info(CurrentSelectedCar.Get());
    if (!car || !car->isOnSale)
        return;
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->RemoveCar(car->Object());
    car->PutCarOutOfSale();
    car->RemoveCarSalePrice();
    if (!SpawnBuyers::instance || !SpawnBuyers::instance->HasCarsNeedingBuyers())
        Hide_BuyerSpawnInstantBtns();
}

void GameCanvas::AskToTakeOffSale()
{
    const CarInfoRandomizer* car = ServicePrices::Info(CurrentSelectedCar.Get());
    if (!car)
        return;
    takeOffSaleQuestion->FindPath("Plate/Text")
        ->Get<Label>()
        ->SetTerm(car->HasBuyer ? "Its buyer leaves. The next one may take a while."
                                : "Its price is forgotten.");
    takeOffSaleQuestion->SetActive(true);
}

static void TakeOffSale(GameCanvas& hud)
{
    hud.RemoveFromSale();
    if (hud.Panel_CarOptions->IsActive())
        hud.Hide_Panel_CarOptions();
}

static void OfferToTakeOffSale(GameCanvas& hud)
{
    const CarInfoRandomizer* car = ServicePrices::Info(hud.CurrentSelectedCar.Get());
    if (car && car->HasBuyer)
        hud.AskToTakeOffSale();
    else
        TakeOffSale(hud);
}

// --- wrecks that one would rather not repair ---------------------------------------------------------------

void GameCanvas::ShowScrapButtonV2()
{
    const CarInfoRandomizer* car = ServicePrices::Info(CurrentSelectedCar.Get());
    const bool isWreck =
        EconomyService::IsV2() && car && car->hasV2State && car->v2IsWreck && car->isPurchased;
    HudPart::Show(scrapBtnV2, isWreck);
}

void GameCanvas::ScrapCarV2()
{
    const Ref<SceneObject> car = CurrentSelectedCar;
    const std::optional<int32_t> refund = car ? CarTrade::Scrap(*car) : std::nullopt;
    if (!refund)
        return;
    Hide_Panel_CarOptions();
    Show_Warning_Not(Texts::Get("V2_WreckScrapped", "Wreck scrapped: +") + Utils::FormatPrice(*refund, false),
                     true);
}

void GameCanvas::RemoveOwnedCarV2(SceneObject& car)
{
    if (CarCustomization* custom = car.Get<CarCustomization>()) {
        OwnedCars::Remove(custom->CarPrefId);
        if (ShowroomParkingSpots::instance)
            ShowroomParkingSpots::instance->RemoveOwnedCar(car);
        custom->CarPrefId.clear(); // so that nothing on it writes to the save while it goes
    }
    if (Instance && Instance->CurrentSelectedCar == &car)
        Instance->CurrentSelectedCar = {};
    car.Destroy();
}

// --- buying one, and the talk with a buyer -----------------------------------------------------------------

void GameCanvas::ShowCarPurchased(int32_t carId, int32_t price)
{
    HudPart::Write(CarPurchasedPrice, Utils::FormatPrice(price, false));
    HudPart::Write(CarPurchasedXPGain, fmt::to_string(CarTrade::ExperienceFor(price)));
    if (CarPurchasedImage)
        CarPurchasedImage->SetSprite(CarsInfo::PictureOf(carId));
    PopupQueue::ShowNow(CarPurchasedPopup.Get(), PopupQueue::Kind::Answer);
}

void GameCanvas::Show_Panel_CarBuyer()
{
    HudPart::Show(Panel_CarBuyer, true);
    Hide_BuyerSpawnInstantBtns();
    AudioManager::Click();
}

void GameCanvas::Hide_Panel_CarBuyer()
{
    HudPart::Show(Panel_CarBuyer, false);
    const BuyerPanelStatsChat* talk = BuyerTalk();
    if (BuyerController* buyer =
            talk && talk->currentBuyer ? talk->currentBuyer->Get<BuyerController>() : nullptr)
        buyer->ForceSendHome();
    AudioManager::Click();
    if (SpawnBuyers::instance)
        SpawnBuyers::instance->HasCarsNeedingBuyers();
}

// --- the tuning garage -------------------------------------------------------------------------------------

static constexpr std::string_view Tuning = "Tuning"; // suspends play

void GameCanvas::Show_Panel_GarageTuning()
{
    SceneObject* car = CarAt<GarageSpot>();
    if (!car)
        return;
    Blink();
    isTuning = true;
    SuspendPlay(Tuning);
    HudPart::Show(GarageCameras, true);
    if (FreeLookCarCamera* eye = GarageCameras ? GarageCameras->GetBelow<FreeLookCarCamera>().Get() : nullptr)
        eye->SetCameraTarget(car);
    if (CarController* controller = car->Get<CarController>()) {
        controller->KillEngine();
        controller->canControl = false;
    }
    if (Body* body = car->Get<Body>())
        body->SetLockedPosition({1, 0, 1});
    if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>()) {
        info->TuningsCount = 0;
        info->HideSale();
    }
    GarageSpot::instance->HideCountdown();
    HudPart::Show(RccCamObj, false);
    HudPart::Show(RccCanvasObj, false);
    SetTuningHudHidden(true);
    HudPart::Show(CarSelectTuningType, true);
    AudioManager::Click();
}

static void DriveOnUntuned(GameCanvas& hud, SceneObject& car)
{
    if (CarController* controller = car.Get<CarController>()) {
        controller->canControl = true;
        controller->SetEnabled(true);
    }
    if (Body* body = car.Get<Body>())
        body->SetKinematic(false);
    GarageSpot::instance->PlaceCarAtExit(car);
    if (Body* body = car.Get<Body>())
        body->SetLockedPosition(Vec3(0));
    HudPart::Show(hud.RccCamObj, true);
    HudPart::Show(hud.RccCanvasObj, true);
    hud.StartCar();
    GarageSpot::instance->currentCar = {};
}

static void LeaveCarForTuning(GameCanvas& hud, SceneObject& car)
{
    GarageSpot::instance->StartTuning();
    hud.CurrentSelectedCar = &car;
    if (CarController* controller = car.Get<CarController>(); controller && !CarController::ActivePlayerCar)
        PlayerCar::Register(*controller, false, false);
    hud.ExitCar();
}

void GameCanvas::Hide_Panel_GarageTuning()
{
    if (!std::exchange(isTuning, false))
        return;
    HudPart::Show(CarSelectTuningType, false); // which takes off what wasn't paid
    ResumePlay(Tuning);
    HudPart::Show(GarageCameras, false);
    if (SceneObject* car = CarAt<GarageSpot>()) {
        const CarInfoRandomizer* info = car->Get<CarInfoRandomizer>();
        if (info && info->TuningsCount > 0)
            LeaveCarForTuning(*this, *car);
        else
            DriveOnUntuned(*this, *car);
    } else {
        HudPart::Show(RccCamObj, true);
        ExitCar(); // it has gone from under him
    }
    SetTuningHudHidden(false);
    AudioManager::Click();
    Content::ReleaseUnused();
}

void GameCanvas::MoveGarageCarOutside()
{
    SceneObject* car = CarAt<GarageSpot>();
    if (!car)
        return;
    if (Body* body = car->Get<Body>())
        body->SetKinematic(false);
    GarageSpot::instance->PlaceCarAtExit(*car);
    if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>())
        info->isUnderTuning = false;
    if (CarCustomization* custom = car->Get<CarCustomization>())
        custom->SavePos();
    GarageSpot::instance->currentCar = {};
}

void GameCanvas::SetTuningHudHidden(bool hidden)
{
    for (const Ref<SceneObject>& part : hideDuringTuning)
        HudPart::Show(part, !hidden);

    if (hidden == !frontOriginalIndex.empty())
        return;
    if (!hidden) {
        const std::vector<int32_t> places = std::exchange(frontOriginalIndex, {});
        for (size_t i = 0; i < std::min(places.size(), bringToFrontDuringTuning.size()); ++i)
            if (bringToFrontDuringTuning[i])
                bringToFrontDuringTuning[i]->SetSiblingIndex(places[i]);
        return;
    }
    for (const Ref<SceneObject>& part : bringToFrontDuringTuning) {
        frontOriginalIndex.push_back(part ? part->SiblingIndex() : 0);
        if (part)
            part->SetSiblingIndex(int(part->Parent()->ChildCount()));
    }
}

static void UpgradeBillboard(GameCanvas& hud)
{
    if (hud.BannerAdToUpgrade)
        hud.BannerAdToUpgrade->Get<AdvertisingBannerParent>()->UpgradeAdvertBanner();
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

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(TakeOffSale, TakeOffSale(self));
    HANDLER(OfferToTakeOffSale, OfferToTakeOffSale(self));
    HANDLER(BuyBannerAdvert, UpgradeBillboard(self));
}
