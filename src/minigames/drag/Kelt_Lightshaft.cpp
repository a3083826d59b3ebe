#include "minigames/drag/Kelt_Lightshaft.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"
#include "packages/vehicle/CarController.h"

KIND(Kelt_Lightshaft, Component) {}

void Kelt_Lightshaft::OnStarted()
{
    carController = Object().GetAbove<CarController>(true);
    mRenderer = Get<Drawable>();
}

void Kelt_Lightshaft::OnFrame()
{
    mRenderer->SetEnabled(carController && carController->areLowBeamsOn);
}
