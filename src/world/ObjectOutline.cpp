#include "world/ObjectOutline.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"

using Hearthforge::GameCanvas;

KIND(ObjectOutline, Component)
{
    FIELD(color);
    FIELD(Highlighted);
}

// Behind a panel it would only colour whom the player talks to.
void ObjectOutline::OnFrame()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const bool isWanted = Highlighted && !(hud && hud->isPaused);
    if (isWanted == isShown)
        return;
    isShown = isWanted;
    if (isShown)
        glow.Set(Object(), color);
    else
        glow.End();
}
