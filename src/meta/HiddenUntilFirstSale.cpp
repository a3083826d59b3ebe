/*
 * Keeps its object hidden through a CanvasGroup until PlayerStats counts a sold car, looking again
 * every half second of unscaled time. Once shown, it stays shown and the checks stop.
 */
#include "meta/HiddenUntilFirstSale.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "state/PlayerStats.h"

KIND(HiddenUntilFirstSale, Component) {}

bool HiddenUntilFirstSale::Unlocked()
{
    return PlayerStats::CarsSold() > 0;
}

void HiddenUntilFirstSale::Apply()
{
    isShown = Unlocked();
    Object().GetOrAdd<CanvasGroup>()->Show(isShown);
}

void HiddenUntilFirstSale::OnFrame()
{
    constexpr double CheckInterval = 0.5; // s
    if (isShown || Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + CheckInterval;
    Apply();
}
