#include "packages/vehicle/Engine.h"

#include "engine/core/Math.h"
#include "packages/vehicle/Powertrain.h"

#include <algorithm>

void Engine::Start(const Powertrain& engine, float blip)
{
    isRunning = true;
    revs = std::max(revs, engine.idleRevs * 0.5f);
    blipLeft = blip;
}

void Engine::Kill()
{
    isRunning = false;
}

float Engine::Step(const Powertrain& engine, float throttle, float clutch, float turning, bool isFirstGear,
                   float seconds)
{
    constexpr float FreeClimb = 3000, FreeFall = 2600; // revs a second: slow enough for a thumb to hold them
    const float clutchPull = 40000 - 27000 * clutchInertia;
    if (!isRunning) {
        revs = Space::MoveTowards(revs, engine.isElectric ? turning * clutch : 0, FreeFall * seconds);
        return 0;
    }
    if (isGasCut)
        throttle = 0;
    engaged = clutch > 0 ? std::min(engaged + 8 * seconds, clutch) : 0;
    const float range = engine.maxRevs - engine.idleRevs;
    if (engaged <= 0) {
        blipLeft = std::max(blipLeft - seconds, 0.0f);
        const float wanted = engine.idleRevs + std::max(throttle, blipLeft > 0 ? 0.35f : 0.0f) * range;
        revs = Space::MoveTowards(revs, std::min(wanted, engine.maxRevs - 60),
                                  (wanted > revs ? FreeClimb : FreeFall) * seconds);
        return 0;
    }

    const float launching = isFirstGear ? engine.LaunchRevs(throttle) : 0;
    const float wanted = std::clamp(std::max(turning, launching), engine.idleRevs, engine.maxRevs);
    // The clutch takes hold softly, so revs that are held for a start don't drop at once.
    revs = Space::MoveTowards(revs, wanted, (wanted > revs ? 1 : engaged * engaged) * clutchPull * seconds);

    const float untilLimit = std::clamp((engine.maxRevs - turning) / 120, 0.0f, 1.0f);
    const float pushing = throttle * untilLimit * engine.TorqueShare(revs);
    const float isRolling = std::clamp((turning - engine.idleRevs) / 500, 0.0f, 1.0f);
    const float dragging = (1 - throttle) * isRolling * (0.06f + 0.12f * revs / engine.maxRevs);
    return (pushing - dragging) * engaged;
}
