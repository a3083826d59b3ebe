#include "packages/traffic/TrafficVehicle.h"

#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/NavObstacle.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Tint.h"
#include "packages/vehicle/CarPicture.h"
#include "packages/vehicle/CarSound.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

KIND(TrafficVehicle, Component) {}

static constexpr float Weight = 1200; // kg

void TrafficVehicle::OnCreated()
{
    box = Object().Add<BoxCollider>();
    body = Object().Add<Body>();
    body->SetMass(Weight);
    body->SetUsesGravity(false);
}

// --- what it looks like ------------------------------------------------------------------------------------

static SceneObject* AddIndicator(SceneObject& car, const Vec3& position)
{
    static const std::shared_ptr<Mesh> lamp = Mesh::Make(MakeQuad());
    SceneObject* object = SceneObject::Create("Indicator", &car);
    object->SetLocalPosition(position);
    object->SetLocalScale(Vec3(0.28f));
    MeshRenderer* renderer = object->Add<MeshRenderer>();
    renderer->mesh = lamp;
    renderer->materials.Set(0, Material::Find("Lamp"));
    renderer->values.SetColor(PropertyId("_TintColor"), {1, 0.36f, 0.02f, 1});
    renderer->shadowMode = ShadowMode::Off;
    renderer->vanishes = 120;
    object->SetActive(false);
    return object;
}

static std::string NumberOf(int32_t index)
{
    static constexpr std::array names{"ROSE", "OTTO", "JAZZ", "LUNA", "FERN", "KITE",
                                      "PLUM", "EDIE", "TOAD", "MINT", "OAK"};
    return fmt::format("BM {:02} {}", (index * 37 + 11) % 100, names[size_t(index) % names.size()]);
}

void TrafficVehicle::TakeModel(const SceneObject& car, const Color& paint, const SceneObject& person)
{
    CarPicture::CopyInto(Object(), car, wheels, Height);
    const BoxCollider& lowerBody = *car.Get<BoxCollider>();
    box->center = lowerBody.center;
    box->size = lowerBody.size;
    length = box->size.z;
    NavObstacle* obstacle = Object().Add<NavObstacle>(); // people walk round it while it stands
    obstacle->center = box->center - Vec3(0, Height, 0);
    obstacle->size = box->size + Vec3(0.2f, 2 * Height, 0.2f);
    obstacle->secondsToRest = 1.5f;

    driver = CarPicture::SeatDriver(Object(), car, person);
    for (SceneObject* plate : CarPicture::AddPlates(Object(), car, NumberOf(index)))
        plates.push_back(plate);
    CarPicture::AddTint(Object(), "_BaseColor", paint);
    lamps = CarPicture::AddTint(Object(), "_GlowColor", {0, 0, 0, 1});
    for (const char* side : {"L", "R"})
        for (const char* end : {"Lights/Head", "Lights/Tail"}) {
            const SceneObject& lamp = *car.FindPath(std::string(end) + side);
            const Vec3 at = lamp.LocalPosition();
            const Vec3 aside(at.x < 0 ? -0.1f : 0.1f, -0.03f, at.z < 0 ? -0.08f : 0.08f);
            indicators.push_back(AddIndicator(Object(), at + aside));
        }
    beams = CarPicture::AddBeams(Object(), length, Height);

    engine = Object().Add<AudioSource>();
    engine->clip = Content::Load<AudioClip>("engine-family-coasts");
    engine->isLooping = true;
    engine->isPositional = true;
    engine->minDistance = 3;
    engine->maxDistance = 40;
    engine->volume = 0.7f;
    engine->mixer = Content::Load<AudioMixerGroup>("Outdoors");
    horn = Object().Add<AudioSource>();
    const CarSound& sound = *car.GetBelow<CarSound>(true);
    horn->clip = sound.horn ? sound.horn : Content::Load<AudioClip>("horn");
    horn->isLooping = true;
    horn->isPositional = true;
    horn->minDistance = 4;
    horn->maxDistance = 60;
    horn->volume = 0.5f;
    horn->pitch = 0.85f + 0.05f * float(index % 7);
    hasModel = true;
}

void TrafficVehicle::SetLights(bool areOn)
{
    if (areOn == areLightsOn || !hasModel)
        return;
    areLightsOn = areOn;
    beams->SetActive(areOn);
    Glow();
}

void TrafficVehicle::Glow()
{
    const float glow = areLightsOn ? 1 : 0;
    lamps->color = {glow, glow, glow, 1};
    lamps->Apply();
}

// Who is far away neither blinks nor turns his wheels.
void TrafficVehicle::Show(const Signs& signs, float speed, float steering, float metresAway)
{
    const bool isNear = metresAway < 80, isHeard = metresAway < engine->maxDistance;
    if (isHeard != engine->IsPlaying())
        isHeard ? engine->Play() : engine->Stop();
    if (isHeard)
        engine->pitch = 0.55f + std::abs(speed) * 0.045f;
    if (hootEnds > 0 && Clock::GameTime() >= hootEnds) {
        horn->Stop();
        hootEnds = 0;
    }
    if (signs.isBraking != isBraking) {
        isBraking = signs.isBraking;
        for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>())
            renderer->values.SetFloat(PropertyId("_Braking"), isBraking ? 1.0f : 0.0f);
    }
    driver->SetActive(metresAway < 45);
    for (const Ref<SceneObject>& plate : plates)
        plate->SetActive(metresAway < 18);
    const bool isBlinkOn = std::fmod(Clock::GameTime() + index * 0.13, 0.8) < 0.4;
    for (size_t i = 0; i < indicators.size(); ++i) {
        const int32_t side = i < 2 ? -1 : 1;
        indicators[i]->SetActive(isNear && isBlinkOn && signs.turnsTo == side);
    }
    if (isNear)
        wheels.Turn(speed * Clock::GameFrame(), steering);
}

void TrafficVehicle::Hoot()
{
    constexpr int32_t Shortest = 4, Longest = 9; // seconds of patience
    constexpr double Seconds = 0.5;
    if (!hasModel || Clock::GameTime() < nextHoot)
        return;
    nextHoot = Clock::GameTime() + Shortest + index % (Longest - Shortest);
    hootEnds = Clock::GameTime() + Seconds;
    horn->Play();
}

// --- where it is -------------------------------------------------------------------------------------------

static Vec3 AboveRoad(const Pose& onRoad)
{
    return onRoad.position + onRoad.rotation * (Space::Up * TrafficVehicle::Height);
}

void TrafficVehicle::Enter(const Pose& onRoad, float speed)
{
    Object().SetPositionAndRotation(AboveRoad(onRoad), onRoad.rotation);
    Object().SetActive(true);
    body->SetVelocity(onRoad.rotation * Space::Forward * speed);
    isPushedAside = false;
}

// It drives by the strength of its tyres: whoever runs into it pushes it aside, and it comes back.
void TrafficVehicle::Follow(const Pose& onRoad, float speed)
{
    if (body->IsKinematic())
        return;
    constexpr float Grip = 12;  // m/s² at most
    constexpr float Return = 4; // a second: the part of its way back that it goes
    const Vec3 away = AboveRoad(onRoad) - Object().Position();
    const float metres = glm::length(away);
    isPushedAside = metres > (isPushedAside ? 0.3f : 1.0f);
    const Vec3 way = away * (Return * std::min(1.0f, 1 / std::max(metres, 0.01f)));
    const Vec3 wish = onRoad.rotation * Space::Forward * (isPushedAside ? 0 : speed) + way;
    const Vec3 change = wish - body->Velocity();
    const float most = Grip * Clock::PhysicsStep;
    body->SetVelocity(body->Velocity() +
                      change * std::min(1.0f, most / std::max(glm::length(change), 0.001f)));

    Quat turn = onRoad.rotation * glm::inverse(Object().Rotation());
    if (turn.w < 0)
        turn = -turn;
    const Vec3 toTurn = 2.0f * Vec3(turn.x, turn.y, turn.z); // radians, for small ones
    const Vec3 spin = toTurn * (2 * Return) - body->AngularVelocity();
    const float mostSpin = 8 * Clock::PhysicsStep;
    body->SetAngularVelocity(body->AngularVelocity() +
                             spin * std::min(1.0f, mostSpin / std::max(glm::length(spin), 0.001f)));
}
