// A row of the laptop's car lists: which model it is, how it is said to be, and what it costs.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;
class Picture;

class CarListElement : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> CarNameTxt, CarPriceTxt, CarRatingTxt, CarConditionTxt, CarYearTxt, CarPropulsionTxt, CarHpTxt;
    Ref<Picture> CarRatingSlider, CarImage;
    int32_t currentCarId = 0;
    int32_t NewCarPrice = 0; // coins

    void ShowModel(int32_t carId);   // all that is in its papers
    void ShowRating(int32_t rating); // of the offer: 0 to 3

protected:
    CarListElement() = default;
};
