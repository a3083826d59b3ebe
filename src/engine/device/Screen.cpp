#include "engine/device/Screen.h"

#include <utility>

namespace Screen {

static Display display;
static Resolution resolution = display.native;
static bool isFullScreen = false;
static Margins hidden;
static int verticalSync = 1;
static int targetFrameRate = 0;

const Display& TheDisplay()
{
    return display;
}
void SetDisplay(Display newDisplay)
{
    display = std::move(newDisplay);
    resolution = display.native;
}

const Resolution& Current()
{
    return resolution;
}
bool IsFullScreen()
{
    return isFullScreen;
}
void SetResolution(const Resolution& newResolution, bool fullScreen)
{
    resolution = newResolution;
    isFullScreen = fullScreen;
}

const Margins& Hidden()
{
    return hidden;
}
void SetHidden(const Margins& margins)
{
    hidden = margins;
}

int VerticalSync()
{
    return verticalSync;
}
void SetVerticalSync(int count)
{
    verticalSync = count;
}
int TargetFrameRate()
{
    return targetFrameRate;
}
void SetTargetFrameRate(int framesPerSecond)
{
    targetFrameRate = framesPerSecond;
}

}
