#include "town/AiTowingScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/TowCinematic.h"
#include "town/TruckPickupAnim.h"

#include <algorithm>

KIND(Hearthforge::AiTowingScript, Component)
{
    FIELD(towPoint);
    FIELD(towDistance);
    FIELD(hookDistance);
    FIELD(autoHook);
    FIELD(hookBlendSeconds);
    FIELD(liftHeight);
    FIELD(liftPitch);
    FIELD(maxSwingAngle);
    FIELD(carBottomOffset);
}

namespace Hearthforge {

static Vec3 Flat(const Vec3& way)
{
    return TowCinematic::Flat(way);
}

Vec3 AiTowingScript::TargetPosition() const
{
    return towPoint->Position() - Flat(towPoint->Forward()) * towDistance;
}

void AiTowingScript::OnLateFrame()
{
    if (!currentCar || !towPoint)
        return;
    const Vec3 away = TargetPosition() - currentCar->Position();
    if (!hooked && autoHook && glm::length(Vec2(away.x, away.z)) <= hookDistance)
        HookNow();
    if (!hooked)
        return;
    Pose pose = TowedPose();
    const float part = float(Clock::GameTime() - hookTime) / std::max(hookBlendSeconds, 0.001f);
    if (part < 1) {
        const float eased = Space::SmoothStep(part);
        pose.position = glm::mix(hookStart.position, pose.position, eased);
        pose.rotation = glm::slerp(hookStart.rotation, pose.rotation, eased);
    }
    currentCar->SetPositionAndRotation(pose.position, pose.rotation);
    wheels.Follow(*currentCar);
}

// It swings out in a bend, as far as the hook lets it.
Pose AiTowingScript::TowedPose()
{
    const Vec3 at = towPoint->Position(), forward = Flat(towPoint->Forward());
    const float swing =
        Space::DeltaAngle(Space::YawTowards(forward), Space::YawTowards(Flat(at - trailerPivot)));
    const Vec3 way = Space::Yaw(std::clamp(swing, -maxSwingAngle, maxSwingAngle)) * forward;
    trailerPivot = at - way * towDistance;
    const auto ground =
        TowCinematic::GroundBelow(trailerPivot, TruckPickupAnim::Above(*this), currentCar.Get());
    const float height = ground ? *ground + groundOffset + liftHeight : currentCar->Position().y;
    return {{trailerPivot.x, height, trailerPivot.z},
            Space::LookAlong(way) * Space::FromEuler({-liftPitch, 0, 0})};
}

void AiTowingScript::HookNow()
{
    if (hooked || !currentCar)
        return;
    hooked = true;
    hookTime = Clock::GameTime();
    hookStart = {currentCar->Position(), currentCar->Rotation()};
    trailerPivot = hookStart.position;
    const auto ground =
        TowCinematic::GroundBelow(trailerPivot, TruckPickupAnim::Above(*this), currentCar.Get());
    groundOffset = carBottomOffset >= 0 ? carBottomOffset : ground ? trailerPivot.y - *ground : 0;
    wheels = RollingWheels(*currentCar);
    if (CarInfoRandomizer* info = currentCar->Get<CarInfoRandomizer>())
        info->HideSale();
}

void AiTowingScript::DetachCar()
{
    currentCar = {};
    hooked = false;
}

}
