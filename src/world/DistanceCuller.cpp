#include "world/DistanceCuller.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

RECORD(DistanceCuller::Group)
{
    FIELD(distance);
    FIELD(renderers);
    FIELD(canvases);
}

KIND(DistanceCuller, Component)
{
    FIELD(groups);
    FIELD(interval);
}

// Many don't check in the same frame.
void DistanceCuller::OnEnabled()
{
    nextCheck = Clock::GameTime() + Random::Shared().Between(0, interval);
}

void DistanceCuller::OnFrame()
{
    if (Clock::GameTime() < nextCheck)
        return;
    nextCheck = Clock::GameTime() + interval;
    const Camera* camera = Camera::Main();
    if (!camera)
        return ShowAll();
    const Vec3 eyes = camera->Object().Position();
    for (const Group& group : groups) {
        Cull(group.renderers, eyes, group.distance);
        Cull(group.canvases, eyes, group.distance);
    }
}

template <class T>
void DistanceCuller::Cull(const std::vector<Ref<T>>& things, const Vec3& eyes, float distance)
{
    for (const Ref<T>& thing : things) {
        if (!thing)
            continue;
        if (glm::distance(thing->Object().Position(), eyes) > distance) {
            if (!thing->IsEnabled())
                continue;
            thing->SetEnabled(false);
            hiddenByUs.push_back(thing);
        } else if (std::erase(hiddenByUs, Ref<Component>(thing)) > 0) {
            thing->SetEnabled(true);
        }
    }
}

void DistanceCuller::ShowAll()
{
    for (const Ref<Component>& thing : std::exchange(hiddenByUs, {}))
        if (thing)
            thing->SetEnabled(true);
}

void DistanceCuller::OnDisabled()
{
    ShowAll();
}
