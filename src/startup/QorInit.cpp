#include "startup/QorInit.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "ui/DPLoadScreen.h"

KIND(QorInit, Component) {}

void QorInit::OnStarted()
{
    Clock::SetScale(1);
    DPLoadScreen::Instance().LoadLevel("Gameplay", false, "LoadScreen");
}
