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

// What it uncovers doesn't get the same press.
void KeyPress::OnFrame()
{
    static int64_t lastPress = -1;
    if (!Input::WentDown(key) || lastPress == Clock::FrameCount() || !IsUncovered())
        return;
    lastPress = Clock::FrameCount();
    Get<Button>()->Press();
}

bool KeyPress::IsUncovered() const
{
    const auto corners = Get<Rectangle>()->WorldCorners();
    const Vec2 middle = Canvas::Of(Object())->Root().ToScreen((corners[0] + corners[2]) * 0.5f);
    const SceneObject* top = Pointers::TopAt(middle);
    return top && top->IsBelow(Object());
}
