// One physics step of a busy street, and what it allocates once everything is warm.
#include "engine/core/Allocations.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavData.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

// Gentle hills of 800 by 800 metres, 80,000 triangles.
MeshData MakeTown()
{
    // Squares along each side, 4 metres wide: 200 * 4 = 800 metres and 200 * 200 * 2 = 80,000
    // triangles. The points are one more each way, 201 * 201.
    constexpr int Side = 200;
    MeshData mesh;
    for (int z = 0; z <= Side; ++z)
        for (int x = 0; x <= Side; ++x)
            mesh.positions.push_back(
                {float(x - Side / 2) * 4, std::sin(float(x + z) * 0.05f) * 0.5f, float(z - Side / 2) * 4});
    for (uint32_t z = 0; z < Side; ++z)
        for (uint32_t x = 0; x < Side; ++x) {
            // A row has Side + 1 points. For x = 3 and z = 2, corner is 2 * 201 + 3 = 405 and
            // above, the point one row further along z, is 606.
            const uint32_t corner = z * (Side + 1) + x, above = corner + Side + 1;
            // Both triangles of the square run the same way round, so that their normals point up.
            for (const uint32_t index : {corner, above, corner + 1, corner + 1, above, above + 1})
                mesh.indices.push_back(index);
        }
    return mesh;
}

// Size, mass and kind of motion are set on a template, so that the copy comes into the street with
// them. The template is destroyed again, and the caller gets the copy, which belongs to the
// street.
SceneObject* MakeBody(SceneObject* street, const Vec3& position, const Vec3& size, bool isKinematic)
{
    SceneObject* object = SceneObject::CreateTemplate("body");
    object->Add<BoxCollider>()->size = size;
    Body* body = object->Add<Body>();
    body->SetKinematic(isKinematic);
    body->SetMass(200);
    SceneObject* made = object->Instantiate(position, Quat(1, 0, 0, 0), street);
    object->Destroy();
    return made;
}

// Pavements and yards of 60 by 60 metres, on which people walk about.
NavData MakePavements()
{
    NavGeometry geometry;
    const MeshData box = MakeBox({60, 1, 60});
    Pose pose;
    pose.position = {-30, 0.5f, -40};
    geometry.Add(box.positions, box.indices, Space::ToMatrix(pose));
    return NavData::Bake(geometry);
}

NavAgent* MakePerson(SceneObject* street, const Vec3& position)
{
    SceneObject* person = SceneObject::Create("person", street);
    person->SetPosition(position);
    CapsuleCollider* capsule = person->Add<CapsuleCollider>();
    // Half the height is 0.875, so the capsule reaches from 0.025 above the person's feet to
    // 1.775.
    capsule->center = {0, 0.9f, 0};
    capsule->radius = 0.25f;
    capsule->height = 1.75f;
    person->Add<Body>()->SetKinematic(true);
    return person->Add<NavAgent>();
}

// 60 parked cars, 30 people who find their way among each other, and so many moving bodies.
void BusyStreet(benchmark::State& state)
{
    const int movingCount = int(state.range(0));
    SceneObject* street = SceneObject::Create("street");
    SceneObject* town = SceneObject::CreateTemplate("town");
    town->Add<MeshCollider>()->SetMesh(MakeTown());
    town->Instantiate(street);
    town->Destroy();
    // Six rows of ten. Car 23 stands at x = 3 * 5 = 15 and z = 2 * 6 = 12; i / 10 must stay a
    // division of whole numbers for that.
    for (int i = 0; i < 60; ++i)
        MakeBody(street, {float(i % 10) * 5, 1, float(i / 10) * 6}, {1.8f, 1.4f, 4.2f}, true);
    std::vector<Body*> moving;
    for (int i = 0; i < movingCount; ++i)
        moving.push_back(MakeBody(street, {-10 - float(i % 8) * 4, 2, float(i / 8) * 5}, {1.8f, 1, 3}, false)
                             ->Get<Body>());
    // The pavements are opened before the first agent is made, and closed after the street with
    // its agents has been destroyed.
    Navigation::Open(MakePavements());
    std::vector<NavAgent*> people;
    for (int i = 0; i < 30; ++i)
        people.push_back(MakePerson(street, {-55 + float(i % 10) * 5, 1, -60 + float(i / 10) * 4}));
    bool isBackwards = false;
    const auto runFrame = [&] {
        // The speed along z is set anew each frame, so that friction does not bring the bodies to
        // rest. Their own vertical speed is kept, so that they go on falling and settling.
        for (Body* body : moving)
            body->SetVelocity({0, body->Velocity().y, isBackwards ? 0.5f : -0.5f});
        // The first person decides for everybody. On the first call nobody has a path yet, so this
        // also sends them off; later they turn round whenever that person has arrived.
        if (people.front()->HasArrived() || !people.front()->HasPath()) {
            isBackwards = !isBackwards;
            // Shifted by three columns, so that ways cross: person 0 goes from x = -55 to -40, but
            // person 8 from -15 to -50. Persons 0, 10 and 20 share one goal and must make room for
            // each other.
            for (size_t i = 0; i < people.size(); ++i)
                people[i]->SetDestination({-55 + float((i + 3) % 10) * 5, 1, isBackwards ? -15.0f : -62.0f});
        }
        Loop::RunFrame(0.02);
    };
    // 3,000 frames of 0.02 are a minute of the street's time, in which the bodies settle and
    // buffers grow.
    for (int i = 0; i < 3000; ++i)
        runFrame();
    const size_t before = AllocationCount();
    for (auto _ : state)
        runFrame();
    state.counters["allocations"] =
        benchmark::Counter(double(AllocationCount() - before), benchmark::Counter::kAvgIterations);
    street->Destroy();
    Navigation::Close();
    Loop::RunFrame(0.02);
}
BENCHMARK(BusyStreet)->Arg(0)->Arg(40)->Unit(benchmark::kMicrosecond);

}
