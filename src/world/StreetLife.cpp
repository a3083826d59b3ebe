/*
 * Moves a fixed set of people, gathered when enabled, so that up to a dozen are near the camera.
 * LookAround brings at most one at a time and takes only somebody out of sight; OnLateFrame brings
 * several at once after the camera has jumped. Both go through Bring, which asks FindPlace for a
 * start and TargetPast for somewhere to walk to, then sends the person off.
 */
#include "world/StreetLife.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/Navigation.h"
#include "engine/render/Camera.h"
#include "packages/people/Sight.h"
#include "world/CityPointsManager.h"
#include "world/CivilianController.h"

#include <algorithm>

KIND(StreetLife, Component)
{
    OPERATION(LookAround);
}

namespace {

constexpr float Nearest = 15, Farthest = 70; // metres from the camera where people come
// Greater than Farthest, so that whoever has just been brought, at 70 metres at most, isn't at
// once far enough to be moved again.
constexpr float Gone = 85;                   // and from where on they go
constexpr float Apart = 8;                   // from each other at first
constexpr int MostNear = 12;

}

void StreetLife::OnEnabled()
{
    const std::vector<CivilianController*> found = Object().GetAllBelow<CivilianController>(true);
    people.assign(found.begin(), found.end());
    CallRepeatedly("LookAround", 0.5f, 0.5f);
}

// Before the first picture of a place.
void StreetLife::OnLateFrame()
{
    constexpr float Jump = 40;
    if (!Camera::Main())
        return;
    const Vec3 eye = Camera::Main()->Object().Position();
    // The exchange stores the new place and yields the old one. As lastEye begins a million metres
    // up, the first frame with a camera near the ground counts as a jump.
    if (glm::distance(std::exchange(lastEye, eye), eye) <= Jump)
        return;
    for (const Ref<CivilianController>& person : people) {
        // Counted anew for each person, since Bring may find no place and leave him where he is.
        if (CountWithin(eye, Gone) >= MostNear)
            return;
        if (glm::distance(person->Object().Position(), eye) > Gone)
            Bring(*person, true);
    }
}

// One at a time: each takes a search.
void StreetLife::LookAround()
{
    if (!Camera::Main())
        return;
    const Vec3 eye = Camera::Main()->Object().Position();
    if (CountWithin(eye, Gone) >= MostNear)
        return;
    const auto mayGo = [&eye](const Ref<CivilianController>& person) {
        const Vec3 place = person->Object().Position();
        return person->IsStrolling() && glm::distance(place, eye) > Gone &&
               Sight::IsHidden(place, Sight::Person);
    };
    if (const auto person = std::ranges::find_if(people, mayGo); person != people.end())
        Bring(**person, false);
}

int StreetLife::CountWithin(const Vec3& point, float metres) const
{
    return int(std::ranges::count_if(people, [&](const Ref<CivilianController>& person) {
        return person->Object().IsActive() && glm::distance(person->Object().Position(), point) < metres;
    }));
}

void StreetLife::Bring(CivilianController& person, bool hasArrived) const
{
    const Vec3 eye = Camera::Main()->Object().Position();
    // Whoever isn't strolling is left alone. The check belongs here because OnLateFrame doesn't
    // make it.
    const std::optional<Vec3> start = person.IsStrolling() ? FindPlace(eye, hasArrived) : std::nullopt;
    if (start)
        person.WalkOn(*start, TargetPast(eye, *start));
}

// One that leads by the player, of a few.
const SceneObject& StreetLife::TargetPast(const Vec3& eye, const Vec3& start)
{
    const SceneObject* best = nullptr;
    // More than any angle between two directions, so the first target is taken and best is set
    // after the loop.
    float least = 360;
    for (int i = 0; i < 4; ++i) {
        const SceneObject* target = CityPointsManager::Instance->GetRandomTargetPoint();
        // Measured at the start, between the ways to the target and to the camera: 0 degrees leads
        // straight at the player, 180 straight away from him.
        const float turn = Space::AngleBetween(target->Position() - start, eye - start);
        if (turn < least) {
            least = turn;
            best = target;
        }
    }
    return *best;
}

// Where the player doesn't see them come, and no car is parked; on his own street, if one can be found.
std::optional<Vec3> StreetLife::FindPlace(const Vec3& eye, bool hasArrived) const
{
    Borrowed<Vec3> near;
    for (const Ref<SceneObject>& point : CityPointsManager::Instance->SpawnPoints)
        if (const float away = glm::distance(point->Position(), eye); away > Nearest && away < Farthest)
            near->push_back(point->Position());
    std::optional<Vec3> behindHouses;
    constexpr int Tries = 12;
    for (int i = 0; i < Tries && !near->empty(); ++i) {
        const Vec3 point = (*near)[size_t(Random::Shared().Below(int32_t(near->size())))];
        // After a jump a place in plain view will do, but it must still be walkable and have
        // nobody within eight metres.
        if ((!hasArrived && !Sight::IsHidden(point, Sight::Person)) || !Navigation::IsOnMesh(point) ||
            CountWithin(point, Apart) > 0)
            continue;
        if (!Sight::IsCovered(point, Sight::Person))
            return point;
        // Kept in reserve: a point that isn't covered wins at once, and the last covered one
        // serves if the tries run out.
        behindHouses = point;
    }
    return behindHouses;
}
