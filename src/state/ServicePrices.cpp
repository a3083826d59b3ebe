#include "state/ServicePrices.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "meta/SkillsV2.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"

#include <algorithm>

using Hearthforge::CarInfoRandomizer;
namespace ServicesV2 = Economy::ServicesV2;

static constexpr int32_t TutorialRepairMax = 480;
static constexpr int32_t TutorialPaintMax = 400;

static int32_t Rounded(double price)
{
    return SaturateToInt32(RoundHalfToEven(price));
}

static const Economy::EconomyProfileV2& P()
{
    return EconomyService::Profile();
}

namespace ServicePrices {

bool NextPaintIsTouchUp = false;
int32_t TouchUpParts = 0;
Ref<SceneObject> TowFromListCar;

CarInfoRandomizer* Info(const SceneObject* car)
{
    return car ? car->Get<CarInfoRandomizer>() : nullptr;
}

bool IsV2(const SceneObject* car)
{
    const CarInfoRandomizer* info = Info(car);
    return info && info->hasV2State && EconomyService::IsV2();
}

int32_t Refuel(const SceneObject* car)
{
    const CarInfoRandomizer* info = Info(car);
    if (!info)
        return 0;
    if (!IsV2(car))
        return GlobalFunctions::refuellingCost * (100 - info->carFuel);
    const double discount = P().Home(Progress::HouseLevel.Get()).fuelDiscount;
    return Rounded(ServicesV2::Refuel(P(), info->v2State.fuel) * (1 - discount));
}

int32_t Wash(const SceneObject* car)
{
    const CarInfoRandomizer* info = Info(car);
    if (!info)
        return 0;
    return IsV2(car) ? ServicesV2::Wash(P(), info->v2Max) : info->dirty * GlobalFunctions::cleaningCost;
}

bool TooCleanToWash(const SceneObject* car)
{
    CarInfoRandomizer* info = Info(car);
    if (!info)
        return false;
    info->RefreshV2Value();
    return !info->IsDirty();
}

bool NeedsRepair(const SceneObject* car)
{
    const CarInfoRandomizer* info = Info(car);
    return info && (IsV2(car) ? info->v2State.Damage() > 0 : info->damage > 0);
}

int32_t Repair(const SceneObject* car)
{
    const CarInfoRandomizer* info = Info(car);
    if (!info)
        return 0;
    if (IsV2(car)) {
        const int32_t price = ServicesV2::Repair(P(), info->v2Max, info->v2State.body);
        return TutorialCap(Rounded(price * (1 - SkillsV2::CheaperRepairs())), TutorialRepairMax);
    }
    const double price = info->CatalogPrice() * 0.01 + info->damage * GlobalFunctions::repairCost;
    return SaturateToInt32(price * (Prefs::Has("repairprice5") ? 0.95 : 1));
}

int32_t Repaint(const SceneObject* car)
{
    if (!IsV2(car))
        return 0;
    const CarInfoRandomizer* info = Info(car);
    const int32_t price = info->v2IsWreck ? ServicesV2::RemoveRust(P(), info->v2Max)
                                          : ServicesV2::FullRepaint(P(), info->v2Max, info->v2State.dirt);
    return TutorialCap(Rounded(price * (1 - SkillsV2::CheaperPaint())), TutorialPaintMax);
}

int32_t Coat(const SceneObject* car)
{
    return IsV2(car) ? Repaint(car) : car->Get<Hearthforge::CarCustomization>()->BodyPaintPrice;
}

static bool Pays(const SceneObject* car, CarInfoRandomizer::Service service, int32_t price, double more)
{
    constexpr double Trouble = 0.1; // of the price
    return Info(car)->GainOf(service) > price + std::max(price * Trouble, more);
}

bool PaysToRepair(const SceneObject* car, double more)
{
    return Pays(car, CarInfoRandomizer::Service::Repair, Repair(car), more);
}

bool PaysToPaint(const SceneObject* car, double more)
{
    return Pays(car, CarInfoRandomizer::Service::Respray, Coat(car), more);
}

bool TowInGems(const SceneObject* car)
{
    return !IsV2(car) || Info(car)->v2IsWreck || TowFromListCar == car;
}

int32_t Tow(const SceneObject* car)
{
    if (!IsV2(car))
        return GlobalFunctions::carTowingPrice();
    const CarInfoRandomizer* info = Info(car);
    if (info->v2IsWreck)
        return P().wreck.towGems;
    return TowFromListCar == car ? P().tow.gems : ServicesV2::Tow(P(), info->v2Max);
}

float RepairSeconds(const SceneObject* car)
{
    if (!IsV2(car))
        return GlobalFunctions::ServiceSeconds(Prefs::Has("carrepairtime"));
    const CarInfoRandomizer* info = Info(car);
    if (info->v2RepairSecondsPaid > 0)
        return info->v2RepairSecondsPaid;
    return float(ServicesV2::RepairSeconds(P(), info->v2State.body) * (1 - SkillsV2::FasterRepairs()));
}

float WashSeconds(const SceneObject* car)
{
    return IsV2(car) ? float(P().wash.sec) : GlobalFunctions::ServiceSeconds(Prefs::Has("carwashingtime"));
}

float PaintSeconds(const SceneObject* car)
{
    if (!IsV2(car))
        return GlobalFunctions::ServiceSeconds(Prefs::Has("carpainttime"));
    if (Info(car)->v2PaintSecondsPaid > 0)
        return Info(car)->v2PaintSecondsPaid;
    if (Info(car)->v2IsWreck)
        return float(P().rust.sec);
    return float(NextPaintIsTouchUp ? ServicesV2::TouchUpSeconds(P(), TouchUpParts) : P().repaint.sec);
}

int32_t SpeedUpGems(const SceneObject* car, int32_t v1Price, float remaining, float total)
{
    return IsV2(car) ? ServicesV2::SpeedUpGems(P(), remaining, total) : v1Price;
}

int32_t TutorialCap(int32_t price, int32_t max)
{
    const TutorialStep step = TutorialV2::Step();
    return step >= TutorialStep::BringItToRepair && step <= TutorialStep::HaveItPainted ? std::min(price, max)
                                                                                        : price;
}

int32_t OfficeNegotiationPoints()
{
    return EconomyService::IsV2() ? P().Office(Progress::DealershipLevel.Get()).offerBonus : 0;
}

}
