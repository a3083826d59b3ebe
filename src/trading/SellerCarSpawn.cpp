#include "trading/SellerCarSpawn.h"

#include "engine/core/Chores.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "market/MarketServiceV2.h"
#include "market/SealedTentV2.h"
#include "packages/vehicle/CarController.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "town/TriggerCarSpawn.h"
#include "trading/CarSellerScript.h"
#include "trading/KeyHandover.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>
#include <limits>
#include <span>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarSellerScript;
using Hearthforge::CarsInfo;

KIND(SellerCarSpawn, Component)
{
    FIELD(CarSpawnLocation);
    FIELD(car_container);
    FIELD(PickupSpawnPosition);
    FIELD(CarPickupSpot);
    FIELD(isJunkYard);
    FIELD(selectedTier);
    FIELD(ShowAllCars);
}

static constexpr float BoughtCarClearance = 6; // m
static constexpr int32_t FirstWreck = 20;      // the scrapyard has no models below this
static constexpr int32_t BeginnersLast = 9;    // beginners see no models above this
static constexpr int32_t NewcomersPrice = 12500;

static bool IsBought(const SceneObject& car)
{
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    return info && info->isPurchased;
}

// Also one that stands there with a part of it. One that only touches leaves room enough.
static SceneObject* BoughtCarAt(const SceneObject& place)
{
    constexpr Vec3 HalfCar(0.8f, 0.6f, 1.9f);
    std::array<Collider*, 32> found;
    const size_t count = Physics::OverlapBox(place.Position() + Space::Up, HalfCar, place.Rotation(), found);
    for (const Collider* each : std::span(found).first(count))
        if (const Body* body = each->AttachedBody(); body && IsBought(body->Object()))
            return &body->Object();
    return nullptr;
}

// At the start they come a little later than the first seller, and one may have been left on his place.
static bool ArePlayersCarsThere()
{
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    return !yard || yard->HasSpawnedCars();
}

bool SellerCarSpawn::HasCarForSale() const
{
    return car_container && !IsBought(*car_container);
}

bool SellerCarSpawn::HasSoldCar()
{
    ReleaseBoughtCar();
    return renewDue && !car_container && !IsSpawning();
}

// --- which car ---------------------------------------------------------------------------------------------

void SellerCarSpawn::ChooseCar()
{
    if (renewDue && !promised)
        RegenerateCarId();
    renewDue = false;
}

void SellerCarSpawn::RegenerateCarId()
{
    if (!EconomyService::IsV2()) {
        ShowAllCars ? DrawCarId() : DrawCarIdOfTier();
        carName = CarLoader::KeyFor(carId);
        return;
    }
    v2Car = MarketServiceV2::CarAt(v2Location, v2Spot, v2Spots, v2StarterIndex);
    if (v2Car) {
        carId = v2Car->model->ourCarId;
        carName = CarLoader::KeyFor(carId);
    }
}

void SellerCarSpawn::DrawCarId()
{
    const bool isBeginner = GlobalFunctions::ProgressLevel(Progress::Level()) < 2;
    const int32_t last = isBeginner && !isJunkYard ? BeginnersLast : GlobalFunctions::TotalCars;
    carId = Random::Shared().WholeBetween(isJunkYard ? FirstWreck : 0, last);
}

// A newcomer's first car is one that sells without a word: he doesn't know yet how to bargain. And whoever
// has none finds one that he can pay.
void SellerCarSpawn::DrawCarIdOfTier()
{
    int32_t highestPrice = std::numeric_limits<int32_t>::max();
    if (selectedTier == Hearthforge::CarTier::F && OwnedCars::Ids().empty())
        highestPrice =
            std::min(OwnedCars::EverAdded() == 0 ? NewcomersPrice : highestPrice, QorPlayerPref::Money.Get());
    std::vector<int32_t> candidates;
    for (int32_t id = isJunkYard ? FirstWreck : 0; const Hearthforge::carInfo* row = CarsInfo::Row(id); ++id)
        if (row->carTier == selectedTier && row->CarPrice <= highestPrice)
            candidates.push_back(id);
    carId = candidates.empty() ? 0 : candidates[size_t(Random::Shared().Below(int32_t(candidates.size())))];
}

bool SellerCarSpawn::TryPromiseCar(int32_t& id)
{
    ReleaseBoughtCar();
    id = -1;
    if (car_container && IsBought(*car_container))
        return false;
    ChooseCar();
    promised = true;
    id = carId;
    return true;
}

void SellerCarSpawn::WithdrawPromise()
{
    if (car_container || IsSpawning())
        return;
    promised = false;
    renewDue = true;
}

// --- coming and going --------------------------------------------------------------------------------------

void SellerCarSpawn::StartCarSpawn()
{
    if (IsSpawning())
        return;
    ReleaseBoughtCar();
    if (car_container) {
        if (IsBought(*car_container))
            return;
        car_container->Destroy();
        renewDue = true;
    }
    const bool isV2 = EconomyService::IsV2();
    if (isV2)
        RegenerateCarId();
    else
        ChooseCar();
    renewDue = promised = false;
    const bool hasCar = !isV2 || v2Car, mayFindBoughtCar = !ArePlayersCarsThere();
    Object().SetActive(hasCar || mayFindBoughtCar || SealedTentV2::SellsAt(v2Location, v2Spot));
    if (hasCar || mayFindBoughtCar)
        spawnRoutine = StartRoutine(SpawnWhenLoaded());
    else
        TakeBackBoughtCar();
}

// The player has left it here before he last left the game: it can still be towed from here.
bool SellerCarSpawn::TakeBackBoughtCar()
{
    SceneObject* bought = CarSpawnLocation ? BoughtCarAt(*CarSpawnLocation) : nullptr;
    if (!bought)
        return false;
    car_container = bought;
    bought->Get<CarInfoRandomizer>()->CurrentCarSeller = &Object();
    Object().SetActive(false);
    return true;
}

Routine SellerCarSpawn::SpawnWhenLoaded()
{
    co_await Wait::Until(&ArePlayersCarsThere);
    if (EconomyService::IsV2() && !v2Car) {
        if (!TakeBackBoughtCar())
            Object().SetActive(SealedTentV2::SellsAt(v2Location, v2Spot));
        co_return;
    }
    const SceneObject* model = nullptr;
    co_await CarLoader::Load(carName, [&model](const SceneObject* loaded) { model = loaded; });
    if (!model)
        co_return;
    while (appearGate && CarSpawnLocation && !appearGate->MayAppear(CarSpawnLocation->Position())) {
        CarLoader::Preload(carName); // or it would go again while it waits
        co_await Wait::Seconds(0.2f);
    }
    co_await Wait::Until(&Chores::Begin);
    PlaceCar();
}

void SellerCarSpawn::PlaceCar()
{
    if (TakeBackBoughtCar())
        return;
    SceneObject* car = CarLoader::Instantiate(carName, CarSpawnLocation ? CarSpawnLocation.Get() : &Object());
    if (!car)
        return;
    car_container = car;
    askedPrice = 0;
    hasAgreed = false;
    hasDiscount = false;
    car->SetLocalRotation(Space::Yaw(0));
    car->SetParent(nullptr);
    if (CarSafety::TryPutOnGroundHere(*car))
        FreezeCar();

    if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>()) {
        info->rustEnable = isJunkYard;
        info->RandomizeCarInfo();
        if (EconomyService::IsV2() && v2Car)
            info->ApplyV2Market(*v2Car);
        info->CurrentCarSeller = &Object();
    }
    if (CarController* controller = car->Get<CarController>()) {
        controller->canControl = false;
        controller->SetEnabled(false);
    }
    if (CarSellerScript* person = Get<CarSellerScript>())
        person->hasSoldCar = false;
    CallLater(&SellerCarSpawn::FreezeCar, 1);
}

void SellerCarSpawn::FreezeCar()
{
    Body* body = HasCarForSale() ? car_container->Get<Body>().Get() : nullptr;
    if (body)
        body->SetKinematic(true);
}

void SellerCarSpawn::ReleaseBoughtCar()
{
    if (!car_container || !IsBought(*car_container) || KeyHandover::IsAway(Object()))
        return; // his place goes along with him
    if (CarSpawnLocation &&
        glm::distance(car_container->Position(), CarSpawnLocation->Position()) < BoughtCarClearance)
        return;
    car_container = {};
    renewDue = true;
    promised = false;
}

bool SellerCarSpawn::StillHas(const CarInfoRandomizer& car)
{
    SellerCarSpawn* seller =
        car.CurrentCarSeller ? car.CurrentCarSeller->Get<SellerCarSpawn>().Get() : nullptr;
    if (seller)
        seller->ReleaseBoughtCar(); // it may have been moved
    return seller && seller->car_container == &car.Object();
}

void SellerCarSpawn::DestroyCar()
{
    spawnRoutine.Stop();
    if (!car_container)
        return;
    if (IsBought(*car_container)) {
        Log::Info("Car is purchased, not destroying.");
        return;
    }
    Log::Info("Car not purchased, destroying.");
    car_container->Destroy();
    renewDue = true;
}

// --- bargaining in the second economy ----------------------------------------------------------------------

void SellerCarSpawn::EnsureV2NegotiationDay()
{
    const int32_t today = MarketServiceV2::Day();
    if (today == v2NegotiationDay)
        return;
    v2NegotiationDay = today;
    v2TutorialRefusals = v2Refusals = v2Floor = 0;
    v2OfferAccepted = v2DiscountTaken = false;
}

bool SellerCarSpawn::V2PriceLocked() const
{
    return EconomyService::IsV2() && MarketServiceV2::IsPriceLocked(v2Location, v2Spot);
}

bool SellerCarSpawn::V2DiscountUsed() const
{
    return v2DiscountTaken || (EconomyService::IsV2() && MarketServiceV2::IsDiscounted(v2Location, v2Spot));
}

void SellerCarSpawn::LockPriceV2(int32_t price)
{
    MarketServiceV2::LockPrice(v2Location, v2Spot, price, V2DiscountUsed());
    v2OfferAccepted = v2DiscountTaken = false;
}

void SellerCarSpawn::SellerLeftV2()
{
    MarketServiceV2::MarkSellerLeft(v2Location, v2Spot);
    v2Car.reset();
    if (HasCarForSale())
        car_container->Destroy();
    car_container = {};
    Object().SetActive(false);
}

void SellerCarSpawn::MarkBoughtV2()
{
    if (!EconomyService::IsV2())
        return;
    MarketServiceV2::MarkBought(v2Location, v2Spot);
    v2Car.reset();
}
