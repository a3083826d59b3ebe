// What thirty people cost each frame who stand, walk and change from one to the other.
#include "../../tests/engine/anim/ModelObjects.h"
#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/content/GltfReader.h"
#include "engine/core/Allocations.h"
#include "engine/core/Components.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "world/Face.h"

#include <benchmark/benchmark.h>

namespace {

// It divides evenly by the three speeds that are dealt out below, so ten people get each of them.
constexpr int PersonCount = 30;

class People {
public:
    // Building the people and their first frame happen here, before a bench enters its timed loop,
    // so neither is part of the result.
    People() : model(ReadGltf("assets/models/people/anna.glb"))
    {
        SceneObject* first = MakeObjects(model);
        for (int i = 0; i < PersonCount; ++i) {
            SceneObject* person = i == 0 ? first : first->Instantiate(street);
            person->SetParent(street);
            Animator* animator = person->Add<Animator>();
            animator->states = Content::Load<StateMachine>("person");
            // The rest of i by 3 gives 0, 0.7 or 1.4. Person 4, for example, has 4 % 3 = 1 and
            // gets 0.7.
            animator->SetFloat("Speed", float(i % 3) * 0.7f); // standing, half way, walking
            animators.push_back(animator);
        }
        Loop::RunFrame(1 / 60.0);
    }
    ~People()
    {
        // What was put below the street goes with it. The short frame lets the engine finish with
        // destroyed objects before the next bench builds its own people.
        street->Destroy();
        Loop::RunFrame(0.001);
    }

    SceneObject* street = SceneObject::Create("street");
    ModelData model;
    std::vector<Animator*> animators;
};

void AnimatedPeople(benchmark::State& state)
{
    People people;
    // Counted after the setup. The counter is the sum over the whole loop and is not divided by
    // the iterations.
    const size_t before = AllocationCount();
    for (auto _ : state)
        Components::CallLateFrame();
    state.counters["allocations"] = double(AllocationCount() - before);
}
BENCHMARK(AnimatedPeople)->Unit(benchmark::kMicrosecond);

// All of them near, looking at the camera, blinking and speaking.
void PeopleWithFaces(benchmark::State& state)
{
    People people;
    // The eyes hang below the street, so ~People clears them away together with the people.
    SceneObject* eyes = SceneObject::Create("eyes", people.street);
    eyes->SetPosition({0.5f, 1.7f, 1.5f});
    eyes->SetTag("MainCamera");
    eyes->Add<Camera>();
    for (const Animator* animator : people.animators)
        animator->Object().Add<Face>()->attention = 5;
    // The new faces and the camera have their first frame here, outside the timing.
    Loop::RunFrame(1 / 60.0);
    for (auto _ : state) {
        // The lips are set before the late frame of the same iteration, so the time holds both.
        for (const Animator* animator : people.animators)
            animator->Object().Get<Face>()->MoveLips();
        Components::CallLateFrame();
    }
}
BENCHMARK(PeopleWithFaces)->Unit(benchmark::kMicrosecond);

// With the matrices that the renderer needs: where each bone has taken its part of the skin.
void AnimatedAndSkinnedPeople(benchmark::State& state)
{
    People people;
    const SkinData& skin = people.model.skins.at(0);
    // One row for each person, in the order of skin.joints, so that row[i] belongs to
    // inverseBindPoses[i]. A joint is an index into the model's nodes, and its name finds the bone
    // among that person's own objects. The search by name is done once, before the timing.
    std::vector<std::vector<const SceneObject*>> bones;
    for (const Animator* animator : people.animators)
        for (auto& row = bones.emplace_back(); const int joint : skin.joints)
            row.push_back(animator->Object().FindBelow(people.model.nodes[size_t(joint)].name));
    // Room for one person: each row overwrites the matrices of the one before it.
    std::vector<Mat4> matrices(skin.joints.size());
    for (auto _ : state) {
        Components::CallLateFrame();
        // The inverse bind pose takes a point of the skin into the space of its bone, and ToWorld
        // takes it from there to where the bone is now. Hence this order of the product.
        for (const auto& row : bones)
            for (size_t i = 0; i < row.size(); ++i)
                matrices[i] = row[i]->ToWorld() * skin.inverseBindPoses[i];
        benchmark::DoNotOptimize(matrices.data());
    }
}
BENCHMARK(AnimatedAndSkinnedPeople)->Unit(benchmark::kMicrosecond);

// Copying a person and fitting all clips to her.
void MakePerson(benchmark::State& state)
{
    People people;
    for (auto _ : state) {
        // Destroy is timed along with the copying, but the freeing is not: it waits for
        // FreeDestroyed while the clock is stopped. Without that call the dead copies would pile
        // up from one iteration to the next.
        people.animators[0]->Object().Instantiate(people.street)->Destroy();
        state.PauseTiming();
        Components::FreeDestroyed();
        state.ResumeTiming();
    }
}
BENCHMARK(MakePerson)->Unit(benchmark::kMicrosecond);

// The model that is read dies at the end of the statement, so the time includes taking it down
// again.
void ReadModel(benchmark::State& state, const char* path)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(ReadGltf(path));
}
BENCHMARK_CAPTURE(ReadModel, car, "assets/models/cars/car5.glb")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadModel, clips, "assets/models/people/clips.glb")->Unit(benchmark::kMicrosecond);

}
