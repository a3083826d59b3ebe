#include "minigames/drag/Kelt_PermanentThrottleApplier.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarController.h"

KIND(Kelt_PermanentThrottleApplier, Component) {}

void Kelt_PermanentThrottleApplier::OnEnabled()
{
    Get<Body>()->SetLockedRotation({0, 1, 0});
    Get<CarController>()->overridingInputs = CarInputs{.throttle = 1};
}

void Kelt_PermanentThrottleApplier::OnDisabled()
{
    Get<Body>()->SetLockedRotation({0, 0, 0});
    Get<CarController>()->overridingInputs.reset();
}
