#include "engine/anim/StateMachinePlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

StateMachinePlayer::StateMachinePlayer(const StateMachine& stateMachine, const Skeleton& skeleton,
                                       std::span<const Clip* const> sources)
    : machine(stateMachine), rest(skeleton.nodes.size()), moves(skeleton.nodes.size())
{
    skeleton.Rest(rest);
    pose = rest;
    for (const Clip* source : sources)
        if (machine.Uses(source->name))
            clips.emplace_back(*source, skeleton).AddMoves(moves);
    if (!moves.empty())
        moves[0] = {}; // told as movement
    for (const StateMachine::Layer& layer : machine.layers)
        layers.emplace_back(layer, skeleton, clips);
    Rewind();
}

float* StateMachinePlayer::Find(std::string_view name)
{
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
    for (LayerPlayer& layer : layers)
        layer.Advance(seconds, machine, values, outcome);
    posedNodes = 0;
}

std::span<const Pose> StateMachinePlayer::CurrentPose(size_t nodes)
{
    nodes = std::min(nodes, pose.size());
    const std::span<Pose> posed = std::span(pose).first(nodes);
    if (posedNodes >= nodes)
        return posed;
    posedNodes = nodes;
    std::copy_n(rest.begin(), nodes, posed.begin());
    for (LayerPlayer& layer : layers)
        layer.AddTo(posed, values);
    posed[0] = rest[0];
    return posed;
}
