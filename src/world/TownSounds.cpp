#include "world/TownSounds.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"
#include "world/DayNightManager.h"
#include "world/WeatherManager.h"

KIND(TownSounds, Component)
{
    FIELD(morning);
    FIELD(day);
    FIELD(night);
    FIELD(rain);
    FIELD(roof);
    FIELD(bird);
}

void TownSounds::OnStarted()
{
    const Ref<AudioSource> sources[] = {morning, day, night, rain, roof};
    for (size_t i = 0; i < std::size(sources); ++i) {
        loops[i] = {sources[i], sources[i]->volume};
        sources[i]->volume = 0;
    }
}

void TownSounds::Fade(const Loop& loop, float share, float seconds)
{
    AudioSource& source = *loop.source;
    source.volume =
        Space::MoveTowards(source.volume, loop.full * share, loop.full * Clock::UnscaledFrame() / seconds);
    if (const bool isHeard = source.volume > 0; isHeard != source.IsPlaying())
        isHeard ? source.Play() : source.Stop();
}

void TownSounds::OnFrame()
{
    const float hour = DayNightManager::Instance ? DayNightManager::Instance->time / 3600 : 12;
    const bool isRaining = WeatherManager::IsRaining(), isMorning = hour >= 5 && hour < 9;
    const bool isNight = hour >= 20 || hour < 5, isInCar = bool(CarController::ActivePlayerCar);
    const Camera* eyes = Camera::Main();
    RayHit ceiling;
    const bool isInside =
        isInCar || (eyes && Physics::Ray(eyes->Object().Position(), Space::Up, 12, ceiling));
    const float outside = isInside ? 0.4f : 1; // what comes through the windows
    Fade(loops[0], isMorning && !isRaining ? outside : 0, 2);
    Fade(loops[1], !isMorning && !isNight ? outside : 0, 2);
    Fade(loops[2], isNight && !isRaining ? outside : 0, 2);
    Fade(loops[3], isRaining && !isInside ? 1.0f : 0, 0.3f);
    Fade(loops[4], isRaining && isInside ? 1.0f : 0, 0.3f);
    if (isInCar)
        for (CarSound* car : CarController::ActivePlayerCar->Object().GetAllBelow<CarSound>())
            car->wetness = WeatherManager::Wetness();
    if (!isNight && !isRaining && Clock::GameTime() > nextBird)
        Sing();
}

void TownSounds::Sing()
{
    const bool isFirst = nextBird == 0;
    nextBird = Clock::GameTime() + Random::Shared().Between(5.0f, 20);
    const Camera* eyes = Camera::Main();
    if (isFirst || !eyes)
        return;
    const Vec3 way = Space::Yaw(Random::Shared().Between(0.0f, 360)) * Space::Forward;
    GameAudio::PlayAt(bird, eyes->Object().Position() + way * Random::Shared().Between(6.0f, 14) +
                                Space::Up * 5.0f);
}
