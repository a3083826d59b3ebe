#include "world/NightInteriorLight.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "packages/sky/DaySky.h"

#include <algorithm>

KIND(NightInteriorLight, Component)
{
    FIELD(lights);
    FIELD(activeDistance);
    FIELD(fadeSeconds);
}

void NightInteriorLight::OnCreated()
{
    if (lights.empty())
        for (Light* light : Object().GetAllBelow<Light>(true))
            lights.emplace_back(light);
    for (const Ref<Light>& light : lights)
        fullIntensity.push_back(light->intensity);
    Shine();
}

void NightInteriorLight::OnFrame()
{
    const DaySky* sky = Find::First<DaySky>();
    const Camera* eyes = Camera::Main();
    const bool isNear =
        !eyes || glm::distance(eyes->Object().Position(), Object().Position()) <= activeDistance;
    const float goal = sky && sky->Darkness() >= 0.5f && isNear ? 1.0f : 0.0f;
    if (goal == level)
        return;
    const float step = Clock::GameFrame() / std::max(fadeSeconds, 0.01f);
    level = std::clamp(goal, level - step, level + step);
    Shine();
}

void NightInteriorLight::Shine()
{
    for (size_t i = 0; i < lights.size(); ++i)
        if (lights[i]) {
            lights[i]->intensity = fullIntensity[i] * level;
            lights[i]->SetEnabled(level > 0);
        }
}
