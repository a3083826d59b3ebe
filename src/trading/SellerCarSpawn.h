// The place of a street seller: which car he offers, when it comes, and what has been said about its price.
//
// In the first economy he takes any car, and another one once the last has gone. In the second the market
// says which car is his today.
#pragma once

#include "economy/MarketCarV2.h"
#include "engine/core/Component.h"
#include "state/cars/CarTier.h"

#include <optional>
#include <string>

namespace Hearthforge {
class CarInfoRandomizer;
}
class TriggerCarSpawn;

class SellerCarSpawn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> CarSpawnLocation;
    Ref<SceneObject> car_container;       // the car that is for sale here, or was sold and hasn't left yet
    Ref<SceneObject> PickupSpawnPosition; // where a tow truck fetches the car
    Ref<SceneObject> CarPickupSpot;
    bool isJunkYard = false; // offers wrecks

    // What he offers.
    std::string carName = "car0";
    int32_t carId = 0;
    Hearthforge::CarTier selectedTier = Hearthforge::CarTier::F; // in the first economy...
    bool ShowAllCars = true;                                     // ...unless he offers cars of any tier

    Ref<TriggerCarSpawn> appearGate; // knows when nobody would see the car appear

    void StartCarSpawn(); // another car comes, unless one that was sold still stands here
    void DestroyCar();    // unless it was sold
    bool IsSpawning() const { return spawnRoutine.IsRunning(); }
    bool HasCarForSale() const;
    bool HasSoldCar();               // and it has left
    bool TryPromiseCar(int32_t& id); // the next one will be of that model; false: there is none to come
    void WithdrawPromise();          // unless that car stands here already
    void ReleaseBoughtCar();         // once it has left
    static bool StillHas(const Hearthforge::CarInfoRandomizer& car); // that he has sold
    void RegenerateCarId();
    void FreezeCar();

    int32_t askedPrice = 0;   // what he has come down to for this car in the first economy; 0: nothing yet
    bool hasAgreed = false;   // and stays with it
    bool hasDiscount = false; // for an advert, once a car

    // The second economy: his spot of the market, and the bargaining of the day.
    Economy::MarketLocation v2Location{};
    int32_t v2Spot = 0, v2Spots = 0;
    int32_t v2StarterIndex = -1; // of the spot with a newcomer's first car
    std::optional<Economy::MarketCarV2> v2Car;
    int32_t v2Refusals = 0; // those that count against the player
    int32_t v2Floor = 0;    // the last offer that he refused
    bool v2OfferAccepted = false;
    bool v2DiscountTaken = false;
    int32_t v2TutorialRefusals = 0; // all of them
    int32_t v2NegotiationDay = -1;

    void EnsureV2NegotiationDay(); // what was said yesterday is forgotten
    bool V2PriceLocked() const;
    bool V2DiscountUsed() const;
    void LockPriceV2(int32_t price);
    void SellerLeftV2(); // he has heard enough
    void MarkBoughtV2();

protected:
    void OnStarted() override { ChooseCar(); }
    void OnDisabled() override { spawnRoutine = {}; }

private:
    void ChooseCar();
    void DrawCarId();
    void DrawCarIdOfTier();
    Routine SpawnWhenLoaded();
    void PlaceCar();
    bool TakeBackBoughtCar(); // false: none stands here

    RoutineHandle spawnRoutine;
    bool renewDue = true;  // the next car is another one...
    bool promised = false; // ...unless the laptop has announced it
};
