/*
 * Walks the player to a place or a thing by holding the stick and turning the camera, as a person
 * at the controls would. A separate navigation agent runs ahead along the path, and each frame the
 * player is steered towards it. For a thing, a standing place is worked out first. Using comes
 * after walking: it closes the last gap while looking at the thing, then presses use. The hero
 * must exist before a walker is made, as the constructor reads its instance.
 */
#include "play/Walker.h"

#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/AdvancedGameManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>

using namespace Hearthforge;

// Height is left out, so two points on different floors can count as close.
static float Apart(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

static bool IsInOffice(const Vec3& place)
{
    return DealershipDoor::Instance->InteriorArea->Contains(place);
}

struct Stand {
    Vec3 place;
    float nearEnough = 0.8f; // metres
};

// Where one stands to use it: before it or beside it, on this side of the wall. A buyer may wait in a gap
// between parked cars, where nobody gets round him: one walks up to him.
static Stand PlaceBefore(const ItemScript& thing)
{
    const SceneObject& object = thing.Object();
    if (thing.itemType == ItemType::Car) {
        // The first side with walkable ground within 0.5 wins, so a car parked tight on one side
        // is approached from the other, or from an end.
        for (const Vec3& side : {Vec3(-2.2f, 0, 0), Vec3(2.2f, 0, 0), Vec3(0, 0, 3.6f), Vec3(0, 0, -3.6f)})
            if (Navigation::NearestPoint(object.PointToWorld(side), 0.5f))
                return {object.PointToWorld(side)};
        return {object.PointToWorld({-2.2f, 0, 0})};
    }
    if (thing.itemType == ItemType::CarBuyer)
        return {object.Position(), 3};
    if (thing.itemType == ItemType::AdvertisingBanner)
        return {object.PointToWorld({0, 0, 4})};
    const Vec3 middle = thing.Get<Collider>()->WorldBounds().Center();
    // A door's origin may lie far from the middle of its collider, so he heads for the middle, at
    // the origin's height.
    if (thing.itemType == ItemType::DealershipOpen && Apart(middle, object.Position()) > 1) // at its hinges
        return {{middle.x, object.Position().y, middle.z}, 2};
    // Tries twelve spots in a ring, 30 degrees apart. One is dropped if the nearest walkable point
    // lies over 0.6 to the side, or if it is outside the office while the thing is inside.
    for (int direction = 0; direction < 12; ++direction) {
        const Vec3 place = object.PointToWorld(Space::Yaw(float(direction) * 30) * Vec3(0, 0, 1.6f));
        const std::optional<Vec3> stand = Navigation::NearestPoint(place, 1);
        if (!stand || Apart(*stand, place) > 0.6f ||
            (IsInOffice(middle) && !IsInOffice(*stand + Vec3(0, 1, 0))))
            continue;
        const Vec3 eyes = *stand + Vec3(0, 1.6f, 0), way = glm::normalize(middle - eyes);
        const float away = glm::distance(middle, eyes);
        RayHit wall, seen;
        // The spot will do if nothing blocks the view from eye height, if the first hit belongs to
        // the thing, or if its own collider is hit sooner: thing at 0.9, wall at 1.2 passes.
        if (!Physics::Ray(eyes, way, away, wall) || wall.collider->Object().IsBelow(object) ||
            (Physics::RayAgainst(*thing.Get<Collider>(), eyes, way, away, seen) &&
             seen.distance < wall.distance))
            return {*stand};
    }
    return {object.Position()};
}

Walker::Walker(Play& newPlay) : play(newPlay), player(HeroPlayerScript::Instance->Object())
{
    player.Get<NavAgent>()->SetEnabled(false); // the guide needn't make way for him
    SceneObject* ahead = SceneObject::Create("Guide");
    ahead->SetPosition(player.Position());
    guide = &*ahead->Add<NavAgent>();
    guide->speed = 8;
    guide->acceleration = 30;
}

bool Walker::GoTo(const Vec3& place, float nearEnough)
{
    constexpr float Longest = 180; // s
    const std::optional<Vec3> goal = Navigation::NearestPoint(place, 12);
    if (!goal)
        return false;
    guide->Warp(player.Position());
    guide->SetDestination(*goal);
    bool isStopped = false; // by news that want to be read
    Vec3 last = player.Position();
    float standsFor = 0, stepsAside = 0; // s
    float side = 1;
    const bool arrives = play.WaitUntil(
        [&] {
            isStopped = Play::IsScreenTaken();
            if (isStopped)
                return true;
            // The mark moves only after more than 0.3 of progress, so shuffling on the spot still
            // counts as standing.
            standsFor = Apart(last, player.Position()) > 0.3f ? 0 : standsFor + Play::Frame;
            if (standsFor == 0)
                last = player.Position();
            if (standsFor > 1.5f) { // the guide has gone round a corner, or through an open door's leaf
                guide->Warp(player.Position());
                guide->SetDestination(*goal);
                standsFor = 0;
                stepsAside = 0.5f;
                side = -side;
            }
            stepsAside -= Play::Frame;
            const Vec3 way = guide->Object().Position() - player.Position();
            const float away = Apart(guide->Object().Position(), player.Position());
            // The guide is faster than it need be, so it waits whenever it is over 2.5 ahead.
            guide->SetStopped(away > 2.5f);
            if (away > 0.3f)
                CameraScript::Instance->SetYawPitch(Space::YawTowards(way), 0);
            // He walks until within half of nearEnough, capped at 1: 0.8 gives 0.4, and 3 gives 1.
            play.HoldStick({stepsAside > 0 ? side : 0, away > std::min(nearEnough, 2.0f) / 2 ? 1.0f : 0.0f});
            const bool isThere = !guide->IsPathPending() && guide->HasArrived();
            return (isThere && away < nearEnough + 0.5f) || Apart(*goal, player.Position()) < nearEnough;
        },
        Longest);
    play.HoldStick({0, 0});
    // A taken screen ends the wait early as if he had arrived, so it must be ruled out here.
    return arrives && !isStopped;
}

bool Walker::GoTo(const ItemScript& thing)
{
    const Stand stand = PlaceBefore(thing);
    // A walk that fell short still counts if the hero already has this thing to interact with.
    return GoTo(stand.place, stand.nearEnough) || HeroPlayerScript::Instance->InteractableObject == &thing;
}

bool Walker::Use(const SceneObject& thing)
{
    constexpr float Longest = 3; // s
    const Collider* target = thing.Get<Collider>();
    if (!target)
        return false;
    // Other things get up to six tries of half a second, with the aim taken anew before each; a
    // character gets one long try.
    const float step = thing.HasTag("Character") ? Longest : 0.5f; // he may climb stairs, but chases nobody
    const HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    bool isReached = false;
    for (float time = 0; time < Longest && !isReached; time += step) {
        play.LookAt(target->WorldBounds().Center());
        play.HoldStick({0, 0.5f});
        isReached = play.WaitUntil(
            [&] { return hero.InteractableObject && &hero.InteractableObject->Object() == &thing; }, step);
        play.HoldStick({0, 0});
    }
    if (!isReached)
        return false;
    play.PressUse();
    play.RunFor(0.5f); // until its panel has grown
    return true;
}
