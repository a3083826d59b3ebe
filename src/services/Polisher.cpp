#include "services/Polisher.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/FPSHandRotator.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::Polisher, Hearthforge::ContactWork) {}

namespace Hearthforge {

float Polisher::Seconds() const
{
    return GlobalFunctions::PolishTime;
}

bool Polisher::IsFor(const CarInfoRandomizer& car) const
{
    return car.isUnderDetailing && !car.fullcarpolish;
}

void Polisher::OnDone(CarInfoRandomizer& car)
{
    car.SaveCarPolish();
    GameCanvas::Instance->Show_Warning_Not("Successfully polished your Car!", true);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
}

}
