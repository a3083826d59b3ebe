// Queries, bodies and the character on a small test ground.
#include "engine/physics/Physics.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Joint.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/ModelData.h"

#include <gmock/gmock.h>

namespace {

// Drops, pushes, tows and drives simple bodies and compares rays, overlaps and motion with values
// worked out by hand; a walker is then tried on a kerb, stairs and slopes and under a lift. The
// helpers build a template, set up its components and only then instantiate it, so a collider or
// body enters the scene with its size and kind already set. Tests mix places set by code with
// frames run through RunFor or Loop::RunFrame: queries have to answer at once, while bodies need
// frames to move.
SceneObject* MakeBox(const char* name, const Vec3& position, const Vec3& size)
{
    SceneObject* object = SceneObject::CreateTemplate(name);
    object->Add<BoxCollider>()->size = size;
    return object->Instantiate(position, Quat(1, 0, 0, 0));
}

SceneObject* MakeBody(const char* name, const Vec3& position, const Vec3& size, bool isKinematic = false)
{
    SceneObject* object = SceneObject::CreateTemplate(name);
    object->Add<BoxCollider>()->size = size;
    object->Add<Body>()->SetKinematic(isKinematic);
    return object->Instantiate(position, Quat(1, 0, 0, 0));
}

SceneObject* MakeGround()
{
    return MakeBox("ground", {0, -0.5f, 0}, {100, 1, 100});
}

void RunFor(float seconds, double frame = 1.0 / 60)
{
    for (double time = 0; time < seconds; time += frame)
        Loop::RunFrame(frame);
}

// Keeps the speed of each impact it is told of, in order, so that a test can check both how hard a
// body hit and how often that was reported.
class CrashListener : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<float> speeds;

protected:
    void OnCollided(const Collision& collision) override
    {
        speeds.push_back(glm::length(collision.relativeVelocity));
        EXPECT_FALSE(collision.points.empty());
    }
};

}

KIND(CrashListener, Component) {}

TEST(Physics, QueriesFindWhatStandsThereNow)
{
    MakeGround();
    SceneObject* wall = MakeBox("wall", {0, 1, 5}, {4, 2, 1});
    SceneObject* zone = MakeBox("zone", {0, 1, 3}, {1, 1, 1});
    zone->Get<Collider>()->isTrigger = true;

    RayHit hit;
    ASSERT_TRUE(Physics::Ray({0, 1, 0}, {0, 0, 1}, 10, hit));
    EXPECT_EQ(hit.collider->Object().Name(), "wall");
    EXPECT_NEAR(hit.distance, 4.5f, 0.01f);
    EXPECT_NEAR(hit.normal.z, -1, 0.01f);
    ASSERT_TRUE(Physics::Ray({0, 1, 0}, {0, 0, 1}, 10, hit, {.triggers = Triggers::Only}));
    EXPECT_EQ(hit.collider->Object().Name(), "zone");
    // The ray starts in the middle of the zone and ends at z = 4, half a metre before the wall. A
    // shape in which a ray begins isn't reported, so nothing is left to hit.
    EXPECT_FALSE(Physics::Ray({0, 1, 3}, {0, 0, 1}, 1, hit, {.triggers = Triggers::Include})); // from inside

    wall->SetPosition({0, 1, 8}); // counts before any step
    ASSERT_TRUE(Physics::SphereCast({0, 1, 0}, 0.5f, {0, 0, 1}, 10, hit));
    EXPECT_NEAR(hit.distance, 7, 0.02f);

    std::array<Collider*, 4> found;
    // Turned by 45 degrees, a half size of 1 reaches 1.41 m along x and z. From z = 9.4 the tip
    // gets to 7.99, inside the wall, whose back is at 8.5. From x = 3.5 it gets to 2.09, just
    // short of the wall's end at 2.
    EXPECT_EQ(Physics::OverlapBox({1.9f, 1, 9.4f}, {1, 0.5f, 1}, Space::Yaw(45), found), 1u);
    EXPECT_EQ(Physics::OverlapBox({3.5f, 1, 9.4f}, {1, 0.5f, 1}, Space::Yaw(45), found), 0u);
    // The sphere dips 0.1 m into the ground, so only the layer mask can keep the count at zero.
    EXPECT_EQ(Physics::OverlapSphere({0, 0.4f, 0}, 0.5f, found, {.layers = 1u << 9}), 0u);

    const Penetration depth =
        Physics::PenetrationOfSphere({0, 0.3f, 0}, 0.5f, *Find::Object("ground")->Get<Collider>());
    EXPECT_NEAR(depth.depth, 0.2f, 0.01f);
    EXPECT_NEAR(depth.direction.y, 1, 0.01f);
    EXPECT_NEAR(wall->Get<Collider>()->ClosestPoint({0, 1, 0}).z, 7.5f, 0.01f);
}

TEST(Physics, QueriesAreExactAtLongBoxesAndFullBuffersKeepTheNearest)
{
    MakeBox("road", {0, -0.5f, 0}, {7, 1, 2500});
    std::array<Collider*, 1> found;
    for (float z = -1200; z < 1200; z += 7.3f) {
        RayHit hit;
        ASSERT_TRUE(Physics::Ray({1, 0.5f, z}, {0, -1, 0}, 1, hit)) << z;
        ASSERT_NEAR(hit.distance, 0.5f, 0.0005f) << z;
        // Sphere and box reach 0.01 m below the road's top here, and the box raised to 0.5 stays
        // 0.09 m above it. A loss of accuracy far from the middle of the 2500 m box could turn
        // these answers round.
        ASSERT_EQ(Physics::OverlapSphere({1, 0.4f, z}, 0.41f, found), 1u) << z;
        ASSERT_EQ(Physics::OverlapBox({1, 0.4f, z}, Vec3(0.41f), Quat(1, 0, 0, 0), found), 1u) << z;
        ASSERT_EQ(Physics::OverlapBox({1, 0.5f, z}, Vec3(0.41f), Quat(1, 0, 0, 0), found), 0u) << z;
    }

    // 5 and 12 have no common factor, so each place from z = 2 to 13 is used once, in mixed order.
    // With room for four hits, the walls at 2 to 5 have to be kept whenever they turn up; the
    // front of the fourth is at 4.9.
    for (int i = 11; i >= 0; --i)
        MakeBox("wall", {0, 1, 2 + float((i * 5) % 12)}, {2, 2, 0.2f});
    std::array<RayHit, 4> hits;
    ASSERT_EQ(Physics::RayAll({0, 1, 0}, {0, 0, 1}, 20, hits), 4u);
    Physics::SortByDistance(hits);
    EXPECT_NEAR(hits[3].distance, 4.9f, 0.01f);
}

TEST(Physics, AMeshAnswersAsItsTrianglesDo)
{
    MeshData hills;
    for (int z = 0; z <= 20; ++z)
        for (int x = 0; x <= 20; ++x)
            hills.positions.push_back({float(x), std::sin(float(x)) + std::cos(float(z)), float(z)});
    for (uint32_t z = 0; z < 20; ++z)
        for (uint32_t x = 0; x < 20; ++x)
            for (const uint32_t corner : {0u, 21u, 1u, 1u, 21u, 22u})
                hills.indices.push_back(z * 21 + x + corner);
    SceneObject* ground = SceneObject::CreateTemplate("ground");
    ground->Add<MeshCollider>()->SetMesh(hills);
    const Collider& mesh = *ground->Instantiate({0, 0, 0}, Quat(1, 0, 0, 0))->Get<MeshCollider>();
    for (float x = 1; x < 19; x += 1.7f) {
        const Vec3 from(x, 3, 20 - x);
        const Vec3 closest = mesh.ClosestPoint(from);
        const float distance = glm::distance(from, closest);
        std::array<Collider*, 1> found;
        // The closest point is checked against the other queries: a sphere a millimetre too small
        // must miss the mesh, one a millimetre larger must touch it, and a ray towards the point
        // must stop there.
        EXPECT_EQ(Physics::OverlapSphere(from, distance - 0.001f, found), 0u) << x;
        EXPECT_EQ(Physics::OverlapSphere(from, distance + 0.001f, found), 1u) << x;
        RayHit hit;
        ASSERT_TRUE(Physics::Ray(from, closest - from, distance + 0.01f, hit)) << x;
        EXPECT_NEAR(hit.distance, distance, 0.001f) << x;
        // The segment goes as far beyond the closest point as it took to reach it, so the surface
        // lies in its middle and rounding can't make it end too early.
        const auto met = CollisionMesh(hills.positions, hills.indices).FirstOn(from, 2.0f * closest - from);
        ASSERT_TRUE(met) << x;
        EXPECT_LT(glm::distance(met->point, hit.point), 0.001f) << x;
        EXPECT_GT(glm::dot(met->normal, from - closest), 0) << x;
    }
}

TEST(Physics, BodiesFallRestAndTellOfTheirFall)
{
    MakeGround();
    SceneObject* crate = MakeBody("crate", {0, 3, 0}, {1, 1, 1});
    auto* crash = crate->Add<CrashListener>();
    RunFor(4);
    EXPECT_NEAR(crate->Position().y, 0.5f, 0.02f);
    EXPECT_FALSE(crate->Get<Body>()->IsAwake());
    // A single report is expected, though the crate goes on lying on the ground. Its bottom falls
    // from 2.5 to 0, which gives the square root of 2 * 9.81 * 2.5, about 7 m/s.
    ASSERT_EQ(crash->speeds.size(), 1u);
    EXPECT_NEAR(crash->speeds[0], std::sqrt(2 * 9.81f * 2.5f), 0.4f);

    crate->SetPosition({5, 3, 0}); // by code: from there it falls again
    RunFor(0.3f);
    EXPECT_NEAR(crate->Position().x, 5, 0.01f);
    EXPECT_LT(crate->Position().y, 2.8f);
    EXPECT_GT(crate->Position().y, 2);
}

TEST(Physics, ABodyRidesALiftWithoutSlidingOrSleeping)
{
    SceneObject* lift = MakeBody("lift", {0, 0, 0}, {3, 0.2f, 3}, true);
    SceneObject* car = MakeBody("car", {0.3f, 0.61f, 0}, {1.8f, 1, 2.5f});
    RunFor(1);
    for (const float speed : {0.5f, -0.5f})
        for (double time = 0; time < 3.5; time += 1.0 / 60) {
            lift->SetPosition(lift->Position() + Vec3(0, speed / 60, 0));
            Loop::RunFrame(1.0 / 60);
            // Half of the lift's 0.2 m and half of the car's 1 m make 0.6. A car that slept on
            // while the lift moves would break this distance.
            ASSERT_NEAR(car->Position().y - lift->Position().y, 0.6f, 0.06f)
                << time; // the turn throws it a little
        }
    EXPECT_NEAR(car->Position().x, 0.3f, 0.01f);
}

TEST(Physics, TheSameStepsGiveTheSameResult)
{
    const auto pileUp = [](float x) {
        std::vector<SceneObject*> crates;
        for (int i = 0; i < 8; ++i)
            crates.push_back(
                MakeBody("crate", {x + 0.25f * float(i % 3), 1 + 1.25f * float(i), 0}, {1, 1, 1}));
        RunFor(2, 0.02);
        std::vector<Vec3> places;
        for (SceneObject* crate : crates) {
            places.push_back(crate->Position());
            crate->Destroy();
        }
        RunFor(0.1f, 0.02);
        return places;
    };
    MakeGround();
    const std::vector<Vec3> first = pileUp(0);
    // Compared without tolerance: the second pile has to end exactly like the first, so nothing
    // left over from the first may change the outcome.
    EXPECT_EQ(pileUp(0), first);
}

TEST(Physics, BodiesGoEvenlyWhateverTheFrameIs)
{
    SceneObject* cart = MakeBody("cart", {0, 5, 0}, {1, 1, 1});
    cart->Get<Body>()->SetUsesGravity(false);
    cart->Get<Body>()->SetVelocity({0, 0, 10});
    for (const double frame : {1.0 / 144, 1.0 / 60, 1.0 / 25}) {
        RunFor(0.2f, frame);
        for (int i = 0; i < 50; ++i) {
            const float before = cart->Position().z;
            Loop::RunFrame(frame);
            // At 1/144 s a frame is worth 69 mm, at 1/25 s 400 mm. If the cart were shown only
            // where whole simulation steps put it, some frames would bring too much and others too
            // little.
            ASSERT_NEAR(cart->Position().z - before, 10 * frame, 0.002f) << "frames of " << frame;
        }
    }
    EXPECT_NEAR(cart->Get<Body>()->Velocity().z, 10, 0.1f); // shown poses aren't taken for wishes
}

TEST(Physics, ChangesOfABodyCountAtOnce)
{
    SceneObject* crate = MakeBody("crate", {0, 50, 0}, {1, 1, 1});
    Body& body = *crate->Get<Body>();
    body.SetDrag(3);
    RunFor(3);
    // The fall levels off where drag times speed equals gravity, at 9.81 / 3 = 3.27 m/s, and 3
    // seconds are ample for that.
    EXPECT_NEAR(body.Velocity().y, -9.81f / 3, 0.15f);
    body.SetKinematic(true);
    const float height = crate->Position().y;
    RunFor(0.5f);
    EXPECT_EQ(crate->Position().y, height);
    for (int i = 0; i < 30; ++i) {
        crate->SetPosition(crate->Position() + Vec3(0.1f, 0, 0));
        Loop::RunFrame(1.0 / 60);
    }
    EXPECT_NEAR(body.VelocityBeforeStep().x, 6, 0.01f); // what it hits is told this speed
    body.SetKinematic(false);
    body.SetDrag(0);
    RunFor(0.5f);
    EXPECT_NEAR(body.Velocity().x, 6, 0.1f);
    EXPECT_LT(crate->Position().y, height - 0.8f);
}

TEST(Physics, ABodyThatIsntFeltPushesNothing)
{
    MakeGround();
    for (const bool isFelt : {true, false}) {
        const SceneObject* car = MakeBody("car", {0, 0.5f, 0}, {2, 1, 4});
        SceneObject* person = MakeBody("person", {-3, 0.9f, 0}, {0.5f, 1.8f, 0.5f}, true);
        person->Get<Body>()->SetFelt(isFelt);
        for (int i = 0; i < 180; ++i) {
            // 180 steps of 0.02 m take the person from x = -3 to 0.6, well past the car's side at
            // -1. A felt one shoves the car along; the other goes through it and leaves it where
            // it is.
            person->SetPosition(person->Position() + Vec3(0.02f, 0, 0));
            Loop::RunFrame(1.0 / 60);
        }
        EXPECT_EQ(car->Position().x > 0.5f, isFelt);
        RayHit hit;
        // The ray runs from 3.9 down to 1.4 and ends above the car's top at 1, so it can only meet
        // the person: not being felt doesn't hide him from queries.
        EXPECT_TRUE(Physics::Ray(person->Position() + Vec3(0, 3, 0), {0, -1, 0}, 2.5f, hit));
        EXPECT_EQ(hit.collider->Object().Name(), "person");
        Find::Object("car")->Destroy();
        person->Destroy();
        RunFor(0.1f);
    }
}

TEST(Physics, PartsAndJointsOutliveTheirBodies)
{
    MakeGround();
    SceneObject* car = MakeBody("car", {0, 0.5f, 0}, {2, 1, 4});
    SceneObject* towed = MakeBody("towed", {0, 0.5f, -5}, {2, 1, 4});
    SceneObject* crate = MakeBody("crate", {0, 1.5f, 0}, {1, 1, 1});
    SceneObject* bumper = MakeBox("bumper", {0, 0.5f, 2.25f}, {2, 0.5f, 0.5f});
    towed->Add<Joint>()->connectedBody = car->Get<Body>();
    const auto partsOf = [](SceneObject* object) { return object->Get<Body>()->Colliders().size(); };

    RunFor(0.1f);
    bumper->SetParent(car);
    RunFor(0.1f);
    EXPECT_EQ(partsOf(car), 2u);
    EXPECT_NEAR(car->Position().z, 0, 0.01f);
    car->Get<Body>()->SetEnabled(false); // solid still, but it stands on its own
    RunFor(1);
    EXPECT_NEAR(crate->Position().y, 1.5f, 0.02f);
    car->Get<Body>()->SetEnabled(true);
    car->Get<Body>()->SetVelocity({0, 0, 4});
    RunFor(0.5f);
    EXPECT_GT(towed->Position().z, -4.8f); // it is held again
    bumper->SetParent(nullptr);
    bumper->Destroy();
    RunFor(0.1f);
    EXPECT_EQ(partsOf(car), 1u);
    // The joint on the towed body was tied to this car's body, and the towed one has to live on
    // without it.
    car->Destroy();
    RunFor(0.5f);
    EXPECT_EQ(partsOf(towed), 1u);
}

TEST(Physics, AJointHoldsATrailerWithinItsAngles)
{
    MakeGround();
    SceneObject* truck = MakeBody("truck", {0, 1, 0}, {2, 1, 4}, true);
    SceneObject* trailer = MakeBody("trailer", {0, 1, -3.5f}, {2, 1, 4}); // overlaps the truck
    trailer->Get<Body>()->SetUsesGravity(false);
    auto* joint = trailer->Add<Joint>();
    joint->connectedBody = truck->Get<Body>();
    // This point, 1.75 m ahead of the trailer's middle, is at z = -1.75 in the world, which is
    // also 1.75 m behind the truck's middle. The loop compares the two to see whether the joint
    // holds.
    joint->anchor = {0, 0, 1.75f};
    joint->lowestAngle = {-5, -40, -10};
    joint->highestAngle = {5, 40, 10};
    for (int i = 0; i < 240; ++i) { // in a circle, which is tighter than the trailer can turn
        // One degree and 0.05 m a frame give a circle with a radius of about 2.9 m. That drives
        // the trailer against its limit of 40 degrees, and the check allows 4 more.
        const Quat heading = Space::Yaw(float(i));
        truck->SetPositionAndRotation(truck->Position() + heading * Vec3(0, 0, 0.05f), heading);
        Loop::RunFrame(1.0 / 60);
        const float bend =
            Space::DeltaAngle(Space::YawTowards(truck->Forward()), Space::YawTowards(trailer->Forward()));
        ASSERT_LT(std::abs(bend), 44) << i;
        ASSERT_LT(glm::distance(trailer->PointToWorld(joint->anchor), truck->PointToWorld({0, 0, -1.75f})),
                  0.1f)
            << i;
    }
}

TEST(Physics, ACarRollsOnItsWheels)
{
    SceneObject* platform = MakeBody("platform", {0, -0.5f, 0}, {100, 1, 100}, true);
    SceneObject* car = MakeBody("car", {0, 1, 0}, {1.8f, 0.8f, 4});
    Body& body = *car->Get<Body>();
    body.SetMass(1200);
    std::vector<WheelCollider*> wheels; // the front ones first
    for (const Vec3& place : {Vec3(-0.8f, -0.4f, 1.3f), Vec3(0.8f, -0.4f, 1.3f), Vec3(-0.8f, -0.4f, -1.3f),
                              Vec3(0.8f, -0.4f, -1.3f)}) {
        SceneObject* object = SceneObject::Create("wheel", car);
        object->SetLocalPosition(place);
        wheels.push_back(object->Add<WheelCollider>());
    }
    const auto command = [&](float motor, float brake, float steer) {
        // Motor and brake act on all four wheels, but only the first two steer, which is why the
        // front ones have to be added first.
        for (size_t i = 0; i < 4; ++i) {
            wheels[i]->motorTorque = motor;
            wheels[i]->brakeTorque = brake;
            wheels[i]->steerAngle = i < 2 ? steer : 0;
        }
    };
    command(0, 500, 0);
    RunFor(4);
    EXPECT_NEAR(car->Position().y, 0.4f + 0.33f - 0.01f, 0.01f); // each spring carries 300 kg
    EXPECT_NEAR(wheels[0]->WorldPose().position.y, 0.33f, 0.01f);
    EXPECT_FALSE(body.IsAwake());

    command(200, 0, 0);
    RunFor(3);
    // Four wheels with 200 Nm each at a radius of 0.33 push with about 2424 N, which brings 1200
    // kg to some 6 m/s in 3 seconds. The car was asleep before, so the torque has to wake it too.
    EXPECT_NEAR(body.Velocity().z, 6, 1); // 2 m/s2
    EXPECT_NEAR(glm::radians(wheels[0]->TurningSpeed()) * 0.33f, body.Velocity().z, 0.1f);
    command(0, 0, 15);
    RunFor(1);
    EXPECT_GT(Space::YawTowards(car->Forward()), 15); // to the right
    EXPECT_LT(Space::YawTowards(car->Forward()), 60);
    EXPECT_LT(Space::AngleBetween(car->Up(), Vec3(0, 1, 0)), 5);
    command(0, 2000, 0);
    RunFor(4.5f);
    EXPECT_LT(glm::length(body.Velocity()), 0.02f);

    ASSERT_FALSE(body.IsAwake());
    const float before = car->Position().y;
    for (int i = 0; i < 60; ++i) {
        // The platform rises by 60 * 0.01 = 0.6 m under a sleeping car, which has to wake up and
        // go with it.
        platform->SetPosition(platform->Position() + Vec3(0, 0.01f, 0));
        Loop::RunFrame(1.0 / 60);
    }
    RunFor(0.5f);
    EXPECT_NEAR(car->Position().y, before + 0.6f, 0.02f);
}

TEST(Physics, RefusesWhatMakesNoSense)
{
    Log::Capture log;
    MakeBody("loose", {5, 3, 0}, {1, 1, 1})->Add<Joint>();
    RunFor(0.05f);
    EXPECT_TRUE(log.Contains("needs a body here and one to hold on to"));
    SceneObject* object = SceneObject::Create("empty");
    object->Add<MeshCollider>();
    EXPECT_TRUE(log.Contains("triangles"));
    SceneObject* crate = MakeBody("crate", {0, 3, 0}, {1, 1, 1});
    crate->SetPosition({NAN, 0, 0});
    RunFor(0.1f);
    EXPECT_TRUE(log.Contains("no valid place"));
}

// --- the character -----------------------------------------------------------------------------------------

namespace {

SceneObject* MakeWalker(const Vec3& position)
{
    SceneObject* object = SceneObject::CreateTemplate("walker");
    object->Add<CharacterMover>();
    return object->Instantiate(position, Quat(1, 0, 0, 0));
}

// Walks at 4 m/s and tells the greatest change of height within one frame.
float Walk(SceneObject* walker, const Vec3& direction, float seconds, float frame = 1.0f / 60)
{
    float jolt = 0;
    for (float time = 0; time < seconds; time += frame) {
        const Vec3 before = walker->Position();
        walker->Get<CharacterMover>()->Move((direction * 4.0f + Vec3(0, -2, 0)) * frame);
        Loop::RunFrame(frame);
        const Vec3 way = walker->Position() - before;
        jolt = std::max(jolt, std::abs(way.y));
        // Getting up a step mustn't carry him further than a frame's walk, 4 * frame; a millimetre
        // is allowed for rounding.
        EXPECT_LT(glm::length(Vec2(way.x, way.z)), 4 * frame + 0.001f) << "he hopped at " << before.z;
    }
    return jolt;
}

}

TEST(CharacterMover, GoesWhereAPersonWouldGo)
{
    MakeGround();
    MakeBox("kerb", {0, 0.06f, 10}, {20, 0.12f, 10});
    for (int step = 0; step < 5; ++step)
        MakeBox("stair", {10, 0.1f + 0.2f * float(step), 2 + 0.3f * float(step)}, {2, 0.2f, 0.3f + 8});
    MakeBox("wall", {-10, 1, 3}, {4, 2, 1});
    // The middles of both slabs are at height 0, so they come out of the ground near z = 6 and
    // rise towards +z. He has to climb the one of 30 degrees and be stopped by the one of 60.
    SceneObject* slope = MakeBox("slope", {20, 0, 6}, {4, 0.2f, 12});
    slope->SetRotation(Space::FromEuler({-30, 0, 0}));
    SceneObject* steep = MakeBox("steep", {30, 0, 6}, {4, 0.2f, 12});
    steep->SetRotation(Space::FromEuler({-60, 0, 0}));

    SceneObject* walker = MakeWalker({0, 0, 0});
    // The kerb begins at z = 5 and is 0.12 m high. No frame may lift him by 0.05 m or more, so the
    // climb has to be spread over several.
    EXPECT_LT(Walk(walker, {0, 0, 1}, 2), 0.05f); // up the kerb without a jolt
    EXPECT_NEAR(walker->Position().z, 8, 0.1f);
    EXPECT_NEAR(walker->Position().y, 0.12f, 0.04f);
    EXPECT_LT(Walk(walker, {0, 0, -1}, 2), 0.08f);
    EXPECT_NEAR(walker->Position().y, 0, 0.04f);
    EXPECT_TRUE(walker->Get<CharacterMover>()->IsOnGround());

    SceneObject* onStairs = MakeWalker({10, 0, -5});
    Walk(onStairs, {0, 0, 1}, 2.5f, 1.0f / 144);
    EXPECT_NEAR(onStairs->Position().y, 1, 0.05f);

    SceneObject* atWall = MakeWalker({-10, 0, 0});
    Walk(atWall, glm::normalize(Vec3(0.3f, 0, 1)), 1.5f);
    EXPECT_LT(atWall->Position().z, 2.2f);
    EXPECT_GT(atWall->Position().x, -8.8f); // slid along

    SceneObject* onSlope = MakeWalker({20, 0.1f, 0});
    Walk(onSlope, {0, 0, 1}, 2.5f);
    EXPECT_GT(onSlope->Position().y, 1.8f);
    SceneObject* onSteep = MakeWalker({30, 0.1f, 0});
    Walk(onSteep, {0, 0, 1}, 3);
    EXPECT_LT(onSteep->Position().y, 0.6f);

    SceneObject* crate = MakeBody("crate", {40, 0.4f, 2}, {0.8f, 0.8f, 0.8f});
    crate->Get<Body>()->SetMass(10);
    SceneObject* pusher = MakeWalker({40, 0, 0});
    Walk(pusher, {0, 0, 1}, 2);
    EXPECT_GT(crate->Position().z, 3);

    SceneObject* lift = MakeBody("lift", {45, 3, 0}, {3, 0.2f, 3}, true);
    SceneObject* below = MakeWalker({45.4f, 0, 0});
    // The lift sinks by 0.02 m a frame until it lies on the ground. Its edge at x = 46.5 is the
    // nearest one to him, 1.1 m away, so he has to come out there.
    for (; lift->Position().y > 0.1f; lift->SetPosition(lift->Position() - Vec3(0, 0.02f, 0))) {
        below->Get<CharacterMover>()->Move({0, -0.03f, 0});
        Loop::RunFrame(1.0 / 60);
    }
    EXPECT_GT(below->Position().x, 46.4f); // he is pressed out, and not through it
    EXPECT_NEAR(below->Position().y, 0, 0.03f);
}

TEST(CharacterMover, KeepsToStairsAtAnyFrameRate)
{
    MakeGround();
    for (int step = 0; step < 12; ++step)
        MakeBox("stair", {-30, 0.105f + 0.21f * float(step), 8 + 0.27f * float(step)}, {2, 0.21f, 12});
    SceneObject* walker = MakeWalker({-30, 0, 0});
    for (const int rate : {15, 31, 50, 60, 144}) {
        for (const float direction : {1.0f, -1.0f}) {
            int framesInTheAir = 0;
            for (int frame = 0; frame < 2 * rate; ++frame) {
                // Half a frame's time makes Walk run exactly one frame, so the ground contact can
                // be checked after each. At 15 frames a second he goes 0.27 m in it, a whole tread
                // at once.
                Walk(walker, {0, 0, direction}, 0.5f / float(rate), 1.0f / float(rate));
                framesInTheAir += !walker->Get<CharacterMover>()->IsOnGround();
            }
            EXPECT_EQ(framesInTheAir, 0) << rate;
            EXPECT_NEAR(walker->Position().y, direction > 0 ? 2.52f : 0, 0.05f) << rate;
        }
    }
}
