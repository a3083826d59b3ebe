#include "state/cars/OwnedCars.h"

#include "base/NumberText.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "meta/Deeds.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

static constexpr std::string_view ListKey = "MyGarageCars"; // ids, each followed by a comma
static constexpr std::string_view CounterKey = Deeds::CarBought;
static constexpr std::string_view Blanks = " \t\r\n";

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

static std::string PurchasedKey(int32_t carId)
{
    return fmt::format("carPurchased_{}", carId);
}

namespace OwnedCars {

std::vector<std::string> Ids()
{
    const std::string list = Prefs::GetText(ListKey);
    std::vector<std::string> ids;
    for (size_t start = 0; start < list.size();) {
        const size_t end = std::min(list.find(',', start), list.size());
        const size_t first = list.find_first_not_of(Blanks, start);
        if (first < end)
            ids.push_back(list.substr(first, list.find_last_not_of(Blanks, end - 1) + 1 - first));
        start = end + 1;
    }
    return ids;
}

bool Has(std::string_view id)
{
    return std::ranges::count(Ids(), id) > 0;
}

int32_t EverAdded()
{
    return Prefs::GetInt(CounterKey);
}

bool HasOwnedModel(int32_t carId)
{
    return Prefs::GetInt(PurchasedKey(carId)) == 1;
}

int32_t ModelOf(std::string_view id)
{
    const size_t end = id.find('_');
    if (!id.starts_with("car") || end == std::string_view::npos)
        return -1;
    return TextToInt32(id.substr(3, end - 3)).value_or(-1);
}

// Also after the counter was lost or damaged, no car may get the id of another.
static int32_t NextSerial()
{
    int32_t last = 0;
    const auto skip = [&last](int32_t serial) { last = std::max(last, serial < INT32_MAX ? serial : 0); };
    skip(EverAdded());
    for (const std::string& id : Ids())
        skip(TextToInt32(id.substr(id.find('_') + 1)).value_or(0));
    return last + 1;
}

std::string NextId(int32_t carId)
{
    return fmt::format("car{}_{}", carId, NextSerial());
}

std::string Add(const NewCar& car)
{
    AllOrNothing adding;
    const std::string id = NextId(car.carId);
    Prefs::SetInt(CounterKey, NextSerial());
    std::string list = Prefs::GetText(ListKey);
    if (!list.empty() && !list.ends_with(','))
        list += ',';
    Prefs::SetText(ListKey, list + id + ",");
    Prefs::SetInt(PurchasedKey(car.carId), 1);

    OwnedCar record(id);
    record.Set(CarKeys::BuyPrice, car.buyPrice);
    record.Set(CarKeys::InitialBuyPrice, car.buyPrice);
    record.Set(CarKeys::DamageWhenBought, car.damage);
    record.Set(CarKeys::DirtWhenBought, car.dirt);
    record.Set(CarKeys::FuelWhenBought, car.fuel);
    record.Set(CarKeys::Mileage, car.mileage);
    record.Set(CarKeys::PaintAndRustWhenBought, car.paintAndRust);
    adding.Keep();
    Prefs::Save();
    return id;
}

std::string Take(SceneObject& car, int32_t price)
{
    CarCustomization& custom = *car.Get<CarCustomization>();
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    if (Has(custom.CarPrefId))
        throw std::runtime_error(custom.CarPrefId + " is the player's already");
    info.RefreshV2Value();
    AllOrNothing taking;
    std::string id = Add({.carId = custom.CarId,
                          .buyPrice = price,
                          .damage = info.damage,
                          .dirt = info.dirty,
                          .paintAndRust = info.paintAndRust,
                          .fuel = info.carFuel,
                          .mileage = info.carMileage});
    if (info.hasV2State)
        OwnedCar(id).Set(CarKeys::V2State, info.V2StateText());
    taking.Keep();
    custom.CarPrefId = id;
    info.isPurchased = true;
    info.carBuyPrice = info.carInitialBuyPrice = price;
    return id;
}

void Unlist(std::string_view id)
{
    std::vector<std::string> ids = Ids();
    if (std::erase(ids, id) == 0)
        return;
    const bool endsWithComma = Prefs::GetText(ListKey).ends_with(',');
    Prefs::SetText(ListKey,
                   fmt::format("{}{}", fmt::join(ids, ","), endsWithComma && !ids.empty() ? "," : ""));
    Prefs::Save();
}

void Remove(std::string_view id)
{
    AllOrNothing removing;
    Unlist(id);
    OwnedCar(id).Erase();
    removing.Keep();
    Prefs::Save();
}

}
