// One physics step of a busy street, and what it allocates once everything is warm.
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/render/ModelData.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

// Gentle hills of 800 by 800 metres, 80,000 triangles.
MeshData MakeTown()
{
    constexpr int Side = 200;
    MeshData mesh;
    for (int z = 0; z <= Side; ++z)
        for (int x = 0; x <= Side; ++x)
            mesh.positions.push_back(
                {float(x - Side / 2) * 4, std::sin(float(x + z) * 0.05f) * 0.5f, float(z - Side / 2) * 4});
    for (uint32_t z = 0; z < Side; ++z)
        for (uint32_t x = 0; x < Side; ++x) {
            const uint32_t corner = z * (Side + 1) + x, above = corner + Side + 1;
            for (const uint32_t index : {corner, above, corner + 1, corner + 1, above, above + 1})
                mesh.indices.push_back(index);
        }
    return mesh;
}

SceneObject* MakeBody(SceneObject* street, const Vec3& position, const Vec3& size, bool isKinematic)
{
    SceneObject* object = SceneObject::CreateTemplate("body");
    object->Add<BoxCollider>()->size = size;
    Body* body = object->Add<Body>();
    body->isKinematic = isKinematic;
    body->mass = 200;
    SceneObject* made = object->Instantiate(position, Quat(1, 0, 0, 0), street);
    object->Destroy();
    return made;
}

void BusyStreet(benchmark::State& state)
{
    const int movingCount = int(state.range(0));
    SceneObject* street = SceneObject::Create("street");
    SceneObject::Create("town", street)->Add<MeshCollider>()->SetMesh(MakeTown());
    for (int i = 0; i < 60; ++i)
        MakeBody(street, {float(i % 10) * 5, 1, float(i / 10) * 6}, {1.8f, 1.4f, 4.2f}, true);
    std::vector<Body*> moving;
    for (int i = 0; i < movingCount; ++i)
        moving.push_back(MakeBody(street, {-10 - float(i % 8) * 4, 2, float(i / 8) * 5}, {1.8f, 1, 3}, false)
                             ->Get<Body>());
    std::vector<CharacterMover*> people;
    for (int i = 0; i < 30; ++i) {
        SceneObject* person = SceneObject::Create("person", street);
        person->SetPosition({-40 + float(i) * 2, 1, -10});
        people.push_back(person->Add<CharacterMover>());
    }
    for (int i = 0; i < 100; ++i)
        Loop::RunFrame(0.02);
    for (auto _ : state) {
        for (Body* body : moving)
            body->SetVelocity({0, body->Velocity().y, 0.5f});
        for (CharacterMover* person : people)
            person->Object().SetPosition(person->Object().Position() + Vec3(0, 0, 0.0001f));
        Loop::RunFrame(0.02);
    }
    street->Destroy();
    Loop::RunFrame(0.02);
}
BENCHMARK(BusyStreet)->Arg(0)->Arg(40)->Unit(benchmark::kMicrosecond);

}
