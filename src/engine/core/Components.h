// Everything that lives in the scenes, kind by kind: who gets the calls of a frame, and who can be found.
//
// Calls go kind by kind in the order of the kinds' numbers, then of their names. What comes alive during a
// frame starts before it is drawn, and gets its first calls in the next.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Kind;
class SceneObject;

class Components {
public:
    enum class Moment { AppPaused, AppResumed, FocusLost, AppQuitting };

    static bool StartNew(); // false: nothing was new
    static void CallFrame();
    static void CallLateFrame();
    static void CallPhysicsStep();
    static void Tell(Moment moment);                     // all live components
    static void LiveOnlyBelow(const SceneObject* awake); // the frame calls of all others rest; none: nobody's
    static void FreeDestroyed();                         // at the end of a frame

    // Of a kind and those derived from it, in the loaded scenes; in hierarchy order.
    static void FindAll(const Kind& kind, bool hiddenToo, std::vector<Component*>& found);
    static Component* FindFirst(const Kind& kind, bool hiddenToo);

    static void ReportException(const Component& component, const char* callback); // inside a catch block

private:
    friend class Component;
    friend class SceneObject;

    static void EnterScene(Component& component);
    static void LeaveScene(Component& component);
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void Destroy(Component& component); // OnDestroyed, then every reference reads as none
    static void FreeLater(Referable& dead);
};
