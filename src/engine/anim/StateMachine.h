// What a body can do and when it changes from one thing to the next: plain data that many bodies share.
//
// As an asset "person" is assets/animations/person.xml; StateMachineReader.h shows how it is written.
#pragma once

#include "engine/anim/Clip.h"

#include <memory>
#include <string>
#include <vector>

struct StateMachine {
    enum class ParameterKind { Float, Bool, Trigger }; // a trigger is off again once it has led somewhere
    struct Parameter {
        std::string name;
        ParameterKind kind = ParameterKind::Float;
        float value = 0;
    };

    enum class Test { IsOn, IsOff, IsAbove, IsBelow };
    struct Condition {
        int parameter = 0;
        Test test = Test::IsOn;
        float value = 0;
    };
    struct Transition {
        int to = 0;
        std::vector<Condition> conditions; // all of them
        float after = 0;                   // how much of the state must have been played: 1 is once through
        float fade = 0.25f;                // seconds
    };

    struct Motion {
        std::string clip;
        float at = 0;         // the blend parameter's value for this clip alone; ascending
        bool isInStep = true; // with the others, so that feet match; standing still needs no step
    };
    struct Event {
        float at = 0; // 0..1 of the state
        std::string operation;
    };
    struct State {
        std::string name;
        std::vector<Motion> motions; // none: the layers below show through
        int blend = -1;              // the parameter that leads from one motion to the next
        float speed = 1;
        int rate = -1; // a parameter that speed is multiplied by
        bool loops = true;
        bool startsAnywhere = false; // so that neighbours don't move alike
        std::vector<Transition> transitions;
        std::vector<Event> events;
    };

    struct Layer {
        std::string name;
        float weight = 1;
        std::vector<std::string> bones;  // it moves these and all below them; none: everything
        std::vector<State> states;       // it starts in the first
        std::vector<Transition> fromAny; // out of every state but the one they lead to
    };

    std::vector<std::string> clipSets; // where its clips come from
    std::vector<std::shared_ptr<ClipSet>> clips;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers; // later ones on top

    bool Uses(const std::string& clip) const;
};
