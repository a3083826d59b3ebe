#include "trading/DealView.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Canvas.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "state/Ground.h"
#include "state/cars/CarFootprint.h"

#include <algorithm>
#include <array>
#include <optional>

using Hearthforge::CameraScript;
using Hearthforge::HeroPlayerScript;

static constexpr float Ahead = 2, Beside = 2.2f; // of the person, away from his car
static constexpr float TowardsCar = 0.6f;        // where the player looks, from the person...
static constexpr float LookHeight = 1.25f;       // ...and above his feet
static constexpr float OffTheCorner = 4.5f;      // of a car alone
static constexpr float Reach = 8;                // whose car is farther off chose it from a list,
static constexpr float InSight = 40;             // and only looks over to it
static constexpr float BesidePlate = 0.38f;      // of the way to it, for a car left of a plate
static constexpr Vec3 Face{0, 1.55f, 0};
static constexpr float FaceHeight = 0.66f; // part of the picture's
static constexpr float EyesTurnSeconds = 0.6f;
static constexpr float CrownRadius = 2.2f; // of the trees whose leaves hang as low as his eyes
static constexpr float BodyWidth = 0.3f, EyeHeight = 1.5f, KneeHeight = 0.4f;

static Vec3 Level(Vec3 way)
{
    way.y = 0;
    return glm::dot(way, way) > 0.0001f ? glm::normalize(way) : Space::Forward;
}

static bool IsPlayer(const Collider& collider)
{
    return collider.Object().IsBelow(HeroPlayerScript::Instance->Object());
}

static bool IsFree(const Vec3& center)
{
    std::array<Collider*, 8> found;
    const size_t count = Physics::OverlapSphere(center, BodyWidth, found);
    return std::all_of(found.begin(), found.begin() + count,
                       [](const Collider* met) { return IsPlayer(*met); });
}

static bool IsTrunk(const Collider& collider)
{
    constexpr float Thick = 0.19f, Tall = 2.9f; // lamp posts are thinner, and people shorter
    const auto* pole = dynamic_cast<const CapsuleCollider*>(&collider);
    return pole && pole->radius > Thick && pole->height > Tall;
}

// One walks through them, so only the trunk tells where they are.
static bool IsAmongLeaves(const Vec3& eyes)
{
    std::array<Collider*, 16> found;
    const size_t count = Physics::OverlapSphere(eyes, CrownRadius, found);
    return std::any_of(found.begin(), found.begin() + count,
                       [](const Collider* met) { return IsTrunk(*met); });
}

// Nothing stands between but who and what are shown.
static bool Sees(const Vec3& eyes, const Vec3& point, const SceneObject& person, const SceneObject& car)
{
    std::array<RayHit, 8> hits;
    const Vec3 way = point - eyes;
    const size_t count = Physics::RayAll(eyes, glm::normalize(way), glm::length(way), hits);
    return std::all_of(hits.begin(), hits.begin() + count, [&](const RayHit& hit) {
        return IsPlayer(*hit.collider) || hit.collider->Object().IsBelow(person) ||
               hit.collider->Object().IsBelow(car);
    });
}

// The ground there, when somebody can stand on it and sees the point. Who walks there must not end up behind
// a hedge or a fence that he sees over.
static std::optional<Vec3> Standing(const Vec3& place, const Vec3& seen, const SceneObject& person,
                                    const SceneObject& car, bool walks = true)
{
    const std::optional<Vec3> feet = Ground::Below(place + Vec3(0, 0.6f, 0), 1.6f);
    if (!feet)
        return {};
    const Vec3 eyes = *feet + Vec3(0, EyeHeight, 0);
    if (!IsFree(*feet + Vec3(0, 0.8f, 0)) || !IsFree(eyes) || IsAmongLeaves(eyes) ||
        !Sees(eyes, seen, person, car))
        return {};
    if (walks && !Sees(*feet + Vec3(0, KneeHeight, 0), seen, person, car))
        return {};
    return feet;
}

void DealView::ShowWith(const SceneObject& person, const SceneObject& car)
{
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const Vec3 feet = person.Position(), toCar = Level(car.Position() - feet);
    if (!hero || glm::distance(hero->Object().Position(), feet) > Reach)
        return;
    const Vec3 seen = feet + toCar * TowardsCar + Vec3(0, LookHeight, 0);
    const Vec3 across = Space::Yaw(90) * toCar * Ahead;
    // The car on the left of the picture first: on the right stands its card.
    for (const Vec3& place : {feet - across - toCar * Beside, feet + across - toCar * Beside})
        if (const std::optional<Vec3> spot = Standing(place, seen, person, car))
            return hero->GlideRound(feet, *spot, seen);
    if (CameraScript::Instance) // there is no room: then at least his face is
        CameraScript::Instance->TurnToShow(person.PointToWorld(Face), FaceHeight, EyesTurnSeconds);
}

static Vec3 MiddleOf(const SceneObject& car)
{
    return car.Position() + Vec3(0, 0.7f, 0);
}

// Off the corner that is nearest to where he stands, if there is room.
static std::optional<Vec3> OffACorner(const SceneObject& car, const Vec3& here, float away = OffTheCorner,
                                      bool walks = true)
{
    const Vec3 middle = car.Position(), seen = MiddleOf(car);
    const Bounds body = CarFootprint::GetLocalBounds(car);
    const float side = car.PointToLocal(here).x < 0 ? -1.0f : 1.0f;
    for (const float distance : {away, OffTheCorner, OffTheCorner * 0.75f})
        for (const float end : {1.0f, -1.0f})
            for (const float to : {side, -side}) {
                const Vec3 corner = car.PointToWorld({to * body.max.x, 0, end > 0 ? body.max.z : body.min.z});
                const Vec3 place = corner + Level(corner - middle) * distance;
                if (const std::optional<Vec3> spot = Standing(place, seen, car, car, walks))
                    return spot;
            }
    return {};
}

void DealView::Show(const SceneObject& car)
{
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!hero)
        return;
    const Vec3 here = hero->Object().Position(), seen = MiddleOf(car);
    if (const float away = glm::distance(here, car.Position()); away > Reach) {
        if (away < InSight && CameraScript::Instance && Sees(here + Vec3(0, EyeHeight, 0), seen, car, car))
            CameraScript::Instance->TurnToShow(seen, 0.5f, EyesTurnSeconds);
    } else if (const std::optional<Vec3> spot = OffACorner(car, here)) {
        hero->GlideRound(car.Position(), *spot, seen);
    }
}

void DealView::ShowBesidePlate(const SceneObject& car)
{
    constexpr float Usual = 16.0f / 9; // width to height
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!hero || !CameraScript::Instance)
        return;
    const Vec3 here = hero->Object().Position(), seen = MiddleOf(car);
    // On a narrow screen the plate leaves less room: the car has to be farther off.
    const Vec2 screen = Canvas::ScreenSize();
    const float narrow = std::min(screen.x / screen.y / Usual, 1.0f);
    const bool isNear =
        glm::distance(here, car.Position()) <= Reach && Sees(here + Vec3(0, EyeHeight, 0), seen, car, car);
    const std::optional<Vec3> spot = OffACorner(car, here, OffTheCorner / narrow, isNear);
    const Vec3 way = seen - spot.value_or(here);
    const Vec3 beside = seen + Space::Yaw(90) * Level(way) * (BesidePlate * narrow * glm::length(way));
    if (!spot)
        CameraScript::Instance->TurnToShow(beside, 0.42f, EyesTurnSeconds);
    else if (isNear)
        hero->GlideRound(car.Position(), *spot, beside);
    else
        CameraScript::Instance->LookFrom(*spot + Vec3(0, EyeHeight, 0), beside);
}

bool DealView::IsInTheWay(const Vec3& feet)
{
    constexpr float Deep = 3.2f, Width = 0.5f, Opening = 0.5f; // m, and what it grows by with each
    const Hearthforge::GameCanvas* hud = Hearthforge::GameCanvas::Instance.Get();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!hud || !hero)
        return false;
    const auto panels = {hud->Panel_CarSeller, hud->Panel_CarBuyer, hud->Panel_CarOptions,
                         hud->PanelPutOnSale};
    if (std::ranges::none_of(panels, [](const Ref<SceneObject>& each) { return each && each->IsActive(); }))
        return false;
    const Vec3 local = hero->Object().PointToLocal(feet);
    return std::abs(local.y) < 2 && local.z > -Width && local.z < Deep &&
           std::abs(local.x) < Width + Opening * std::max(local.z, 0.0f);
}
