#include "market/CarListElement.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"

#include <fmt/format.h>

#include <array>

KIND(CarListElement, Component)
{
    FIELD(CarNameTxt);
    FIELD(CarPriceTxt);
    FIELD(CarRatingTxt);
    FIELD(CarConditionTxt);
    FIELD(CarYearTxt);
    FIELD(CarPropulsionTxt);
    FIELD(CarHpTxt);
    FIELD(CarRatingSlider);
    FIELD(CarImage);
}

void CarListElement::ShowModel(int32_t carId)
{
    currentCarId = carId;
    CarNameTxt->SetText(NamesV2::Car(carId));
    CarYearTxt->SetText(fmt::to_string(NamesV2::Year(carId)));
    CarImage->SetSprite(Hearthforge::CarsInfo::PictureOf(carId));
    if (const Hearthforge::carInfo* model = Hearthforge::CarsInfo::Row(carId)) {
        CarPropulsionTxt->SetText(NamesV2::Drive(model->Propulsion));
        CarHpTxt->SetText(fmt::format("{} {}", model->HorsePower, Texts::GetOrTerm("HP")));
    }
}

void CarListElement::ShowRating(int32_t rating)
{
    struct Rating {
        const char* text;
        float bar;
    };
    static constexpr std::array<Rating, 4> Ratings{
        {{"bad price", 0.2f}, {"good price", 0.4f}, {"best price", 0.8f}, {"excellent price", 1}}};
    if (rating < 0 || size_t(rating) >= Ratings.size())
        return;
    CarRatingTxt->SetText(Texts::GetOrTerm(Ratings[size_t(rating)].text));
    CarRatingSlider->SetFillAmount(Ratings[size_t(rating)].bar);
}
