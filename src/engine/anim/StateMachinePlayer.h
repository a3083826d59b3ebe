// Plays a state machine on one skeleton. States, parameters and clips that don't exist are skipped.
#pragma once

#include "engine/anim/LayerPlayer.h"

#include <memory>

class StateMachinePlayer {
public:
    // The machine and the clips must outlive it.
    StateMachinePlayer(const StateMachine& machine, const Skeleton& skeleton,
                       std::span<const Clip* const> clips);
    StateMachinePlayer(const StateMachinePlayer&) = delete;
    StateMachinePlayer& operator=(const StateMachinePlayer&) = delete;

    void SetFloat(std::string_view name, float value);
    void GlideFloat(std::string_view name, float value, float damping, float seconds); // damping slows it
    void SetBool(std::string_view name, bool isOn) { SetFloat(name, isOn); }
    void SetTrigger(std::string_view name) { SetFloat(name, 1); }
    float GetFloat(std::string_view name) const;

    LayerPlayer* Layer(int number)
    {
        return number >= 0 && number < int(layers.size()) ? &layers[size_t(number)] : nullptr;
    }
    void Rewind(); // the first states from their start, and the parameters as written

    void Advance(float seconds);

    // What the last step led to, of the first so many nodes. Poses are made for those who ask: nobody does
    // for a body out of sight.
    std::span<const Pose> CurrentPose(size_t nodes = SIZE_MAX);
    const LayerPlayer::Outcome& Outcome() const { return outcome; }
    std::span<const BoundClip> Clips() const;        // those that its states use
    std::span<const BoundClip::Moves> Moves() const; // what any state may change

private:
    float* Find(std::string_view name); // of a parameter

    // Bodies with the same bones share what a machine's clips do to them.
    struct Fitted;
    static std::shared_ptr<const Fitted> Fit(const StateMachine& machine, const Skeleton& skeleton,
                                             std::span<const Clip* const> sources);

    const StateMachine& machine;
    std::shared_ptr<const Fitted> fitted;
    std::vector<LayerPlayer> layers;
    std::vector<float> values; // of the parameters
    std::vector<Pose> rest, pose;
    size_t posedNodes = 0;
    LayerPlayer::Outcome outcome;
};
