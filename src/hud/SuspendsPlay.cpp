#include "hud/SuspendsPlay.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"

using Hearthforge::GameCanvas;

KIND(SuspendsPlay, Component)
{
    FIELD(leaves);
}

void SuspendsPlay::OnEnabled()
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->SuspendPlay(Object().Name(), leaves);
}

void SuspendsPlay::OnDisabled()
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->ResumePlay(Object().Name());
}
