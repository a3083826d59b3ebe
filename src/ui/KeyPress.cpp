#include "ui/KeyPress.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"

KIND(KeyPress, Component)
{
    FIELD(key);
}

void KeyPress::OnFrame()
{
    if (TakeFor(Object(), key))
        Get<Button>()->Press();
}

static bool IsUncovered(const SceneObject& object)
{
    const auto corners = object.Get<Rectangle>()->WorldCorners();
    const Vec2 middle = Canvas::Of(object)->Root().ToScreen((corners[0] + corners[2]) * 0.5f);
    const SceneObject* top = Pointers::TopAt(middle);
    return top && top->IsBelow(object);
}

// What a closed panel uncovers doesn't get the same press. With Alt a key is for the window.
bool KeyPress::TakeFor(const SceneObject& object, Key key)
{
    static int64_t lastPress = -1;
    if (!Input::WentDown(key) || Input::IsAltHeld() || lastPress == Clock::FrameCount() ||
        !IsUncovered(object))
        return false;
    lastPress = Clock::FrameCount();
    return true;
}
