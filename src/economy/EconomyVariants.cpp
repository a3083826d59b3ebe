/*
 * Settles on an economy in two steps: the first check that applies picks a variant, a stored
 * choice ahead of the rest, and the kill switch is laid over the result.
 */
#include "economy/EconomyVariants.h"

#include "base/Unicode.h"

namespace Economy::EconomyVariants {

std::string_view ToKey(EconomyVariant v)
{
    return v == EconomyVariant::V2 ? "v2" : "v1";
}

EconomyVariant Parse(std::string_view s)
{
    // Case and outer blanks don't count, so " V2 " is the second economy; "v3" or an empty text
    // falls back to the first.
    return EqualIgnoringCase(Trim(s), "v2") ? EconomyVariant::V2 : EconomyVariant::V1;
}

static Decision Choose(std::string_view saved, bool isFirstStart, int32_t versionCode, int32_t minBuild,
                       std::string_view remoteVariant, bool fromConsole)
{
    if (!saved.empty())
        return {Parse(saved), {}};
    if (!isFirstStart)
        return {EconomyVariant::V1, "existing_save"};
    if (versionCode < minBuild)
        return {EconomyVariant::V1, "min_build"};
    return {Parse(remoteVariant), fromConsole ? "remote_config" : "default"};
}

Decision Decide(std::string_view saved, bool isFirstStart, int32_t versionCode, int32_t minBuild,
                std::string_view remoteVariant, bool fromConsole, bool killSwitch)
{
    Decision decision = Choose(saved, isFirstStart, versionCode, minBuild, remoteVariant, fromConsole);
    // The source stays as chosen, even when the variant is turned back.
    if (killSwitch && decision.variant == EconomyVariant::V2) {
        decision.variant = EconomyVariant::V1;
        decision.killed = true;
    }
    return decision;
}

}
