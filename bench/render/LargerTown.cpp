// What a frame costs in our own code in the town as it is, and in one four times as large: copies of it stand
// beside it, with their ground, walls, trees and streamed scenes.
#include "../StartTown.h"
#include "../ThreadTime.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "world/CellStreamer.h"
#include "world/Grass.h"
#include "world/InstancedTreeRenderer.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cctype>

using namespace Dunmarrow::Streaming;

namespace {

// Where the eyes stand, one after the other. The places lie in the town's own coordinates, so the
// copies are seen from the original.
constexpr Vec3 corners[] = {{12, 12, 150},  {212, 12, 150}, {-200, 12, 150},  {12, 12, -76},
                            {232, 12, 286}, {470, 12, 10},  {-413, 12, -320}, {342, 12, 165}};
constexpr float Width = 1150, Depth = 1050;
// 2 * 2 towns: copy 0 is the original, and 1 to 3 are added.
constexpr int Sides = 2; // copies along each side

// Names of scenes ignore case: "Town/..." is that scene in the first copy, "tOwn/..." in the second.
std::string NameIn(int copy, std::string name)
{
    // Copy 3 turns "town/a" into "toWn/a". An empty name means that there is no such scene and
    // stays empty. The letter at that place must be a small one, or CopyOf could not find it
    // again.
    if (!name.empty())
        name[size_t(copy - 1)] = char(std::toupper(name[size_t(copy - 1)]));
    return name;
}

int CopyOf(const std::string& name)
{
    // The way back from NameIn: the place of the first capital tells the copy, so "toWn/a" gives 2
    // + 1 = 3. With no capital among the first three letters it is the original, 0. Names need at
    // least three letters.
    const auto capital =
        std::ranges::find_if(name, [](char letter) { return letter >= 'A' && letter <= 'Z'; });
    return capital < name.begin() + Sides * Sides - 1 ? int(capital - name.begin()) + 1 : 0;
}

Vec3 PlaceOf(int copy)
{
    // Copy 1 lies at x = 1150, copy 2 at z = 1050 and copy 3 at both. Copy 0 gives zero, so the
    // original stays where it is.
    return Vec3(float(copy % Sides) * Width, 0, float(copy / Sides) * Depth);
}

Bounds Moved(const Bounds& bounds, const Vec3& way)
{
    return {bounds.min + way, bounds.max + way};
}

GridPlace Moved(const GridPlace& place, int copy)
{
    // Keeps the places of the copies apart as keys, and has nothing to do with metres: (5, 7)
    // becomes (2005, 7) in copy 2. The town must be less than 1,000 places wide for this.
    return {place.x + copy * 1000, place.z};
}

void MoveTrees(TreeTileData& trees, const Vec3& way)
{
    for (TreeChunk& chunk : trees.chunks) {
        chunk.bounds = Moved(chunk.bounds, way);
        // The last column of a matrix is its position. The 0 leaves its fourth number as it was.
        for (Mat4& tree : chunk.matrices)
            tree[3] += Vec4(way, 0);
    }
}

// Entries are taken by value and changed before they are added, so own stays untouched. cells must
// be another database than own, since adding to a list while walking through it would break the
// loop.
void AddCopy(CellDatabase& cells, const CellDatabase& own, int copy)
{
    const Vec3 way = PlaceOf(copy);
    for (CellEntry cell : own.cells) {
        cell.coord = Moved(cell.coord, copy);
        cell.bounds = Moved(cell.bounds, way);
        cell.nearKey.text = NameIn(copy, cell.nearKey.text);
        cell.midKey.text = NameIn(copy, cell.midKey.text);
        cells.cells.push_back(cell);
    }
    for (TileEntry tile : own.tiles) {
        tile.coord = Moved(tile.coord, copy);
        tile.bounds = Moved(tile.bounds, way);
        tile.farKey.text = NameIn(copy, tile.farKey.text);
        // A tile names its cells by their grid places, so these must move exactly as the cells'
        // own did above.
        for (GridPlace& cell : tile.cells)
            cell = Moved(cell, copy);
        // Trees lie in content that is shared, so they are copied before they are moved. The copy
        // is registered at once, and the key is cleared so that the streamer does not fetch the
        // same trees again at their old place.
        if (!tile.treesKey.text.empty()) {
            ContentRequest request = Content::Request<TreeTileData>(tile.treesKey.text);
            request.Wait();
            const auto trees = std::make_shared<TreeTileData>(*request.Get<TreeTileData>());
            MoveTrees(*trees, way);
            InstancedTreeRenderer::Instance->Register(trees);
            tile.treesKey.text.clear();
        }
        cells.tiles.push_back(tile);
    }
    for (const char* always : {"Ground", "Solid things", "Lamps"}) {
        const SceneObject& object = *Find::Object(always);
        const SceneObject* another = object.Instantiate(object.Position() + way, object.Rotation());
        // It grows around the eyes only, however large a town is.
        for (Grass* grass : another->GetAllBelow<Grass>())
            grass->Destroy();
    }
}

void Enlarge()
{
    CellStreamer& streamer = *CellStreamer::Active;
    // Holds the old database while the streamer that had it is destroyed.
    const std::shared_ptr<CellDatabase> own = streamer.database;
    SceneObject& holder = streamer.Object();
    auto cells = std::make_shared<CellDatabase>(*own);
    for (int copy = 1; copy < Sides * Sides; ++copy)
        AddCopy(*cells, *own, copy);
    // A copy's scene is the same scene under another spelling and arrives at the original's place.
    // This moves its roots by the way that its name tells.
    CellStreamer::SceneShown.Add([](const Ref<Scene>& scene) {
        for (SceneObject* root : scene->Roots())
            root->SetPosition(root->Position() + PlaceOf(CopyOf(scene->Name())));
    });
    // Read before Destroy, as the new streamer needs it.
    const float treeDistance = streamer.treeDistance;
    streamer.Destroy();
    // Switched off while the new streamer is added, so that it has its database and distance
    // before it begins to work.
    holder.SetActive(false);
    CellStreamer& larger = *holder.Add<CellStreamer>();
    larger.database = cells;
    larger.treeDistance = treeDistance;
    holder.SetActive(true);
}

void LargerTown(benchmark::State& state)
{
    if (!StartTown(state))
        return;
    Game::ShowTown();
    if (state.range(0) > 1)
        Enlarge();
    SceneObject* eyes = MakeEyes();

    constexpr int Ways = 4, Times = 60;
    double sum = 0, triangles = 0;
    for (auto _ : state)
        for (const Vec3& corner : corners) {
            eyes->SetPosition(corner);
            Game::ShowTown();
            // One second of the town's time at each corner, outside the measured frames.
            for (int i = 0; i < 60; ++i) // people and cars come there
                RunFrame();
            for (int way = 0; way < Ways; ++way) {
                eyes->SetRotation(Space::Yaw(float(way) * 360 / Ways));
                // The least of sixty frames, since disturbances can only add time. Only the
                // thread's own work counts, so waiting is not in it.
                double least = 1e9;
                for (int i = 0; i < Times; ++i) {
                    const double start = ThreadMilliseconds();
                    RunFrame();
                    least = std::min(least, ThreadMilliseconds() - start);
                }
                sum += least;
                // From the last of the sixty frames.
                triangles += Renderer::Stats().gpu.triangles;
            }
        }
    // 8 corners with 4 directions each make 32 values. The bench runs for one iteration, so there
    // is nothing else to divide by.
    state.counters["frame, ms"] = sum / double(std::size(corners) * Ways);
    state.counters["triangles"] = triangles / double(std::size(corners) * Ways);
    Game::End();
}
BENCHMARK(LargerTown)->Arg(1)->Arg(4)->Iterations(1)->Unit(benchmark::kSecond);

}
