#include "services/tuning/SuspensionPage.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "services/GarageSpot.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>

KIND(Hearthforge::SuspensionPage, Hearthforge::FreeChoice)
{
    FIELD(MainSliderFront);
    FIELD(MainSliderRear);
    FIELD(SliderCamberFront);
    FIELD(SliderCamberRear);
    FIELD(frontText);
    FIELD(rearText);
    FIELD(camberFrontText);
    FIELD(camberRearText);
    FIELD(DefaultMainSlider);
    FIELD(onChanged);
    OPERATION(OnSliderMoved);
}

namespace Hearthforge {

void SuspensionPage::ShowSaved()
{
    SuspensionChangedOnCar = false;
    const SceneObject* car = CarAt<GarageSpot>();
    if (!car)
        return;
    const OwnedCar record(car->Get<CarCustomization>()->CarPrefId);
    MainSliderFront->SetValueSilently(record.Get(CarKeys::SuspensionFront, DefaultMainSlider));
    MainSliderRear->SetValueSilently(record.Get(CarKeys::SuspensionRear, DefaultMainSlider));
    SliderCamberFront->SetValueSilently(record.Get(CarKeys::CamberFront));
    SliderCamberRear->SetValueSilently(record.Get(CarKeys::CamberRear));
    Write();
}

void SuspensionPage::Write() const
{
    const auto centimetres = [](const Slider& slider) {
        return fmt::format("{:.0f} cm", slider.Value() * 100);
    };
    const auto degrees = [](const Slider& slider) { return fmt::format("{:.0f}°", slider.Value()); };
    frontText->SetText(centimetres(*MainSliderFront));
    rearText->SetText(centimetres(*MainSliderRear));
    camberFrontText->SetText(degrees(*SliderCamberFront));
    camberRearText->SetText(degrees(*SliderCamberRear));
}

bool SuspensionPage::TryOn() const
{
    const SceneObject* object = CarAt<GarageSpot>();
    if (!object)
        return false;
    CarCustomization& car = *object->Get<CarCustomization>();
    car.AddSuspensionMulti(MainSliderFront->Value(), MainSliderRear->Value());
    car.AddCamberMulti(SliderCamberFront->Value(), SliderCamberRear->Value());
    return true;
}

void SuspensionPage::OnSliderMoved()
{
    if (!TryOn())
        return;
    SuspensionChangedOnCar = true;
    Write();
    onChanged.Raise();
}

FreeChoice::Save SuspensionPage::WhatIsChosen() const
{
    const std::array<std::pair<CarKeys::Single*, float>, 4> values{{
        {&CarKeys::SuspensionFront, MainSliderFront->Value()},
        {&CarKeys::SuspensionRear, MainSliderRear->Value()},
        {&CarKeys::CamberFront, SliderCamberFront->Value()},
        {&CarKeys::CamberRear, SliderCamberRear->Value()},
    }};
    return [values](OwnedCar& record, bool viaAd) {
        for (const auto& [key, value] : values)
            if (value != record.Get(*key))
                record.Set(*key, value);
        if (!viaAd)
            record.Set(CarKeys::IsSuspensionUpgraded, 1);
    };
}

}
