#include "minigames/speed/TopSpeeds.h"

#include "engine/prefs/Prefs.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

static constexpr const char* ListKey = "TopSpeedCarsCollection"; // ids, each followed by a comma

static std::string KeyOf(int32_t carId)
{
    return fmt::format("TopSpeedCar{}", carId);
}

bool TopSpeeds::HasAny()
{
    return Prefs::Has(ListKey);
}

std::vector<int32_t> TopSpeeds::Cars()
{
    const std::string list = Prefs::GetText(ListKey);
    std::vector<int32_t> cars;
    for (const char *at = list.data(), *end = at + list.size(); at < end;) {
        int32_t id = 0;
        const auto [rest, error] = std::from_chars(at, end, id);
        if (error == std::errc())
            cars.push_back(id);
        at = std::find(rest, end, ',') + 1;
    }
    return cars;
}

int32_t TopSpeeds::Of(int32_t carId)
{
    return Prefs::GetInt(KeyOf(carId));
}

bool TopSpeeds::Record(int32_t carId, int32_t speed)
{
    if (speed <= Of(carId))
        return false;
    Prefs::SetInt(KeyOf(carId), speed);
    const std::vector<int32_t> known = Cars();
    if (std::ranges::find(known, carId) == known.end())
        Prefs::SetText(ListKey, fmt::format("{}{},", Prefs::GetText(ListKey), carId));
    Prefs::Save();
    return true;
}
