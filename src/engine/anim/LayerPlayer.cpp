#include "engine/anim/LayerPlayer.h"

#include "engine/anim/PoseBlend.h"

#include <algorithm>
#include <cmath>

namespace {

float PartOf(double time, bool loops)
{
    return float(loops ? time - std::floor(time) : std::clamp(time, 0.0, 1.0));
}

// The way from one pose to another, as seen from the first.
Pose WayBetween(const Pose& from, const Pose& to)
{
    const Quat back = glm::inverse(from.rotation);
    return {back * (to.position - from.position), back * to.rotation, Vec3(1)};
}

void Add(Pose& way, const Pose& more, float weight)
{
    way.position += way.rotation * more.position * weight;
    way.rotation = glm::normalize(way.rotation * glm::slerp(Quat(1, 0, 0, 0), more.rotation, weight));
}

void AddMovement(const BoundClip* clip, double from, double to, bool loops, float weight, Pose& movement)
{
    if (!clip || !clip->MovesTop() || weight <= 0)
        return;
    const auto at = [clip](float part) { return clip->SampleTop(part * clip->Length()); };
    const float start = PartOf(from, loops), end = PartOf(to, loops);
    if (loops && std::floor(from) < std::floor(to)) {
        Add(movement, WayBetween(at(start), at(1)), weight);
        Add(movement, WayBetween(at(0), at(end)), weight);
    } else {
        Add(movement, WayBetween(at(start), at(end)), weight);
    }
}

bool Holds(const StateMachine::Condition& condition, float value)
{
    switch (condition.test) {
    case StateMachine::Test::IsOn:
        return value != 0;
    case StateMachine::Test::IsOff:
        return value == 0;
    case StateMachine::Test::IsAbove:
        return value > condition.value;
    case StateMachine::Test::IsBelow:
        return value < condition.value;
    }
    return false;
}

}

LayerPlayer::LayerPlayer(const StateMachine::Layer& layer, const Skeleton& skeleton,
                         std::span<const BoundClip> clips)
    : data(layer), pose(skeleton.nodes.size())
{
    skeleton.Rest(pose);
    nextPose = secondPose = cut = pose;
    for (const std::string& bone : data.bones) {
        mask.resize(pose.size());
        skeleton.MarkBelow(skeleton.Find(bone), mask);
    }
    for (const StateMachine::State& state : data.states) {
        states.push_back({&state, {}});
        for (const StateMachine::Motion& motion : state.motions) {
            const auto clip = std::ranges::find(clips, motion.clip, &BoundClip::Name);
            states.back().clips.push_back(clip == clips.end() ? nullptr : &*clip);
        }
    }
    Rewind();
}

const LayerPlayer::State* LayerPlayer::Find(std::string_view name) const
{
    const auto found =
        std::ranges::find_if(states, [name](const State& state) { return state.data->name == name; });
    return found == states.end() ? nullptr : &*found;
}

void LayerPlayer::Rewind()
{
    if (!states.empty())
        Enter(states[0], 0, 0);
}

void LayerPlayer::Enter(std::string_view state, float seconds, float from)
{
    if (const State* found = Find(state))
        Enter(*found, seconds, from);
}

void LayerPlayer::Enter(const State& state, float seconds, float from)
{
    const Playing entered{&state, from, from - 1e-6};
    if (seconds <= 0) {
        current = entered;
        next = {};
        isCut = false;
        return;
    }
    if (next.state) {
        current = next;
        cut = pose;
        isCut = true;
    }
    next = entered;
    fade = 0;
    fadeLength = seconds;
}

void LayerPlayer::Advance(float seconds, const StateMachine& machine, std::span<float> values,
                          Outcome& outcome)
{
    if (!current.state)
        return;
    if (!next.state)
        FollowTransitions(machine, values);

    const float share = next.state ? std::min(fade / fadeLength, 1.0f) : 0;
    if (!isCut)
        Step(current, seconds, values, 1 - share, outcome);
    if (!next.state)
        return;
    Step(next, seconds, values, share, outcome);
    fade += seconds;
    if (fade >= fadeLength) {
        current = next;
        next = {};
        isCut = false;
    }
}

void LayerPlayer::FollowTransitions(const StateMachine& machine, std::span<float> values)
{
    const auto holds = [&](const StateMachine::Transition& transition) {
        return current.time >= transition.after &&
               std::ranges::all_of(transition.conditions, [&](const StateMachine::Condition& condition) {
                   return Holds(condition, values[size_t(condition.parameter)]);
               });
    };
    const auto follow = [&](const std::vector<StateMachine::Transition>& transitions) {
        const auto found = std::ranges::find_if(transitions, holds);
        if (found == transitions.end())
            return false;
        for (const StateMachine::Condition& condition : found->conditions)
            if (machine.parameters[size_t(condition.parameter)].kind == StateMachine::ParameterKind::Trigger)
                values[size_t(condition.parameter)] = 0;
        Enter(states[size_t(found->to)], found->fade, 0);
        return true;
    };
    if (!follow(current.state->data->transitions))
        follow(data.fromAny);
}

void LayerPlayer::Step(Playing& playing, float seconds, std::span<const float> values, float weight,
                       Outcome& outcome)
{
    const StateMachine::State& state = *playing.state->data;
    const Mix mix = MixOf(*playing.state, values);
    const double before = playing.time;
    playing.time += seconds * state.speed * (state.rate == -1 ? 1 : values[size_t(state.rate)]) / mix.seconds;

    AddMovement(mix.first, before, playing.time, state.loops, weight * (1 - mix.weight), outcome.movement);
    AddMovement(mix.second, before, playing.time, state.loops, weight * mix.weight, outcome.movement);

    for (const StateMachine::Event& event : state.events) {
        const bool isPassed = state.loops
                                  ? std::floor(playing.heard - event.at) < std::floor(playing.time - event.at)
                                  : playing.heard < event.at && event.at <= playing.time;
        if (isPassed)
            outcome.events.push_back(event.operation);
    }
    playing.heard = std::max(playing.heard, playing.time);
}

LayerPlayer::Mix LayerPlayer::MixOf(const State& state, std::span<const float> values)
{
    const std::vector<StateMachine::Motion>& motions = state.data->motions;
    if (motions.empty())
        return {};
    Mix mix;
    size_t first = 0;
    if (state.data->blend != -1) {
        const float value = values[size_t(state.data->blend)];
        while (first + 1 < motions.size() && motions[first + 1].at <= value)
            ++first;
        if (first + 1 < motions.size() && motions[first].at < value) {
            mix.weight = (value - motions[first].at) / (motions[first + 1].at - motions[first].at);
            mix.second = state.clips[first + 1];
        }
    }
    mix.first = state.clips[first];
    const auto length = [](const BoundClip* clip) { return clip && clip->Length() > 0 ? clip->Length() : 1; };
    mix.seconds = length(mix.first) * (1 - mix.weight) + length(mix.second) * mix.weight;
    return mix;
}

void LayerPlayer::PoseState(const Playing& playing, std::span<const float> values,
                            std::span<const Pose> below, std::span<Pose> result)
{
    const Mix mix = MixOf(*playing.state, values);
    const float part = PartOf(playing.time, playing.state->data->loops);
    std::ranges::copy(below, result.begin());
    if (mix.first)
        mix.first->Sample(part * mix.first->Length(), result);
    if (mix.second) {
        std::ranges::copy(below, secondPose.begin());
        mix.second->Sample(part * mix.second->Length(), secondPose);
        BlendPose(result, secondPose, mix.weight);
    }
}

void LayerPlayer::AddTo(std::span<Pose> result, std::span<const float> values)
{
    if (!current.state)
        return;
    if (isCut)
        pose = cut;
    else
        PoseState(current, values, result, pose);
    if (next.state) {
        PoseState(next, values, result, nextPose);
        BlendPose(pose, nextPose, fade / fadeLength);
    }
    if (mask.empty() && data.weight == 1)
        std::ranges::copy(pose, result.begin());
    else
        BlendPose(result, pose, data.weight, mask.empty() ? nullptr : &mask);
}
