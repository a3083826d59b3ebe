// What the dealer has done to his cars, and drives them to.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/CarController.h"
#include "play/Dealer.h"
#include "play/Driver.h"
#include "play/Play.h"
#include "player/items/ItemScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarPaintTrigger.h"
#include "services/ServiceBay.h"
#include "services/WorthChip.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <algorithm>

using namespace Hearthforge;

// A round through the town, by tow and on its own wheels; the painter is next to his yard.
void Dealer::LookAfterCars()
{
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        if (info.isOnSale || !IsWorthWork(info))
            continue;
        Note("looks after the " + car->Get<ItemScript>()->Name());
        if (info.carFuel < 70 &&
            HaveMoved(*car, "Show_Panel_TeleportToGasStation", "checkToTeleportToRefuel"))
            Refuel(*car);
        if (repairsPay && HaveMoved(*car, "Show_Panel_TeleportToRepair", "checkToTeleportToRepair"))
            Repair(info);
        GetIn(*car);
        if (!today.washed && info.IsDirty() && DriveTo(AutomaticCarWashTrigger::instance.Get()))
            Wash(info);
        if (EconomyService::IsV2() && DriveTo(CarPaintTrigger::instance.Get()))
            Paint(info);
        DriveTo(nullptr);
        Note("is back");
    }
}

bool Dealer::HaveMoved(const SceneObject& car, std::string_view choice, std::string_view payment)
{
    const bool isMoved = Use(*car.Get<ItemScript>()) && Press(choice) && Press(payment);
    play.RunFor(1);
    ComeFree();
    return isMoved;
}

// Green is what brings more than it costs.
bool Dealer::Pays()
{
    return std::ranges::any_of(Find::All<WorthChip>(), [](const WorthChip* worth) {
        return worth->IsActiveAndEnabled() && worth->text->GetColor() != Color();
    });
}

void Dealer::Repair(const CarInfoRandomizer& car)
{
    repairsPay = Use(ItemType::CarRepair) && Pays();
    if (repairsPay && Press("PayRepairCar")) {
        WaitFor(car.Object());
        Note("has it repaired");
    }
    ComeFree();
}

bool Dealer::IsWorthWork(const CarInfoRandomizer& car)
{
    return car.IsDirty() || car.carFuel < 70;
}

// Or home. To turn in a forecourt takes him too many tries: somebody puts him on the road in the time that it
// takes others.
bool Dealer::DriveTo(const ServiceBay* bay)
{
    constexpr int Patience = 6;
    constexpr float Turning = 4; // s
    for (int i = 0; i < Patience && CarController::ActivePlayerCar; ++i) {
        play.SetFrame(DrivingFrame);
        Driver driver(play, *CarController::ActivePlayerCar);
        if (driver.LeaveBay()) {
            play.RunFor(Turning);
            driver.StandOnRoad();
        }
        const bool isThere = bay ? driver.GoTo(*bay) : driver.GoHome();
        play.SetFrame(ActingFrame);
        if (isThere) {
            play.Press("ExitCar");
            play.RunFor(1);
            return true;
        }
        Note(driver.trouble);
        driver.BackOut(i);
    }
    return false;
}

void Dealer::GetIn(const SceneObject& car)
{
    if (Use(*car.Get<ItemScript>()) && Press("EnterCar"))
        play.RunFor(1);
}

void Dealer::Refuel(const SceneObject& car)
{
    if (Use(ItemType::FuelPump) && walker.GoTo(car.PointToWorld({-1.6f, 0, -2.5f}), 0.5f)) {
        play.LookAt(car.PointToWorld({0, 0.2f, -1.5f}));
        play.PressKey(Key::E);
        play.RunFor(12);
        if (Use(ItemType::GasStationLady) && Press("PayFuelCar"))
            Note("refuels it");
    }
    ComeFree();
}

void Dealer::Wash(const CarInfoRandomizer& car)
{
    if (Use(ItemType::AutomaticWasher) && Press("BuyAutomaticCarWashing")) {
        WaitFor(car.Object());
        ++today.washed;
        Note("has it washed");
    }
    ComeFree();
    GetIn(car.Object());
}

void Dealer::Paint(const CarInfoRandomizer& car)
{
    if (Use(ItemType::CarPaint) &&
        ((Pays() && Press("BuyAndApply")) || (Press("Spot fix") && Pays() && Press("Fix")))) {
        WaitFor(car.Object());
        Note("has its paint mended");
    }
    ComeFree();
    GetIn(car.Object());
}

// Until nobody works on it any more, which gems hasten. Later he keeps them for his helpers.
void Dealer::WaitFor(const SceneObject& car)
{
    constexpr float Longest = 400; // s
    play.SetFrame(WaitingFrame);
    play.RunFor(10);
    if (!CanHire() && Prefs::GetInt("Gems") >= EconomyService::Profile().speedUp.gems)
        play.PressKey(Key::G); // as the button says
    play.WaitUntil([&car] { return !ServiceBay::Holding(&car); }, Longest);
    play.RunFor(2);
    play.SetFrame(ActingFrame);
}
