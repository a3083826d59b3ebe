#include "engine/ui/PressEvents.h"

#include "engine/core/Members.h"

KIND(PressEvents, PointerReceiver)
{
    FIELD(onPressed);
    FIELD(onReleased);
}

void PressEvents::OnPressed(const Pointer& /*pointer*/)
{
    isPressed = true;
    onPressed.Raise();
}

void PressEvents::OnReleased(const Pointer& /*pointer*/)
{
    Release();
}

void PressEvents::OnDisabled()
{
    Release();
}

void PressEvents::Release()
{
    if (std::exchange(isPressed, false))
        onReleased.Raise();
}
