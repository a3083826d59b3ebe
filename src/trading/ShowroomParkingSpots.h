// The dealership's yard: which of the player's cars stands where, which are for sale, and how many he may
// have.
//
// A spot holds one car and a car has at most one spot, which its record remembers. A car without one stands
// where it was left, or in the overflow row beside the yard.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

#include <map>
#include <string_view>
#include <vector>

class ParkingLayout;
class ParkingSpot;

// What putting a car up for sale does when no spot is free for it.
enum class NoFreeSpotOnSale : int32_t { SellInPlace, BlockWithMessage, OpenBuySpotPopup };
ENUM_NAMES(NoFreeSpotOnSale, {"SellInPlace", NoFreeSpotOnSale::SellInPlace},
           {"BlockWithMessage", NoFreeSpotOnSale::BlockWithMessage},
           {"OpenBuySpotPopup", NoFreeSpotOnSale::OpenBuySpotPopup});

class ShowroomParkingSpots final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<ShowroomParkingSpots> instance;

    std::vector<Ref<SceneObject>> ParkingSpots; // each with a ParkingSpot
    int32_t UnlockedParkingNbr = 0;             // so many cars the player may have
    bool DealershipOpen = false;                // for buyers

    // --- spots, and the building that says where they are --------------------------------------------------

    void OnDealershipLoaded(SceneObject* building); // at the start, and after each upgrade
    void RefreshUnlocks();                          // after a new level

    ParkingSpot* GetSpotById(int32_t parkingId) const;
    ParkingSpot* GetSpotOf(const SceneObject& car) const;
    ParkingSpot* FindSpotUnder(const Vec3& worldPoint) const; // also a locked one

    // Free is a spot that is unlocked and holds no other car; with `checkPhysics` nobody may stand there.
    bool IsSpotFree(const ParkingSpot& spot, const SceneObject* forCar, bool checkPhysics) const;
    ParkingSpot* FindFirstFreeSpot(const SceneObject* forCar, bool checkPhysics) const;
    ParkingSpot* FindNearestFreeSpot(const Vec3& position, const SceneObject* forCar,
                                     bool checkPhysics) const;

    bool IsCarInDealershipArea(const SceneObject& car) const;
    static bool IsAtYard(const SceneObject& car); // the same; false where there is none

    // --- the player's cars (ParkedCars.cpp) ----------------------------------------------------------------

    static bool IsEligible(const SceneObject& car); // his, and no tow truck
    static bool IsDriven(const SceneObject& car);
    std::vector<SceneObject*> GetOwnedCars() const;     // that stand in the world
    bool HasSpawnedCars() const { return carsSpawned; } // since the start
    bool HasRoomAt(const SceneObject& car, const Vec3& position, const Quat& rotation) const;

    void ParkNewCar(SceneObject& car);
    void ReturnCarToDealership(SceneObject& car); // to its own spot, if it has one
    void RecoverCar(SceneObject& car);            // one that can't stay where it is
    void MoveCarTo(SceneObject& car, const Vec3& position, const Quat& rotation); // it gives up its spot
    void OnCarTeleported(SceneObject& car); // it stands somewhere else now
    void OnCarColliderLeftSpot(const ParkingSpot& spot, SceneObject& car);
    void RemoveOwnedCar(SceneObject& car); // one that is sold or scrapped

    float GetRestHeight(const SceneObject& car) const; // of its origin above its lowest point
    void Measure(const SceneObject& car);              // anew: its suspension was changed
    Vec3 GetCarCenter(const SceneObject& car) const;

    // --- where a car was left (FootprintParking.cpp) -------------------------------------------------------

    void OnCarExited(SceneObject& car); // the player has got out of it
    bool OverlapsAnotherCar(const SceneObject& car) const;

    // --- cars for sale (SaleList.cpp) ----------------------------------------------------------------------

    std::vector<Ref<SceneObject>> UpForSaleCars; // as they were listed; none where one is gone
    NoFreeSpotOnSale noFreeSpotOnSale = NoFreeSpotOnSale::SellInPlace;

    bool PrepareCarForSale(SceneObject& car, bool prompt = true); // whether it may be listed now
    void AddCar(SceneObject& car);
    bool RemoveCar(const SceneObject& car); // false: it wasn't listed
    void CompactNulls();
    bool HasPrice(const SceneObject& car) const; // it is on sale as long as the doors are open
    void PutAllCarsOnSale();
    void PutAllCarsOutOfSale();

    static std::string_view TelemetryTier(int32_t carId); // a letter, or "unknown"
    static int32_t TelemetryCapacity();                   // -1 without a showroom
    static int32_t TelemetryCarsOnSale();

    // --- another spot, for coins or for watching an advert (SpotPurchase.cpp) ------------------------------

    PanelHandle ParkingBuyPopup{PanelId::Panel_BuyCarSpot};
    int32_t ParkingIdToBuy = 0;

    bool IsFull() const; // he can take no other car
    const ParkingSpot* NextSpotToBuy() const;
    void CheckAvailableParkingSpotToBuy(); // offers it
    void OfferSpot(const ParkingSpot& spot);
    void BuyParkingSpot();
    void UnlockParkingSpotRewarded();

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    struct Place {
        Ref<ParkingSpot> spot;
        Vec3 scenePosition; // for a game without a building
        Quat sceneRotation;
    };
    struct Measures {
        float restHeight;
        Bounds footprint; // in the car's space
    };
    struct Candidate {
        ParkingSpot* spot;
        float part; // of the car that stands on it
    };
    struct Move {
        Ref<SceneObject> car;
        int stepsLeft;
    };

    void ApplyLayout(const ParkingLayout* layout);
    void SeatCarsAnew();
    void RecountUnlockedSpots();
    void MovePlayerOutOfTheWay() const;

    void AssignCar(SceneObject& car, ParkingSpot& spot);
    void UnassignCar(SceneObject& car);
    void Park(SceneObject& car, ParkingSpot* spot); // in the overflow row without one
    void PlaceCar(SceneObject& car, const Vec3& position, const Quat& rotation);
    void MoveDrivenCar(SceneObject& car, const Vec3& position, const Quat& rotation);
    const SceneObject& OverflowStart() const;
    Vec3 OverflowPosition(const SceneObject& car) const;
    const Measures& MeasuresOf(const SceneObject& car) const;

    const std::vector<Candidate>& SpotsUnderCar(const SceneObject& car); // the most covered one first

    ParkingSpot* OfferedSpot() const;
    void UnlockOfferedSpot(std::string_view method, int32_t cost);

    // The player's cars at the start (OwnedCarsSpawn.cpp)
    Routine SpawnOwnedCarsNextFrame();
    Routine SpawnWithoutBuilding();
    void SpawnOwnedCars();
    SceneObject* SpawnOwnedCar(const std::string& id, const Vec3& position); // none without its model
    bool StayWhereItWasLeft(SceneObject& car);

    std::vector<Place> places; // in the order of their ids
    Ref<ParkingLayout> currentLayout;
    bool carsSpawned = false;
    bool spawnScheduled = false;
    std::vector<Move> moves; // physics takes notice of them a step or two later
    std::vector<Candidate> candidates;
    mutable std::map<Ref<SceneObject>, Measures, RefOrder> measures;
};
