// Decides when somebody comes for a car that is for sale, and sends him.
//
// In the first economy each car gets a buyer of its own after a delay that grows with its price. In the
// second one cars wait side by side, but only one client is at the dealership at a time.
#pragma once

#include "engine/core/Component.h"

#include <map>
#include <vector>

namespace Hearthforge {
class BuyerController;
class CarInfoRandomizer;
}

class SpawnBuyers final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<SpawnBuyers> instance;

    Ref<SceneObject> buyer;         // who came last
    Ref<SceneObject> SpawnPosition; // where they come from, and go back to

    void SpawnBuyerForCar(SceneObject& car); // after it was put on sale, or its buyer has gone
    void SpawnBuyer();                       // for all that have none
    bool IsCarPending(const SceneObject& car) const;
    bool IsBuyerDue(const SceneObject& car) const;  // within a minute
    void RemoveFromPending(const SceneObject& car); // nobody comes for it any more

    bool HasCarsNeedingBuyers(); // then the player is offered one at once
    bool CanForceBuyer() { return NextToForce() != nullptr; }
    static bool IsTooLateToCome(float wait = 0); // seconds; he would leave at closing time, unserved
    void ForceSpawnAllPending();                 // a buyer for the next car that has none

    // How long somebody takes to come in the first economy, in seconds; chance decides within these bounds.
    struct Delay {
        float least = 0, most = 0;
    };
    static Delay DelayAt(const Hearthforge::CarInfoRandomizer& car, int32_t price);
    static float CalculateDelay(const Hearthforge::CarInfoRandomizer& car); // at the price that it has

    // The price from which it counts.
    static float GetEffectiveBargainMinPrice(const Hearthforge::CarInfoRandomizer& car);

    // The second economy's clients.
    bool V2OfficeTakesClients() const;
    bool V2ClientHere();
    SceneObject* V2PickCar();                       // one that somebody could come for now, by chance
    static float V2WaitFor(const SceneObject& car); // seconds

    static int32_t BuyerPrefabCount();

protected:
    void OnCreated() override { instance = this; }

private:
    struct Waiting {
        float waited = 0, wait = 0; // seconds
    };

    bool TakesBuyers() const;
    std::vector<SceneObject*> CarsWithoutBuyer() const; // that are for sale
    SceneObject* NextToForce();
    Routine ScheduleBuyerSpawn(Ref<SceneObject> car, float delaySeconds);
    void SpawnBuyerInstant(SceneObject& car);

    void EnsureV2ClientLoop();
    Routine V2ClientLoop();
    void LetV2CarsWait();

    std::map<Ref<SceneObject>, RoutineHandle, RefOrder> pendingBuyerCoroutines;

    RoutineHandle v2ClientLoop;
    std::map<Ref<SceneObject>, Waiting, RefOrder> v2Wait;
    std::vector<Ref<Hearthforge::BuyerController>> v2Clients;
};
