// What the player's buildings bring, by their level from 0: whoever gives it or tells of it asks here.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace BuildingGains {

// Each night, in the first economy.
struct OfficeNight {
    int32_t coins = 0, negotiations = 0, repairs = 0;
};
struct HouseNight {
    int32_t washes = 0, inspections = 0;
};
OfficeNight NightAtOffice(int32_t level);
HouseNight NightAtHouse(int32_t level);

// As they are told, in either economy: "2.000" and "coins".
struct Gain {
    const char* icon;
    std::string amount, what;
    bool isNightly = false;
    bool isCost = false; // rent
};
std::vector<Gain> OfOffice(int32_t level);
std::vector<Gain> OfHouse(int32_t level);

}
