/*
 * Follows the player's car and publishes one headlight beam as global shader values. OnLateFrame
 * notices a change of car, fades the level and either publishes the beam or sets its colour to
 * black, which alone puts it out. The car's own lamps serve to place the beam, and LimitLights
 * keeps their light to a few layers.
 */
#include "world/PlayerHeadlights.h"

#include "engine/core/Clock.h"
#include "engine/core/Layers.h"
#include "engine/core/Members.h"
#include "engine/render/Light.h"
#include "engine/render/ShaderValues.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarLight.h"

#include <algorithm>
#include <cmath>

KIND(PlayerHeadlights, Component)
{
    FIELD(color);
    FIELD(lowBeamRange);
    FIELD(lowBeamIntensity);
    FIELD(highBeamRange);
    FIELD(highBeamIntensity);
    FIELD(outerAngle);
    FIELD(innerAngle);
    FIELD(pitchDown);
    FIELD(fadeSeconds);
}

static const PropertyId beamPosition("_HeadlightPos");
static const PropertyId beamDirection("_HeadlightDir");
static const PropertyId beamColor("_HeadlightColor");

void PlayerHeadlights::OnDisabled()
{
    level = 0;
    ShaderGlobals::SetVector(beamColor, Vec4(0));
}

void PlayerHeadlights::Collect()
{
    // Taken over even when there is none, so that OnLateFrame doesn't collect again each frame.
    car = CarController::ActivePlayerCar;
    lamps.clear();
    if (!car)
        return;
    for (CarLight* lamp : car->Object().GetAllBelow<CarLight>(true))
        if (lamp->type == CarLightType::HeadLight)
            lamps.push_back(lamp);
    // Makes the new car's lamps be limited in this same frame instead of up to a second later.
    nextLightSetup = 0;
}

// A car may get lamps later. The world's shaders see to all that stands on the ground.
void PlayerHeadlights::LimitLights() const
{
    const uint32_t reached = Layers::Mask({"Character", "BodyPart", "Traffic", "Animal"});
    for (const CarLight* lamp : car->Object().GetAllBelow<CarLight>(true))
        if (lamp->type == CarLightType::HeadLight || lamp->type == CarLightType::HighBeam)
            if (Light* light = lamp->Get<Light>())
                light->layers = int32_t(reached);
}

void PlayerHeadlights::OnLateFrame()
{
    if (car != CarController::ActivePlayerCar)
        Collect();
    if (car && Clock::GameTime() >= nextLightSetup) {
        nextLightSetup = Clock::GameTime() + 1;
        LimitLights();
    }
    const bool isOn =
        car && car->IsEnabled() && car->canControl && (car->areLowBeamsOn || car->areHighBeamsOn);
    // At 0.25 s a frame of 0.05 s moves the level by 0.2, so the beam needs five such frames.
    // Without a car it goes black at once, while the level still runs down.
    level = Space::MoveTowards(level, isOn ? 1 : 0, Clock::GameFrame() / std::max(fadeSeconds, 0.01f));
    if (level > 0 && car)
        Publish();
    else
        ShaderGlobals::SetVector(beamColor, Vec4(0));
}

void PlayerHeadlights::Publish() const
{
    const SceneObject& object = car->Object();
    Vec3 origin(0);
    float count = 0;
    for (const Ref<CarLight> lamp : lamps)
        if (lamp) {
            origin += lamp->Object().Position();
            ++count;
        }
    // The beam starts midway between the headlights that still exist. Without one it starts 2
    // ahead of the car's position and 0.7 above it.
    origin = count > 0 ? origin / count : object.Position() + 2.0f * object.Forward() + 0.7f * object.Up();
    // The pitch is applied first, in the car's own frame, so the beam tilts with the car on a
    // slope.
    const Vec3 direction = object.Rotation() * Space::FromEuler({pitchDown, 0, 0}) * Space::Forward;
    const bool isHigh = car->areHighBeamsOn;
    const float strength = (isHigh ? highBeamIntensity : lowBeamIntensity) * level;
    // The fourth components carry the rest: the range here, then the cosines of the outer and
    // inner angle, about 0.83 for 34 degrees and 0.98 for 10.
    ShaderGlobals::SetVector(beamPosition, Vec4(origin, isHigh ? highBeamRange : lowBeamRange));
    ShaderGlobals::SetVector(beamDirection, Vec4(direction, std::cos(glm::radians(outerAngle))));
    ShaderGlobals::SetVector(
        beamColor, Vec4(Vec3(color.r, color.g, color.b) * strength, std::cos(glm::radians(innerAngle))));
}
