#include "ui/loading/FirstFirst.h"

#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"

KIND(FirstFirst, Component) {}

void FirstFirst::OnStarted()
{
    Clock::SetScale(1);
    Scenes::Load("FirstStartScene");
}
