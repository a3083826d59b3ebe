#include "player/tasks/TaskItemUI.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"

KIND(Hearthforge::TaskItemUI, Component)
{
    FIELD(Description);
    FIELD(Counter_Text);
    FIELD(Way_Text);
    FIELD(Image);
    FIELD(Counter_Image);
}
