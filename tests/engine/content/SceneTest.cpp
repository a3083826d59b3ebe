// Changes of scenes: their order, background loads that wait to be let in, and failures that change nothing.
#include "ContentFolder.h"
#include "RunUntil.h"

#include "engine/content/Catalogue.h"
#include "engine/content/Scenes.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The list is made on first use, so a hook may write to it however early it runs. A plain vector
// at namespace level might not be constructed yet at that moment.
std::vector<std::string>& Calls()
{
    static std::vector<std::string> calls;
    return calls;
}

std::vector<std::string> TakeCalls()
{
    // Taking empties the list, so each expectation covers just the calls made since the last take.
    return std::exchange(Calls(), {});
}

// Writes its object's name and the event into the shared list. It has no OnDisabled, which is why
// the expected lists go straight to "destroyed" when a scene is left.
class Witness : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Witness> other;

protected:
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnDestroyed() override { Note("destroyed"); }

private:
    void Note(const std::string& call) { Calls().push_back(Object().Name() + " " + call); }
};

const StartupHook early(StartupMoment::Earliest, 0, [] { Calls().push_back("earliest"); });
// The number decides among hooks of one moment, not the place in the file: "before that" has 0 and
// is expected ahead of "before", which has 1 but is declared first.
const StartupHook before(StartupMoment::BeforeFirstScene, 1, [] { Calls().push_back("before"); });
const StartupHook beforeThat(StartupMoment::BeforeFirstScene, 0, [] { Calls().push_back("before that"); });
const StartupHook after(StartupMoment::AfterFirstScene, 0, [] { Calls().push_back("after"); });
const Loop::Hook leave(Loop::Moment::Leave, 0, [] { Calls().push_back("saved"); });

// In Boot, a points to b before b has been read, and b points back, so paths can be resolved only
// once both objects exist. Broken has a sound Witness ahead of its unknown element, which shows
// whether anything of a failed scene comes alive.
const std::initializer_list<std::pair<const char*, std::string>> files{
    {"scenes/Boot.xml", R"(<scene><object name="a"><Witness other="/b"/></object>
                                  <object name="b"><Witness other="/a"/></object></scene>)"},
    {"scenes/Town.xml", R"(<scene><object name="town"><Witness/></object></scene>)"},
    {"scenes/Yard.xml", R"(<scene><object name="yard"><Witness/></object></scene>)"},
    {"scenes/Outskirts.xml", R"(<scene template="Boot"><object name="field"/></scene>)"},
    {"scenes/Broken.xml", R"(<scene><object name="c"><Witness/><Nothing/></object></scene>)"},
    {"records/Catalogue.xml", R"(<Catalogue><scenes number="2" name="Town"/></Catalogue>)"}};

struct SceneChange : testing::Test {
    const ContentFolder folder{files};

    void SetUp() override
    {
        ASSERT_TRUE(Scenes::Start("Boot"));
        // Added after Start has returned, so Boot's own load leaves no "Boot loaded" in the list.
        Scenes::Loaded().Add([](Ref<Scene> scene) { Calls().push_back(scene->Name() + " loaded"); });
    }
};

}

KIND(Witness, Component)
{
    FIELD(other);
}

TEST_F(SceneChange, HappensAtTheEndOfTheFrameInOrder)
{
    // Both objects are created before either is enabled. "started" is missing because no frame has
    // run yet.
    EXPECT_THAT(TakeCalls(), ElementsAre("earliest", "before that", "before", "saved", "a created",
                                         "b created", "a enabled", "b enabled", "after"));
    EXPECT_EQ(Find::Object("a")->Get<Witness>()->other, Find::Object("b")->Get<Witness>());
    Loop::RunFrame(0.01);
    EXPECT_THAT(TakeCalls(), ElementsAre("a started", "b started"));

    SceneObject::Create("kept")->KeepAcrossScenes();
    // A Ref doesn't keep the scene: it is expected to test false once Boot has gone.
    const Ref<Scene> boot = Scene::Active();
    Scenes::Load("Yard"); // the last one counts
    Scenes::Load(Catalogue::SceneName(2));
    // Load only notes the wish. Until the frame runs, nothing is destroyed, saved or created.
    EXPECT_THAT(TakeCalls(), IsEmpty());
    Loop::RunFrame(0.01);
    // The old scene is gone and "saved" is written before the first object of the new one is
    // created. Yard leaves no trace, as the second request replaced it within the same frame.
    // "town started" has to wait for the next frame.
    EXPECT_THAT(TakeCalls(), ElementsAre("b destroyed", "a destroyed", "saved", "town created",
                                         "town enabled", "Town loaded"));
    EXPECT_FALSE(boot);
    EXPECT_EQ(Scene::Active()->Name(), "Town");
    EXPECT_TRUE(Find::Object("kept"));
    Loop::RunFrame(0.01);
    EXPECT_THAT(TakeCalls(), ElementsAre("town started"));
}

TEST_F(SceneChange, WaitsInTheBackgroundUntilItIsLetIn)
{
    // The file is called Town.xml, so this also shows that the case of a scene's name doesn't
    // matter.
    SceneLoad load = Scenes::LoadInBackground("town");
    load.HoldBack();
    float progress = 0;
    RunUntil([&] {
        // RunUntil asks once per frame, so this compares each frame's progress with the last and
        // fails if it ever falls.
        EXPECT_GE(load.Progress(), progress);
        progress = load.Progress();
        return load.IsReady();
    });
    // A load that is held back stops at 0.9; the rest is reached only after LetIn and a frame.
    EXPECT_FLOAT_EQ(load.Progress(), 0.9f);
    TakeCalls();
    Loop::RunFrame(0.01);
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_FALSE(load.IsDone());
    // Not even a search that includes inactive objects may find the waiting scene.
    EXPECT_FALSE(Find::Object("town", true));

    load.LetIn();
    Loop::RunFrame(0.01);
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(load.Progress(), 1);
    EXPECT_EQ(load.Result(), Scene::Active());
    EXPECT_FALSE(Scene::Find("Boot"));
}

TEST_F(SceneChange, CanPutOneBesideTheOthers)
{
    const SceneLoad load = Scenes::LoadBeside("Yard");
    RunUntil([&] { return load.IsDone(); });
    EXPECT_TRUE(Find::Object("yard") && Find::Object("a"));
    EXPECT_EQ(Scene::Active()->Name(), "Boot");
    // Unloading works at once, without a frame, and the finished load's Result becomes empty with
    // it.
    load.Result()->Unload();
    EXPECT_FALSE(Find::Object("yard"));
    EXPECT_FALSE(load.Result());
}

TEST_F(SceneChange, MayStartWithAllOfAnotherScene)
{
    // In the second round Outskirts replaces an Outskirts that is already there, so its template
    // has to serve twice.
    for (int i = 0; i < 2; ++i) {
        const SceneLoad load = Scenes::LoadInBackground("Outskirts");
        RunUntil([&] { return load.IsDone(); });
        ASSERT_EQ(load.Failure(), "");
        // Three roots: a and b come from Boot, field is its own.
        EXPECT_EQ(load.Result()->Roots().size(), 3u);
        EXPECT_EQ(Find::Object("a")->Get<Witness>()->other, Find::Object("b")->Get<Witness>());
    }
}

TEST_F(SceneChange, LeavesTheOldSceneWhenItFails)
{
    // Lets Boot's objects start first; otherwise their "started" calls would spoil the empty list
    // expected at the end.
    Loop::RunFrame(0.01);
    TakeCalls();
    // The last name would lead to an existing file if it were followed as a path, yet it has to be
    // refused like a missing one.
    for (const char* name : {"Broken", "Missing", "../scenes/Town"}) {
        Scenes::Load(name);
        Loop::RunFrame(0.01);
        SceneLoad load = Scenes::LoadInBackground(name);
        load.HoldBack();
        RunUntil([&] {
            // Holding back doesn't hold up a failure: the load becomes done without ever having
            // been ready.
            EXPECT_FALSE(load.IsReady()) << "nothing waits to be let in";
            return load.IsDone();
        });
        EXPECT_FALSE(load.Result());
        EXPECT_THAT(load.Failure(),
                    HasSubstr(name == std::string("Broken") ? "called Nothing" : "there is no scene"));
    }
    // Neither "saved" nor "c created" may appear: the failure is found before the old scene is
    // left or the new one comes alive.
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_TRUE(Find::Object("a"));
}
