// The buttons of the tool wheel, and what it shows of the food and drink at hand.
#pragma once

#include "engine/core/Component.h"

class Label;

class MechanicSelectionView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> Button_Free, Button_Build, Button_Fix, Button_Clean, Button_PressureWasher,
        ParentPricePressureWash;
    Ref<Label> PricePressureWasher;
    Ref<SceneObject> WasherQuestion; // it lies among tools that cost nothing
    Ref<Label> WasherQuestionText;
    Ref<SceneObject> foodDrinkPanel, foodDrinkContainer;
};
