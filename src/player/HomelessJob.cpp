#include "player/HomelessJob.h"

namespace HomelessJob {

Night PaySalary()
{
    return {};
}

}
