#include "minigames/road/DangersDetector.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "minigames/road/Warnings.h"
#include "packages/vehicle/CarController.h"

KIND(DangersDetector, Component) {}

void DangersDetector::OnFrame()
{
    const Vec3 far(0, -500, 0);
    const CarController* car = CarController::ActivePlayerCar.Get();
    Object().SetPositionAndRotation(car ? car->Object().PointToWorld({0, 0.2f, 0.3f}) : far,
                                    car ? car->Object().Rotation() : Quat(1, 0, 0, 0));
}

void DangersDetector::OnTriggerEntered(Collider& visitor)
{
    SceneObject& what = visitor.Object();
    if (!Warnings::instance)
        return;
    if (what.HasTag("Deer"))
        Warnings::instance->DeerFailTrigger();
    else if (what.HasTag("Rocks"))
        Warnings::instance->RocksFailTrigger();
    else
        return;
    what.Destroy();
}
