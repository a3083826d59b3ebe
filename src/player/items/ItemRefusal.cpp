#include "player/items/ItemRefusal.h"

#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "services/CarWashSpot.h"
#include "services/GasStationSpot.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/DayNightManager.h"

#include <algorithm>

namespace Hearthforge {

namespace {

ItemRefusal Because(std::string_view term, std::string_view english = "")
{
    return {.message = english.empty() ? Texts::GetOrTerm(term) : Texts::Get(term, english)};
}

std::optional<ItemRefusal> OfBed()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!hero || hero->IsAsleep())
        return ItemRefusal{.keepsPrompt = true};
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock || clock->time <= clock->sunRiseHour * 3600 || clock->time >= clock->sunSetHour * 3600)
        return {};
    ItemRefusal refusal = Because("You can't go to bed before sunset!");
    refusal.keepsPrompt = true;
    return refusal;
}

std::optional<ItemRefusal> OfCar(const CarInfoRandomizer* car)
{
    if (!car || car->isRefuelling)
        return ItemRefusal{.keepsPrompt = true};
    if (const char* work = ServiceBay::Holding(&car->Object()))
        return Because(work);
    return {};
}

template <class Bay>
const CarInfoRandomizer* InfoAt()
{
    return ServicePrices::Info(CarAt<Bay>());
}

std::optional<ItemRefusal> OfPump(const CarInfoRandomizer* car)
{
    if (!car)
        return Because("fuel1");
    if (car->isRefuelling)
        return Because("carRefuelling");
    if (car->IsUnpaid())
        return Because("fuel2");
    if (car->carFuel >= 100)
        return Because("You Already refuelled this car!");
    return {};
}

std::optional<ItemRefusal> OfCashier(const CarInfoRandomizer* car)
{
    if (!car)
        return Because("fuel3");
    if (car->hasPaidForFuel)
        return Because(car->carFuel < 100 ? "Fill it up first, then pay." : "fuel4");
    return {};
}

std::optional<ItemRefusal> OfLance(const CarInfoRandomizer* car)
{
    if (!car)
        return Because("carwasher1");
    if (!car->hasPaidForCarCleaning)
        return Because("carwasher2");
    return {};
}

std::optional<ItemRefusal> OfWashMachine(const CarInfoRandomizer* car)
{
    if (!car)
        return Because("carwasher3");
    if (car->hasPaidForCarCleaning)
        return Because("carwasher4");
    if (ServicePrices::TooCleanToWash(&car->Object()))
        return Because("V2_WashTooClean", "The car is clean: nothing to wash.");
    return {};
}

struct Rule {
    ItemType type;
    std::optional<ItemRefusal> (*Of)(const ItemScript& item);
};
constexpr Rule Rules[]{
    {ItemType::Bed, [](const ItemScript&) { return OfBed(); }},
    {ItemType::Car, [](const ItemScript& item) { return OfCar(item.Get<CarInfoRandomizer>()); }},
    {ItemType::FuelPump, [](const ItemScript&) { return OfPump(InfoAt<GasStationSpot>()); }},
    {ItemType::GasStationLady, [](const ItemScript&) { return OfCashier(InfoAt<GasStationSpot>()); }},
    {ItemType::PressureWasher, [](const ItemScript&) { return OfLance(InfoAt<CarWashSpot>()); }},
    {ItemType::CarWash, [](const ItemScript&) { return OfWashMachine(InfoAt<CarWashSpot>()); }},
};

}

std::optional<ItemRefusal> ItemRefusal::Of(const ItemScript& item)
{
    if (HeroPlayerScript::Instance && HeroPlayerScript::Instance->isHoldingBox)
        return {}; // he may always let go of what he carries
    const auto rule = std::ranges::find(Rules, item.itemType, &Rule::type);
    return rule != std::end(Rules) ? rule->Of(item) : std::nullopt;
}

}
