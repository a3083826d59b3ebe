// Services that one pays for, each with a pass or vouchers, by watching an advert, or with money.
//
// A row of the table says all that tells one service from another; the buttons' handlers only name its row.
// What the player gives and what he gets are saved together.
#include "engine/core/Handlers.h"
#include "engine/physics/Body.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "packages/vehicle/CarController.h"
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
#include "services/WorthChip.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/VouchersV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "store/CarInspectionPopupView.h"
#include "store/FreeOptionPopupView.h"
#include "store/FreeRewards.h"
#include "town/NpcVoice.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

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

    OPERATION(showPanelAutomaticCarWash);
    OPERATION(showPanelCarRepair);
    OPERATION(Hide_Panel_CarRepair);
    OPERATION(showPanelCarDetailing);
    OPERATION(showPanelCarInspection);
    OPERATION(UseFreeInspectionCar);
}

namespace Hearthforge {

bool GameCanvas::UseFreeOnNextPay = false;

// Before he pays: beside what it costs stands what it brings.
static void ShowWorth(const Ref<SceneObject>& popup, const SceneObject* car,
                      CarInfoRandomizer::Service service, int32_t price)
{
    WorthChip* worth = popup ? popup->GetBelow<WorthChip>(true) : nullptr;
    CarInfoRandomizer* info = ServicePrices::Info(car);
    if (worth)
        worth->Show(info ? info->GainOf(service) : 0, price);
}

// --- where one pays for fuel and for the wash --------------------------------------------------------------

static void ShowPrice(const Ref<SceneObject>& popup, const Ref<Label>& priceText, int32_t price,
                      const Ref<Label>& passText, FreeKind pass, const Ref<SceneObject>& car,
                      CarInfoRandomizer::Service service)
{
    ShowWorth(popup, car.Get(), service, price);
    HudPart::Write(priceText, Utils::FormatPrice(price, false));
    VouchersV2::PopupCar = car;
    HudPart::Write(passText, fmt::to_string(FreeRewards::Count(pass)));
    HudPart::Show(popup, true);
}

static const ItemUse cashiers(ItemType::GasStationLady, [](ItemScript& cashier) {
    NpcVoice::PlayOn(cashier);
    const GameCanvas& hud = *GameCanvas::Instance;
    const Ref<SceneObject>& car = GasStationSpot::instance->currentCar;
    ShowPrice(hud.GasStationFuelPopup, hud.GasPrice, ServicePrices::Refuel(car.Get()), hud.FreeRefuelling,
              FreeKind::Refuelling, car, CarInfoRandomizer::Service::Fuel);
});

static const ItemUse washMachines(ItemType::CarWash, [](ItemScript&) {
    const GameCanvas& hud = *GameCanvas::Instance;
    const Ref<SceneObject>& car = CarWashSpot::instance->currentCar;
    ShowPrice(hud.WashingStationPopup, hud.CarWashPrice, ServicePrices::Wash(car.Get()), hud.FreeCarWashTxt,
              FreeKind::CarWash, car, CarInfoRandomizer::Service::Wash);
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

template <class Talk>
static Talk* TalkOf(const Ref<SceneObject>& panel)
{
    return panel ? panel->GetBelow<Talk>(true) : nullptr;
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
    const char* (*WhyNot)(const CarInfoRandomizer& car) = nullptr; // a term: it needs none, or has paid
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
    .Car = At<CarAt<GasStationSpot>>,
    .Price = [](const GameCanvas&) { return ServicePrices::Refuel(CarAt<GasStationSpot>()); },
    .Complete = &GameCanvas::CompleteFuelCar,
    .WhyNot = [](const CarInfoRandomizer& car) { return car.hasPaidForFuel ? "fuel4" : nullptr; },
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
    .Car = At<CarAt<CarWashSpot>>,
    .Price = [](const GameCanvas&) { return ServicePrices::Wash(CarAt<CarWashSpot>()); },
    .Complete = &GameCanvas::CompleteCarWashing,
    .WhyNot = [](const CarInfoRandomizer& car) -> const char* {
        if (car.hasPaidForCarCleaning)
            return "carwasher4";
        return car.IsDirty() ? nullptr : "carAlreadyClean";
    },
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
    .Car = At<CarAt<AutomaticCarWashTrigger>>,
    .Price = [](const GameCanvas&) { return ServicePrices::Wash(CarAt<AutomaticCarWashTrigger>()); },
    .Complete = &GameCanvas::CompleteAutomaticCarWashing,
    .WhyNot = [](const CarInfoRandomizer& car) -> const char* {
        if (car.isUnderAutomaticWash)
            return "carAutomaticWash";
        return car.dirty <= 0 || ServicePrices::TooCleanToWash(&car.Object()) ? "carAlreadyClean" : nullptr;
    },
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
    .WhyNot = [](const CarInfoRandomizer& car) -> const char* {
        if (car.isUnderRepair)
            return "carUnderRepair";
        return ServicePrices::NeedsRepair(&car.Object()) ? nullptr : "You Already Repaired this Car!";
    },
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
    .WhyNot = [](const CarInfoRandomizer& car) -> const char* {
        if (car.isUnderDetailing)
            return "carUnderDetailing";
        return car.fullcarpolish ? "Car already polished!" : nullptr;
    },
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
    .Car =
        [](const GameCanvas& hud) {
            return TalkOf<PanelStatsChat>(hud.Panel_CarSeller) ? hud.TelemetrySellerCar() : nullptr;
        },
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

SceneObject* CarOf(const GameCanvas& hud, const Service& service)
{
    return service.Car ? service.Car(hud) : nullptr;
}

bool CanServe(GameCanvas& hud, const Service& service)
{
    if (!service.Car)
        return true;
    const SceneObject* car = service.Car(hud);
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    const bool isRefusedTruck = custom && custom->isTowingCar && !service.servesTowTrucks;
    const bool canBeServed = car && !isRefusedTruck;
    const char* reason = canBeServed && service.WhyNot ? service.WhyNot(*ServicePrices::Info(car)) : nullptr;
    if (canBeServed && !reason)
        return true;
    if (reason)
        hud.Show_Warning_Not(reason, false);
    else if (*service.wantsCar)
        hud.Show_Warning_Not(service.wantsCar, false);
    return false;
}

// What fails half way leaves the car as it was, too.
void Serve(GameCanvas& hud, const Service& service, const char* payMethod)
try {
    AllOrNothing work;
    GameCanvas::TelemetryService(service.name, payMethod, service.Price(hud),
                                 service.costsGems ? "gems" : "coins", CarOf(hud, service));
    (hud.*service.Complete)();
    work.Keep();
} catch (...) {
    SceneObject* car = CarOf(hud, service);
    if (ServicePrices::IsV2(car))
        ServicePrices::Info(car)->LoadV2State(GameCanvas::TelemetryCarKey(car));
    throw;
}

bool Pay(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return false;
    EconReason reason = service.reason;
    reason.payCtx = GameCanvas::TelemetryCarKey(CarOf(hud, service));
    const bool isSold = Till::Sell({service.Price(hud), service.costsGems}, reason,
                                   [&] { Serve(hud, service, service.costsGems ? "gems" : "coins"); });
    if (isSold && service.costsGems)
        AudioManager::Click();
    return isSold;
}

void UseFree(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return;
    const bool isSold = Till::Redeem(
        [&] {
            return service.hasVouchers ? hud.TryUseFree(service.pass, CarOf(hud, service))
                                       : FreeRewards::TryUse(service.pass);
        },
        [&] { Serve(hud, service, "free_pass"); });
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

void PayForAutomaticWash(GameCanvas& hud)
{
    CarInfoRandomizer* car = ServicePrices::Info(CarOf(hud, AutomaticWash));
    if (Pay(hud, AutomaticWash) && car)
        car->hasPaidForCarCleaning = true;
}

// The button may stand for a free pass.
void PayForNegotiation(GameCanvas& hud)
{
    if (std::exchange(GameCanvas::UseFreeOnNextPay, false))
        UseFree(hud, SellerNegotiation);
    else
        Pay(hud, SellerNegotiation);
}

// The car may have left before the advert ends, or another stand there: then nothing is given for it.
void Grant(GameCanvas& hud, const Service& service)
{
    if (!CanServe(hud, service))
        return;
    GameCanvas::RememberAdvert();
    Serve(hud, service, "rewarded_ad");
}

void WatchAdvert(GameCanvas& hud, const Service& service)
{
    if (CanServe(hud, service))
        Till::SellForAdvert(
            hud, service.placement, [&service](const GameCanvas& then) { return CarOf(then, service); },
            [&service](GameCanvas& then) { Grant(then, service); });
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

// --- refuelling --------------------------------------------------------------------------------------------

void GameCanvas::CompleteFuelCar()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetryGasStationCar()))
        car->SaveCarFuel();
    Deeds::Count(Deeds::Refuelling);
    Show_Warning_Not("Succesfully purchased Car Fuel!", true);
    HudPart::Show(GasStationFuelPopup, false);
    if (GasStationSpot::instance)
        GasStationSpot::instance->TakePayment();
}

// --- washing -----------------------------------------------------------------------------------------------

void GameCanvas::CompleteCarWashing()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetryCarWashCar()))
        car->SaveWashTicket();
    Deeds::Count(Deeds::Wash);
    Show_Warning_Not("Succesfully purchased Car Washing Ticket!", true);
    HudPart::Show(WashingStationPopup, false);
    if (CarWashSpot* bay = CarWashSpot::instance.Get())
        bay->ShowNextStep();
}

void GameCanvas::showPanelAutomaticCarWash()
{
    SceneObject* car = TelemetryAutoWashCar();
    if (!car)
        Show_Warning_Not("Please place the car on the Car Washing spot!", false);
    else if (ServicePrices::TooCleanToWash(car))
        Show_Warning_Not(Texts::Get("V2_WashTooClean", "The car is clean: nothing to wash."), false);
    else {
        carWashCost = ServicePrices::Wash(car);
        ShowWorth(AutomaticCarWashPopup, car, CarInfoRandomizer::Service::Wash, carWashCost);
        VouchersV2::PopupCar = car;
        HudPart::Write(CarAutoWashCostTxt, Utils::FormatPrice(carWashCost, false));
        HudPart::Write(FreeCarAutoWashTxt, fmt::to_string(FreeRewards::Count(FreeKind::CarWash)));
        HudPart::Show(AutomaticCarWashPopup, true);
    }
    AudioManager::Click();
}

void GameCanvas::CompleteAutomaticCarWashing()
{
    Deeds::Count(Deeds::Wash);
    Show_Warning_Not("Succesfully purchased Car Washing Ticket!", true);
    HudPart::Show(AutomaticCarWashPopup, false);
    AutomaticCarWashTrigger* wash = AutomaticCarWashTrigger::instance.Get();
    if (!wash)
        return;
    wash->StartAutomaticWash();
    if (wash->CarAutomaticWashTechnician)
        wash->CarAutomaticWashTechnician->Get<AutomaticCarWashController>()->StartAutoWash();
    wash->LetOwnerWatch();
}

// --- repairs -----------------------------------------------------------------------------------------------

void GameCanvas::showPanelCarRepair()
{
    if (SceneObject* car = CarAt<LiftStationSpot>()) {
        repairCost = ServicePrices::Repair(car);
        ShowWorth(CarRepairPopup, car, CarInfoRandomizer::Service::Repair, repairCost);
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

void GameCanvas::CompleteRepairCar()
{
    LiftStationSpot& lift = *LiftStationSpot::instance;
    SceneObject& car = *lift.currentCar;
    car.Get<CarInfoRandomizer>()->SaveRepair();
    Deeds::Count(Deeds::Repair);
    lift.TakeIn();
    lift.LiftUp();
    if (MechanicController* mechanic = lift.Mechanic())
        mechanic->StartRepairAt();
    if (CarController* controller = car.Get<CarController>())
        controller->LockWheels();
    if (Body* body = car.Get<Body>())
        body->SetKinematic(false); // the lift carries it
    Show_Warning_Not("Succesfully paid for the car repair!", true);
    Hide_Panel_CarRepair();
}

void GameCanvas::Hide_Panel_CarRepair()
{
    HudPart::Show(CarRepairPopup, false);
    AudioManager::Click();
}

// --- detailing ---------------------------------------------------------------------------------------------

void GameCanvas::showPanelCarDetailing()
{
    if (const CarInfoRandomizer* car = ServicePrices::Info(CarAt<CarDetailingTrigger>())) {
        carDetailingCost = int32_t(float(car->carNormalPrice) * 0.003f);
        ShowWorth(CarDetailingPopup, &car->Object(), CarInfoRandomizer::Service::Polish, carDetailingCost);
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

void GameCanvas::CompleteCarDetailing()
{
    CarDetailingTrigger& spot = *CarDetailingTrigger::instance;
    spot.currentCar->Get<CarInfoRandomizer>()->SavePolishTicket();
    Deeds::Count(Deeds::Detailing);
    spot.TakeIn();
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Polisher);
    Show_Warning_Not("Succesfully paid for the car polishing!", true);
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

void GameCanvas::UseFreeInspectionCar()
{
    UseFree(*this, Inspection);
}

void GameCanvas::CompleteInspectionCar()
{
    if (CarInfoRandomizer* car = ServicePrices::Info(TelemetrySellerCar()))
        car->SaveCarInspection();
    Deeds::Count(Deeds::Inspection);
    Show_Warning_Not("Succesfully purchased Car Inspection!", true);
    HudPart::Show(CarInspectionPopup, false);
    if (PanelStatsChat* talk = SellerTalk())
        talk->ShowStats();
}

// --- bargaining --------------------------------------------------------------------------------------------

PanelStatsChat* GameCanvas::SellerTalk() const
{
    return TalkOf<PanelStatsChat>(Panel_CarSeller);
}

BuyerPanelStatsChat* GameCanvas::BuyerTalk() const
{
    return TalkOf<BuyerPanelStatsChat>(Panel_CarBuyer);
}

void GameCanvas::BypassSellerNegociation()
{
    if (!SellerTalk())
        return;
    HudPart::Show(PreBargainPopup, false);
    SellerTalk()->OpenBargain();
    Deeds::Count(Deeds::TalkToSeller);
}

void GameCanvas::CompleteNegociationCar()
{
    Show_Warning_Not("Succesfully purchased Car Negociation!", true);
    BypassSellerNegociation();
}

void GameCanvas::BypassBuyerNegociation()
{
    HudPart::Show(BuyerPreBargainPopup, false);
    if (BuyerPanelStatsChat* talk = BuyerTalk())
        talk->OpenBargain();
    Deeds::Count(Deeds::TalkToBuyer);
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

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(BuyFuelCar, Buy(self, Refuelling));
    HANDLER(PayFuelCar, Pay(self, Refuelling));
    HANDLER(UseFreeRefuelling, UseFree(self, Refuelling));
    HANDLER(UnlockFuelRewarded, WatchAdvert(self, Refuelling));
    HANDLER(UserEarnedRewardCallback, Grant(self, Refuelling));
    HANDLER(BuyCarWashing, Pay(self, HandWash));
    HANDLER(UseFreeCarWashing, UseFree(self, HandWash));
    HANDLER(UnlockCarWashRewarded, WatchAdvert(self, HandWash));
    HANDLER(userEarnedRewardCallbackCarWash, Grant(self, HandWash));
    HANDLER(BuyAutomaticCarWashing, PayForAutomaticWash(self));
    HANDLER(UseFreeAutomaticCarWashing, UseFree(self, AutomaticWash));
    HANDLER(UnlockAutomaticCarWashRewarded, WatchAdvert(self, AutomaticWash));
    HANDLER(userEarnedRewardCallbackAutomaticCarWash, Grant(self, AutomaticWash));
    HANDLER(BuyRepairCar, Buy(self, Repair));
    HANDLER(PayRepairCar, Pay(self, Repair));
    HANDLER(UseFreeRepair, UseFree(self, Repair));
    HANDLER(UnlockRepairRewarded, WatchAdvert(self, Repair));
    HANDLER(userEarnedRewardCallbackRepair, Grant(self, Repair));
    HANDLER(BuyCarDetailing, Buy(self, Detailing));
    HANDLER(PayCarDetailing, Pay(self, Detailing));
    HANDLER(UseFreeCarDetailing, UseFree(self, Detailing));
    HANDLER(UnlockCarDetailingRewarded, WatchAdvert(self, Detailing));
    HANDLER(userEarnedRewardCallbackCarDetailing, Grant(self, Detailing));
    HANDLER(Hide_Panel_CarDetailing, HudPart::Show(self.CarDetailingPopup, false); AudioManager::Click());
    HANDLER(Hide_Panel_CarDetailingWithoutHidingPolisher, HudPart::Show(self.CarDetailingPopup, false));
    HANDLER(BuyInspectionCar, Pay(self, Inspection));
    HANDLER(UnlockCarInspectionRewarded, WatchAdvert(self, Inspection));
    HANDLER(userEarnedRewardCallbackCarInspection, Grant(self, Inspection));
    HANDLER(showPanelPreBargain, self.BypassSellerNegociation(); AudioManager::Click());
    HANDLER(BuyNegociationCar, Buy(self, SellerNegotiation));
    HANDLER(PayNegociationCar, PayForNegotiation(self));
    HANDLER(UseFreeNegociation, UseFree(self, SellerNegotiation));
    HANDLER(UnlockCarNegociationRewarded, WatchAdvert(self, SellerNegotiation));
    HANDLER(userEarnedRewardCallbackCarNegociation, Grant(self, SellerNegotiation));
    HANDLER(showBuyerPreBargain, self.BypassBuyerNegociation(); AudioManager::Click());
    HANDLER(BuyBuyerNegociationCar, Buy(self, BuyerNegotiation));
    HANDLER(PayBuyerNegociationCar, Pay(self, BuyerNegotiation));
    HANDLER(UseFreeBuyerNegociation, UseFree(self, BuyerNegotiation));
    HANDLER(UnlockCarBuyerNegociationRewarded, WatchAdvert(self, BuyerNegotiation));
    HANDLER(userEarnedRewardCallbackCarBuyerNegociation, Grant(self, BuyerNegotiation));
}
