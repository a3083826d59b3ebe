#include "world/FullScreen.h"

#include "engine/core/Loop.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "startup/QorPlayerPref.h"
#include "world/GameFrameRate.h"

void FullScreen::Toggle()
{
    Screen::SetResolution(Screen::Current(), !Screen::IsFullScreen());
    GameFrameRate::Apply();
    QorPlayerPref::FullScreen.Set(Screen::IsFullScreen());
    Prefs::Save();
    Changed().Raise();
}

void FullScreen::Restore()
{
    if (QorPlayerPref::FullScreen.Get())
        Screen::SetResolution(Screen::Current(), true);
}

Event<>& FullScreen::Changed()
{
    static Event<> changed;
    return changed;
}

static const Loop::Hook hook(Loop::Moment::BeforeSteps, 0, [] {
    if (Input::WentDown(Key::F11) || (Input::IsAltHeld() && Input::WentDown(Key::Return)))
        FullScreen::Toggle();
});
