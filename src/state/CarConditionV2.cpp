// The second economy's side of a car's condition.
#include "base/Rounding.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "market/MarketServiceV2.h"
#include "meta/TutorialV2.h"
#include "state/CarInfoRandomizer.h"
#include "state/EconomyService.h"

#include <algorithm>

namespace CarValueV2 = Economy::CarValueV2;

namespace Hearthforge {

int32_t CarInfoRandomizer::V2Value() const
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const int32_t value = SaturateToInt32(RoundHalfToEvenSingle(CarValueV2::Value(profile, v2Max, v2State)));
    // The tutorial sets a floor: a value of 300 with a minimum of 500 counts as 500.
    return TutorialV2::Active() ? std::max(value, profile.value.tutorialMin) : value;
}

void CarInfoRandomizer::RefreshV2Value()
{
    if (!hasV2State || !EconomyService::IsV2())
        return;
    const double now = MarketServiceV2::GameMinuteNow();
    // Brings the dirt forward from the minute it was last worked out. That minute must move along
    // with it, or the same time would count twice at the next call.
    v2State.dirt = CarValueV2::DirtNow(EconomyService::Profile(), v2State.dirt, v2DirtAtMinute, now, false);
    v2DirtAtMinute = now;
    // In tenths, rounded: 3.26 becomes 33.
    dirty = SaturateToInt32(RoundHalfToEvenSingle(v2State.dirt * 10));
    // Last, because V2Value reads the new dirt.
    carRealPriceGold = V2Value();
}

}
