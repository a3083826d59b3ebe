// Which of the two economies an install plays.
#pragma once

#include <cstdint>
#include <string_view>

namespace Economy {

enum class EconomyVariant : int32_t { V1, V2 };

namespace EconomyVariants {

struct Decision {
    EconomyVariant variant = EconomyVariant::V1;
    std::string_view assignedSource; // why a new choice was made; empty when the stored one holds
    bool killed = false;             // the kill switch turned the second economy off
};

std::string_view ToKey(EconomyVariant v);
EconomyVariant Parse(std::string_view s);

// `saved` is the stored choice, empty without one; `fromConsole` says that `remoteVariant` came from the
// remote service and isn't the built-in default.
Decision Decide(std::string_view saved, bool isFirstStart, int32_t versionCode, int32_t minBuild,
                std::string_view remoteVariant, bool fromConsole, bool killSwitch);

}

}
