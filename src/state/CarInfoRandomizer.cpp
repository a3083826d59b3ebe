/*
 * Looks up a car's catalog price and save id through the CarCustomization beside it, and takes the
 * car off sale.
 */
#include "state/CarInfoRandomizer.h"

#include "engine/core/Members.h"
#include "state/CarCustomization.h"
#include "state/CarSaleTooltip.h"
#include "state/CarsInfo.h"

KIND(Hearthforge::CarInfoRandomizer, Component)
{
    FIELD(saleTooltip);
    FIELD(PathArrow);
}

namespace Hearthforge {

int32_t CarInfoRandomizer::CatalogPrice() const
{
    const CarCustomization* custom = Get<CarCustomization>();
    const carInfo* row = custom ? CarsInfo::Row(custom->CarId) : nullptr;
    // Zero stands for a car without customization or without a row in CarsInfo.
    return row ? row->CarPrice : 0;
}

std::string CarInfoRandomizer::PrefId() const
{
    const CarCustomization* custom = Get<CarCustomization>();
    return custom ? custom->CarPrefId : "";
}

void CarInfoRandomizer::PutCarOutOfSale()
{
    isOnSale = false;
    // The tooltip and the arrow are both optional.
    if (saleTooltip)
        saleTooltip->Object().SetActive(false);
    if (PathArrow)
        PathArrow->SetActive(false);
}

}
