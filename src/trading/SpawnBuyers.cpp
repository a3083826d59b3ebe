#include "trading/SpawnBuyers.h"

#include "economy/EconomyProfileV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/Navigation.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "meta/SkillsV2.h"
#include "meta/TutorialV2.h"
#include "meta/WorkersV2.h"
#include "player/FirstPersonController.h"
#include "player/furniture/InventoryManager.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/InsideDealershipCollider.h"
#include "trading/AddedValue.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <algorithm>

using namespace Hearthforge;

KIND(SpawnBuyers, Component)
{
    FIELD(SpawnPosition);
    OPERATION(SpawnBuyer);
}

Ref<SpawnBuyers> SpawnBuyers::instance;

static bool IsDark()
{
    return DayNightManager::Instance && DayNightManager::Instance->isDark;
}

bool SpawnBuyers::TakesBuyers() const
{
    return ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen && !IsDark() &&
           SpawnPosition;
}

std::vector<SceneObject*> SpawnBuyers::CarsWithoutBuyer() const
{
    std::vector<SceneObject*> cars;
    if (!ShowroomParkingSpots::instance)
        return cars;
    for (const Ref<SceneObject>& car : ShowroomParkingSpots::instance->UpForSaleCars) {
        const CarInfoRandomizer* info = car ? car->Get<CarInfoRandomizer>().Get() : nullptr;
        if (info && info->isOnSale && !info->HasBuyer && std::ranges::count(cars, car.Get()) == 0)
            cars.push_back(car.Get());
    }
    return cars;
}

// --- the first economy: a buyer for each car, after a while ------------------------------------------------

bool SpawnBuyers::IsCarPending(const SceneObject& car) const
{
    return pendingBuyerCoroutines.contains(&car);
}

bool SpawnBuyers::IsBuyerDue(const SceneObject& car) const
{
    constexpr float Soon = 60; // s
    if (IsTooLateToCome())
        return false;
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    if (!EconomyService::IsV2())
        return info && IsCarPending(car) && DelayAt(*info, info->carSellingPrice).most < Soon;
    const auto found = v2Wait.find(&car);
    return found != v2Wait.end() && V2OfficeTakesClients() &&
           found->second.wait - found->second.waited < Soon;
}

void SpawnBuyers::RemoveFromPending(const SceneObject& car)
{
    const auto found = pendingBuyerCoroutines.find(&car);
    if (found == pendingBuyerCoroutines.end())
        return;
    found->second.Stop();
    pendingBuyerCoroutines.erase(found);
}

void SpawnBuyers::SpawnBuyerForCar(SceneObject& car)
{
    if (EconomyService::IsV2()) {
        EnsureV2ClientLoop();
        HasCarsNeedingBuyers();
        return;
    }
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    if (!info || info->HasBuyer || !info->isOnSale || IsCarPending(car) || !TakesBuyers())
        return;
    if (const float delay = CalculateDelay(*info); delay > 0)
        pendingBuyerCoroutines[&car] = StartRoutine(ScheduleBuyerSpawn(&car, delay));
    else
        SpawnBuyerInstant(car);
    HasCarsNeedingBuyers();
}

void SpawnBuyers::SpawnBuyer()
{
    if (EconomyService::IsV2())
        EnsureV2ClientLoop();
    else
        for (SceneObject* car : CarsWithoutBuyer())
            SpawnBuyerForCar(*car);
}

float SpawnBuyers::GetEffectiveBargainMinPrice(const CarInfoRandomizer& car)
{
    float floor = float(car.carBuyPrice);
    if (car.Get<CarCustomization>())
        for (const int32_t added :
             AddedValue::Of(car.Object(), car.carBuyPrice, AddedValue::RemovedSpoiler::Counts))
            floor += float(added);
    return floor;
}

// By where the price lies between the least that a buyer would bargain for and the most. A beginner never
// waits.
SpawnBuyers::Delay SpawnBuyers::DelayAt(const CarInfoRandomizer& car, int32_t price)
{
    constexpr float Cheap = 0.2f, Longest = 160;
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    const float floor = GetEffectiveBargainMinPrice(car);
    const float range = floor * GlobalFunctions::maxBuyerBargainMultiplier - floor;
    if (!game || game->playerValues.PlayerLevel <= 0 || price < 1 || range <= 0)
        return {};
    const float place = std::max((float(price) - floor) / range, 0.0f);
    if (place <= Cheap)
        return {50 * place + 5, 50 * place + 10};
    const float delay = place <= 1 ? (place - Cheap) * 200 : Longest;
    return {delay, delay};
}

float SpawnBuyers::CalculateDelay(const CarInfoRandomizer& car)
{
    const Delay delay = DelayAt(car, car.carSellingPrice);
    return delay.least < delay.most ? Random::Shared().Between(delay.least, delay.most) : delay.most;
}

Routine SpawnBuyers::ScheduleBuyerSpawn(Ref<SceneObject> car, float delaySeconds)
{
    Log::Info("SpawnBuyers: Pending buyer for {} scheduled to spawn in {:.1f} seconds", car->Name(),
              delaySeconds);
    co_await Wait::Seconds(delaySeconds);
    std::erase_if(pendingBuyerCoroutines, [car](const auto& entry) { return SameRef()(entry.first, car); });
    if (!car)
        co_return;
    Log::Info("SpawnBuyers: Pending buyer delay complete for {} after {:.1f} seconds", car->Name(),
              delaySeconds);
    SpawnBuyerInstant(*car);
}

// --- somebody comes ----------------------------------------------------------------------------------------

static std::string BuyerTemplate(int32_t number)
{
    return "BuyerCharacter" + std::to_string(number);
}

int32_t SpawnBuyers::BuyerPrefabCount()
{
    static int32_t count = 0;
    if (count == 0)
        while (assetTypeOf<SceneObject>->Has(BuyerTemplate(count)))
            ++count;
    return count;
}

void SpawnBuyers::SpawnBuyerInstant(SceneObject& car)
{
    CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    if (!TakesBuyers() || !info || info->HasBuyer || !info->isOnSale || IsTooLateToCome())
        return;
    constexpr float Around = 10; // m: cars may stand where he would appear
    const Vec3 entry = SpawnPosition->Position();
    const Vec3 place = Navigation::NearestPoint(entry, Around).value_or(entry);
    const SceneObject* person = Content::Template(BuyerTemplate(Random::Shared().Below(BuyerPrefabCount())));
    SceneObject* object = person ? person->Instantiate(place, SpawnPosition->Rotation()) : nullptr;
    BuyerController* controller = object ? object->Get<BuyerController>().Get() : nullptr;
    if (!controller) {
        if (object)
            object->Destroy();
        return;
    }
    buyer = object;
    info->HasBuyer = true;
    if (EconomyService::IsV2()) {
        v2Clients.push_back(controller);
        controller->SetDecisionSeconds(float(EconomyService::Profile().client.leaveSec));
    }
    if (GameCanvas::Instance && (EconomyService::IsV2() || CarsWithoutBuyer().empty()))
        GameCanvas::Instance->Hide_BuyerSpawnInstantBtns();
    controller->CarToBuy = controller->target = &car;
    controller->homeTarget = SpawnPosition;
    controller->SetTargetAndWalk();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not("New customer has arrived at the dealership!", true);
}

// --- a buyer at once, for gems -----------------------------------------------------------------------------

// He walks up and is to be talked to before the doors close, which sends him home. A newcomer's clock waits
// for his first sale.
bool SpawnBuyers::IsTooLateToCome(float wait)
{
    constexpr float SecondsForSale = 50;
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock && (clock->isDark ||
                     (!clock->IsHeld() && clock->time + (wait + SecondsForSale) * float(clock->speed) >
                                              clock->sunSetHour * 3600));
}

SceneObject* SpawnBuyers::NextToForce()
{
    if (IsTooLateToCome())
        return nullptr;
    if (EconomyService::IsV2())
        return V2PickCar();
    const std::vector<SceneObject*> cars = CarsWithoutBuyer();
    return TakesBuyers() && !cars.empty() ? cars.front() : nullptr;
}

void SpawnBuyers::ForceSpawnAllPending()
{
    if (SceneObject* car = NextToForce()) {
        RemoveFromPending(*car);
        SpawnBuyerInstant(*car);
    }
    HasCarsNeedingBuyers();
}

bool SpawnBuyers::HasCarsNeedingBuyers()
{
    const bool isV2 = EconomyService::IsV2();
    const bool isInside =
        InsideDealershipCollider::instance && InsideDealershipCollider::instance->isPlayerInside;
    if (IsDark() || !isInside || !CanForceBuyer())
        return false;
    const bool isOnFoot = FirstPersonController::Instance && FirstPersonController::Instance->IsEnabled();
    const bool isPlacing = InventoryManager::Instance && InventoryManager::Instance->CreatedObject;
    if (GameCanvas::Instance && isOnFoot && !isPlacing && (!isV2 || PlayerStats::CarsSold() > 0))
        GameCanvas::Instance->Show_BuyerSpawnInstantBtns();
    return true;
}

// --- the second economy: cars wait side by side, clients come one at a time --------------------------------

bool SpawnBuyers::V2OfficeTakesClients() const
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    const double lastHour = EconomyService::Profile().client.lastHour;
    return TakesBuyers() && (!clock || clock->time < lastHour * 3600) && !TutorialV2::HoldsClients();
}

bool SpawnBuyers::V2ClientHere()
{
    std::erase_if(v2Clients, [](const Ref<BuyerController>& client) { return !client; });
    return std::ranges::any_of(v2Clients, [](const Ref<BuyerController>& client) {
        return client->Object().IsActive() && !client->IsGoingHome() && !client->InSaleFinale();
    });
}

SceneObject* SpawnBuyers::V2PickCar()
{
    if (!V2OfficeTakesClients() || V2ClientHere())
        return nullptr;
    const std::vector<SceneObject*> cars = CarsWithoutBuyer();
    return cars.empty() ? nullptr : cars[size_t(Random::Shared().Below(int32_t(cars.size())))];
}

float SpawnBuyers::V2WaitFor(const SceneObject& car)
{
    const CarInfoRandomizer* info = car.Get<CarInfoRandomizer>();
    return float(Economy::SellNegotiationV2::ClientWaitSec(
        EconomyService::Profile(), MarketServiceV2::Day(), PlayerStats::CarsSold(),
        info ? info->carRealPriceGold : 0, info ? info->carSellingPrice : 0,
        info && info->hasV2State ? info->v2State.Condition() : 0.5, SkillsV2::BuyersFlow(),
        WorkersV2::Permanent(WorkersV2::Worker::Seller)));
}

void SpawnBuyers::EnsureV2ClientLoop()
{
    if (!v2ClientLoop)
        v2ClientLoop = StartRoutine(V2ClientLoop());
}

Routine SpawnBuyers::V2ClientLoop()
{
    while (true) {
        co_await Wait::Frame();
        LetV2CarsWait();
    }
}

void SpawnBuyers::LetV2CarsWait()
{
    const std::vector<SceneObject*> cars = CarsWithoutBuyer();
    std::erase_if(v2Wait,
                  [&cars](const auto& entry) { return std::ranges::count(cars, entry.first.Get()) == 0; });
    if (cars.empty())
        return;
    const bool isOpen = V2OfficeTakesClients(), isClientHere = V2ClientHere();
    for (SceneObject* car : cars) {
        const auto [entry, isNew] = v2Wait.try_emplace(car);
        Waiting& waiting = entry->second;
        if (isNew)
            waiting.wait = V2WaitFor(*car);
        if (!isOpen)
            continue;
        waiting.waited += Clock::GameFrame();
        if (waiting.waited >= waiting.wait && !isClientHere) {
            v2Wait.erase(entry);
            SpawnBuyerInstant(*car);
            return;
        }
    }
}
