/*
 * Lets a bird call at random intervals for as long as the routine runs. Each call first checks
 * camera, rain, night and reach, then moves the one source to a new place and plays from there. A
 * call that is left out isn't made up for: the next pause simply begins.
 */
#include "world/BirdCalls.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "packages/sky/DaySky.h"
#include "ui/sound/GameAudio.h"
#include "world/InstancedTreeRenderer.h"
#include "world/WeatherManager.h"

KIND(BirdCalls, Component)
{
    FIELD(call);
    FIELD(bird);
    FIELD(pause);
    FIELD(aside);
    FIELD(above);
    FIELD(reach);
    FIELD(sitsInTrees);
}

Routine BirdCalls::CallNowAndThen()
{
    while (true) {
        // The pause comes first, so that a bird doesn't call the moment it is enabled.
        co_await Wait::Seconds(Random::Shared().Between(pause.x, pause.y));
        Call();
    }
}

void BirdCalls::Call() const
{
    const Camera* eyes = Camera::Main();
    const DaySky* sky = Find::First<DaySky>();
    if (!eyes || WeatherManager::IsRaining() || (sky && sky->IsNight()))
        return;
    const Vec3 ears = eyes->Object().Position();
    if (reach > 0 && glm::distance(ears, Object().Position()) > reach)
        return;
    bird->Object().SetPosition(Place(ears));
    GameAudio::PlayFrom(*bird, call);
}

Vec3 BirdCalls::Place(const Vec3& ears) const
{
    using Dunmarrow::Streaming::InstancedTreeRenderer;
    Random& chance = Random::Shared();
    const Vec3 up = Space::Up * chance.Between(above.x, above.y);
    if (sitsInTrees && InstancedTreeRenderer::Instance) {
        // Only the greater distance counts for trees; the lesser one, aside.x, holds just for
        // places in the open.
        const std::vector<Vec3> trees = InstancedTreeRenderer::Instance->TreesAround(ears, aside.y);
        if (!trees.empty())
            return trees[size_t(chance.Below(int32_t(trees.size())))] + up;
    }
    // Any direction on the level. With aside {6, 14} and above {4, 8} the bird is 6 to 14 metres
    // off and 4 to 8 higher than the ears.
    const Vec3 way = Space::Yaw(chance.Between(0.0f, 360)) * Space::Forward;
    return ears + way * chance.Between(aside.x, aside.y) + up;
}
