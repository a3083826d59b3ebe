#include "world/NightInteriorLight.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Drawable.h"
#include "engine/render/Light.h"
#include "world/DayNightManager.h"
#include "world/DayNightVisuals.h"
#include "world/NightStreetLights.h"

#include <algorithm>

KIND(NightInteriorLight, Component)
{
    FIELD(lights);
    FIELD(glows);
    FIELD(activeDistance);
    FIELD(fadeSeconds);
}

static const PropertyId tint("_TintColor");

void NightInteriorLight::OnCreated()
{
    if (lights.empty())
        for (Light* light : Object().GetAllBelow<Light>(true))
            lights.emplace_back(light);
    for (const Ref<Light>& light : lights)
        fullIntensity.push_back(light->intensity);
    for (const Ref<Drawable>& glow : glows)
        fullGlow.push_back(glow->materials.At(0)->GetColor(tint));
    Shine();
}

bool NightInteriorLight::IsNight()
{
    if (DayNightVisuals::Instance)
        return DayNightVisuals::NightFactor >= 0.5f;
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock && clock->isDark;
}

void NightInteriorLight::OnFrame()
{
    const std::optional<Vec3> player = NightStreetLights::PlayerAt();
    const bool isNear = !player || glm::distance(*player, Object().Position()) <= activeDistance;
    const float goal = IsNight() && isNear ? 1.0f : 0.0f;
    if (goal == level)
        return;
    level = Space::MoveTowards(level, goal, Clock::GameFrame() / std::max(fadeSeconds, 0.01f));
    Shine();
}

void NightInteriorLight::Shine()
{
    for (size_t i = 0; i < lights.size(); ++i)
        if (lights[i]) {
            lights[i]->intensity = fullIntensity[i] * level;
            lights[i]->SetEnabled(level > 0);
        }
    for (size_t i = 0; i < glows.size(); ++i)
        if (glows[i]) {
            const Color& full = fullGlow[i];
            glows[i]->values.SetColor(tint, {full.r, full.g, full.b, full.a * level});
            glows[i]->SetEnabled(level > 0);
        }
}
