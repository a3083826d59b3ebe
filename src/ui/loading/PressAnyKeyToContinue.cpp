#include "ui/loading/PressAnyKeyToContinue.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "ui/loading/DPLoadScreen.h"

KIND(PressAnyKeyToContinue, Component)
{
    FIELD(text);
}

void PressAnyKeyToContinue::OnStarted()
{
    text->SetEnabled(false);
    DPLoadScreen::Instance().OnStartWaitingEventToActivateScene.Add(this, [this] { text->SetEnabled(true); });
}
