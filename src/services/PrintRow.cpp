#include "services/PrintRow.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "services/BodyPaintManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"
#include "ui/Utils.h"

KIND(Hearthforge::PrintRow, Component)
{
    FIELD(PrintNbr);
    FIELD(page);
    FIELD(SelectedObj);
    FIELD(PriceObj);
    FIELD(priceText);
    OPERATION(ChangeCarPrint);
}

namespace Hearthforge {

void PrintRow::UpdatePrices()
{
    const CarCustomization& car = *page->Car()->Get<CarCustomization>();
    const bool isNone = PrintNbr < 0, exists = isNone || size_t(PrintNbr) < car.printsCollection.size();
    Object().SetActive(exists);
    if (!exists)
        return;
    const int32_t price = isNone ? 0 : car.printsCollection[size_t(PrintNbr)].Price;
    const bool isHis = price == 0 || OwnedCar(car.CarPrefId).HasBought(CarKeys::BoughtPrints, PrintNbr);
    HudPart::Show(PriceObj, !isHis);
    HudPart::Write(priceText, Utils::FormatPrice(price, false));
    HudPart::Show(SelectedObj, page->PrintNbr() == PrintNbr);
}

void PrintRow::ChangeCarPrint()
{
    page->ChangeCarPrint(PrintNbr);
}

}
