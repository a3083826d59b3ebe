// The order in which components are called: everything above the engine relies on it.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/Scene.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Shared by all tests here, so what one leaves behind would show up in the next; some take the
// calls at their end just to clear them.
std::vector<std::string> calls;

std::vector<std::string> TakeCalls()
{
    return std::exchange(calls, {});
}

// Notes each call and then runs the action a test has set for it. As the note comes first, calls
// caused by the action stand behind it in the list.
class Recorder : public Component {
    MEMBERS_BY_NAME

public:
    int id = 0;
    std::function<void()> onCreated, onEnabled, onStarted, onFrame, onDisabled, onDestroyed;

protected:
    void OnCreated() override { Note("created", onCreated); }
    void OnEnabled() override { Note("enabled", onEnabled); }
    void OnStarted() override { Note("started " + std::to_string(id), onStarted); }
    void OnFrame() override { Note("frame", onFrame); }
    void OnLateFrame() override { Note("late", {}); }
    void OnPhysicsStep() override { Note("step", {}); }
    void OnDisabled() override { Note("disabled", onDisabled); }
    void OnDestroyed() override { Note("destroyed", onDestroyed); }

private:
    void Note(const std::string& call, const std::function<void()>& action)
    {
        calls.push_back(Object().Name() + " " + call);
        if (action)
            action();
    }
};

class EarlyRecorder : public Recorder {
    MEMBERS_BY_NAME
};

}

KIND(Recorder, Component)
{
    FIELD(id);
}
KIND(EarlyRecorder, Recorder)
{
    // Puts its calls before those of a plain Recorder, even if it was made later.
    ORDER(-1);
}

namespace {

// A car with a wheel below it. The templates themselves are never called: the first notes come
// from the copy.
SceneObject* MakeTemplate()
{
    SceneObject* car = SceneObject::CreateTemplate("car");
    car->Add<Recorder>();
    SceneObject::CreateTemplate("wheel", car)->Add<Recorder>();
    return car;
}

}

TEST(LifeCycle, RunsFromTheTemplateToTheEndInOrder)
{
    SceneObject* car = MakeTemplate()->Instantiate();
    EXPECT_THAT(TakeCalls(), ElementsAre("car created", "wheel created", "car enabled", "wheel enabled"));

    car->Get<Recorder>()->id = 7; // who makes an object fills it in before it starts
    // 0.02 seconds are enough for a physics step, whereas the frames of 0.001 below have none.
    Loop::RunFrame(0.02);
    EXPECT_THAT(TakeCalls(), ElementsAre("car started 7", "wheel started 0", "car step", "wheel step",
                                         "car frame", "wheel frame", "car late", "wheel late"));

    car->SetActive(false);
    EXPECT_THAT(TakeCalls(), ElementsAre("car disabled", "wheel disabled"));
    Loop::RunFrame(0.02);
    EXPECT_THAT(TakeCalls(), IsEmpty());

    car->SetActive(true);
    // Coming back notes "enabled" but no second "started": an object starts once in its life.
    Loop::RunFrame(0.001);
    EXPECT_THAT(TakeCalls(), ElementsAre("car enabled", "wheel enabled", "car frame", "wheel frame",
                                         "car late", "wheel late"));

    car->Destroy();
    // Everything is disabled before anything is destroyed, so a component may still use the others
    // while it is being disabled.
    EXPECT_THAT(TakeCalls(),
                ElementsAre("car disabled", "wheel disabled", "car destroyed", "wheel destroyed"));
}

TEST(LifeCycle, DisablingMayDestroyWhatIsBeingDestroyed)
{
    const auto makeCar = [](auto&& destroy) {
        SceneObject* car = MakeTemplate()->Instantiate();
        SceneObject* wheel = car->FindChild("wheel");
        wheel->Add<Recorder>();
        // Get returns the first of the wheel's two Recorders, so only that one destroys the car,
        // in the middle of the wheel's own ending.
        wheel->Get<Recorder>()->onDisabled = [car] { car->Destroy(); };
        TakeCalls();
        destroy(*wheel);
        // Three Recorders, each disabled once and destroyed once, however the two endings overlap.
        // Their order is left open.
        EXPECT_THAT(TakeCalls(),
                    testing::UnorderedElementsAre("wheel disabled", "car disabled", "wheel disabled",
                                                  "wheel destroyed", "car destroyed", "wheel destroyed"));
        Loop::RunFrame(0.001);
    };
    // Three ways into the same trap: the object is destroyed, only its component is, or the object
    // is merely switched off.
    makeCar([](SceneObject& wheel) { wheel.Destroy(); });
    makeCar([](SceneObject& wheel) { wheel.Get<Recorder>()->Destroy(); });
    makeCar([](SceneObject& wheel) { wheel.SetActive(false); });
}

TEST(LifeCycle, WhatOnlyADestroyedOneHeldGoesWithIt)
{
    const auto token = std::make_shared<int>();
    SceneObject* held = SceneObject::CreateTemplate("held");
    held->Add<Recorder>()->onFrame = [token] {};
    // The deleter ties the held object to this pointer: when its last owner goes, held is
    // destroyed.
    std::shared_ptr<SceneObject> last(held, [](SceneObject* each) { each->Destroy(); });
    SceneObject* holder = SceneObject::Create("holder");
    holder->Add<Recorder>()->onFrame = [mine = std::move(last)] {};
    holder->Destroy();
    Loop::RunFrame(0.02);
    // Follows the whole chain: holder's action owned the pointer, the pointer owned held, and
    // held's action owned a copy of the token. Only the test's own copy is left if all of them
    // were released.
    EXPECT_EQ(token.use_count(), 1);
    TakeCalls();
}

TEST(LifeCycle, NothingRunsBeforeTheFirstActivation)
{
    SceneObject* holder = SceneObject::Create("holder");
    holder->SetActive(false);
    // Below an inactive parent the copy stays asleep: its components aren't even told that they
    // were created.
    SceneObject* car = MakeTemplate()->Instantiate(holder);
    car->Add<Recorder>();
    Loop::RunFrame(0.02);
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_EQ(Find::All<Recorder>().size(), 0u);
    // Three: those of car and wheel, and the one added to car.
    EXPECT_EQ(Find::All<Recorder>(true).size(), 3u);

    car->Destroy();
    // What was never told of its creation isn't told of its end either.
    EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST(LifeCycle, WhatAFrameMakesStartsBeforeItIsDrawnAndRunsInTheNext)
{
    SceneObject* first = SceneObject::Create("first");
    first->Add<Recorder>()->onFrame = [made = false]() mutable {
        // exchange returns the old value, so only the first frame makes an object.
        if (!std::exchange(made, true))
            SceneObject::Create("second")->Add<EarlyRecorder>();
    };
    TakeCalls();
    Loop::RunFrame(0.001);
    // The new object is enabled on the spot and starts after the late calls, but gets no frame or
    // late call of its own yet.
    EXPECT_THAT(TakeCalls(), ElementsAre("first started 0", "first frame", "second created", "second enabled",
                                         "first late", "second started 0"));
    Loop::RunFrame(0.001);
    // Here second comes first, because an EarlyRecorder has the order -1.
    EXPECT_THAT(TakeCalls(), ElementsAre("second frame", "first frame", "second late", "first late"));
}

TEST(LifeCycle, SwitchingItselfOffAndOnWhileComingAliveEnds)
{
    SceneObject* panel = SceneObject::Create("panel");
    panel->SetActive(false);
    panel->Add<Recorder>()->onEnabled = [panel] {
        panel->SetActive(false);
        panel->SetActive(true);
    };
    const Log::Capture log;
    // Each activation sets off another, so this line returns only because the engine gives up and
    // logs it.
    panel->SetActive(true);
    EXPECT_TRUE(log.Contains("Recorder of panel comes alive again and again"));
    TakeCalls();
}

TEST(LifeCycle, ASceneIsCreatedWholeBeforeAnythingStarts)
{
    // With false the scene isn't live yet, so objects can be added without being called until
    // GoLive.
    Scene* scene = Scene::Create("town", false);
    Scene::SetActive(scene);
    for (const char* name : {"one", "two"})
        SceneObject::Create(name)->Add<Recorder>();
    EXPECT_THAT(TakeCalls(), IsEmpty());
    size_t found = 0; // each finds the others, though none is enabled yet
    // Has to search with true, as nothing is active yet. The action then counts while "one" is
    // being created.
    Find::First<Recorder>(true)->onCreated = [&found] { found = Find::All<Recorder>().size(); };

    scene->GoLive();
    EXPECT_THAT(TakeCalls(), ElementsAre("one created", "two created", "one enabled", "two enabled"));
    EXPECT_EQ(found, 2u);

    SceneObject* kept = SceneObject::Create("kept");
    kept->KeepAcrossScenes();
    scene->Unload();
    // The kept object had left the scene, so unloading doesn't touch it.
    EXPECT_THAT(TakeCalls(), testing::UnorderedElementsAre("one disabled", "two disabled", "one destroyed",
                                                           "two destroyed"));
    EXPECT_TRUE(kept->IsActive());
}

TEST(LifeCycle, TellsTheEndOfASceneFromThatOfAnObject)
{
    std::string ends;
    const auto make = [&ends](const char* name) {
        auto* recorder = SceneObject::Create(name)->Add<Recorder>();
        // Both events run the same action, so each object adds its word twice: "object object "
        // for the one sold, "scene scene " for the one that went with its scene.
        recorder->onDisabled = recorder->onDestroyed = [&ends, recorder] {
            ends += recorder->Object().EndsWithScene() ? "scene " : "object ";
        };
        return recorder;
    };
    make("sold")->Object().Destroy();
    make("parked");
    Scene::Active()->Unload();
    EXPECT_EQ(ends, "object object scene scene ");
}

TEST(LifeCycle, AFailingCallEndsOnlyItself)
{
    SceneObject* broken = SceneObject::Create("broken");
    Ref<SceneObject> gone = SceneObject::Create("gone");
    gone->Destroy();
    // The target is already destroyed, so this call fails in every frame.
    broken->Add<Recorder>()->onFrame = [gone] { gone->SetActive(false); };
    SceneObject::Create("sound")->Add<Recorder>();
    TakeCalls();
    Loop::RunFrame(0.001);
    // The failure costs broken just the rest of that one call: it still gets its late call, and
    // sound runs as usual.
    EXPECT_THAT(TakeCalls(), ElementsAre("broken started 0", "sound started 0", "broken frame", "sound frame",
                                         "broken late", "sound late"));
}
