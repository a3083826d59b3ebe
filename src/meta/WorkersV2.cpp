#include "meta/WorkersV2.h"

#include "economy/EconomyProfileV2.h"
#include "state/EconomyService.h"

namespace WorkersV2 {

// Nobody can be hired yet.
bool Unlocked()
{
    return false;
}

bool HireForADay(Worker /*worker*/)
{
    return false;
}

bool Hired(Worker /*worker*/)
{
    return false;
}

bool Permanent(Worker worker)
{
    return Hired(worker);
}

bool DriverReady()
{
    return Hired(Worker::Driver);
}

std::string Missing(Worker /*worker*/)
{
    return "";
}

double HoursLeft(Worker /*worker*/)
{
    return 0;
}

double DriverRestHoursLeft()
{
    return 0;
}

void UseDriver() {}

int32_t DayGems(Worker worker)
{
    const Economy::WorkerValues& values = EconomyService::Profile().worker;
    return worker == Worker::Seller   ? values.seller.gemsPerDay
           : worker == Worker::Washer ? values.washer.gemsPerDay
                                      : values.driver.gemsPerDay;
}

}
