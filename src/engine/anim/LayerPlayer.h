// One layer of a state machine at work: the state it is in, and the one it fades to.
#pragma once

#include "engine/anim/BoundClip.h"
#include "engine/anim/StateMachine.h"

#include <span>
#include <string_view>
#include <vector>

class LayerPlayer {
public:
    // What a step brings besides the pose.
    struct Outcome {
        Pose movement; // of the skeleton's top, as seen from where it stood
        std::vector<std::string_view> events;
    };

    // Everything handed over must outlive it.
    LayerPlayer(const StateMachine::Layer& layer, const Skeleton& skeleton, std::span<const BoundClip> clips);

    bool HasState(std::string_view name) const { return Find(name) != nullptr; }
    void Enter(std::string_view state, float seconds, float from); // 0..1 of the state
    void Rewind();

    std::string_view CurrentState() const
    {
        return current.state ? current.state->data->name : std::string_view();
    }
    std::string_view NextState() const { return next.state ? next.state->data->name : std::string_view(); }
    double TimeOfCurrent() const { return current.time; }

    // `values` are the machine's parameters; a trigger that led somewhere is switched off there.
    void Advance(float seconds, const StateMachine& machine, std::span<float> values, Outcome& outcome);
    void AddTo(std::span<Pose> result, std::span<const float> values);

private:
    struct Motion {
        const BoundClip* clip;
        float at;
        bool isInStep;
    };
    struct State {
        const StateMachine::State* data;
        std::vector<Motion> motions; // those that have a clip
    };
    struct Playing {
        const State* state = nullptr;
        double time = 0;    // 1 is once through
        double heard = 0;   // events up to here were told
        double seconds = 0; // for motions that don't keep step
    };
    // The motions between which a state's blend parameter lies, with their shares.
    struct Part {
        const Motion* motion = nullptr;
        float share = 0;
    };
    struct Mix {
        Part parts[2];
        float seconds = 1; // once through
    };

    const State* Find(std::string_view name) const;
    void Enter(const State& state, float seconds, float from);
    void FollowTransitions(const StateMachine& machine, std::span<float> values);
    static void Step(Playing& playing, float seconds, std::span<const float> values, float weight,
                     Outcome& outcome);
    static Mix MixOf(const State& state, std::span<const float> values);
    void PoseState(const Playing& playing, std::span<const float> values, std::span<const Pose> below,
                   std::span<Pose> result);

    const StateMachine::Layer& data;
    std::vector<State> states;
    std::vector<bool> mask;
    Playing current, next;
    float fade = 0, fadeLength = 0;

    std::vector<Pose> pose, nextPose, secondPose;
    std::vector<Pose> cut; // where a fade was when the next one began
    bool isCut = false;
};
