// Does something when it is clicked. Code finds it by the operation that it calls, as names and places
// change.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Button : public Selectable {
    MEMBERS_BY_NAME

public:
    Event<> onClick;
    bool isForGood = false;    // nothing that it does is taken back: it waits until one can have read it
    static Event<> onAnyPress; // of all buttons, before they do anything

    // Those whose authored handlers call an operation of this name, hidden ones too: below an object, or
    // in all scenes.
    static Found<Button> Calling(std::string_view operation, const SceneObject* below = nullptr);
    static std::vector<Button*> AllCalling(std::string_view operation, const SceneObject* below = nullptr);

    void Press(); // by code: as a click, unless it can't be used

protected:
    void OnClicked(const Pointer& pointer) override;
};
