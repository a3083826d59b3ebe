#include "services/PrintRow.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "services/BodyPaintManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(Hearthforge::PrintRow, Component)
{
    FIELD(PrintNbr);
    FIELD(page);
    FIELD(PrintImage);
    FIELD(noPrint);
    FIELD(SelectedObj);
    FIELD(PriceObj);
    FIELD(buy);
    FIELD(priceText);
    FIELD(buyText);
    OPERATION(ChangeCarPrint);
    OPERATION(BuyCarPrint);
}

namespace Hearthforge {

void PrintRow::UpdatePrices()
{
    const CarCustomization& car = *page->Car()->Get<CarCustomization>();
    const bool isNone = PrintNbr < 0, isWorn = page->PrintNbr() == PrintNbr;
    const int32_t price = isNone ? 0 : car.printsCollection.at(size_t(PrintNbr)).Price;
    const bool isHis = price == 0 || OwnedCar(car.CarPrefId).HasBought(CarKeys::BoughtPrints, PrintNbr);
    PrintImage->SetSprite(isNone ? nullptr : Sprites::Named(fmt::format("CarPrints/Rows/print{}", PrintNbr)));
    PrintImage->Object().SetActive(!isNone);
    HudPart::Show(noPrint, isNone);
    HudPart::Show(PriceObj, !isHis && !isWorn);
    HudPart::Show(buy, !isHis && isWorn);
    for (const Ref<Label>& text : {priceText, buyText})
        HudPart::Write(text, Utils::FormatPrice(price, false));
    HudPart::Show(SelectedObj, isWorn);
}

void PrintRow::ChangeCarPrint()
{
    page->ChangeCarPrint(PrintNbr);
}

void PrintRow::BuyCarPrint()
{
    page->BuyCarPrint(PrintNbr);
}

}
