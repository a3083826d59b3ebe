#include "meta/WorkersV2Runner.h"

#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SeededRandom.h"
#include "economy/SellNegotiationV2.h"
#include "economy/SellerWorkerV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "meta/WorkerNpcsV2.h"
#include "meta/WorkersV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Bills.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/SaleV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;
using WorkersV2::Worker;

KIND(WorkersV2Runner, Component)
{
    OPERATION(Tick);
}

static bool IsDark()
{
    return DayNightManager::Instance && DayNightManager::Instance->isDark;
}

void WorkersV2Runner::OnStarted()
{
    CallRepeatedly("Tick", 0, 1);
}

void WorkersV2Runner::Tick()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    if (!GameCanvas::Instance || !showroom || !showroom->HasSpawnedCars())
        return;
    if (const int32_t day = MarketServiceV2::Day(); day != lastDay) {
        lastDay = day;
        openedToday = false;
    }
    if (WorkersV2::Hired(Worker::Seller))
        Seller();
    else
        saleAt.clear();
    if (WorkersV2::Hired(Worker::Washer) && WorkersV2::Missing(Worker::Washer).empty())
        Washer();
    else
        washAt.clear();
    WorkerNpcsV2::Refresh();
}

// --- the sales rep -----------------------------------------------------------------------------------------

void WorkersV2Runner::OpenOffice()
{
    if (IsDark() || ShowroomParkingSpots::instance->DealershipOpen || openedToday || Bills::KeepOfficeShut())
        return;
    openedToday = true;
    DealershipDoor::OpenForTheDay("worker");
}

bool WorkersV2Runner::IsForSale(const SceneObject& car) const
{
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    return info.hasV2State && info.isOnSale && !info.isInCar;
}

// Whoever looks at his car may be about to change its price.
static bool IsBeforePlayer(const SceneObject& car)
{
    const GameCanvas& hud = *GameCanvas::Instance;
    return hud.isPaused && (hud.CurrentSelectedCar == &car || hud.CurrentCarPanelStats == &car);
}

void WorkersV2Runner::Seller()
{
    OpenOffice();
    if (IsDark() || !ShowroomParkingSpots::instance->DealershipOpen)
        return;
    const double now = MarketServiceV2::GameMinuteNow();
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        const std::string id = car->Get<CarCustomization>()->CarPrefId;
        if (!IsForSale(*car)) {
            saleAt.erase(id);
            continue;
        }
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        info.RefreshV2Value();
        if (!Economy::SellNegotiationV2::AttractsClients(profile, info.carRealPriceGold,
                                                         info.carSellingPrice))
            continue;
        const double dueAt = saleAt.try_emplace(id, now + profile.worker.seller.delayMin).first->second;
        // A client who looks at it only holds the sale up: the next may come before another wait is over.
        if (now < dueAt || info.HasBuyer || IsBeforePlayer(*car))
            continue;
        saleAt.erase(id);
        if (Sell(*car, dueAt))
            return;
    }
}

bool WorkersV2Runner::Sell(SceneObject& car, double dueAt) const
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    const int32_t carId = car.Get<CarCustomization>()->CarId, value = info.carRealPriceGold;
    Economy::SeededRandom chance(Economy::MarketV2::Seed(EconomyService::SaveId(), int32_t(dueAt),
                                                         car.Get<CarCustomization>()->CarPrefId + "_markup"));
    const double margin = Economy::SellerWorkerV2::Margin(profile, WorkersV2::Permanent(Worker::Seller),
                                                          [&] { return chance.NextDouble(); });
    const int32_t price =
        Economy::CarValueV2::Round((1 + margin) * info.carSellingPrice, profile.price.round);
    if (!SaleV2::Complete(car, price, "seller"))
        return false;
    Telemetry::EconV2Action("seller_sold",
                            {.carId = carId, .amount = price, .currency = "coins", .value = value});
    const std::string sold = Texts::Get("V2_SellerSold", "Your Sales Rep sold the {0} for {1}!");
    GameCanvas::Instance->Show_Warning_Not(
        Texts::Fill(Texts::Fill(sold, NamesV2::Car(carId)), Utils::FormatPrice(price, false), 1), true);
    return true;
}

// --- the washer --------------------------------------------------------------------------------------------

void WorkersV2Runner::Washer()
{
    const double now = MarketServiceV2::GameMinuteNow();
    const Economy::WasherWorkerValues& washer = EconomyService::Profile().worker.washer;
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        const CarCustomization& custom = *car->Get<CarCustomization>();
        const std::string& id = custom.CarPrefId;
        const auto due = washAt.find(id);
        if (!info.hasV2State || info.isInCar ||
            !ShowroomParkingSpots::instance->IsCarInDealershipArea(*car)) {
            washAt.erase(id);
            continue;
        }
        info.RefreshV2Value();
        if (due == washAt.end()) {
            if (info.v2State.dirt >= washer.dirtMin)
                washAt[id] = now + washer.taskMin;
        } else if (now >= due->second) {
            washAt.erase(due);
            info.SaveCarClean();
            Telemetry::EconV2Action("washer_washed", {.carId = custom.CarId});
        }
    }
}
