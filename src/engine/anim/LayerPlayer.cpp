/*
 * Runs one layer in two halves. Advance follows transitions, moves the time of the current and the
 * next state on, and collects movement and events. AddTo later turns those times into a pose and
 * lays it over the layers below. Both get a state's clips and shares from MixOf, so pace and pose
 * agree. A fade lasts as long as `next` has a state; if another begins meanwhile, it starts from a
 * frozen pose.
 */
#include "engine/anim/LayerPlayer.h"

#include "engine/anim/PoseBlend.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace {

float PartOf(double time, bool loops)
{
    // Looping, 2.25 gives 0.25 and -0.25 gives 0.75; otherwise the time stops at 0 or 1.
    return float(loops ? time - std::floor(time) : std::clamp(time, 0.0, 1.0));
}

// The way from one pose to another, as seen from the first.
Pose WayBetween(const Pose& from, const Pose& to)
{
    // Undoing the first rotation gives the way in the first pose's own axes, so that ways can be
    // chained whichever way the body faces.
    const Quat back = glm::inverse(from.rotation);
    return {back * (to.position - from.position), back * to.rotation, Vec3(1)};
}

void Add(Pose& way, const Pose& more, float weight)
{
    // The position comes first: it must be turned by the rotation reached before this piece, not
    // by the one after it. With a weight of 0.5, a quarter turn adds an eighth.
    way.position += way.rotation * more.position * weight;
    way.rotation = glm::normalize(way.rotation * glm::slerp(Quat(1, 0, 0, 0), more.rotation, weight));
}

void AddMovement(const BoundClip& clip, double from, double to, bool loops, float weight, Pose& movement)
{
    const auto at = [&clip](float part) { return clip.SampleTop(part * clip.Length()); };
    const float start = PartOf(from, loops), end = PartOf(to, loops);
    // Going from 0.9 to 1.2, the clip jumps back to its start. The way is therefore 0.9 to 1 and
    // then 0 to 0.2; straight from 0.9 to 0.2 would pull the body back.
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
    // The mask gets its size only if the layer names bones, so an empty mask means the whole body.
    // A name that isn't found marks nothing, and a layer with only such names moves nothing.
    for (const std::string& bone : data.bones) {
        mask.resize(pose.size());
        skeleton.MarkBelow(skeleton.Find(bone), mask);
    }
    for (const StateMachine::State& state : data.states) {
        // A state is kept even if none of its clips exist, because transitions refer to states by
        // index.
        states.push_back({&state, {}});
        for (const StateMachine::Motion& motion : state.motions) {
            const auto clip = std::ranges::find(clips, motion.clip, &BoundClip::Name);
            if (clip != clips.end())
                states.back().motions.push_back({&*clip, motion.at, motion.isInStep});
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
    if (state.data->startsAnywhere && from == 0)
        from = Random::Shared().Value();
    const float length = state.motions.empty() ? 0 : state.motions[0].clip->Length();
    // `heard` starts a little before the entry point, so that an event exactly there, such as one
    // at 0, is still told by the first step.
    const Playing entered{&state, from, from - 1e-6, from * length};
    if (seconds <= 0) {
        current = entered;
        next = {};
        isCut = false;
        return;
    }
    // Only two states can be mixed. When a fade is interrupted, its target becomes `current`, but
    // the last pose mixed by AddTo stands in for it until the new fade ends.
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
    // No transition is looked at while a fade runs.
    if (!next.state)
        FollowTransitions(machine, values);

    // `fadeLength` is above 0 here, since Enter sets `next` only for a positive fade. After 0.1 of
    // 0.25 seconds the share is 0.4, and the current state's movement counts 0.6.
    const float share = next.state ? std::min(fade / fadeLength, 1.0f) : 0;
    // A frozen pose has no time to move on, and so brings neither movement nor events.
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
        // The time isn't wrapped in looping states: an `after` of 1.5 means one and a half times
        // through. Without conditions, this alone decides.
        return current.time >= transition.after &&
               std::ranges::all_of(transition.conditions, [&](const StateMachine::Condition& condition) {
                   return Holds(condition, values[size_t(condition.parameter)]);
               });
    };
    const auto follow = [&](const std::vector<StateMachine::Transition>& transitions) {
        const auto found = std::ranges::find_if(transitions, holds);
        if (found == transitions.end())
            return false;
        // Triggers are used up only by the transition that is followed. The values are shared, so
        // layers that advance later find them off.
        for (const StateMachine::Condition& condition : found->conditions)
            if (machine.parameters[size_t(condition.parameter)].kind == StateMachine::ParameterKind::Trigger)
                values[size_t(condition.parameter)] = 0;
        Enter(states[size_t(found->to)], found->fade, 0);
        return true;
    };
    // The state's own transitions go before those from any state, and in each list the first that
    // holds wins.
    if (!follow(current.state->data->transitions))
        follow(data.fromAny);
}

void LayerPlayer::Step(Playing& playing, float seconds, std::span<const float> values, float weight,
                       Outcome& outcome)
{
    const StateMachine::State& state = *playing.state->data;
    const Mix mix = MixOf(*playing.state, values);
    const float passed = seconds * state.speed * (state.rate == -1 ? 1 : values[size_t(state.rate)]);
    const double before = playing.time;
    // Time counts rounds, not seconds: 0.1 seconds of a mix that takes 2 add 0.05.
    playing.time += passed / mix.seconds;
    playing.seconds += passed;

    for (const Part& part : mix.parts)
        if (part.motion && part.motion->isInStep && part.motion->clip->MovesTop())
            AddMovement(*part.motion->clip, before, playing.time, state.loops, weight * part.share,
                        outcome.movement);

    for (const StateMachine::Event& event : state.events) {
        // Shifting by `at` makes the event fall on whole numbers: for 0.5, going from 1.45 to 1.55
        // gives 0.95 and 1.05, whose floors differ.
        const bool isPassed = state.loops
                                  ? std::floor(playing.heard - event.at) < std::floor(playing.time - event.at)
                                  : playing.heard < event.at && event.at <= playing.time;
        if (isPassed)
            outcome.events.push_back(event.operation);
    }
    // Never goes back, so that playing backwards and forwards again doesn't repeat events already
    // told.
    playing.heard = std::max(playing.heard, playing.time);
}

LayerPlayer::Mix LayerPlayer::MixOf(const State& state, std::span<const float> values)
{
    Mix mix;
    const std::vector<Motion>& motions = state.motions;
    if (motions.empty())
        return mix;
    size_t first = 0;
    float share = 0;
    if (state.data->blend != -1) {
        const float value = values[size_t(state.data->blend)];
        // Finds the last motion at or below the value. With motions at 0, 2 and 6, a value of 3
        // lies between the last two with a share of 1 / 4 = 0.25. Outside the range, the nearest
        // motion plays alone.
        while (first + 1 < motions.size() && motions[first + 1].at <= value)
            ++first;
        if (first + 1 < motions.size() && motions[first].at < value)
            share = (value - motions[first].at) / (motions[first + 1].at - motions[first].at);
    }
    mix.parts[0] = {&motions[first], 1 - share};
    if (share > 0)
        mix.parts[1] = {&motions[first + 1], share};

    // The steps of two clips are mixed, and so is their pace.
    float rate = 0, shares = 0;
    // Rounds per second are averaged, not lengths: equal shares of clips of 1 and 0.5 seconds give
    // 0.5 + 1 = 1.5 rounds, or 0.67 seconds. Dividing by `shares` keeps a motion out of step from
    // slowing the others. Without any usable length, `seconds` stays 1, so Step never divides by
    // zero.
    for (const Part& part : mix.parts)
        if (part.motion && part.motion->isInStep && part.motion->clip->Length() > 0) {
            rate += part.share / part.motion->clip->Length();
            shares += part.share;
        }
    if (rate > 0)
        mix.seconds = shares / rate;
    else if (motions[first].clip->Length() > 0)
        mix.seconds = motions[first].clip->Length();
    return mix;
}

void LayerPlayer::PoseState(const Playing& playing, std::span<const float> values,
                            std::span<const Pose> below, std::span<Pose> result)
{
    const bool loops = playing.state->data->loops;
    const auto sample = [&](const Part& part, std::span<Pose> to) {
        // Starting from the pose below lets a state without motions show the lower layers, also in
        // the middle of a fade.
        std::ranges::copy(below, to.begin());
        to = to.first(below.size());
        if (!part.motion)
            return;
        const float length = part.motion->clip->Length();
        // Motions in step share the state's rounds, so their feet meet at the same part of the
        // clip; the others run at their own length.
        const double time = part.motion->isInStep || length <= 0 ? playing.time : playing.seconds / length;
        part.motion->clip->Sample(PartOf(time, loops) * length, to);
    };
    const Mix mix = MixOf(*playing.state, values);
    // A value that glides to its end never quite gets there, and a second clip is dear.
    constexpr float Unseen = 0.01f;
    const float second = mix.parts[1].share;
    // A share of 0.995 samples the second clip alone, 0.005 the first alone.
    sample(mix.parts[second > 1 - Unseen ? 1 : 0], result);
    if (second > Unseen && second <= 1 - Unseen) {
        sample(mix.parts[1], secondPose);
        BlendPose(result, secondPose, second);
    }
}

void LayerPlayer::AddTo(std::span<Pose> result, std::span<const float> values)
{
    if (!current.state || (current.state->motions.empty() && !next.state))
        return;
    // The mix stays in `pose` after the call, because Enter may freeze it. `result` must stay
    // unchanged until the end, as both states read it as the pose below.
    const std::span<Pose> own = std::span(pose).first(result.size());
    if (isCut)
        std::copy_n(cut.begin(), own.size(), own.begin());
    else
        PoseState(current, values, result, own);
    if (next.state) {
        PoseState(next, values, result, nextPose);
        BlendPose(own, nextPose, fade / fadeLength);
    }
    if (mask.empty() && data.weight == 1)
        std::ranges::copy(own, result.begin());
    else
        BlendPose(result, own, data.weight, mask.empty() ? nullptr : &mask);
}
