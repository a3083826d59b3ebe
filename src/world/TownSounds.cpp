#include "world/TownSounds.h"

#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "packages/sky/DaySky.h"
#include "packages/vehicle/CarController.h"
#include "world/WeatherManager.h"

RECORD(TownLoop)
{
    FIELD(source);
    FIELD(volume);
    FIELD(byHour);
    FIELD(inDry);
    FIELD(inRain);
    FIELD(outdoors);
    FIELD(indoors);
    FIELD(fadeSeconds);
}

KIND(TownSounds, Component)
{
    FIELD(loops);
    FIELD(fromOutdoors);
}

void TownSounds::OnStarted()
{
    sky = Find::First<DaySky>();
}

static bool IsIndoors()
{
    constexpr float AtTheWheel = 10; // metres: the camera may follow the car
    const Camera* eyes = Camera::Main();
    if (!eyes)
        return false;
    const Vec3 ears = eyes->Object().Position();
    const CarController* car = CarController::ActivePlayerCar.Get();
    return (car && glm::distance(car->Object().Position(), ears) < AtTheWheel) ||
           WeatherManager::IsUnderRoof(ears);
}

void TownSounds::OnFrame()
{
    constexpr float Volume = 0.5f, Highs = 0.3f, DoorSeconds = 0.3f; // what walls let through
    const bool isIndoors = IsIndoors(), isRaining = WeatherManager::IsRaining();
    if (fromOutdoors) {
        const float step = Clock::UnscaledFrame() / DoorSeconds;
        fromOutdoors->volume = Space::MoveTowards(fromOutdoors->volume, isIndoors ? Volume : 1, step);
        fromOutdoors->highs = Space::MoveTowards(fromOutdoors->highs, isIndoors ? Highs : 1, step);
    }
    const float hour = sky ? sky->hour : 12;
    for (const TownLoop& loop : loops) {
        const float now = loop.byHour.keys.empty() ? 1 : loop.byHour.At(hour);
        const float share = now * (isRaining ? loop.inRain : loop.inDry);
        loop.source->FadeTo(loop.volume * share * (isIndoors ? loop.indoors : loop.outdoors),
                            loop.fadeSeconds);
    }
}

// Other scenes share it, and may not have such walls.
void TownSounds::OnDisabled()
{
    if (fromOutdoors)
        *fromOutdoors = {};
}
