#include "services/WashingTool.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"

KIND(Hearthforge::WashingTool, Hearthforge::ContactWork) {}

namespace Hearthforge {

float WashingTool::Seconds() const
{
    return GlobalFunctions::cleaningTime;
}

bool WashingTool::IsFor(const CarInfoRandomizer& car) const
{
    return car.isPurchased && car.IsDirty();
}

void WashingTool::OnWorked(float part)
{
    CarWear::ShowProgress(currentCar.Get(), CarWear::Job::Wash, part);
}

void WashingTool::OnDone(CarInfoRandomizer& car)
{
    car.SaveCarClean();
    GameCanvas::Instance->Show_Warning_Not("Successfully washed your Car!", true);
}

}
