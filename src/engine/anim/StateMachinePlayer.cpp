/*
 * Holds the parameter values of one body and runs the machine's layers over them in order. Advance
 * moves states on and gathers movement and events; CurrentPose builds the pose only on request and
 * keeps it until the next Advance. Bound clips are shared between bodies through Fit.
 */
#include "engine/anim/StateMachinePlayer.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

// The layers point into `clips`, so each player holds on to this for as long as it lives.
struct StateMachinePlayer::Fitted {
    const StateMachine& machine;
    Skeleton skeleton;
    std::vector<BoundClip> clips = {};
    std::vector<BoundClip::Moves> moves = {};
};

// Where a body stands makes no difference: clips tell of its top only how far it goes.
static bool HaveSameBones(const Skeleton& one, const Skeleton& other)
{
    return std::ranges::equal(one.nodes | std::views::drop(1), other.nodes | std::views::drop(1));
}

std::shared_ptr<const StateMachinePlayer::Fitted>
StateMachinePlayer::Fit(const StateMachine& machine, const Skeleton& skeleton,
                        std::span<const Clip* const> sources)
{
    static std::vector<std::weak_ptr<const Fitted>> known;
    // The list holds weak pointers, so it keeps nothing alive. Expired ones go first, because the
    // loop below uses what it locks without a test.
    std::erase_if(known, [](const auto& each) { return each.expired(); });
    for (const std::weak_ptr<const Fitted>& each : known)
        if (const auto fitted = each.lock();
            &fitted->machine == &machine && HaveSameBones(fitted->skeleton, skeleton))
            return fitted;

    const auto fitted = std::make_shared<Fitted>(Fitted{machine, skeleton});
    TrackPlaces places(skeleton);
    fitted->clips.reserve(sources.size());
    fitted->moves.resize(skeleton.nodes.size());
    for (const Clip* source : sources)
        if (machine.Uses(source->name))
            fitted->clips.emplace_back(*source, places).AddMoves(fitted->moves);
    // Without this, applying the pose would also set the top's place, on top of the movement in
    // the outcome.
    if (!fitted->moves.empty())
        fitted->moves[0] = {}; // told as movement
    known.push_back(fitted);
    return fitted;
}

StateMachinePlayer::StateMachinePlayer(const StateMachine& stateMachine, const Skeleton& skeleton,
                                       std::span<const Clip* const> sources)
    : machine(stateMachine), fitted(Fit(machine, skeleton, sources)), rest(skeleton.nodes.size())
{
    skeleton.Rest(rest);
    pose = rest;
    for (const StateMachine::Layer& layer : machine.layers)
        layers.emplace_back(layer, skeleton, fitted->clips);
    Rewind();
}

std::span<const BoundClip> StateMachinePlayer::Clips() const
{
    return fitted->clips;
}

std::span<const BoundClip::Moves> StateMachinePlayer::Moves() const
{
    return fitted->moves;
}

float* StateMachinePlayer::Find(std::string_view name)
{
    // Values stand in the same order as the machine's parameters, so one index serves both.
    const auto found = std::ranges::find(machine.parameters, name, &StateMachine::Parameter::name);
    return found == machine.parameters.end() ? nullptr : &values[size_t(found - machine.parameters.begin())];
}

void StateMachinePlayer::SetFloat(std::string_view name, float value)
{
    GlideFloat(name, value, 0, 0);
}

void StateMachinePlayer::GlideFloat(std::string_view name, float value, float damping, float seconds)
{
    float* parameter = Find(name);
    if (parameter && std::isfinite(value)) // a speed worked out of nothing must not stop the body for good
        *parameter = damping > 0 ? glm::mix(value, *parameter, std::exp(-seconds / damping)) : value;
}

float StateMachinePlayer::GetFloat(std::string_view name) const
{
    const float* parameter = const_cast<StateMachinePlayer*>(this)->Find(name);
    return parameter ? *parameter : 0;
}

void StateMachinePlayer::Rewind()
{
    // The constructor relies on this too: until then there are no values for Find to point to.
    values.clear();
    for (const StateMachine::Parameter& parameter : machine.parameters)
        values.push_back(parameter.value);
    for (LayerPlayer& layer : layers)
        layer.Rewind();
}

void StateMachinePlayer::Advance(float seconds)
{
    outcome.movement = Pose();
    outcome.events.clear();
    // Order matters: a trigger used by one layer is already off for the next.
    for (LayerPlayer& layer : layers)
        layer.Advance(seconds, machine, values, outcome);
    posedNodes = 0;
}

std::span<const Pose> StateMachinePlayer::CurrentPose(size_t nodes)
{
    nodes = std::min(nodes, pose.size());
    const std::span<Pose> posed = std::span(pose).first(nodes);
    // A pose made for 50 nodes also serves a request for 20; a larger request builds everything
    // anew. A request for none ends here, so `posed[0]` below exists.
    if (posedNodes >= nodes)
        return posed;
    posedNodes = nodes;
    std::copy_n(rest.begin(), nodes, posed.begin());
    for (LayerPlayer& layer : layers)
        layer.AddTo(posed, values);
    // The top's travel is told as movement, so the pose must not contain it as well.
    posed[0] = rest[0];
    return posed;
}
