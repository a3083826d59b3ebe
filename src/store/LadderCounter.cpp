/*
 * Stores when the ladder's day ends, writes the time left each frame, and on its end starts the
 * next day and refreshes the buttons. Derived classes supply the key and set the steps back in
 * StartOver. The key is kept as a view, so its text must outlive the counter.
 */
#include "store/LadderCounter.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/HudPart.h"
#include "store/LadderButton.h"
#include "store/OfferTime.h"

#include <fmt/format.h>

#include <algorithm>

KIND(LadderCounter, Component)
{
    FIELD(countdownText);
    FIELD(Buttons);
}

void LadderCounter::OnEnabled()
{
    if (OfferTime::Get(prefKey) < 0)
        ResetCounter();
    OnFrame();
}

void LadderCounter::OnFrame()
{
    int64_t left = PeriodEnd(prefKey) - OfferTime::Now();
    if (left <= 0) {
        ResetCounter();
        left = OfferTime::Day;
    }
    HudPart::Write(countdownText, FormatTime(left));
}

int64_t LadderCounter::PeriodEnd(std::string_view key)
{
    const int64_t latest = OfferTime::Now() + OfferTime::Day;
    // An end 30 hours off is stored anew as 24 hours off; -1 passes through unchanged.
    if (OfferTime::Get(key) > latest)
        OfferTime::Set(key, latest);
    return OfferTime::Get(key);
}

void LadderCounter::ResetCounter()
{
    // Read before the next line overwrites it.
    const bool hadPeriod = OfferTime::Get(prefKey) >= 0;
    OfferTime::Set(prefKey, OfferTime::Now() + OfferTime::Day);
    if (hadPeriod) // one that can't be read makes no step ready
        StartOver();
    Prefs::Save();
    // Comes after StartOver, so that the buttons show the steps as they were set back.
    RefreshAllButtons();
}

void LadderCounter::RefreshAllButtons() const
{
    // Entries may be empty, but an object listed here must carry a LadderButton.
    for (const Ref<SceneObject>& button : Buttons)
        if (button)
            button->Get<LadderButton>()->RefreshButton();
}

std::string LadderCounter::FormatTime(int64_t seconds)
{
    const int64_t left = std::max<int64_t>(seconds, 0);
    return fmt::format("{:02}h {:02}m {:02}s", left / 3600, left / 60 % 60, left % 60);
}
