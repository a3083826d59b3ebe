// The first economy's catalogue: one row for each car model, by its CarId.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"
#include "state/cars/CarTier.h"

#include <string>
#include <vector>

namespace Hearthforge {

struct carInfo {
    std::string CarName = "Sports Car";
    int32_t CarPrice = 3000; // coins
    int32_t TorqueNm = 150;
    int32_t HorsePower = 150;
    std::string Propulsion = "FWD";
    int32_t carImage = 0; // of the sprites "CarIconsV3/car" and "CarIconsSmall/car"
    bool isNew = false;
    CarTier carTier = CarTier::F;
    int32_t Year = 2000;
    int32_t GemBonus = 1;
};

class CarsInfo final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarsInfo> instance;

    std::vector<carInfo> carinfo;

    static const carInfo* Row(int32_t carId);  // none for an unknown model, or without a catalogue
    static SpritePtr PictureOf(int32_t carId); // none for an unknown model
    static void ScaleBestTiers();              // their prices, as the publisher wants; once for each scene

protected:
    void OnCreated() override { instance = this; }
};

}
