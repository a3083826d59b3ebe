// What the player and the homeless man have agreed on.
#pragma once

#include <cstdint>

namespace HomelessJob {

struct Night {
    int32_t salary = 0; // coins
    int32_t pieces = 0; // of litter that he has collected
};
Night PaySalary();

}
