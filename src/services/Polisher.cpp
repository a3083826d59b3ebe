#include "services/Polisher.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/FPSHandRotator.h"
#include "services/CarDetailingTrigger.h"
#include "services/Gleam.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"

#include <cmath>

KIND(Hearthforge::Polisher, Hearthforge::ContactWork)
{
    FIELD(machine);
    FIELD(idles);
    FIELD(works);
}

namespace Hearthforge {

static constexpr float PadRadius = 0.17f; // metres, with the paint that it clears around itself

float Polisher::Seconds() const
{
    return GlobalFunctions::PolishTime;
}

bool Polisher::IsFor(const CarInfoRandomizer& car) const
{
    return car.isUnderDetailing && !car.fullcarpolish;
}

// Paint that waits for its polish is blind. What the pad has left clears by itself near the end.
static void ShowHaze(const SceneObject& car, float part)
{
    constexpr float Begins = 0.7f;
    car.Get<CarWear>()->SetHaze(1 - Space::SmoothStep((part - Begins) / (1 - Begins)));
}

void Polisher::OnWorked(float part)
{
    ShowHaze(*currentCar, part);
}

void Polisher::OnDone(CarInfoRandomizer& car)
{
    car.SaveCarPolish();
    car.Get<CarWear>()->ForgetTraces();
    Gleam::On(car.Object());
    GameCanvas::Instance->Show_Warning_Not("Successfully polished your Car!", true);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
}

// --- in his hand -------------------------------------------------------------------------------------------

void Polisher::OnCreated()
{
    rest = machine->LocalPose();
}

void Polisher::OnEnabled()
{
    machine->SetLocalPose(rest);
    const CarDetailingTrigger* bay = CarDetailingTrigger::instance.Get();
    if (bay && bay->IsPolishDue())
        ShowHaze(*bay->currentCar, bay->currentCar == currentCar ? accumulated / Seconds() : 0);
}

void Polisher::OnLateFrame()
{
    constexpr float Quickness = 12; // of the hand
    HudPart::Show(idles, !pumpInside);
    HudPart::Show(works, pumpInside);
    const std::optional<CarSkin::Hit> paint = pumpInside ? PaintAhead() : std::nullopt;
    const Pose goal = paint ? PoseOn(*paint) : rest, now = machine->LocalPose();
    const float part = 1 - std::exp(-Quickness * Clock::GameFrame());
    machine->SetLocalPose({glm::mix(now.position, goal.position, part),
                           glm::slerp(now.rotation, goal.rotation, part), rest.scale});
    if (paint)
        CarWear::Touch(currentCar.Get(), paint->point, PadRadius, PaintTrace::Done, 4 * Clock::GameFrame());
}

// Where his eyes meet the body, and round that in circles.
std::optional<CarSkin::Hit> Polisher::PaintAhead()
{
    constexpr float Reach = 1.9f, Circle = 0.11f, Speed = 7; // metres, radians a second
    turn = std::fmod(turn + Speed * Clock::GameFrame(), 6.2832f);

    const SceneObject& eyes = Camera::Main()->Object();
    const Vec3 aim = Circle * Vec3(std::cos(turn), std::sin(turn), 0);
    return CarSkin::FirstOn(*currentCar, eyes.Position(), eyes.PointToWorld(aim + Space::Forward * Reach));
}

// The pad lies on the paint, and the arm comes from below his eyes and the right. It is drawn small and near,
// in the directions in which it would be seen.
Pose Polisher::PoseOn(const CarSkin::Hit& paint) const
{
    const Vec3 pad{0, -0.017f, 0.15f},
        arm{0.25f, -1, -0.25f}; // of the machine; where it comes from, to his eyes
    const SceneObject& eyes = Camera::Main()->Object();
    const Vec3 ahead = eyes.DirectionToWorld(-arm);
    const Vec3 alongPaint = ahead - paint.normal * glm::dot(ahead, paint.normal);
    const Quat rotation = glm::inverse(eyes.Rotation()) * Space::LookAlong(alongPaint, paint.normal);
    return {eyes.PointToLocal(paint.point) - rotation * pad, rotation, rest.scale};
}

}
