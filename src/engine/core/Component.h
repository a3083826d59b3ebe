// The base of everything that gives a scene object its behaviour.
//
// The order of the calls: OnCreated once, when the object is first active in the scene; OnEnabled each time
// the component comes alive; OnStarted before its first frame; then OnFrame, OnLateFrame (after all OnFrame
// work and animation) and OnPhysicsStep; OnDisabled whenever it stops being alive, also through an ancestor,
// and always before OnDestroyed. An exception ends the call that threw it, is logged, and the frame goes on.
#pragma once

#include "engine/core/DelayedCalls.h"
#include "engine/core/Found.h"
#include "engine/core/Routine.h"
#include "engine/core/RunningCall.h"

#include <string_view>

class Collider;
class SceneObject;
enum class KeepPose;
struct Collision;

template <class T>
struct MembersOf; // defined by KIND in Members.h

// The first line of every component: its registration in the .cpp sees private members too.
#define MEMBERS_BY_NAME                                                                                      \
    template <class>                                                                                         \
    friend struct ::MembersOf;

class Component : public Referable {
public:
    ~Component() override;

    SceneObject& Object() const { return *object; }

    // The component's own switch, and whether it is alive: switched on, on an object active in the scene.
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return isAlive; }

    void Destroy(); // only this component, at once

    // The first step runs at once. A routine ends with its object's deactivation or destruction; switching
    // the component off doesn't end it.
    RoutineHandle StartRoutine(Routine routine);
    void StopAllRoutines();

    // Calls on game time: CallLater("Finish", 1) or CallLater(&Shop::Finish, 1). They survive deactivation
    // and die with the component.
    void CallLater(const DelayedOperation& operation, float seconds);
    void CallRepeatedly(const DelayedOperation& operation, float firstAfter, float every);
    void CancelCalls(const DelayedOperation& operation);
    void CancelAllCalls();
    bool IsCallPending(const DelayedOperation& operation) const;

    // Neighbours on the same object.
    template <class T>
    Found<T> Get() const;

    // The border at which exceptions of a callback end.
    template <class Do>
    void Guarded(const char* callback, Do&& call)
    {
        const RunningCall running(&GetKind(), callback);
        try {
            call();
        } catch (...) {
            ReportException(callback);
        }
    }
    void ReportException(const char* callback) const; // inside a catch block

protected:
    Component() = default;

    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnPhysicsStep() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    // Its object has got another parent, or another place among its siblings.
    virtual void OnMovedInTree(SceneObject* /*formerParent*/, KeepPose /*kept*/) {}

    // Something came into, is in or has left a trigger of this object, or this object's collider one of
    // theirs. Nothing leaves because it was switched off or destroyed.
    virtual void OnTriggerEntered(Collider& /*visitor*/) {}
    virtual void OnTriggerStayed(Collider& /*visitor*/) {}
    virtual void OnTriggerLeft(Collider& /*visitor*/) {}
    virtual void OnCollided(const Collision& /*collision*/) {}

    virtual void OnAppPaused() {}
    virtual void OnAppResumed() {}
    virtual void OnFocusLost() {}
    virtual void OnAppQuitting() {}

private:
    friend class Kind;
    friend class SceneObject;
    friend class Components;
    friend class Contacts;
    friend class DelayedCalls;
    friend class Routines;
    friend class TriggerVisits;
    template <class>
    friend struct ::MembersOf;

    SceneObject* object = nullptr;
    Component* copy = nullptr; // while its object is being copied
    uint32_t instanceIndex = 0;
    uint32_t runIndex = 0;
    uint32_t firstRoutine = 0;
    uint32_t firstDelayedCall = 0;
    bool isEnabled = true;
    bool isAlive = false;
    bool isCreated = false;
    bool isStarted = false;
    bool isRunning = false; // in the lists of the frame calls
    bool isWaiting = false; // for the next frame to begin
    bool isDestroyed = false;
};
