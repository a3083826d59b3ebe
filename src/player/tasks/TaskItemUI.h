// A task's row in the objective list.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

namespace Hearthforge {

class TaskItemUI final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> Description, Counter_Text;
    Ref<Label> Way_Text;               // where it is done, and how far that is
    Ref<Picture> Image, Counter_Image; // the counter: only where more than one report is missing
    int32_t ID = 0;
};

}
