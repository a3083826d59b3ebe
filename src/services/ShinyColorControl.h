// How much the paint of the car in the paint shop shines, and how metallic it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

class Label;
class Slider;

namespace Hearthforge {

class ShinyColorControl final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Slider> MainSliderShiny, MainSliderMetallic;
    Ref<Label> shinyText, metallicText;
    Event<> onChanged;

    void UpdateShininess();     // shows what the car has
    void UpdateCarGlossiness(); // gives it what the sliders say

private:
    void Write() const;
};

}
