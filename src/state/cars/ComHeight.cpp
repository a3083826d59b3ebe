#include "state/cars/ComHeight.h"

#include "engine/core/Members.h"
#include "packages/vehicle/DrivingStyle.h"

KIND(ComHeight, Component)
{
    OPERATION(ApplyComY);
}

// Metres by the number of the style; the others leave it where it is.
static float HeightFor(int style)
{
    switch (style) {
    case 0:
        return 0.26f;
    case 5:
        return 0.3f;
    case 7:
        return 0.25f;
    case 8:
        return 0.2f;
    case 9:
        return 0.15f;
    case 10:
        return 0.125f;
    case 11:
        return 0.075f;
    default:
        return 0;
    }
}

void ComHeight::ApplyComY()
{
    if (comHeightApplied)
        return;
    comHeightApplied = true;
    const float height = HeightFor(DrivingStyle::SelectedIndex());
    Object().SetPosition(Object().Position() + Vec3(0, height, 0));
}
