// A busy town, 40 cars, 30 people who walk and 2,500 trees: what a frame costs in our own code. OpenGL's
// drawing functions do nothing here, since a software driver would spend the caller's time in them.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "engine/anim/Animator.h"
#include "engine/anim/StateMachine.h"
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/core/Clock.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Environment.h"
#include "engine/render/Frustum.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <random>

namespace {

constexpr int Cars = 40, People = 30, Trees = 2500;
// Decides in Forest::Draw which trees are kept outside the view and which levels cast shadows.
constexpr float ShadowDistance = 70;

// All cars or people: their cabins and clips, and a dog, lie in the same folders.
std::vector<std::string> NamesIn(const std::string& folder)
{
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator("assets/models/" + folder)) {
        const std::string name = entry.path().stem().string();
        if (!name.starts_with("cabin") && name != "clips" && name != "dog")
            names.push_back(folder + "/" + name);
    }
    // A folder is listed in no certain order. Sorted, the same car gets the same model in each
    // run.
    std::sort(names.begin(), names.end());
    return names;
}

// Picks each tree's level by its distance, as whoever draws them instanced does.
class Forest {
public:
    explicit Forest(std::mt19937& chance)
    {
        // The 2,500 trees are dealt out in turn to the six kinds: the first four get 417 and the
        // other two 416.
        for (const char* name : {"oak", "lime", "maple", "birch", "apple", "poplar"})
            kinds.push_back(
                {Content::Template(std::string("nature/tree_") + name)->GetBelow<MeshRenderer>(true), {}});
        std::uniform_real_distribution<float> place(-250, 250);
        // The same range serves for x, z and the turn in degrees. Numbers are drawn from chance in
        // the order in which the braces list them, so the forest depends on the seed and on that
        // order.
        for (int i = 0; i < Trees; ++i)
            kinds[size_t(i) % kinds.size()].trees.push_back(
                Space::ToMatrix({{place(chance), 0, place(chance)}, Space::Yaw(place(chance)), Vec3(1)}));
    }

    void Draw(const Camera& camera)
    {
        const Vec3 eye = camera.Object().Position();
        const Frustum frustum(camera.GetView());
        for (Kind& kind : kinds)
            for (size_t level = 0; level <= kind.model->levels.size(); ++level) {
                // With levels from 30 and 80, the rounds cover 0 to 30, 30 to 80 and 80 to 1e9.
                // The lower end belongs to a round and the upper does not, so a tree at exactly 30
                // is drawn once, in the second. The levels must be sorted by distance.
                const float from = level == 0 ? 0 : kind.model->levels[level - 1].from;
                const float to = level == kind.model->levels.size() ? 1e9f : kind.model->levels[level].from;
                // Empties the list but keeps its memory, so that later frames need not allocate it
                // again.
                seen.clear();
                for (const Mat4& tree : kind.trees) {
                    const float distance = glm::distance(Vec3(tree[3]), eye);
                    // Near trees count even behind the camera, since their shadows can fall into
                    // the picture. Further away the frustum decides, with a radius of 5 around the
                    // foot of the tree.
                    const bool isSeen = distance < ShadowDistance || frustum.Sees(Vec3(tree[3]), 5);
                    if (distance >= from && distance < to && isSeen)
                        seen.push_back(tree);
                }
                const Mesh& mesh = level == 0 ? *kind.model->mesh : *kind.model->levels[level - 1].mesh;
                // Nothing is sent for a level without trees. A level casts shadows if it begins
                // before 70, even if it reaches beyond.
                if (!seen.empty())
                    Renderer::DrawInstanced(
                        {.mesh = &mesh,
                         .material = kind.model->materials.At(0).get(),
                         .matrices = seen,
                         .shadowMode = from < ShadowDistance ? ShadowMode::On : ShadowMode::Off});
            }
    }

private:
    struct Kind {
        // Belongs to the template, which must stay loaded as long as the forest is drawn.
        const MeshRenderer* model;
        std::vector<Mat4> trees;
    };
    std::vector<Kind> kinds;
    std::vector<Mat4> seen;
};

void TownFrame(benchmark::State& state)
{
    StartRenderer(1280, 720);
    // A fixed seed, so that each run has the same forest.
    std::mt19937 chance(1);

    Light& sun = *SceneObject::Create("Sun")->Add<Light>();
    sun.type = LightType::Sun;
    sun.Object().SetRotation(Space::FromEuler({48, -24, 0}));
    Environment::Current().sky = Material::Find("Sky");
    Camera& camera = *SceneObject::Create("Camera")->Add<Camera>();
    camera.Object().SetPosition({0, 1.7f, 0});

    const std::vector<std::string> cars = NamesIn("cars"), people = NamesIn("people");
    for (int i = 0; i < Cars; ++i) {
        // Five rows of eight, in whole numbers: car 19 stands at x = 3 * 5 - 18 = -3 and z = 2 * 9
        // + 6 = 24.
        SceneObject* car =
            Content::Template(cars[size_t(i) % cars.size()])
                ->Instantiate(Vec3(i % 8 * 5 - 18, 0, i / 8 * 9 + 6), Space::Yaw(float(i * 40)));
        // Own gives the car a material of its own, so that the colour does not reach others of the
        // same model. Red rises with i: car 10 gets 10 / 40 = 0.25.
        car->FindBelow("Body")->Get<MeshRenderer>()->materials.Own(0)->SetColor(
            PropertyId("_BaseColor"), {float(i) / Cars, 0.5f, 0.4f, 1});
    }
    for (int i = 0; i < People; ++i) {
        // Five rows of six: person 14 stands at x = 2 * 3 - 8 = -2 and z = 2 * 5 + 3 = 13.
        SceneObject* person =
            Content::Template(people[size_t(i) % people.size()])
                ->Instantiate(Vec3(i % 6 * 3 - 8, 0, i / 6 * 5 + 3), Space::Yaw(float(i * 70)));
        Animator& animator = *person->Add<Animator>();
        animator.states = Content::Load<StateMachine>("person");
        animator.SetFloat("Speed", 1);
    }
    Forest forest(chance);
    // The lambda refers to forest and camera, so it has to be removed before they are gone. That
    // happens at the end of this function.
    const ListenerId drawForest = Renderer::ContextBegins().Add([&] { forest.Draw(camera); });
    Uploads::Finish();
    Clock::DriveByHand(0);
    // A second of frames before the counting, so that first-time work is not taken for the cost of
    // a frame.
    for (int i = 0; i < 60; ++i)
        RunFrame();

    const size_t before = AllocationCount();
    double drawing = 0;
    for (auto _ : state) {
        RunFrame();
        // Adds up the passes of each frame, to be divided by the number of frames below.
        for (const RenderStats::Pass& pass : Renderer::Stats().passes)
            drawing += pass.milliseconds;
    }
    const double frames = double(state.iterations());
    // Draws, state changes and triangles are those of the last frame; drawing time and allocations
    // are means over all measured frames.
    state.counters["draws"] = Renderer::Stats().gpu.drawCalls;
    state.counters["state changes"] = Renderer::Stats().gpu.stateChanges;
    state.counters["triangles"] = Renderer::Stats().gpu.triangles;
    state.counters["of it drawing, ms"] = drawing / frames;
    state.counters["allocations"] = double(AllocationCount() - before) / frames;
    Renderer::ContextBegins().Remove(drawForest);
    Scene::Active()->Unload();
}
BENCHMARK(TownFrame)->Unit(benchmark::kMillisecond)->Iterations(600);

}
