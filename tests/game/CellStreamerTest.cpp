#include "world/CellStreamer.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "play/Play.h"
#include "world/InstancedTreeRenderer.h"
#include "world/RuntimeCitySwitch.h"
#include "world/StreamingSourceRenderers.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace Dunmarrow::Streaming;

namespace {

// The real town, seen by a camera of our own that leaps from place to place.
class Streaming : public testing::Test {
protected:
    Streaming()
    {
        Clock::DriveByHand(0);
        eyes = SceneObject::Create("Eyes");
        eyes->SetPosition(Find::Tagged("Player")->Position());
        streamer->targetCamera = eyes->Add<Camera>();
        shown = CellStreamer::SceneShown.Add([this](Ref<Scene> scene) { appeared.push_back(scene->Name()); });
    }
    ~Streaming() override { CellStreamer::SceneShown.Remove(shown); }

    bool Settle()
    {
        return play.WaitUntil([&] { return streamer->IsReady(); }, 600);
    }

    // Away from all places that show the town up close, seen from the middle of a cell's eastern edge.
    void StandEastOf(const CellEntry& cell, float metres)
    {
        const Vec3 middle = cell.bounds.Center();
        eyes->SetPosition({cell.bounds.max.x + metres, middle.y, middle.z});
    }
    static bool IsThere(const SceneKey& key) { return Scene::Find(key.text) != nullptr; }

    const CellEntry& CellAt(GridPlace place) const
    {
        return *std::ranges::find(streamer->Database()->cells, place, &CellEntry::coord);
    }
    const TileEntry& TileOf(GridPlace place) const
    {
        return *std::ranges::find_if(streamer->Database()->tiles, [&](const TileEntry& tile) {
            return std::ranges::find(tile.cells, place) != tile.cells.end();
        });
    }

    Play play{"Town"};
    Ref<CellStreamer> streamer = CellStreamer::Active;
    Ref<SceneObject> eyes;
    ListenerId shown{};
    std::vector<std::string> appeared;
};

}

TEST_F(Streaming, ShowsEachCellAsFineAsItIsNear)
{
    const GridPlace place{4, 3};
    const CellEntry& cell = CellAt(place);
    struct Step {
        float metres;
        bool isNear;
    };
    for (const Step& step :
         {Step{101, false}, Step{99, true}, Step{129, true}, Step{131, false}, Step{101, false}}) {
        StandEastOf(cell, step.metres);
        ASSERT_TRUE(Settle());
        EXPECT_EQ(IsThere(cell.nearKey), step.isNear) << step.metres;
        EXPECT_EQ(IsThere(cell.midKey), !step.isNear) << step.metres;
    }

    const TileEntry& tile = TileOf(place);
    const Vec3 middle = tile.bounds.Center();
    for (const auto& [metres, isFar] :
         {std::pair(401, true), std::pair(371, true), std::pair(369, false), std::pair(399, false)}) {
        eyes->SetPosition({tile.bounds.max.x + float(metres), middle.y, middle.z});
        ASSERT_TRUE(Settle());
        EXPECT_EQ(IsThere(tile.farKey), isFar) << metres;
        EXPECT_EQ(IsThere(cell.midKey), !isFar) << metres;
    }
}

// Whatever is shown at any moment, no cell is ever without any scene.
TEST_F(Streaming, OpensNoHoleOnTheWay)
{
    ASSERT_TRUE(Settle());
    const auto& database = *streamer->Database();
    for (const float x : {-300.0f, 500.0f, 20.0f}) {
        eyes->SetPosition({x, 12, 60});
        play.WaitUntil(
            [&] {
                for (const TileEntry& tile : database.tiles)
                    for (const GridPlace& place : tile.cells)
                        EXPECT_TRUE(tile.farKey.text.empty() || IsThere(tile.farKey) ||
                                    IsThere(CellAt(place).nearKey) || IsThere(CellAt(place).midKey))
                            << place.x << " " << place.z;
                return streamer->IsReady();
            },
            600);
    }
    const std::set<std::string> names(appeared.begin(), appeared.end());
    EXPECT_GT(names.size(), 60u);
}

TEST_F(Streaming, HurriesAfterALeapOnly)
{
    ASSERT_TRUE(Settle());
    play.RunFor(0.1f);
    const Vec3 start = eyes->Position();
    eyes->SetPosition(start + Vec3(59, 0, 0));
    play.RunFor(Play::Frame / 2);
    EXPECT_FALSE(streamer->IsTeleporting());
    eyes->SetPosition(start + Vec3(59 + 61, 0, 0));
    play.RunFor(Play::Frame / 2);
    EXPECT_EQ(LoadingPriorityRequest::InForce(), LoadingPriority::High);
    ASSERT_TRUE(Settle());
    EXPECT_FALSE(streamer->IsTeleporting());
    play.RunFor(0.1f);
    EXPECT_EQ(LoadingPriorityRequest::InForce(), LoadingPriority::Low);
}

// What can't be read is tried again once a second, however great the hurry is, and nobody waits for it.
TEST_F(Streaming, DoesntHammerAtWhatCantBeRead)
{
    ASSERT_TRUE(Settle());
    CellEntry& cell = *std::ranges::find(streamer->database->cells, GridPlace{4, 3}, &CellEntry::coord);
    const std::string key = std::exchange(cell.nearKey.text, "town/none_Near");
    const Log::Capture log;
    streamer->FastLoad = true;
    StandEastOf(cell, 5);
    EXPECT_TRUE(play.WaitUntil([&] { return streamer->IsTeleporting(); }, 1));
    const auto timeOfFailure = [&](int number) {
        EXPECT_TRUE(play.WaitUntil(
            [&] {
                return std::ranges::count_if(log.Lines(), [](const auto& line) {
                           return line.message.find("FAILED") != std::string::npos;
                       }) >= number;
            },
            600));
        return Clock::RealTime();
    };
    const double first = timeOfFailure(1);
    EXPECT_GE(timeOfFailure(2) - first, 1);
    EXPECT_FALSE(streamer->IsTeleporting()); // or the player would look at a closed picture
    cell.nearKey.text = key;
}

TEST_F(Streaming, LeavesNothingBehind)
{
    play.RunFor(0.1f);          // much is still on its way
    Scenes::Load("LoadScreen"); // leads nowhere by itself
    play.RunFor(200 * Play::Frame);
    EXPECT_FALSE(CellStreamer::Active);
    for (const Scene* scene : Scene::All())
        EXPECT_FALSE(scene->Name().starts_with("town/")) << scene->Name();
}

TEST_F(Streaming, DrawsTreesByTheThousandAndThoseInSightOnly)
{
    ASSERT_TRUE(Settle());
    InstancedTreeRenderer& trees = *InstancedTreeRenderer::Instance;
    const auto look = [&](const Vec3& from, const Vec3& along) {
        eyes->SetPositionAndRotation(from, Space::LookAlong(along));
        trees.Draw(*streamer->targetCamera);
        return trees.LastVisibleTrees;
    };
    const int ahead = look({-600, 60, 0}, {1, -0.1f, 0});
    EXPECT_GT(ahead, 1500);
    EXPECT_LT(trees.LastDrawCalls, 30);
    EXPECT_EQ(look({-600, 60, 0}, {-1, 0, 0}), 0);

    for (const auto& [written, kept] : {std::pair(5.0f, 2.0f), std::pair(0.1f, 0.3f)}) {
        trees.SetLodBiasMultiplier(written);
        EXPECT_EQ(trees.LodBiasMultiplier(), kept);
    }
}

TEST_F(Streaming, LetsTreesKeepTheirSizeFromAfar)
{
    ASSERT_TRUE(Settle());
    size_t checked = 0;
    for (const TileEntry& tile : streamer->Database()->tiles) {
        if (tile.treesKey.text.empty())
            continue;
        ContentRequest request = Content::Request<TreeTileData>(tile.treesKey.text);
        request.Wait();
        for (const TreePrototype& tree : request.Get<TreeTileData>()->prototypes)
            for (size_t i = 1; i < tree.lods.size(); ++i, ++checked) {
                const Vec3 nearer = tree.lods[i - 1].mesh->LocalBounds().HalfSize();
                const Vec3 farther = tree.lods[i].mesh->LocalBounds().HalfSize();
                EXPECT_NEAR(farther.x / nearer.x, 1, 0.2f) << tree.name << ", level " << i;
                EXPECT_NEAR(farther.y / nearer.y, 1, 0.1f) << tree.name << ", level " << i;
            }
    }
    EXPECT_GT(checked, 50u);
}

TEST(CellStreamer, MakesWayForTheTownThatIsPlayedIn)
{
    Play play("TestGround");
    SceneObject &authoring = *SceneObject::Create("Authoring"), &runtime = *SceneObject::Create("Runtime");
    runtime.SetActive(false);
    SceneObject& hidden = *SceneObject::Create("Hidden");
    MeshRenderer& wall = *SceneObject::Create("Wall")->Add<MeshRenderer>();
    SceneObject& switches = *SceneObject::Create("Switches");
    switches.SetActive(false);
    RuntimeCitySwitch& city = *switches.Add<RuntimeCitySwitch>();
    city.authoringCity = &authoring;
    city.runtimeCity = &runtime;
    StreamingSourceRenderers& sources = *switches.Add<StreamingSourceRenderers>();
    sources.staticRenderers = {&wall, nullptr};
    sources.hideObjects = {&hidden};
    switches.SetActive(true);
    EXPECT_FALSE(authoring.IsActive() || hidden.IsActive() || wall.IsEnabled());
    EXPECT_TRUE(runtime.IsActive());
}
