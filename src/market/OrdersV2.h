// The special client of the second economy: he asks by e-mail for one model at a time, and pays well for it.
#pragma once

#include "economy/SpecialOrdersV2.h"

#include <optional>

class SceneObject;

namespace Economy {
struct MarketCarV2;
}

namespace OrdersV2 {

bool Unlocked();

// The open request. One that is overdue ends here, and the next one begins when its time has come.
std::optional<Economy::SpecialOrderV2> Current();
int32_t Number();   // of the latest request, from 0
bool TakeNewFlag(); // true once for each request

const Economy::CarModelDefV2* Model(const Economy::SpecialOrderV2& order); // none: it has left the catalogue
std::string CarName(const Economy::SpecialOrderV2& order);
double HoursLeft(const Economy::SpecialOrderV2& order);

struct Match {
    SceneObject* car = nullptr; // none: the player has none to deliver
    int32_t payout = 0;         // coins
};
Match BestMatch(const Economy::SpecialOrderV2& order);     // his car that earns the most
int32_t UsualPayout(const Economy::SpecialOrderV2& order); // for such a car in good condition
bool AsksFor(const Economy::MarketCarV2& offered);         // one that he could buy for it

// For what he was shown; returns what he was paid, or none if that car can't be delivered any more.
std::optional<int32_t> Deliver(const Match& shown);
void Extend();

}
