#include "town/V2World.h"

#include "engine/content/Scenes.h"
#include "engine/core/Startup.h"
#include "state/EconomyService.h"
#include "state/SessionStateV2.h"

static const StartupHook hook(StartupMoment::AfterFirstScene, 1, &V2World::Init);

void V2World::Init()
{
    Scenes::Loaded().Add([](Ref<Scene> scene) { Apply(*scene); });
    Apply(*Scene::Active());
}

void V2World::Apply(const Scene& scene)
{
    if (EconomyService::IsV2() && scene.Name() == "Gameplay")
        SessionStateV2::Ensure();
}
