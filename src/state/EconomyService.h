// Which of the two economies is played, and what the second one's rules work on.
//
// The choice is made once in each launch; until then the stored one holds.
#pragma once

#include "economy/EconomyVariants.h"

#include <string>
#include <vector>

namespace Economy {
struct CarModelDefV2;
struct EconomyProfileV2;
}

namespace EconomyService {

Economy::EconomyVariant Variant();
inline bool IsV2()
{
    return Variant() == Economy::EconomyVariant::V2;
}

void Resolve(bool isFirstStart);
bool Resolved();

const Economy::EconomyProfileV2& Profile();
const std::vector<Economy::CarModelDefV2>& Catalog();

std::string SaveId(); // of this install; the days' markets are drawn from it

void StartAnew(); // as in a new launch

}
