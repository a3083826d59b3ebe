// What a car is worth, and in what state it is.
#pragma once

#include "economy/CarStateV2.h"
#include "engine/core/Component.h"

namespace Hearthforge {

class CarSaleTooltip;

class CarInfoRandomizer final : public Component {
    MEMBERS_BY_NAME

public:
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

    bool isPurchased = false;
    bool isOnSale = false;
    bool isInCar = false; // the player drives it

    // The second economy's condition, of which the numbers above are a reflection.
    bool hasV2State = false; // otherwise the rest says nothing
    Economy::CarStateV2 v2State;
    int32_t v2Max = 0; // coins for a perfect car of this model
    bool v2IsWreck = false;
    double v2DirtAtMinute = 0;     // when `dirt` was right
    float v2RepairSecondsPaid = 0; // of the last repair

    Ref<CarSaleTooltip> saleTooltip;
    Ref<SceneObject> PathArrow;

    int32_t CatalogPrice() const; // of its model in the first economy

    int32_t V2Value() const;
    void RefreshV2Value(); // brings dirt and value up to date
};

}
