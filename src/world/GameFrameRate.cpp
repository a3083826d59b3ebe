#include "world/GameFrameRate.h"

#include "engine/device/Screen.h"
#include "engine/prefs/Prefs.h"
#include "startup/QorPlayerPref.h"
#include "world/LowQualityResolution.h"

#include <algorithm>
#include <cmath>
#include <iterator>

static bool IsMultipleOf(double hertz, int32_t fps)
{
    const double count = std::nearbyint(hertz / fps);
    return count >= 1 && std::abs(hertz - count * fps) < 1;
}

// The lowest rate that shows each picture equally long, or else the highest. A window leaves the display as
// it is.
static void RequestRefreshRate(int32_t fps)
{
    const Screen::RefreshRate current = Screen::Current().rate;
    if (!Screen::IsFullScreen() || IsMultipleOf(current.Hertz(), fps))
        return;
    Screen::RefreshRate best = current;
    bool fits = false;
    for (const Screen::Resolution& mode : Screen::TheDisplay().modes) {
        const bool isMultiple = IsMultipleOf(mode.rate.Hertz(), fps);
        const bool isLower = mode.rate.Hertz() < best.Hertz();
        if (isMultiple ? !fits || isLower : !fits && mode.rate.Hertz() > best.Hertz()) {
            best = mode.rate;
            fits = isMultiple;
        }
    }
    if (std::abs(best.Hertz() - current.Hertz()) <= 0.5)
        return;
    Screen::Resolution wanted = LowQualityResolution::Target();
    wanted.rate = best;
    Screen::SetResolution(wanted, true);
}

int32_t GameFrameRate::Current()
{
    const int32_t chosen = QorPlayerPref::GameFps.Get();
    return std::ranges::count(Options, chosen) > 0 ? chosen : Default;
}

void GameFrameRate::Apply()
{
    Screen::SetVerticalSync(0);
    Screen::SetTargetFrameRate(Current());
    RequestRefreshRate(Current());
}

int32_t GameFrameRate::Next()
{
    const auto* const next = std::ranges::find(Options, Current()) + 1;
    QorPlayerPref::GameFps.Set(next == std::end(Options) ? Options[0] : *next);
    Prefs::Save();
    Apply();
    return Current();
}
