#include "packages/vehicle/DuskLights.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "packages/sky/DaySky.h"
#include "packages/vehicle/CarController.h"

KIND(DuskLights, Component) {}

void DuskLights::OnEnabled()
{
    sky = Find::First<DaySky>().Get();
    car = nullptr;
}

void DuskLights::OnFrame()
{
    const Ref<CarController> driven = CarController::ActivePlayerCar;
    const bool isDark = sky && sky->Darkness() > 0.4f;
    if (driven && (driven != car || isDark != wasDark))
        driven->areLowBeamsOn = isDark;
    car = driven;
    wasDark = isDark;
}
