#include "meta/WorkersV2.h"

namespace WorkersV2 {

// Nobody can be hired yet.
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

void UseDriver() {}

}
