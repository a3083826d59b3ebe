/*
 * One level drives all that burns at night. OnFrame moves it towards Target, Apply gives it to the
 * shaders and the real lamps, PickLamps chooses which of those shine, and traffic hears of it
 * every two seconds. Rehearse skips the fade through Snap. The forced level and the wish for a
 * rescan are static, so all instances share them.
 */
#include "world/NightStreetLights.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/render/Light.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"
#include "packages/sky/LampMap.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "world/DayNightManager.h"
#include "world/DayNightVisuals.h"
#include "world/NightLightPatch.h"
#include "world/PlayerHeadlights.h"
#include "world/WeatherManager.h"

#include <algorithm>

KIND(NightStreetLights, Component)
{
    FIELD(lightTexture);
    FIELD(lightRect);
    FIELD(lightHeight);
    FIELD(intensity);
    FIELD(fadeSeconds);
    FIELD(lampLights);
    FIELD(activeLampLights);
    FIELD(lampLightDistance);
}

static const PropertyId picture("_NightLightTex"), rectangle("_NightLightRect"), heights("_NightLightHeight"),
    strength("_NightLightIntensity");
static const KeywordSet lampsBurn = Keyword("PLOVAN_NIGHT_LIGHT");

static constexpr double LampPickInterval = 0.5, TrafficCheckInterval = 2; // s
static constexpr float TrafficLightsFrom = 0.4f;
static constexpr float LevelInRain = 0.45f; // by day

bool NightStreetLights::rescanRequested = false;
float NightStreetLights::forcedLevel = -1;

void NightStreetLights::RequestRescan()
{
    rescanRequested = true;
}

void NightStreetLights::Rehearse(float forced)
{
    forcedLevel = forced;
    for (NightStreetLights* lights : Find::All<NightStreetLights>())
        lights->Snap();
}

// The hero counts while his object is active, otherwise the car being driven. With neither there
// is no place, and PickLamps leaves the lamps as they are.
std::optional<Vec3> NightStreetLights::PlayerAt()
{
    const Hearthforge::HeroPlayerScript* hero = Hearthforge::HeroPlayerScript::Instance.Get();
    if (hero && hero->Object().IsActive())
        return hero->Object().Position();
    const Ref<CarController> car = CarController::ActivePlayerCar;
    return car ? std::optional(car->Object().Position()) : std::nullopt;
}

void NightStreetLights::OnStarted()
{
    if (lightTexture) {
        ShaderGlobals::SetTexture(picture, lightTexture);
        ShaderGlobals::SetVector(rectangle, lightRect);
        ShaderGlobals::SetVector(heights, lightHeight);
    }
    if (!NightLightPatch::Active)
        NightLightPatch::Clear();
    // The beam is a single set of global shader values, so a second PlayerHeadlights would write
    // over the first.
    if (!Find::First<PlayerHeadlights>(true))
        Object().Add<PlayerHeadlights>();
    for (const Ref<Light>& lamp : lampLights) {
        // A missing lamp still gets an entry, so that both lists keep the same indices. This has
        // to come before Snap, whose Apply overwrites the authored intensities.
        lampIntensity.push_back(lamp ? lamp->intensity : 0);
        if (lamp)
            lamp->SetEnabled(false);
    }
    hasStarted = true;
    Snap(); // nobody has seen them before
}

void NightStreetLights::OnDisabled()
{
    level = 0;
    Apply();
}

// A forced level goes before everything, then night or rain, whichever is stronger. By day, with a
// night factor of 0, a gloom of 1 gives 0.45, just above the 0.4 from which traffic drives with
// lights.
float NightStreetLights::Target()
{
    if (forcedLevel >= 0)
        return forcedLevel;
    if (DayNightVisuals::Instance)
        return std::max(DayNightVisuals::NightFactor, LevelInRain * WeatherManager::Gloom());
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock && clock->isDark ? 1.0f : 0.0f;
}

void NightStreetLights::Snap()
{
    // Rehearse can reach one that hasn't started. OnStarted then takes the forced level itself,
    // after noting the lamps' intensities.
    if (!hasStarted)
        return;
    level = Target();
    Apply();
    PickLamps();
}

void NightStreetLights::OnFrame()
{
    // With 3 seconds a frame of 0.03 s moves the level by 0.01. The lower bound keeps a fade of 0
    // from dividing by zero.
    level = Space::MoveTowards(level, Target(), Clock::GameFrame() / std::max(fadeSeconds, 0.01f));
    Apply();
    // Taking the request also clears it, so many in one frame cost a single renewal.
    if (std::exchange(rescanRequested, false)) {
        LampMap::Renew();
        NightLightPatch::Renew();
    }
    if (level > 0 && Clock::GameTime() >= nextLampPick) {
        nextLampPick = Clock::GameTime() + LampPickInterval;
        PickLamps();
    }
    if (Clock::GameTime() >= nextTrafficCheck && TrafficManager::Instance) {
        nextTrafficCheck = Clock::GameTime() + TrafficCheckInterval;
        TrafficManager::Instance->SetLights(level >= TrafficLightsFrom);
    }
}

void NightStreetLights::Apply() const
{
    ShaderGlobals::SetFloat(strength, level * intensity);
    ShaderGlobals::SetKeyword(lampsBurn, level > 0);
    // Goes by the intensities noted at the start, so lampLights must not become shorter
    // afterwards. Lamps are only switched off here, at exactly 0; switching on is left to
    // PickLamps.
    for (size_t i = 0; i < lampIntensity.size(); ++i)
        if (Light* lamp = lampLights[i].Get()) {
            lamp->intensity = level * lampIntensity[i];
            if (level == 0)
                lamp->SetEnabled(false);
        }
}

void NightStreetLights::PickLamps()
{
    const std::optional<Vec3> player = PlayerAt();
    if (!player || level == 0)
        return;
    Borrowed<std::pair<float, Light*>> nearest;
    for (const Ref<Light>& lamp : lampLights) {
        if (!lamp)
            continue;
        lamp->SetEnabled(false);
        const float distance = glm::distance(lamp->Object().Position(), *player);
        if (distance <= lampLightDistance)
            nearest->emplace_back(distance, lamp.Get());
    }
    // Pairs sort by distance first, so the front of the list holds the lamps to light.
    std::ranges::sort(*nearest);
    for (size_t i = 0; i < std::min(nearest->size(), size_t(activeLampLights)); ++i)
        (*nearest)[i].second->SetEnabled(true);
}
