#include "services/ServiceBay.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "services/ServiceWorker.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "town/TowingScript.h"

KIND(Hearthforge::ServiceBay, Component)
{
    FIELD(currentCar);
}

namespace Hearthforge {

std::vector<ServiceBay*> ServiceBay::All()
{
    return Find::All<ServiceBay>(true);
}

ServiceBay::Step ServiceBay::Begun()
{
    for (const ServiceBay* bay : All())
        if (const Step left = bay->LeftToDo(); left.place)
            return left;
    return {};
}

const char* ServiceBay::Holding(const SceneObject* car)
{
    const CarInfoRandomizer* info = ServicePrices::Info(car);
    for (ServiceBay* bay : info ? All() : std::vector<ServiceBay*>()) {
        if (const TimedJob* job = bay->Job(); job && job->HeldCar() == car)
            return job->WhyHeld();
        if (const char* reason = bay->currentCar == car ? bay->WhyItStays(*info) : nullptr)
            return reason;
    }
    return nullptr;
}

bool ServiceBay::TellIfHeld(const SceneObject* car)
{
    const char* reason = Holding(car);
    if (reason && GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(reason, false);
    return reason;
}

static void Park(SceneObject& car, const SceneObject& spot, const Vec3& beside = Vec3(0))
{
    CarSafety::SetDown(car, spot, beside);
    if (CarController* controller = car.Get<CarController>())
        controller->Halt();
}

void ServiceBay::TakeIn()
{
    const Plan plan = GetPlan();
    TowingScript::DetachIfTowing(*currentCar);
    if (TowingCar && plan.truck) {
        const Quat heading = TowingCar->Rotation();
        Park(*TowingCar, *plan.truck, plan.besideTruckPlace);
        if (plan.besideTruckPlace != Vec3(0)) // not on a spot of its own
            TowingCar->SetRotation(heading);
    }
    Park(*currentCar, plan.car ? *plan.car : Object());
    currentCar->Get<CarInfoRandomizer>()->HideSale();
}

bool ServiceBay::IsWithPlayer(const CarInfoRandomizer& car)
{
    constexpr float Near = 20; // metres
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    return car.isInCar ||
           (player && glm::distance(player->Object().Position(), car.Object().Position()) < Near);
}

void ServiceBay::OnTriggerEntered(Collider& visitor)
{
    CarInfoRandomizer* car = IsOpen() ? CarInfoRandomizer::OfBody(visitor) : nullptr;
    if (!car || !car->isPurchased)
        return;
    if (!IsFree()) {
        if (currentCar != &car->Object())
            waiting.push_back(&visitor);
        return;
    }
    currentCar = &car->Object();
    OnCarCame(*car);
}

void ServiceBay::OnTriggerLeft(Collider& visitor)
{
    std::erase(waiting, &visitor);
    CarInfoRandomizer* car = CarInfoRandomizer::OfBody(visitor);
    if (!car || currentCar != &car->Object())
        return;
    currentCar = {};
    OnCarLeft(*car);
}

void ServiceBay::OnLateFrame()
{
    while (IsFree() && !waiting.empty()) {
        const Ref<Collider> next = waiting.front();
        waiting.erase(waiting.begin());
        if (next) // it may have gone to the scrapyard
            OnTriggerEntered(*next);
    }
    if (std::exchange(isMarked, ShowsMark() && !isClosed) == isMarked)
        return;
    for (const char* mark : {"Effect", "VerticalGlow", "GroundSparkle", "Cube"})
        if (SceneObject* part = Object().FindChild(mark))
            part->SetActive(isMarked);
}

void ServiceBay::LetOwnerWatch() const
{
    const Ref<SceneObject> place = GetPlan().watch;
    if (!place || !currentCar || !HeroPlayerScript::Instance)
        return;
    GameCanvas::Instance->Blink();
    HeroPlayerScript::Instance->StandAt(*place);
    CameraScript::Instance->LookAt(currentCar->Position());
}

TimedJob* ServiceBay::Job()
{
    const Ref<SceneObject> worker = GetPlan().worker;
    return worker ? worker->Get<ServiceWorker>().Get() : nullptr;
}

void ServiceBay::HideCountdown()
{
    if (TimedJob* job = Job())
        job->HideProgress();
}

}
