#include "ui/menus/MechanicSelectionView.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(MechanicSelectionView, Component)
{
    FIELD(Button_Free);
    FIELD(Button_Build);
    FIELD(Button_Fix);
    FIELD(Button_Clean);
    FIELD(Button_PressureWasher);
    FIELD(ParentPricePressureWash);
    FIELD(PricePressureWasher);
    FIELD(WasherQuestion);
    FIELD(WasherQuestionText);
    FIELD(foodDrinkPanel);
    FIELD(foodDrinkContainer);
}
