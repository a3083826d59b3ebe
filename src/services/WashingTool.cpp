#include "services/WashingTool.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "services/Gleam.h"
#include "services/WaterJet.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"

KIND(Hearthforge::WashingTool, Hearthforge::ContactWork)
{
    FIELD(ParticleObject);
}

namespace Hearthforge {

float WashingTool::Seconds() const
{
    return GlobalFunctions::cleaningTime;
}

bool WashingTool::IsFor(const CarInfoRandomizer& car) const
{
    return car.isPurchased && !car.isUnderAutomaticWash && car.IsDirty();
}

void WashingTool::OnFrame()
{
    SceneObject* car = ParticleObject->HitCar();
    const CarInfoRandomizer* info = ServicePrices::Info(car);
    const bool isWashing = info && IsFor(*info);
    if (isWashing && (!pumpInside || currentCar != car))
        Touch(*car);
    else if (!isWashing && pumpInside)
        LetGo();
    ContactWork::OnFrame();
}

void WashingTool::OnWorked(float part)
{
    SceneObject* car = currentCar.Get();
    const Vec3& point = ParticleObject->HitPoint();
    CarWear::Touch(car, point, 0.32f, PaintTrace::Washed, 6 * Clock::GameFrame());
    CarWear::Touch(car, point, 0.45f, PaintTrace::Wet, 6 * Clock::GameFrame());
    CarWear::ShowProgress(car, CarWear::Job::Wash, part);
    ParticleObject->ShowDirt();
}

void WashingTool::OnDone(CarInfoRandomizer& car)
{
    car.SaveCarClean();
    if (CarWear* wear = car.Get<CarWear>())
        wear->ForgetTraces();
    Gleam::On(car.Object());
    GameCanvas::Instance->Show_Warning_Not("Successfully washed your Car!", true);
}

}
