#include "state/cars/CarSaleTooltip.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/Utils.h"

KIND(Hearthforge::CarSaleTooltip, Component)
{
    FIELD(board);
    FIELD(carNameText);
    FIELD(priceText);
    FIELD(currencySuffix);
}

namespace Hearthforge {

void CarSaleTooltip::SetCarName(const std::string& carName)
{
    if (carNameText)
        carNameText->SetText(carName);
}

void CarSaleTooltip::SetPrice(int32_t price)
{
    if (priceText)
        priceText->SetText(price > 0 ? Utils::FormatPrice(price, false) + currencySuffix : "");
}

}
