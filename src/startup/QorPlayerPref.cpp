#include "startup/QorPlayerPref.h"

#include "base/NumberText.h"
#include "engine/core/Clock.h"

#include <limits>

// Stored times are UTC ticks, and this bit marks those that people read in their own time.
static constexpr int64_t LocalMark = std::numeric_limits<int64_t>::min();

int64_t QorPlayerPref::CreationTime()
{
    const std::optional<int64_t> stored = TextToInt64(Prefs::GetText(CREATION_TIME));
    return stored ? *stored & ~LocalMark : Clock::UtcTicks();
}

void QorPlayerPref::RememberCreationTime()
{
    if (!Prefs::Has(CREATION_TIME))
        Prefs::SetText(CREATION_TIME, std::to_string(Clock::UtcTicks() | LocalMark));
}
