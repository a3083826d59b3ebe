#include "store/FreeRewards.h"

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"
#include "startup/QorPlayerPref.h"

#include <algorithm>

std::string_view FreeRewards::Key(FreeKind kind)
{
    static constexpr std::string_view keys[] = {QorPlayerPref::FREE_INSPECTIONS,
                                                "FreeCarWash",
                                                QorPlayerPref::FREE_NEGOCIATIONS,
                                                "FreeRepair",
                                                QorPlayerPref::FREE_TOWING,
                                                "FreeRefuelling",
                                                "FreeCarDetailing",
                                                "FreeBusTickets"};
    static_assert(std::size(keys) == std::size(EnumNames<FreeKind>::list));
    return size_t(kind) < std::size(keys) ? keys[size_t(kind)] : "";
}

int32_t FreeRewards::Count(FreeKind kind)
{
    return std::max(0, Prefs::GetInt(Key(kind)));
}

bool FreeRewards::Has(FreeKind kind)
{
    return Count(kind) > 0;
}

void FreeRewards::Add(FreeKind kind, int32_t amount)
{
    Prefs::SetInt(Key(kind), SaturateToInt32(double(Count(kind)) + amount));
    Prefs::Save();
}

bool FreeRewards::TryUse(FreeKind kind)
{
    if (!Has(kind))
        return false;
    Add(kind, -1);
    return true;
}

std::string_view FreeRewards::Title(FreeKind kind)
{
    static constexpr std::string_view titles[] = {"FREE INSPECTION", "FREE CAR WASH",  "FREE NEGOTIATION",
                                                  "FREE REPAIR",     "FREE TOWING",    "FREE REFUELLING",
                                                  "FREE DETAILING",  "FREE BUS TICKET"};
    static_assert(std::size(titles) == std::size(EnumNames<FreeKind>::list));
    return size_t(kind) < std::size(titles) ? titles[size_t(kind)] : "FREE";
}
