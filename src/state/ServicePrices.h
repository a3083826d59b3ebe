// What the paid services of a car cost and how long they take, in either economy: whoever shows or charges
// one asks here.
//
// Coins, unless said. A car that has no condition of the second economy costs what it does in the first.
#pragma once

#include "engine/core/Ref.h"

#include <cstdint>

class SceneObject;
namespace Hearthforge {
class CarInfoRandomizer;
}

namespace ServicePrices {

// Set by whoever is about to ask.
extern bool NextPaintIsTouchUp; // of single parts
extern int32_t TouchUpParts;    // so many
extern Ref<SceneObject> TowFromListCar;

Hearthforge::CarInfoRandomizer* Info(const SceneObject* car);
bool IsV2(const SceneObject* car);

int32_t Refuel(const SceneObject* car);
int32_t Wash(const SceneObject* car);
bool TooCleanToWash(const SceneObject* car);
bool NeedsRepair(const SceneObject* car);
int32_t Repair(const SceneObject* car);
int32_t Repaint(const SceneObject* car); // or to remove the rust of a wreck
int32_t Coat(const SceneObject* car);    // in a new colour

// It is then worth more than that costs, and so much for the way there.
inline constexpr double ForTheWay = 200;
bool PaysToRepair(const SceneObject* car, double more = ForTheWay);
bool PaysToPaint(const SceneObject* car, double more = ForTheWay);

bool TowInGems(const SceneObject* car);
int32_t Tow(const SceneObject* car); // gems or coins

float RepairSeconds(const SceneObject* car);
float WashSeconds(const SceneObject* car);
float PaintSeconds(const SceneObject* car);
int32_t SpeedUpGems(const SceneObject* car, int32_t v1Price, float remaining, float total); // to end it now

int32_t TutorialCap(int32_t price, int32_t max); // while the tutorial makes the player pay for it
int32_t OfficeNegotiationPoints();               // percent

}
