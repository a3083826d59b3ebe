#include "packages/vehicle/DriveModeButton.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/RCC_CarModes.h"

KIND(DriveModeButton, Component)
{
    FIELD(text);
    OPERATION(Press);
}

static RCCExtensions::RCC_CarModes* PlayersModes()
{
    const Ref<CarController> car = CarController::ActivePlayerCar;
    return car ? car->Get<RCCExtensions::RCC_CarModes>().Get() : nullptr;
}

void DriveModeButton::Press()
{
    if (RCCExtensions::RCC_CarModes* modes = PlayersModes())
        modes->NextMode();
}

void DriveModeButton::OnFrame()
{
    const RCCExtensions::RCC_CarModes* modes = PlayersModes();
    if (modes && text)
        text->SetColor(modes->currentMode == 1 ? Color{1, 0.8f, 0.27f, 1} : Color{1, 1, 1, 1});
}
