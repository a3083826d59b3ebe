/*
 * Tells whether a state in any layer names the clip, so that unused clips needn't be bound.
 */
#include "engine/anim/StateMachine.h"

#include <algorithm>

bool StateMachine::Uses(const std::string& clip) const
{
    for (const Layer& layer : layers)
        for (const State& state : layer.states)
            if (std::ranges::find(state.motions, clip, &Motion::clip) != state.motions.end())
                return true;
    return false;
}
