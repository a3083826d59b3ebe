#include "services/WaterJet.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleEmitter.h"
#include "services/CarSkin.h"

#include <algorithm>

KIND(Hearthforge::WaterJet, Component)
{
    FIELD(water);
    FIELD(splash);
    FIELD(dirt);
    FIELD(onSheet);
    FIELD(onGlass);
    FIELD(onGround);
    FIELD(speed);
}

namespace Hearthforge {

static void Place(ParticleEmitter& emitter, const Vec3& at, const Vec3& up)
{
    emitter.Object().SetPositionAndRotation(at, Space::Between(Space::Up, up));
}

void WaterJet::OnEnabled()
{
    dirtySeconds = 0;
    for (const Ref<AudioSource>& sound : {onSheet, onGlass, onGround})
        sound->volume = 0;
}

static SceneObject* CarOf(const RayHit& hit)
{
    const Body* body = hit.collider ? hit.collider->AttachedBody() : nullptr;
    return body && body->Object().HasTag("MainCar") ? &body->Object() : nullptr;
}

// On a car's sheet, or past it where only its solid shape is in the way.
static bool Meets(const Vec3& from, const Vec3& way, RayHit& met)
{
    constexpr float Deep = 2; // metres, behind which no sheet follows
    const float length = glm::length(way);
    const bool isMet = Physics::Ray(from, way, length, met);
    const SceneObject* car = isMet ? CarOf(met) : nullptr;
    if (!car)
        return isMet;
    const auto sheet = CarSkin::FirstOn(*car, met.point, met.point + way * (Deep / length));
    if (!sheet)
        return Physics::Ray(from, way, length, met, {.except = car->Get<Body>()});
    met.point = sheet->point;
    met.normal = sheet->normal;
    met.distance = glm::distance(from, met.point);
    return true;
}

SceneObject* WaterJet::HitCar() const
{
    return isHitting ? CarOf(hit) : nullptr;
}

void WaterJet::OnLateFrame()
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    eyes = &camera->Object();
    const Vec3 from = Start(), velocity = Aim(from);
    Fly(from, velocity);
    for (const Ref<ParticleEmitter>& each : water) {
        Place(*each, from, glm::normalize(velocity));
        each->lifetime = std::max(flight, 0.02f);
        each->speed = glm::length(velocity);
    }
    Splash();
    RunDown();
    Sound();
}

// The tools in his hand are small and near, and look as if they were as far away as they are larger.
Vec3 WaterJet::Start() const
{
    return eyes->Position() + (Object().Position() - eyes->Position()) / Object().Scale().x;
}

// High enough that it comes down where he looks.
Vec3 WaterJet::Aim(const Vec3& from) const
{
    constexpr float Farthest = 7; // metres
    RayHit seen;
    const bool isNear = Meets(eyes->Position(), eyes->Forward() * Farthest, seen);
    const Vec3 way = eyes->Position() + eyes->Forward() * (isNear ? seen.distance : Farthest) - from;
    const float seconds = std::max(glm::length(way) / speed, 0.02f);
    return way / seconds - Physics::Gravity * (seconds / 2);
}

void WaterJet::Fly(const Vec3& from, const Vec3& velocity)
{
    constexpr float Step = 0.1f, Longest = 1; // seconds
    Vec3 place = from;
    isHitting = false;
    for (flight = 0; flight < Longest && !isHitting; flight += Step) {
        const float next = flight + Step;
        const Vec3 way = from + velocity * next + Physics::Gravity * (next * next / 2) - place;
        isHitting = Meets(place, way, hit);
        if (isHitting) {
            flight += Step * hit.distance / glm::length(way);
            return;
        }
        place += way;
    }
}

void WaterJet::Splash() const
{
    for (const Ref<ParticleEmitter>& each : splash) {
        isHitting ? each->Play() : each->Stop();
        if (isHitting)
            Place(*each, hit.point + hit.normal * 0.02f, hit.normal);
    }
}

// Down the flank that he sees, below the place where it hits.
void WaterJet::RunDown()
{
    dirtySeconds -= Clock::GameFrame();
    const SceneObject* car = HitCar();
    if (!car || dirtySeconds <= 0)
        return dirt->Stop();
    constexpr float Beside = 3, Sill = -0.25f; // metres from the car's middle
    Vec3 place = car->PointToLocal(hit.point);
    place.x = car->PointToLocal(eyes->Position()).x > 0 ? Beside : -Beside;
    place.y = Sill;
    const Collider& side = *car->Get<Body>()->Colliders().front();
    dirt->Object().SetPositionAndRotation(side.ClosestPoint(car->PointToWorld(place)),
                                          car->Rotation() * Space::Between(Space::Up, -Space::Up));
    dirt->Play();
}

void WaterJet::Sound() const
{
    constexpr float Fade = 0.16f, Full = 0.6f, Belt = 0.45f; // seconds; volume; metres above the car's middle
    const SceneObject* car = HitCar();
    const bool isWindow = car && hit.normal.y < 0.7f && car->PointToLocal(hit.point).y > Belt;
    const AudioSource* heard = !isHitting ? nullptr : (isWindow ? onGlass : car ? onSheet : onGround).Get();
    for (const Ref<AudioSource>& sound : {onSheet, onGlass, onGround}) {
        sound->FadeTo(sound.Get() == heard ? Full : 0, Fade);
        if (isHitting)
            sound->Object().SetPosition(hit.point);
    }
}

}
