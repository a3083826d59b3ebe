// Services that one pays for, each with a pass or vouchers, by watching an advert, or with money.
//
// A row of the table says all that tells one service from another; the buttons' handlers only name its row.
// What the player gives and what he gets are saved together.
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/prefs/AllOrNothing.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/FPSHandRotator.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/AutomaticCarWashController.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarDetailingTrigger.h"
#include "services/CarPaintTrigger.h"
#include "services/CarWashSpot.h"
#include "services/GarageSpot.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/VouchersV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "store/CarInspectionPopupView.h"
#include "store/FreeOptionPopupView.h"
#include "store/FreeRewards.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/menus/TravelCard.h"
#include "world/OutlineEffectBuyer.h"

#include <fmt/format.h>

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(repairCost);
    FIELD(carWashCost);
    FIELD(carDetailingCost);
    FIELD(GasStationFuelPopup);
    FIELD(WashingStationPopup);
    FIELD(AutomaticCarWashPopup);
    FIELD(CarRepairPopup);
    FIELD(CarDetailingPopup);
    FIELD(CarInspectionPopup);
    FIELD(PreBargainPopup);
    FIELD(BuyerPreBargainPopup);
    FIELD(BargainPopup);
    FIELD(BuyerBargainPopup);
    FIELD(GasPrice);
    FIELD(FreeRefuelling);
    FIELD(CarWashPrice);
    FIELD(FreeCarWashTxt);
    FIELD(CarAutoWashCostTxt);
    FIELD(FreeCarAutoWashTxt);
    FIELD(CarRepairCostTxt);
    FIELD(CarRepairTotalCostTxt);
    FIELD(FreeCarRepairTxt);
    FIELD(CarDetailingCostTxt);
    FIELD(FreeCarDetailingTxt);
    FIELD(FreeInspections);
    FIELD(InspectionPriceBtntxt);
    FIELD(InspectionPriceSimpletxt);

    OPERATION(BuyFuelCar);
    OPERATION(PayFuelCar);
    OPERATION(UseFreeRefuelling);
    OPERATION(UnlockFuelRewarded);
    OPERATION(BuyCarWashing);
    OPERATION(UseFreeCarWashing);
    OPERATION(UnlockCarWashRewarded);
    OPERATION(showPanelAutomaticCarWash);
    OPERATION(BuyAutomaticCarWashing);
    OPERATION(UseFreeAutomaticCarWashing);
    OPERATION(UnlockAutomaticCarWashRewarded);
    OPERATION(showPanelCarRepair);
    OPERATION(BuyRepairCar);
    OPERATION(PayRepairCar);
    OPERATION(UseFreeRepair);
    OPERATION(UnlockRepairRewarded);
    OPERATION(Hide_Panel_CarRepair);
    OPERATION(showPanelCarDetailing);
    OPERATION(BuyCarDetailing);
    OPERATION(PayCarDetailing);
    OPERATION(UseFreeCarDetailing);
    OPERATION(UnlockCarDetailingRewarded);
    OPERATION(Hide_Panel_CarDetailing);
    OPERATION(Hide_Panel_CarDetailingWithoutHidingPolisher);
    OPERATION(showPanelCarInspection);
    OPERATION(BuyInspectionCar);
    OPERATION(UseFreeInspectionCar);
    OPERATION(UnlockCarInspectionRewarded);
    OPERATION(showPanelPreBargain);
    OPERATION(BuyNegociationCar);
    OPERATION(PayNegociationCar);
    OPERATION(UseFreeNegociation);
    OPERATION(UnlockCarNegociationRewarded);
    OPERATION(showBuyerPreBargain);
    OPERATION(BuyBuyerNegociationCar);
    OPERATION(PayBuyerNegociationCar);
    OPERATION(UseFreeBuyerNegociation);
    OPERATION(UnlockCarBuyerNegociationRewarded);
}

namespace Hearthforge {

bool GameCanvas::UseFreeOnNextPay = false;

// --- where one pays for fuel and for the wash --------------------------------------------------------------

static void ShowPrice(const Ref<SceneObject>& popup, const Ref<Label>& priceText, int32_t price,
                      const Ref<Label>& passText, FreeKind pass, const Ref<SceneObject>& car)
{
    HudPart::Write(priceText, Utils::FormatPrice(price, false));
    VouchersV2::PopupCar = car;
    HudPart::Write(passText, fmt::to_string(FreeRewards::Count(pass)));
    HudPart::Show(popup, true);
}

static const ItemUse cashiers(ItemType::GasStationLady, [](ItemScript&) {
    const GameCanvas& hud = *GameCanvas::Instance;
    const Ref<SceneObject>& car = GasStationSpot::instance->currentCar;
    ShowPrice(hud.GasStationFuelPopup, hud.GasPrice, ServicePrices::Refuel(car.Get()), hud.FreeRefuelling,
              FreeKind::Refuelling, car);
});

static const ItemUse washMachines(ItemType::CarWash, [](ItemScript&) {
    const GameCanvas& hud = *GameCanvas::Instance;
    const Ref<SceneObject>& car = CarWashSpot::instance->currentCar;
    ShowPrice(hud.WashingStationPopup, hud.CarWashPrice, ServicePrices::Wash(car.Get()), hud.FreeCarWashTxt,
              FreeKind::CarWash, car);
});

// --- which car stands where --------------------------------------------------------------------------------

SceneObject* GameCanvas::TelemetryGasStationCar()
{
    return CarAt<GasStationSpot>();
}

SceneObject* GameCanvas::TelemetryCarWashCar()
{
    return CarAt<CarWashSpot>();
}

SceneObject* GameCanvas::TelemetryAutoWashCar()
{
    return CarAt<AutomaticCarWashTrigger>();
}

SceneObject* GameCanvas::TelemetryGarageCar()
{
    return CarAt<GarageSpot>();
}

SceneObject* GameCanvas::TelemetryPaintCar()
{
    return CarAt<CarPaintTrigger>();
}

SceneObject* GameCanvas::TelemetrySellerCar() const
{
    const SellerCarSpawn* seller = CurrentCarSeller ? CurrentCarSeller->Get<SellerCarSpawn>() : nullptr;
    return seller ? seller->car_container.Get() : nullptr;
}

// --- the services ------------------------------------------------------------------------------------------

namespace {

enum class PassFirst : uint8_t { Never, InFirstEconomy, Always }; // for the button that buys

struct Service {
    const char* name; // in reports
    EconReason reason;
    const char* placement; // of its advert
    FreeKind pass;
    bool hasVouchers; // which stand for the pass in the second economy, or nothing does
    PassFirst passFirst;
    bool costsGems;
    bool servesTowTrucks;
    const char* wantsCar; // said where there is none to serve; empty: silence
    SceneObject* (*Car)(const GameCanvas& hud);
    int32_t (*Price)(const GameCanvas& hud);
    void (GameCanvas::*Complete)();
};

template <SceneObject* (*CarAt)()>
SceneObject* At(const GameCanvas&)
{
    return CarAt();
}

const Service Refuelling{
    .name = "refuel",
    .reason = {"service", "refuel"},
    .placement = "svc_refuel",
    .pass = FreeKind::Refuelling,
    .hasVouchers = true,
    .passFirst = PassFirst::InFirstEconomy,
    .costsGems = false,
    .servesTowTrucks = true,
    .wantsCar = "",
    .Car = At<GameCanvas::TelemetryGasStationCar>,
    .Price = [](const GameCanvas&) { return GameCanvas::TelemetryRefuelCost(); },
    .Complete = &GameCanvas::CompleteFuelCar,
};

const Service HandWash{
    .name = "wash_self",
    .reason = {"service", "wash_self"},
    .placement = "svc_wash",
    .pass = FreeKind::CarWash,
    .hasVouchers = true,
    .passFirst = PassFirst::Never,
    .costsGems = false,
    .servesTowTrucks = true,
    .wantsCar = "Please place the car on the washing spot",
    .Car = At<GameCanvas::TelemetryCarWashCar>,
    .Price = [](const GameCanvas&) { return GameCanvas::TelemetryWashCost(CarAt<CarWashSpot>()); },
    .Complete = &GameCanvas::CompleteCarWashing,
};

const Service AutomaticWash{
    .name = "wash_auto",
    .reason = {"service", "wash_auto"},
    .placement = "svc_wash",
    .pass = FreeKind::CarWash,
    .hasVouchers = true,
    .passFirst = PassFirst::Never,
    .costsGems = false,
    .servesTowTrucks = true,
    .wantsCar = "Please place the car on the Car Washing spot!",
    .Car = At<GameCanvas::TelemetryAutoWashCar>,
    .Price =
        [](const GameCanvas&) { return GameCanvas::TelemetryWashCost(CarAt<AutomaticCarWashTrigger>()); },
    .Complete = &GameCanvas::CompleteAutomaticCarWashing,
};

const Service Repair{
    .name = "repair",
    .reason = {"service", "repair"},
    .placement = "svc_repair",
    .pass = FreeKind::Repair,
    .hasVouchers = true,
    .passFirst = PassFirst::InFirstEconomy,
    .costsGems = false,
    .servesTowTrucks = false,
    .wantsCar = "Please Place the car on the Car Elevator spot!",
    .Car = At<CarAt<LiftStationSpot>>,
    .Price = [](const GameCanvas& hud) { return hud.repairCost; },
    .Complete = &GameCanvas::CompleteRepairCar,
};

const Service Detailing{
    .name = "detailing",
    .reason = {"service", "detailing"},
    .placement = "svc_detailing",
    .pass = FreeKind::CarDetailing,
    .hasVouchers = false,
    .passFirst = PassFirst::Always,
    .costsGems = false,
    .servesTowTrucks = false,
    .wantsCar = "Please place the car on the green spot!",
    .Car = At<CarAt<CarDetailingTrigger>>,
    .Price = [](const GameCanvas& hud) { return hud.carDetailingCost; },
    .Complete = &GameCanvas::CompleteCarDetailing,
};

const Service Inspection{
    .name = "inspection",
    .reason = {"inspection", "inspection"},
    .placement = "svc_inspection",
    .pass = FreeKind::Inspection,
    .hasVouchers = false,
    .passFirst = PassFirst::Never,
    .costsGems = true,
    .servesTowTrucks = true,
    .wantsCar = "",
    .Car = [](const GameCanvas& hud) { return hud.TelemetrySellerCar(); },
    .Price = [](const GameCanvas&) { return GlobalFunctions::carInspectionCost(); },
    .Complete = &GameCanvas::CompleteInspectionCar,
};

const Service SellerNegotiation{
    .name = GameCanvas::TelemetryServiceNegotiation,
    .reason = {"negotiation", "seller"},
    .placement = "svc_negotiation",
    .pass = FreeKind::Negotiation,
    .hasVouchers = false,
    .passFirst = PassFirst::Always,
    .costsGems = true,
    .servesTowTrucks = true,
    .wantsCar = "",
    .Car = [](const GameCanvas& hud) { return hud.TelemetrySellerCar(); },
    .Price = [](const GameCanvas&) { return GlobalFunctions::carNegociationCost(); },
    .Complete = &GameCanvas::CompleteNegociationCar,
};

const Service BuyerNegotiation{
    .name = GameCanvas::TelemetryServiceNegotiation,
    .reason = {"negotiation", "buyer"},
    .placement = "svc_negotiation",
    .pass = FreeKind::Negotiation,
    .hasVouchers = false,
    .passFirst = PassFirst::Always,
    .costsGems = true,
    .servesTowTrucks = true,
    .wantsCar = "",
    .Car = nullptr, // the buyer's words, not a car
    .Price = [](const GameCanvas&) { return GlobalFunctions::carNegociationCost(); },
    .Complete = &GameCanvas::CompleteBuyerNegociationCar,
};

// --- the ways to pay ---------------------------------------------------------------------------------------

void Coin()
{
    if (AudioManager::Instance)
        AudioManager::Instance->Play_audioClip_Coin();
}

bool CanServe(GameCanvas& hud, const Service& service)
{
    if (!service.Car)
        return true;
    const SceneObject* car = service.Car(hud);
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    const bool isRefusedTruck = custom && custom->isTowingCar && !service.servesTowTrucks;
    if (car && !isRefusedTruck)
        return true;
    if (*service.wantsCar)
        hud.Show_Warning_Not(service.wantsCar, false);
    return false;
}

// `take` tells whether the player could pay. What fails half way leaves him and his car as they were.
template <class Take>
bool Sell(GameCanvas& hud, const Service& service, const char* payMethod, Take&& take)
try {
    SceneObject* car = service.Car ? service.Car(hud) : nullptr;
    const int32_t price = service.Price(hud);
    AllOrNothing purchase;
    if (!take(car, price))
        return false;
    GameCanvas::TelemetryService(service.name, payMethod, price, service.costsGems ? "gems" : "coins", car);
    (hud.*service.Complete)();
    purchase.Keep();
    Prefs::Save();
    return true;
} catch (...) {
    hud.UpdateStatus();
    SceneObject* served = service.Car ? service.Car(hud) : nullptr;
    if (ServicePrices::IsV2(served))
        ServicePrices::Info(served)->LoadV2State(GameCanvas::TelemetryCarKey(served));
    throw;
}

bool Pay(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return false;
    const bool isSold =
        Sell(hud, service, service.costsGems ? "gems" : "coins", [&](SceneObject* car, int32_t price) {
            EconReason reason = service.reason;
            if (!hud.CanAfford(price, service.costsGems, reason))
                return false;
            reason.payCtx = GameCanvas::TelemetryCarKey(car);
            if (service.costsGems)
                AdvancedGameManager::Instance->SpendGems(price, reason);
            else
                AdvancedGameManager::Instance->Spend(price, reason);
            return true;
        });
    if (isSold && service.costsGems)
        AudioManager::Click();
    return isSold;
}

void UseFree(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return;
    const bool isSold = Sell(hud, service, "free_pass", [&](SceneObject* car, int32_t) {
        return service.hasVouchers ? hud.TryUseFree(service.pass, car) : FreeRewards::TryUse(service.pass);
    });
    if (isSold)
        Coin();
    else
        hud.RefreshFreeOptions();
}

void Buy(GameCanvas& hud, const Service& service)
{
    const bool takesPass = service.passFirst == PassFirst::Always ||
                           (service.passFirst == PassFirst::InFirstEconomy && !EconomyService::IsV2());
    if (takesPass && FreeRewards::Count(service.pass) > 0)
        UseFree(hud, service);
    else
        Pay(hud, service);
}

// The car may have left before the advert ends: then nothing is given for it.
void Grant(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return;
    GameCanvas::RememberAdvert();
    Sell(hud, service, "rewarded_ad", [](SceneObject*, int32_t) { return true; });
}

void WatchAdvert(GameCanvas& hud, const Service& service)
{
    if (CanServe(hud, service))
        hud.WatchRewarded(service.placement, [&service](GameCanvas& here) { Grant(here, service); });
    AudioManager::Click();
}

}

bool GameCanvas::TryUseFree(FreeKind kind, SceneObject* car)
{
    if (!EconomyService::IsV2())
        return FreeRewards::TryUse(kind);
    const std::optional<VouchersV2::Kind> voucher = VouchersV2::From(kind);
    const EconReason reason{"service", kind == FreeKind::CarWash ? "carwash" : "repair",
                            TelemetryCarKey(car)};
    if (voucher && VouchersV2::TryUse(*voucher, VouchersV2::Needed(car, *voucher), reason))
        return true;
    Show_Warning_Not("Not enough vouchers!", false);
    return false;
}

void GameCanvas::RefreshFreeOptions()
{
    for (FreeOptionPopupView* view : Object().GetAllBelow<FreeOptionPopupView>())
        view->Refresh();
    for (CarInspectionPopupView* view : Object().GetAllBelow<CarInspectionPopupView>())
        view->Refresh();
}

static void Count(std::string_view task)
{
    Prefs::SetInt(task, Prefs::GetInt(task) + 1);
}

// --- refuelling --------------------------------------------------------------------------------------------

void GameCanvas::BuyFuelCar()
{
    Buy(*this, Refuelling);
}

void GameCanvas::PayFuelCar()
{
    Pay(*this, Refuelling);
}

void GameCanvas::UseFreeRefuelling()
{
    UseFree(*this, Refuelling);
}

void GameCanvas::UnlockFuelRewarded()
{
    WatchAdvert(*this, Refuelling);
}

void GameCanvas::UserEarnedRewardCallback()
{
    Grant(*this, Refuelling);
}

void GameCanvas::CompleteFuelCar()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetryGasStationCar()))
        car->SaveCarFuel();
    Count("TaskCarRefuel");
    Show_Warning_Not("Succesfully purchased Car Fuel!", true);
    HudPart::Show(GasStationFuelPopup, false);
    if (GasStationSpot::instance)
        GasStationSpot::instance->ShowPaymentHint(false);
}

// --- washing -----------------------------------------------------------------------------------------------

void GameCanvas::BuyCarWashing()
{
    Pay(*this, HandWash);
}

void GameCanvas::UseFreeCarWashing()
{
    UseFree(*this, HandWash);
}

void GameCanvas::UnlockCarWashRewarded()
{
    WatchAdvert(*this, HandWash);
}

void GameCanvas::userEarnedRewardCallbackCarWash()
{
    Grant(*this, HandWash);
}

void GameCanvas::CompleteCarWashing()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetryCarWashCar()))
        car->hasPaidForCarCleaning = true;
    Count("TaskCarWash");
    Show_Warning_Not("Succesfully purchased Car Washing Ticket!", true);
    HudPart::Show(WashingStationPopup, false);
    if (const CarWashSpot* bay = CarWashSpot::instance.Get()) {
        OutlineEffectBuyer::Show(bay->TonomatCarWash, false);
        OutlineEffectBuyer::Show(bay->FurtunSpalat, true);
    }
}

void GameCanvas::showPanelAutomaticCarWash()
{
    SceneObject* car = TelemetryAutoWashCar();
    if (!car)
        Show_Warning_Not("Please place the car on the Car Washing spot!", false);
    else if (ServicePrices::TooCleanToWash(car))
        Show_Warning_Not(TravelCard::Tr("V2_WashTooClean", "The car is clean: nothing to wash."), false);
    else {
        carWashCost = ServicePrices::Wash(car);
        VouchersV2::PopupCar = car;
        HudPart::Write(CarAutoWashCostTxt, Utils::FormatPrice(carWashCost, false));
        HudPart::Write(FreeCarAutoWashTxt, fmt::to_string(FreeRewards::Count(FreeKind::CarWash)));
        HudPart::Show(AutomaticCarWashPopup, true);
    }
    AudioManager::Click();
}

void GameCanvas::BuyAutomaticCarWashing()
{
    CarInfoRandomizer* car = ServicePrices::Info(TelemetryAutoWashCar());
    if (Pay(*this, AutomaticWash) && car)
        car->hasPaidForCarCleaning = true;
}

void GameCanvas::UseFreeAutomaticCarWashing()
{
    UseFree(*this, AutomaticWash);
}

void GameCanvas::UnlockAutomaticCarWashRewarded()
{
    WatchAdvert(*this, AutomaticWash);
}

void GameCanvas::userEarnedRewardCallbackAutomaticCarWash()
{
    Grant(*this, AutomaticWash);
}

void GameCanvas::CompleteAutomaticCarWashing()
{
    Count("TaskCarWash");
    Show_Warning_Not("Succesfully purchased Car Washing Ticket!", true);
    HudPart::Show(AutomaticCarWashPopup, false);
    AutomaticCarWashTrigger* wash = AutomaticCarWashTrigger::instance.Get();
    if (!wash)
        return;
    wash->StartAutomaticWash();
    if (wash->CarAutomaticWashTechnician)
        wash->CarAutomaticWashTechnician->Get<AutomaticCarWashController>()->StartAutoWash();
    Show_AutomaticWashInstantBtns();
}

// --- repairs -----------------------------------------------------------------------------------------------

void GameCanvas::showPanelCarRepair()
{
    if (SceneObject* car = CarAt<LiftStationSpot>()) {
        repairCost = ServicePrices::Repair(car);
        VouchersV2::PopupCar = car;
        HudPart::Write(CarRepairTotalCostTxt, Utils::FormatPrice(repairCost, false));
        HudPart::Write(CarRepairCostTxt, Utils::FormatPrice(repairCost, false));
        HudPart::Write(FreeCarRepairTxt,
                       fmt::format("Free Repairs: {}", Prefs::GetInt(FreeRewards::Key(FreeKind::Repair))));
        HudPart::Show(CarRepairPopup, true);
        interactBlockingPopup = CarRepairPopup;
    } else
        Show_Warning_Not("Please place the car on the Car Elevator spot!", false);
    AudioManager::Click();
}

void GameCanvas::BuyRepairCar()
{
    Buy(*this, Repair);
}

void GameCanvas::PayRepairCar()
{
    Pay(*this, Repair);
}

void GameCanvas::UseFreeRepair()
{
    UseFree(*this, Repair);
}

void GameCanvas::UnlockRepairRewarded()
{
    WatchAdvert(*this, Repair);
}

void GameCanvas::userEarnedRewardCallbackRepair()
{
    Grant(*this, Repair);
}

void GameCanvas::CompleteRepairCar()
{
    LiftStationSpot& lift = *LiftStationSpot::instance;
    SceneObject& car = *lift.currentCar;
    car.Get<CarInfoRandomizer>()->SaveRepair();
    Count("TaskRepair");
    car.SetPositionAndRotation(lift.Object().Position(), lift.Object().Rotation());
    lift.LiftUp();
    if (MechanicController* mechanic = lift.Mechanic())
        mechanic->StartRepairAt();
    if (Body* body = car.Get<Body>())
        body->SetKinematic(false);
    Show_Warning_Not("Succesfully paid for the car repair!", true);
    Show_CarRepairInstantBtns();
    Hide_Panel_CarRepair();
}

void GameCanvas::Hide_Panel_CarRepair()
{
    HudPart::Show(CarRepairPopup, false);
    ResumePlay();
    AudioManager::Click();
}

// --- detailing ---------------------------------------------------------------------------------------------

void GameCanvas::showPanelCarDetailing()
{
    if (const CarInfoRandomizer* car = ServicePrices::Info(CarAt<CarDetailingTrigger>())) {
        carDetailingCost = int32_t(float(car->carNormalPrice) * 0.003f);
        VouchersV2::PopupCar = &car->Object();
        HudPart::Write(CarDetailingCostTxt, Utils::FormatPrice(carDetailingCost, false));
        HudPart::Write(
            FreeCarDetailingTxt,
            fmt::format("Free Car Detailing: {}", Prefs::GetInt(FreeRewards::Key(FreeKind::CarDetailing))));
        HudPart::Show(CarDetailingPopup, true);
    } else
        Show_Warning_Not("Please place the car on the green spot!", false);
    AudioManager::Click();
}

void GameCanvas::BuyCarDetailing()
{
    Buy(*this, Detailing);
}

void GameCanvas::PayCarDetailing()
{
    Pay(*this, Detailing);
}

void GameCanvas::UseFreeCarDetailing()
{
    UseFree(*this, Detailing);
}

void GameCanvas::UnlockCarDetailingRewarded()
{
    WatchAdvert(*this, Detailing);
}

void GameCanvas::userEarnedRewardCallbackCarDetailing()
{
    Grant(*this, Detailing);
}

void GameCanvas::CompleteCarDetailing()
{
    const CarDetailingTrigger& spot = *CarDetailingTrigger::instance;
    SceneObject& car = *spot.currentCar;
    car.Get<CarInfoRandomizer>()->isUnderDetailing = true;
    Count("TaskCarDetailing");
    car.SetPositionAndRotation(spot.Object().Position(), spot.Object().Rotation());
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Polisher);
    Show_Warning_Not("Succesfully paid for the car polishing!", true);
    Hide_Panel_CarDetailingWithoutHidingPolisher();
}

void GameCanvas::Hide_Panel_CarDetailing()
{
    HudPart::Show(CarDetailingPopup, false);
    ResumePlay();
    AudioManager::Click();
}

void GameCanvas::Hide_Panel_CarDetailingWithoutHidingPolisher()
{
    HudPart::Show(CarDetailingPopup, false);
}

// --- a look under the bonnet before one buys ---------------------------------------------------------------

void GameCanvas::showPanelCarInspection()
{
    const std::string price = Utils::FormatPrice(GlobalFunctions::carInspectionCost(), false);
    HudPart::Write(FreeInspections, fmt::to_string(FreeRewards::Count(FreeKind::Inspection)));
    HudPart::Write(InspectionPriceBtntxt, price);
    HudPart::Write(InspectionPriceSimpletxt, price);
    HudPart::Show(CarInspectionPopup, true);
}

void GameCanvas::BuyInspectionCar()
{
    Pay(*this, Inspection);
}

void GameCanvas::UseFreeInspectionCar()
{
    UseFree(*this, Inspection);
}

void GameCanvas::UnlockCarInspectionRewarded()
{
    WatchAdvert(*this, Inspection);
}

void GameCanvas::userEarnedRewardCallbackCarInspection()
{
    Grant(*this, Inspection);
}

void GameCanvas::CompleteInspectionCar()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetrySellerCar()))
        car->SaveCarInspection();
    Count("TaskInspection");
    Show_Warning_Not("Succesfully purchased Car Inspection!", true);
    HudPart::Show(CarInspectionPopup, false);
    if (PanelStatsChat* talk = SellerTalk())
        talk->ShowStats();
}

// --- bargaining --------------------------------------------------------------------------------------------

template <class Talk>
static Talk* TalkOf(const Ref<SceneObject>& panel)
{
    return panel ? panel->GetBelow<Talk>(true) : nullptr;
}

PanelStatsChat* GameCanvas::SellerTalk() const
{
    return TalkOf<PanelStatsChat>(Panel_CarSeller);
}

BuyerPanelStatsChat* GameCanvas::BuyerTalk() const
{
    return TalkOf<BuyerPanelStatsChat>(Panel_CarBuyer);
}

void GameCanvas::showPanelPreBargain()
{
    BypassSellerNegociation();
    AudioManager::Click();
}

void GameCanvas::BypassSellerNegociation()
{
    if (!SellerTalk())
        return;
    HudPart::Show(PreBargainPopup, false);
    SellerTalk()->OpenBargain();
    Count("TaskNegociation");
}

void GameCanvas::BuyNegociationCar()
{
    if (SellerTalk())
        Buy(*this, SellerNegotiation);
}

void GameCanvas::PayNegociationCar()
{
    if (std::exchange(UseFreeOnNextPay, false))
        UseFreeNegociation();
    else if (SellerTalk())
        Pay(*this, SellerNegotiation);
}

void GameCanvas::UseFreeNegociation()
{
    if (SellerTalk())
        UseFree(*this, SellerNegotiation);
}

void GameCanvas::UnlockCarNegociationRewarded()
{
    WatchAdvert(*this, SellerNegotiation);
}

void GameCanvas::userEarnedRewardCallbackCarNegociation()
{
    if (SellerTalk())
        Grant(*this, SellerNegotiation);
}

void GameCanvas::CompleteNegociationCar()
{
    Show_Warning_Not("Succesfully purchased Car Negociation!", true);
    BypassSellerNegociation();
}

void GameCanvas::showBuyerPreBargain()
{
    BypassBuyerNegociation();
    AudioManager::Click();
}

void GameCanvas::BypassBuyerNegociation()
{
    HudPart::Show(BuyerPreBargainPopup, false);
    if (BuyerPanelStatsChat* talk = BuyerTalk())
        talk->OpenBargain();
    Count("TaskNegociationBuyer");
}

void GameCanvas::BuyBuyerNegociationCar()
{
    Buy(*this, BuyerNegotiation);
}

void GameCanvas::PayBuyerNegociationCar()
{
    Pay(*this, BuyerNegotiation);
}

void GameCanvas::UseFreeBuyerNegociation()
{
    UseFree(*this, BuyerNegotiation);
}

void GameCanvas::UnlockCarBuyerNegociationRewarded()
{
    WatchAdvert(*this, BuyerNegotiation);
}

void GameCanvas::userEarnedRewardCallbackCarBuyerNegociation()
{
    Grant(*this, BuyerNegotiation);
}

void GameCanvas::CompleteBuyerNegociationCar()
{
    Show_Warning_Not("Succesfully purchased Car Negociation!", true);
    BypassBuyerNegociation();
}

// --- reports -----------------------------------------------------------------------------------------------

std::string GameCanvas::TelemetryCarKey(const SceneObject* car)
{
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    return custom ? custom->CarPrefId : "";
}

std::string GameCanvas::TelemetryCarTier(const SceneObject* car)
{
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    if (!custom || !CarsInfo::Row(custom->CarId))
        return "";
    return std::string(ShowroomParkingSpots::TelemetryTier(custom->CarId));
}

void GameCanvas::TelemetryService(const std::string& service, const std::string& payMethod, int32_t cost,
                                  const std::string& currency, const SceneObject* car)
{
    Telemetry::ServiceUsed(service, payMethod, cost, currency, TelemetryCarKey(car), TelemetryCarTier(car));
}

int32_t GameCanvas::TelemetryRefuelCost()
{
    return ServicePrices::Refuel(TelemetryGasStationCar());
}

int32_t GameCanvas::TelemetryWashCost(const SceneObject* car)
{
    return ServicePrices::Wash(car);
}

}
