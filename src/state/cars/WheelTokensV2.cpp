#include "state/cars/WheelTokensV2.h"

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"
#include "startup/Analytics/Telemetry.h"

static constexpr std::string_view Key = "v2_wheel_tokens";

static int32_t Change(int32_t n)
{
    const int32_t count = SaturateToInt32(double(WheelTokensV2::Count()) + n);
    Prefs::SetInt(Key, count);
    Prefs::Save();
    return count;
}

int32_t WheelTokensV2::Count()
{
    return Prefs::GetInt(Key);
}

void WheelTokensV2::Add(int32_t n, const EconReason& reason)
{
    if (n > 0)
        Telemetry::EconomyTxn("wheel_token", "source", n, Change(n), reason);
}

bool WheelTokensV2::TryUse()
{
    if (Count() <= 0)
        return false;
    Telemetry::EconomyTxn("wheel_token", "sink", 1, Change(-1), {"spin_wheel", "spin", ""});
    return true;
}
