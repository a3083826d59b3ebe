#include "market/OnlineCarListElement.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/OnlineCarList.h"
#include "meta/PriceButtonV2.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "trading/CarTrade.h"
#include "ui/Utils.h"

using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;

KIND(OnlineCarListElement, CarListElement)
{
    FIELD(BuyBtn);
    FIELD(AdDiscountBtnV2);
    FIELD(FullPriceV2);
    OPERATION(BuyCar);
    OPERATION(Hide);
}

static constexpr float HidesAfter = 0.5f; // seconds, behind the popup of the purchase

int32_t OnlineCarListElement::OnlinePrice(int32_t carId)
{
    const Hearthforge::carInfo* model = CarsInfo::Row(carId);
    return model ? int32_t(int64_t(model->CarPrice) * 9 / 10) : 0;
}

int32_t OnlineCarListElement::RandomCarId()
{
    return Random::Shared().WholeBetween(0, GlobalFunctions::TotalCars);
}

void OnlineCarListElement::OnStarted()
{
    if (slot < 0)
        Apply(RandomCarId(), Random::Shared().Below(2), Random::Shared().Below(4));
}

void OnlineCarListElement::Show(OnlineCarList& owner, int32_t index, int32_t carId, int32_t condition,
                                int32_t rating)
{
    list = &owner;
    slot = index;
    Apply(carId, condition, rating);
}

void OnlineCarListElement::Apply(int32_t carId, int32_t condition, int32_t rating)
{
    ShowModel(carId);
    ShowPrice(OnlinePrice(carId));
    ShowRating(rating);
    CarConditionTxt->SetText(Texts::GetOrTerm(condition != 0 ? "Used" : "New"));
}

void OnlineCarListElement::ShowPrice(int32_t coins)
{
    NewCarPrice = coins;
    CarPriceTxt->SetText(Utils::FormatPrice(coins, false));
    CarPriceTxt->Object().SetActive(false); // the button says it, unless there is a full price to compare
    PriceButtonV2::Show(*BuyBtn, Texts::Get("V2_BuyFor", "BUY FOR"), coins);
}

void OnlineCarListElement::BuyCar()
{
    if (car_container)
        return;
    car_container = CarTrade::BuyNew(
        currentCarId, [](CarInfoRandomizer& car) { car.RandomizeCarInfo(); },
        {.source = "online",
         .price = Hearthforge::Coins(NewCarPrice),
         .listPrice = CarsInfo::Row(currentCarId)->CarPrice,
         .needsSpot = true,
         .goesToShowroom = true},
        [this](OwnedCar&) {
            if (list)
                list->MarkBought(slot);
        });
    if (!car_container)
        return;
    Hearthforge::GameCanvas::Instance->ShowCarPurchased(currentCarId, NewCarPrice);
    CallLater(&OnlineCarListElement::Hide, HidesAfter);
}

void OnlineCarListElement::Hide()
{
    Object().SetActive(false);
}
