// Does something when it is clicked. Its authored handlers can be read by the name of the operation they
// call.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Button : public Selectable {
    MEMBERS_BY_NAME

public:
    Event<> onClick;

    void Press(); // by code: as a click, unless it can't be used

protected:
    void OnClicked(const Pointer& pointer) override;
};
