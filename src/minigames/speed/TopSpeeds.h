// The best speed of each car model, as the cameras of the speedway have measured them.
#pragma once

#include <cstdint>
#include <vector>

namespace TopSpeeds {

std::vector<int32_t> Cars(); // in the order of their first measurement
bool HasAny();
int32_t Of(int32_t carId);                 // km/h; 0: none yet
bool Record(int32_t carId, int32_t speed); // false: it has been faster

}
