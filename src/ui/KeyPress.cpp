#include "ui/KeyPress.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "ui/PopupQueue.h"

KIND(KeyPress, Component)
{
    FIELD(key);
}

void KeyPress::OnFrame()
{
    if (Input::WentDown(key) && !PopupQueue::AnyOpen())
        Get<Button>()->Press();
}
