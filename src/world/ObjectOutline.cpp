#include "world/ObjectOutline.h"

#include "engine/core/Members.h"

KIND(ObjectOutline, Component)
{
    FIELD(color);
    FIELD(Highlighted);
}

void ObjectOutline::OnFrame()
{
    if (Highlighted == isShown)
        return;
    isShown = Highlighted;
    if (isShown)
        glow.Set(Object(), color);
    else
        glow.End();
}
