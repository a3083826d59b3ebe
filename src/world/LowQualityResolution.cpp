#include "world/LowQualityResolution.h"

#include "engine/core/Startup.h"
#include "engine/render/Quality.h"

#include <algorithm>
#include <cmath>

namespace LowQualityResolution {

Screen::Resolution Target()
{
    const Screen::Resolution& native = Screen::TheDisplay().native;
    const int longSide = std::max(native.width, native.height);
    const int shortSide = std::min(native.width, native.height);
    if (Quality::Level() != LowLevel || shortSide <= LowShortSide)
        return {longSide, shortSide, {}};
    const int width = int(std::nearbyint(float(longSide) * LowShortSide / float(shortSide)));
    return {width & ~1, LowShortSide, {}};
}

void Apply()
{
    const Screen::Resolution target = Target();
    const Screen::Resolution& now = Screen::Current();
    if (std::max(now.width, now.height) != target.width || std::min(now.width, now.height) != target.height)
        Screen::SetResolution({target.width, target.height, now.rate}, Screen::IsFullScreen());
}

void Init()
{
    Quality::Changed().Add(&Apply);
    Apply();
}

static const StartupHook hook(StartupMoment::Earliest, 0, &Init);

}
