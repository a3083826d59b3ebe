// Why money moved. Whoever pays or is paid says so.
#pragma once

#include <string>

struct EconReason {
    std::string category = {}; // "car_sale"
    std::string item = {};     // what was bought or earned
    std::string payCtx = {};   // mostly the id of the car concerned
};
