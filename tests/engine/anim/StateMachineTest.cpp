#include "engine/anim/StateMachinePlayer.h"
#include "engine/anim/StateMachineReader.h"

#include <fstream>
#include <gmock/gmock.h>
#include <unistd.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A clip that holds a bone at one place, so that a pose tells which clips it is made of.
Clip Still(const char* name, float length, const char* bone, float x)
{
    Clip clip{name, length, {}};
    clip.tracks.resize(1);
    clip.tracks[0].path = std::string("Man/") + bone;
    clip.tracks[0].position = {{0}, {Vec3(x, 0, 0)}, false, true};
    return clip;
}

class StateMachines : public testing::Test {
protected:
    StateMachines()
    {
        using Machine = StateMachine;
        skeleton.nodes = {{"Man", -1, {}}, {"Hips", 0, {}}, {"Arm", 1, {}}};
        clips = {Still("Idle", 4, "Hips", 0), Still("Walk", 1, "Hips", 10), Still("Talk", 2, "Hips", 100),
                 Still("Wave", 1, "Arm", 5)};
        Clip& walk = clips[1];
        walk.tracks.emplace_back().path = "Man";
        walk.tracks[1].position = {{0, 1}, {Vec3(0), Vec3(0, 0, 2)}, false, true};

        machine.parameters = {{"Speed", Machine::ParameterKind::Float, 0},
                              {"Talk", Machine::ParameterKind::Trigger, 0},
                              {"Waving", Machine::ParameterKind::Bool, 0}};
        Machine::Layer& body = machine.layers.emplace_back();
        body.states = {{.name = "Move",
                        .motions = {{"Idle", 0, false}, {"Walk", 2}},
                        .blend = 0,
                        .events = {{0.5f, "Step"}}},
                       {.name = "Talk",
                        .motions = {{"Talk"}},
                        .loops = false,
                        .transitions = {{.to = 0, .after = 1, .fade = 0.5f}},
                        .events = {{0, "Begin"}, {1, "End"}}},
                       {.name = "Lost", .motions = {{"NoSuchClip"}}}};
        body.fromAny = {{.to = 1, .conditions = {{1, Machine::Test::IsOn}}, .fade = 1}};
        Machine::Layer& arm = machine.layers.emplace_back();
        arm.bones = {"Arm"};
        arm.weight = 0.5f;
        arm.states = {
            {.name = "Rest", .transitions = {{.to = 1, .conditions = {{2, Machine::Test::IsOn}}, .fade = 0}}},
            {.name = "Wave",
             .motions = {{"Wave"}},
             .transitions = {{.to = 0, .conditions = {{2, Machine::Test::IsOff}}, .fade = 0}}}};
        for (const Clip& clip : clips)
            sources.push_back(&clip);
    }

    Skeleton skeleton;
    std::vector<Clip> clips;
    std::vector<const Clip*> sources;
    StateMachine machine;
};

float Hips(StateMachinePlayer& player)
{
    return player.CurrentPose()[1].position.x;
}

}

TEST_F(StateMachines, AParameterLeadsFromOneClipToTheNext)
{
    StateMachinePlayer player(machine, skeleton, sources);
    player.SetFloat("Speed", 1);
    player.SetFloat("NoSuch", 1);
    player.Advance(0.25f); // half as far as walking, but with steps of the same pace
    EXPECT_FLOAT_EQ(Hips(player), 5);
    EXPECT_NEAR(player.Layer(0)->TimeOfCurrent(), 0.25, 1e-6);

    player.GlideFloat("Speed", 2, 0.1f, 0.1f);
    EXPECT_NEAR(player.GetFloat("Speed"), 2 - std::exp(-1.0f), 1e-5f);
    player.GlideFloat("Speed", 7, 0, 0);
    player.SetFloat("Speed", std::numeric_limits<float>::quiet_NaN()); // changes nothing
    player.Advance(0);
    EXPECT_FLOAT_EQ(Hips(player), 10); // beyond the last clip there is only that one
}

TEST_F(StateMachines, ATriggerLeadsInAndTheEndLeadsOut)
{
    StateMachinePlayer player(machine, skeleton, sources);
    LayerPlayer& layer = *player.Layer(0);
    player.SetTrigger("Talk");
    player.Advance(0.25f);
    EXPECT_EQ(layer.CurrentState(), "Move");
    EXPECT_EQ(layer.NextState(), "Talk");
    EXPECT_EQ(player.GetFloat("Talk"), 0); // used up
    EXPECT_FLOAT_EQ(Hips(player), 25);
    EXPECT_THAT(player.Outcome().events, ElementsAre("Begin"));

    player.Advance(0.75f);
    EXPECT_EQ(layer.CurrentState(), "Talk");
    EXPECT_EQ(layer.NextState(), "");
    EXPECT_FLOAT_EQ(Hips(player), 100);
    EXPECT_NEAR(layer.TimeOfCurrent(), 0.5, 1e-6);

    player.Advance(1);
    EXPECT_THAT(player.Outcome().events, ElementsAre("End"));
    player.Advance(0.25f);
    EXPECT_EQ(layer.NextState(), "Move");
    EXPECT_FLOAT_EQ(Hips(player), 50);
}

TEST_F(StateMachines, CodeFadesToStatesByName)
{
    StateMachinePlayer player(machine, skeleton, sources);
    LayerPlayer& layer = *player.Layer(0);
    EXPECT_TRUE(layer.HasState("Talk"));
    EXPECT_FALSE(layer.HasState("Dance"));
    layer.Enter("Dance", 0.2f, 0);
    EXPECT_EQ(layer.NextState(), "");
    EXPECT_EQ(player.Layer(7), nullptr);

    layer.Enter("Talk", 0, 0.25f);
    player.Advance(0);
    EXPECT_FLOAT_EQ(Hips(player), 100);
    EXPECT_EQ(layer.TimeOfCurrent(), 0.25);

    // A fade that is cut short goes on from the pose that it had reached.
    layer.Enter("Move", 1, 0);
    player.Advance(0.5f);
    EXPECT_FLOAT_EQ(Hips(player), 50);
    layer.Enter("Talk", 1, 0);
    player.Advance(0);
    EXPECT_FLOAT_EQ(Hips(player), 50);
    player.Advance(0.5f);
    EXPECT_FLOAT_EQ(Hips(player), 75);

    layer.Enter("Lost", 0, 0); // its clip is missing: at rest
    player.Advance(1);
    EXPECT_EQ(Hips(player), 0);

    player.SetFloat("Speed", 2);
    player.Rewind();
    EXPECT_EQ(layer.CurrentState(), "Move");
    EXPECT_EQ(player.GetFloat("Speed"), 0);
}

TEST_F(StateMachines, ALayerMovesItsOwnBonesWithItsWeight)
{
    StateMachinePlayer player(machine, skeleton, sources);
    player.SetFloat("Speed", 2);
    player.SetBool("Waving", true);
    player.Advance(0.1f);
    EXPECT_FLOAT_EQ(player.CurrentPose()[2].position.x, 2.5f);
    EXPECT_FLOAT_EQ(Hips(player), 10);
    player.SetBool("Waving", false);
    player.Advance(0.1f);
    EXPECT_EQ(player.CurrentPose()[2].position.x, 0);
}

TEST_F(StateMachines, TellsMovementAndEventsOverTheEndOfALoop)
{
    StateMachinePlayer player(machine, skeleton, sources);
    player.SetFloat("Speed", 2);
    float way = 0;
    size_t steps = 0;
    for (int i = 0; i < 30; ++i) {
        player.Advance(0.1f);
        way += player.Outcome().movement.position.z;
        steps += player.Outcome().events.size();
    }
    EXPECT_NEAR(way, 6, 1e-3f);
    EXPECT_EQ(steps, 3u);
    EXPECT_EQ(player.CurrentPose()[0], Pose()); // the movement isn't in the pose as well
}

namespace {

std::string WriteStates(const std::string& inside)
{
    const std::string path = testing::TempDir() + std::to_string(getpid()) + "-states.xml";
    std::ofstream(path)
        << "<states clips=\"a.glb, b.glb\">\n<float name=\"Speed\" value=\"1\"/>\n<trigger name=\"Talk\"/>\n"
        << inside << "</states>";
    return path;
}

}

TEST(StateMachineReader, ReadsWhatTheHeaderShows)
{
    const StateMachine machine = ReadStateMachine(WriteStates(R"(
<layer>
    <state name="Move" blend="Speed" rate="Speed" speed="2"><clip name="Idle"/><clip name="Walk" at="1.5"/></state>
    <state name="Talk" clip="Calm" loops="no"><event at="0.5" call="Nod"/><go to="Move" after="0.9"/></state>
    <go to="Talk" when="Talk, Speed &lt; 0.25" fade="0.5"/>
</layer>
<layer bones="Neck, LeftArm" weight="0.5"/>)"));
    using Machine = StateMachine;
    EXPECT_THAT(machine.clipSets, ElementsAre("a.glb", "b.glb"));
    ASSERT_EQ(machine.layers.size(), 2u);
    const Machine::State& move = machine.layers[0].states.at(0);
    const Machine::State& talk = machine.layers[0].states.at(1);
    EXPECT_EQ(move.motions.at(1).at, 1.5f);
    EXPECT_EQ(move.blend, 0);
    EXPECT_EQ(move.rate, 0);
    EXPECT_EQ(move.speed, 2);
    EXPECT_FALSE(talk.loops);
    EXPECT_EQ(talk.events.at(0).operation, "Nod");
    EXPECT_EQ(talk.transitions.at(0).after, 0.9f);
    const Machine::Transition& any = machine.layers[0].fromAny.at(0);
    EXPECT_EQ(any.to, 1);
    EXPECT_EQ(any.fade, 0.5f);
    ASSERT_EQ(any.conditions.size(), 2u);
    EXPECT_EQ(any.conditions[0].parameter, 1);
    EXPECT_EQ(any.conditions[1].test, Machine::Test::IsBelow);
    EXPECT_EQ(any.conditions[1].value, 0.25f);
    EXPECT_THAT(machine.layers[1].bones, ElementsAre("Neck", "LeftArm"));
}

TEST(StateMachineReader, SaysWhereAFileIsWrong)
{
    const struct {
        const char *inside, *error;
    } cases[] = {
        {"<layer>\n<go to=\"Nowhere\"/></layer>", "states.xml:5: no state \"Nowhere\""},
        {"<layer><state name=\"A\" blend=\"Spede\"/></layer>", ":4: no parameter \"Spede\""},
        {"<layer weight=\"much\"/>", "\"much\" is no number"},
        {"<layer><state name=\"A\"/><go to=\"A\" when=\"Speed &gt; x\"/></layer>", "no number"},
        {"<layer><state><clip at=\"2\"/><clip at=\"1\"/></state></layer>", "in the order"},
        {"<laier/>", "<laier> doesn't belong here"},
        {"\n<layer>", "states.xml:5: "},
    };
    for (const auto& wrong : cases) {
        try {
            ReadStateMachine(WriteStates(wrong.inside));
            ADD_FAILURE() << wrong.inside;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), HasSubstr(wrong.error));
        }
    }
}
