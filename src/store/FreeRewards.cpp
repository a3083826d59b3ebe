#include "store/FreeRewards.h"

#include "engine/prefs/Prefs.h"

#include <algorithm>

std::string_view FreeRewards::Key(FreeKind kind)
{
    static constexpr std::string_view keys[] = {"FreeInspections",  "FreeCarWash",   "FreeNegociations",
                                                "FreeRepair",       "FreeTowing",    "FreeRefuelling",
                                                "FreeCarDetailing", "FreeBusTickets"};
    return keys[size_t(kind)];
}

int32_t FreeRewards::Count(FreeKind kind)
{
    return std::max(0, Prefs::GetInt(Key(kind)));
}
