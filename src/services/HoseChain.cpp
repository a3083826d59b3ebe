/*
 * Moves a hose in steps of fixed length. The speed of a point isn't stored: it is the way from its
 * previous place to its present one, so whoever moves a point decides about its speed too. MoveOn
 * sets the held ends first, lets the rest fall, then pulls the lengths right over several passes
 * with pushes out of obstacles between, and at last checks the whole way of each free point for
 * walls it has jumped.
 */
#include "services/HoseChain.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <algorithm>

namespace Hearthforge {

static float Square(const Vec3& way)
{
    return glm::dot(way, way);
}

void HoseChain::Hang(const Vec3& start, const Vec3& end, float sag)
{
    // A quadratic curve is pulled only half way towards its middle control point: with a sag of 1
    // m the hose hangs 0.5 m below the straight line.
    const Vec3 middle = (start + end) / 2.0f - Space::Up * sag;
    for (int i = 0; i <= Last; ++i) {
        const float part = float(i) / Segments;
        Hold(i, glm::mix(glm::mix(start, middle, part), glm::mix(middle, end, part), part));
    }
}

void HoseChain::MoveOn(const Ends& ends, float length)
{
    segment = length / Segments;
    Hold(0, ends.start);
    // Two held points at each end fix a direction as well as a place, so the hose leaves straight
    // down here and along leaving there.
    Hold(1, ends.start - Space::Up * segment);
    Hold(Last, ends.end);
    Hold(Last - 1, ends.end + ends.leaving * segment);
    // Taken after the ends are held and before anything falls: Sweep needs the places from before
    // the step, and the held points then never count as movement in the test for rest.
    stepStart = points;
    Fall();
    FindNearby();
    for (int pass = 0; pass < 16; ++pass) {
        // Changing direction with each pass keeps errors from being shoved towards one end. The
        // first and last links are left out, as both their points are held.
        for (int i = 1; i < Last - 1; ++i) { // to and fro
            const int at = pass % 2 == 0 ? i : Last - 1 - i;
            KeepApart(at, at + 1, segment, segment);
            // At 1.8 of at most 2 segments, the hose turns by no more than about 52 degrees at a
            // point.
            if (at + 2 < Last)
                KeepApart(at, at + 2, 1.8f * segment, 2 * segment); // it doesn't fold
        }
        // The push in the middle leaves passes to spread it along the hose; the one in the last
        // pass gives obstacles the final word over lengths.
        if (pass == 8 || pass == 15)
            Collide();
    }
    Sweep();
    // Still means that each point moved less than 0.1 mm in this step; a single livelier one
    // starts the count anew.
    const bool isStill = std::equal(points.begin(), points.end(), stepStart.begin(),
                                    [](const Vec3& a, const Vec3& b) { return Square(a - b) < 1e-8f; });
    restSteps = isStill ? restSteps + 1 : 0;
}

void HoseChain::Fall()
{
    for (size_t i = 2; i < Last - 1; ++i) {
        // Drag and gravity are reckoned for one Step, so the pace is right only if MoveOn runs 60
        // times a second.
        const Vec3 way = (points[i] - previous[i]) * (1 - drag);
        previous[i] = points[i];
        points[i] += way + Physics::Gravity * (Step * Step);
    }
}

// What is held doesn't give way.
void HoseChain::KeepApart(int i, int k, float least, float most)
{
    Vec3 &from = points[size_t(i)], &to = points[size_t(k)];
    const Vec3 way = to - from;
    const float length = glm::length(way);
    // Points that coincide give no direction to part them in, and would divide by zero.
    if (length < 1e-6f || (length >= least && length <= most))
        return;
    // At 1.2 m where 1 m is allowed, the change is 0.2 m and two free points approach by 0.1 m
    // each. When they are too close the factor is negative and drives them apart.
    const Vec3 change = way * (1 - std::clamp(length, least, most) / length);
    const float share = IsFree(i) && IsFree(k) ? 0.5f : 1;
    if (IsFree(i))
        from += change * share;
    if (IsFree(k))
        to -= change * share;
}

float HoseChain::Length() const
{
    float length = 0;
    for (size_t i = 0; i < Last; ++i)
        length += glm::distance(points[i], points[i + 1]);
    return length;
}

// --- what is in its way ------------------------------------------------------------------------------------

bool HoseChain::IsInItsWay(const Collider& collider) const
{
    return !collider.Object().IsBelow(tool) && !collider.Object().Root().HasTag("Player");
}

void HoseChain::FindNearby()
{
    // The margin takes in what the hose may reach later in the same step, since the list isn't
    // renewed between passes.
    const Bounds box = Bounds::Around(points);
    std::array<Collider*, std::tuple_size_v<decltype(nearby)>> found;
    const size_t count = Physics::OverlapBox(box.Center(), box.HalfSize() + 0.25f, Quat(1, 0, 0, 0), found,
                                             {.layers = Layers::All});
    nearbyCount = 0;
    for (size_t i = 0; i < count; ++i)
        if (const Collider& collider = *found[i]; IsInItsWay(collider)) {
            // Only a mesh that isn't convex counts as a sheet; PushedOut must treat it
            // differently.
            const auto* sheet = collider.GetKind().IsA(*kindOf<MeshCollider>)
                                    ? static_cast<const MeshCollider*>(&collider)
                                    : nullptr;
            nearby[nearbyCount++] = {&collider, collider.WorldBounds(), sheet && !sheet->isConvex};
        }
}

bool HoseChain::IsSomethingMovingNearby()
{
    // Gathered afresh, since the list from the last MoveOn may be out of date. Faster than 0.1 m/s
    // counts as moving.
    FindNearby();
    return std::any_of(nearby.begin(), nearby.begin() + nearbyCount, [](const Thing& thing) {
        const Body* body = thing.collider->AttachedBody();
        return body && !body->IsKinematic() && Square(body->Velocity()) > 0.01f;
    });
}

// Through the nearest of its faces, and so far before it.
static Vec3 WayOut(const Collider& collider, const Vec3& point, const Vec3& came, float before)
{
    constexpr float Away = 4; // metres, more than anything is thick
    const SceneObject& thing = collider.Object();
    Vec3 place = point;
    float least = Away;
    for (const Vec3& way :
         {Space::Up, came - point, thing.Right(), -thing.Right(), thing.Forward(), -thing.Forward()}) {
        if (Square(way) < 1e-8f)
            continue;
        const Vec3 direction = glm::normalize(way);
        RayHit hit;
        // The ray comes back from 4 m outside, so a hit after 3.7 m means a face 0.3 m from the
        // point. Upwards is tried first and wins a tie; if no ray hits, the point stays.
        if (!Physics::RayAgainst(collider, point + direction * Away, -direction, Away, hit) ||
            Away - hit.distance >= least)
            continue;
        least = Away - hit.distance;
        place = hit.point + direction * before;
    }
    return place;
}

Vec3 HoseChain::PushedOut(const Thing& thing, const Vec3& point, const Vec3& came) const
{
    if (thing.isSheet) {
        const Penetration found = Physics::PenetrationOfSphere(point, radius, *thing.collider);
        return found.isOverlapping ? point + found.direction * found.depth : point;
    }
    const Vec3 out = point - thing.collider->ClosestPoint(point);
    const float distance = glm::length(out);
    if (distance >= radius)
        return point;
    // At 11 mm from the surface with a radius of 22 mm the factor is 1, which doubles the distance
    // to just the radius.
    if (distance > 1e-5f)
        return point + out * (radius / distance - 1);
    // Without a distance there is no direction outwards: the point lies within the thing or on its
    // surface.
    return WayOut(*thing.collider, point, came, radius);
}

void HoseChain::Collide()
{
    for (size_t i = 2; i < Last - 1; ++i) {
        for (size_t k = 0; k < nearbyCount; ++k) {
            const Thing& thing = nearby[k];
            if (thing.bounds.SquareDistance(points[i]) < radius * radius)
                PushTo(i, PushedOut(thing, points[i], previous[i]));
        }
        // The floor comes last, so no obstacle can leave a point below it.
        if (points[i].y < floor + radius)
            PushTo(i, {points[i].x, floor + radius, points[i].z});
    }
}

// It keeps most of its way.
void HoseChain::PushTo(size_t i, const Vec3& place)
{
    // Shifting the previous place along with the point keeps its speed, and the mix then takes 30%
    // of it: 10 mm a step become 7. This must come before the point itself is moved.
    previous[i] = glm::mix(previous[i] + place - points[i], place, 0.3f);
    points[i] = place;
}

void HoseChain::Sweep()
{
    std::array<RayHit, 8> hits;
    for (size_t i = 2; i < Last - 1; ++i) {
        const Vec3 from = stepStart[i], way = points[i] - from;
        const float length = glm::length(way);
        if (length < 1e-5f)
            continue;
        const size_t count = Physics::RayAll(from, way, length, hits, {.layers = Layers::All});
        // Farther than any hit can be, so it stands for none.
        float nearest = length + 1;
        for (size_t k = 0; k < count; ++k)
            if (IsInItsWay(*hits[k].collider))
                nearest = std::min(nearest, hits[k].distance);
        // Stops 2 mm short of the wall, so that the next step starts on the near side, but never
        // behind its own start.
        if (nearest <= length)
            PushTo(i, from + way * (std::max(nearest - 0.002f, 0.0f) / length));
    }
}

}
