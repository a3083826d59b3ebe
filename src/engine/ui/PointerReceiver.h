// The base of components that react to mouse and fingers on their element.
//
// A press belongs to the topmost element under it, and there to all receivers on the nearest object at or
// above that element which has any. A click is a press and its release on the same object, unless somebody
// wanted the way between them as a drag.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

struct Pointer {
    int64_t finger = 0; // the mouse is -1
    Vec2 position{0};   // pixels from the lower left corner
    Vec2 movement{0};   // since the last frame
    Vec2 pressedAt{0};
    bool isFinger = false; // also a mouse that plays one
    bool isDragging = false;
    Ref<SceneObject> pressed; // the object whose receivers got the press
    Ref<SceneObject> over;    // the topmost element under it now
};

class PointerReceiver : public Component {
    MEMBERS_BY_NAME

public:
    // What others lie on leaves them the fingers that miss them by little.
    virtual bool IsGround() const { return false; }

protected:
    friend class Pointers;

    virtual void OnPointerEntered(const Pointer& /*pointer*/) {}
    virtual void OnPointerLeft(const Pointer& /*pointer*/) {}
    virtual void OnPressed(const Pointer& /*pointer*/) {}
    virtual void OnReleased(const Pointer& /*pointer*/) {} // wherever that is
    virtual void OnClicked(const Pointer& /*pointer*/) {}
    virtual void OnDragged(const Pointer& /*pointer*/) {}
    virtual void OnScrolled(const Pointer& /*pointer*/, float /*notches*/) {}

    // Receivers that want drags get them although a press lies on something above them, such as a button in
    // a list; the press is then no click any more.
    virtual bool WantsDrags() const { return false; }
    virtual bool WantsScrolls() const { return false; }

    // A press that slides from one of these to another is that one's from then on.
    virtual bool TakesSlides() const { return false; }
};
