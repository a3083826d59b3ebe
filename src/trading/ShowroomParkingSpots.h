// The dealership's places for the player's cars.
#pragma once

#include "engine/core/Component.h"
#include "ui/PanelHandle.h"

#include <string_view>
#include <vector>

class ShowroomParkingSpots final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<ShowroomParkingSpots> instance;

    PanelHandle ParkingBuyPopup{PanelId::Panel_BuyCarSpot};
    std::vector<Ref<SceneObject>> ParkingSpots; // each with a ParkingSpot
    int32_t UnlockedParkingNbr = 0;
    bool DealershipOpen = false; // for buyers
    std::vector<Ref<SceneObject>> UpForSaleCars;

    void ParkNewCar(SceneObject& car);
    void RecoverCar(SceneObject& car); // one that can't stay where it is
    void ReturnCarToDealership(SceneObject& car);
    void OnCarTeleported(SceneObject& car); // it stands somewhere else now
    void OnCarExited(SceneObject& car);     // the player has left it where it stands
    void RemoveOwnedCar(SceneObject& car);  // one that is sold or scrapped
    bool IsCarInDealershipArea(const SceneObject& car) const;

    void RemoveCar(SceneObject& car); // from the sale list
    void PutAllCarsOnSale();
    void PutAllCarsOutOfSale();
    static int32_t TelemetryCarsOnSale();

    void OnDealershipLoaded(SceneObject* building);
    void RefreshUnlocks(); // after a new level

    std::vector<SceneObject*> GetOwnedCars() const;    // that stand in the world
    float GetRestHeight(const SceneObject& car) const; // of its origin above its lowest point

    static std::string_view TelemetryTier(int32_t carId); // a letter, or "unknown"
    static int32_t TelemetryCapacity();                   // -1 without a showroom

protected:
    void OnCreated() override;
};
