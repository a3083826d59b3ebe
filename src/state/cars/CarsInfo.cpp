#include "state/cars/CarsInfo.h"

#include "engine/core/Members.h"
#include "engine/ui/Sprites.h"
#include "startup/FirebaseDispatch.h"

#include <fmt/format.h>

RECORD(Hearthforge::carInfo)
{
    FIELD(CarName);
    FIELD(CarPrice);
    FIELD(TorqueNm);
    FIELD(HorsePower);
    FIELD(Propulsion);
    FIELD(carImage);
    FIELD(isNew);
    FIELD(carTier);
    FIELD(Year);
    FIELD(GemBonus);
}

KIND(Hearthforge::CarsInfo, Component)
{
    FIELD(carinfo);
}

namespace Hearthforge {

Ref<CarsInfo> CarsInfo::instance;

const carInfo* CarsInfo::Row(int32_t carId)
{
    const CarsInfo* info = instance.Get();
    return info && carId >= 0 && size_t(carId) < info->carinfo.size() ? &info->carinfo[size_t(carId)]
                                                                      : nullptr;
}

SpritePtr CarsInfo::PictureOf(int32_t carId)
{
    const carInfo* model = Row(carId);
    return model ? Sprites::Named(fmt::format("CarIconsV3/car{}", model->carImage)) : nullptr;
}

}

void Hearthforge::CarsInfo::ScaleBestTiers()
{
    if (!instance)
        return;
    const float factor = FirebaseDispatch::Instance().GetTiersMultiplier();
    for (carInfo& car : instance->carinfo)
        if (car.carTier == CarTier::A || car.carTier == CarTier::B)
            car.CarPrice = int32_t(float(car.CarPrice) * factor);
}
