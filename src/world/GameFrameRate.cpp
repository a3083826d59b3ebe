#include "world/GameFrameRate.h"

#include "engine/device/Screen.h"
#include "engine/prefs/Prefs.h"
#include "startup/QorPlayerPref.h"

#include <algorithm>
#include <iterator>

int32_t GameFrameRate::Current()
{
    const int32_t chosen = QorPlayerPref::GameFps.Get();
    return std::ranges::count(Options, chosen) > 0 ? chosen : Options[0];
}

void GameFrameRate::Apply()
{
    Screen::SetVerticalSync(0);
    Screen::SetTargetFrameRate(Current());
}

int32_t GameFrameRate::Next()
{
    const auto* const next = std::ranges::find(Options, Current()) + 1;
    QorPlayerPref::GameFps.Set(next == std::end(Options) ? Options[0] : *next);
    Prefs::Save();
    Apply();
    return Current();
}
