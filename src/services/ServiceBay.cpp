#include "services/ServiceBay.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "services/ServiceWorker.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::ServiceBay, Component)
{
    FIELD(currentCar);
}

namespace Hearthforge {

std::vector<ServiceBay*> ServiceBay::All()
{
    return Find::All<ServiceBay>(true);
}

const char* ServiceBay::Holding(const SceneObject* car)
{
    struct Work {
        bool CarInfoRandomizer::*isUnder;
        const char* term;
    };
    static constexpr Work works[] = {{&CarInfoRandomizer::isRefuelling, "carRefuelling"},
                                     {&CarInfoRandomizer::isUnderRepair, "carUnderRepair"},
                                     {&CarInfoRandomizer::isUnderPaint, "carUnderPaint"},
                                     {&CarInfoRandomizer::isUnderDetailing, "carUnderDetailing"},
                                     {&CarInfoRandomizer::isUnderTuning, "carUnderTuning"},
                                     {&CarInfoRandomizer::isUnderAutomaticWash, "carAutomaticWash"}};
    const CarInfoRandomizer* info = ServicePrices::Info(car);
    if (!info)
        return nullptr;
    if (info->refuellingComplete && !info->hasPaidForFuel)
        return "fuel2";
    for (const Work& work : works)
        if (info->*work.isUnder)
            return work.term;
    return nullptr;
}

TimedJob* ServiceBay::Job()
{
    const Ref<SceneObject> worker = GetPlan().worker;
    return worker ? worker->Get<ServiceWorker>().Get() : nullptr;
}

void ServiceBay::HideCountdown()
{
    if (TimedJob* job = Job())
        job->stopShowingCountdown = true;
}

}
