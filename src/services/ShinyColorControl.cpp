#include "services/ShinyColorControl.h"

#include "engine/core/Members.h"
#include "engine/render/Material.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "services/CarPaintTrigger.h"
#include "state/cars/CarCustomization.h"

#include <fmt/format.h>

#include <cmath>

KIND(Hearthforge::ShinyColorControl, Component)
{
    FIELD(MainSliderShiny);
    FIELD(MainSliderMetallic);
    FIELD(shinyText);
    FIELD(metallicText);
    FIELD(onChanged);
    OPERATION(UpdateCarGlossiness);
}

static const PropertyId Smoothness("_Smoothness"), Metallic("_Metallic");

namespace Hearthforge {

static Material* Paint()
{
    const SceneObject* car = CarAt<CarPaintTrigger>();
    return car ? car->Get<CarCustomization>()->BodyPaint() : nullptr;
}

void ShinyColorControl::UpdateShininess()
{
    const Material* paint = Paint();
    if (!paint)
        return;
    MainSliderShiny->SetValueSilently(paint->GetFloat(Smoothness));
    MainSliderMetallic->SetValueSilently(paint->GetFloat(Metallic));
    Write();
}

void ShinyColorControl::UpdateCarGlossiness()
{
    Material* paint = Paint();
    if (!paint)
        return;
    paint->SetFloat(Smoothness, MainSliderShiny->Value());
    paint->SetFloat(Metallic, MainSliderMetallic->Value());
    Write();
    onChanged.Raise();
}

void ShinyColorControl::Write() const
{
    const auto percent = [](const Slider& slider) {
        return fmt::format("{}%", std::lrint(slider.NormalizedValue() * 100));
    };
    shinyText->SetText(percent(*MainSliderShiny));
    metallicText->SetText(percent(*MainSliderMetallic));
}

}
