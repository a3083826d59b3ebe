#include "state/cars/EngineTuning.h"

#include "engine/core/SceneObject.h"
#include "meta/SkillsV2.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/DrivingV2.h"
#include "state/cars/OwnedCar.h"

#include <algorithm>

// By how much tuned brakes are stronger.
static float BrakeFactor(const Hearthforge::CarCustomization* car)
{
    constexpr float EachLevel = 0.05f;
    constexpr int32_t Untuned = -1, Best = 2;
    const int32_t level = car ? OwnedCar(car->CarPrefId).Get(CarKeys::Brakes, Untuned) : Untuned;
    return 1 + EachLevel * float(std::clamp(level, Untuned, Best) - Untuned);
}

void EngineTuning::Apply(SceneObject& car)
{
    CarController* controller = car.Get<CarController>();
    if (!controller)
        return;
    const Hearthforge::CarCustomization* custom = car.Get<Hearthforge::CarCustomization>();
    const DrivingV2* drive = car.Get<DrivingV2>();
    const bool isDriven = drive && drive->Active();
    const float skill = isDriven ? 1 + float(SkillsV2::Driving()) : 1;
    const float fuel = isDriven && drive->IsTankEmpty() ? 0 : 1;
    controller->fuel = fuel; // without it not even the revs climb
    controller->maxEngineTorque =
        (controller->Train().maxTorque + (custom ? custom->EnginePower() : 0)) * skill * fuel;
    controller->brakeTorque = controller->Train().brakeTorque * BrakeFactor(custom) * skill;
}
