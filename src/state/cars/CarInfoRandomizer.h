// What a car is worth, and in what state it is.
//
// A car of the player's reads its record when it starts; one on offer gets its state from whoever offers it.
// In the second economy a car has its state in `v2State`, and the first economy's numbers only mirror it.
#pragma once

#include "economy/CarStateV2.h"
#include "engine/core/Component.h"

#include <functional>
#include <initializer_list>
#include <string>

namespace Economy {
struct MarketCarV2;
}
class OwnedCar;

namespace Hearthforge {

class CarSaleTooltip;

class CarInfoRandomizer final : public Component {
    MEMBERS_BY_NAME

public:
    // The player's car that touches something with its body: a trigger of its own comes with it, and tells
    // nothing.
    static CarInfoRandomizer* OfBody(const Collider& visitor);

    // Condition
    int32_t damage = 0; // 0 to 10, like the next two
    int32_t dirty = 0;
    int32_t paintAndRust = 0;
    int32_t carFuel = 0;     // percent
    int32_t carMileage = 0;  // km
    bool rustEnable = false; // a wreck

    // Prices in coins
    int32_t carRealPriceGold = 0;   // what it is worth
    int32_t carNormalPrice = 0;     // what its seller asks
    int32_t carBuyPrice = 0;        // what it costs, or did
    int32_t carInitialBuyPrice = 0; // what it cost
    int32_t carSellingPrice = 0;    // what the player asks; 0: nothing yet
    int32_t TotalRepairCosts = 0;   // what its services cost

    // Services that were paid and still show
    bool fullydamagerepair = false;
    bool fullycarclean = false;
    bool fullcarpolish = false;
    bool fullycarPaintAndRustFree = false;
    bool refuellingComplete = false;
    bool carHasBeenInspected = false;
    bool hasPaidForFuel = true;
    bool hasPaidForCarCleaning = false;
    int32_t TuningsCount = 0; // parts that were fitted

    // What is being done with it
    bool isUnderRepair = false;
    bool isUnderPaint = false;
    bool isUnderAutomaticWash = false;
    bool isUnderDetailing = false;
    bool isUnderTuning = false;
    bool isRefuelling = false;
    bool isInCar = false; // the player drives it
    bool isInDragRaceMode = false;

    bool isPurchased = false;
    bool isOnSale = false;
    bool HasBuyer = false;
    Ref<CarSaleTooltip> saleTooltip;
    Ref<SceneObject> PathArrow;
    Ref<SceneObject> CurrentCarSeller;

    // The second economy's condition
    bool hasV2State = false; // otherwise the rest says nothing
    Economy::CarStateV2 v2State;
    int32_t v2Max = 0; // coins for a perfect car of this model
    bool v2IsWreck = false;
    double v2DirtAtMinute = 0;     // when `dirt` was right
    float v2RepairSecondsPaid = 0; // of the last repair
    float v2PaintSecondsPaid = 0;  // of the last paint job

    int32_t CatalogPrice() const; // of its model in the first economy
    bool IsDirty() const;         // enough to be washed
    bool IsUnpaid() const { return refuellingComplete && !hasPaidForFuel; }
    void CalculateCarPrice();
    void RandomizeCarInfo(); // as cars are on the streets of the first economy

    // Paid, and still to be done: a restart forgets none of it.
    void SaveAutomaticWash();
    void SaveWashTicket();
    void SavePolishTicket();

    // How much more it is worth to its owner after a service (ServiceGain.cpp). Whatever else changes with it
    // is written to the record by `also`, as it will be then.
    enum class Service : uint8_t { Fuel, Wash, Polish, Repair, SpotFix, Respray };
    using RecordChange = std::function<void(OwnedCar&)>;
    int32_t GainOf(Service service, const RecordChange& also = {});
    int32_t V2ValueAfter(std::initializer_list<Service> services) const;

    // Paid and done. The record holds what it cost in the first economy.
    void SaveRepair();
    void EndRepair(); // the car is given back: a wreck no more
    void SaveCarClean();
    void SaveCarPolish();
    void SaveCarPaintAndRust();
    void SaveRepaint(); // of the whole car, which makes it worth more in the second economy
    void SaveCarFuel();
    void SaveCarInspection();

    void SetPurchasePrice(int32_t price);
    int32_t SavedBuyPrice() const;
    int32_t SavedInitialBuyPrice() const;
    int32_t CoinsPaid() const; // by the player: none for a present
    void SaveCarSalePrice(int32_t price);
    void RemoveCarSalePrice();
    void GetCarSalePrice();

    void PutCarOnSale();
    void PutCarOutOfSale();
    void HideSale() { PutCarOutOfSale(); }
    void HideCarSaleTooltip();
    void ShowCarSaleTooltip();

    // Each change of the second economy's condition goes through ApplyV2Job, which also saves it.
    void ApplyV2Market(const Economy::MarketCarV2& car); // takes over a car on offer
    using V2Change = std::function<void(Economy::CarStateV2&)>;
    void ApplyV2Job(const V2Change& change); // one that throws changes nothing
    void ApplyV2FullRepaint() { ApplyV2Service(Service::Respray); }
    void BurnV2Fuel(double share);               // of the tank
    void AddV2Drive(int32_t km, double minutes); // and the dirt of the road; saves
    int32_t V2Value() const { return V2Value(v2State); }
    void RefreshV2Value(); // brings dirt and value up to date

    std::string V2StateText() const;
    void SaveV2State();
    bool LoadV2State(const std::string& prefId); // false: there is none that can be read

    // What the player earns when a service ends that takes its time.
    void QueueV2JobReward(int32_t xp, std::initializer_list<std::string_view> counters);
    void GrantV2JobReward();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    OwnedCar Owned() const; // its record, without any value unless the player owns it
    void ChangeWhole(const std::function<void()>& steps); // one that throws leaves save and car as they were
    void LoadServices();
    void Record(OwnedCar& owned, Service service) const;          // what it counts for
    void Work(Economy::CarStateV2& state, Service service) const; // what it does to the car
    void ApplyV2Service(Service service);
    int32_t V2Value(const Economy::CarStateV2& state) const;
    float ScrapDiscount() const;
    void RefreshV1Value();     // after a change of its condition
    void RefreshPaint() const; // after a change of dirt or rust
    void RefreshTooltip(bool visible);
    double DirtNow(double storedDirt, double storedAtMinute) const; // at rest since then
    void MirrorV2State();
};

}
