/*
 * Lists the fields of a carInfo record and of the CarsInfo component, and defines the static
 * instance, which starts empty.
 */
#include "state/CarsInfo.h"

#include "engine/core/Members.h"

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

}
