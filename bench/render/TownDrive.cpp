// Ten minutes at the wheel, along every lane of the town: the frames in which our own code takes longer than
// a phone has for them, since its core is two to four times slower.
//
// Other work on the machine makes frames dearer, never cheaper: of several runs the best one counts.
#include "../StartTown.h"
#include "../ThreadTime.h"
#include "engine/content/BackgroundLoad.h"
#include "engine/content/Content.h"
#include "engine/physics/Body.h"
#include "engine/render/Quality.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/RoadNetwork.h"
#include "state/cars/OwnedCars.h"
#include "trading/ShowroomParkingSpots.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

constexpr int Frames = 10 * 60 * 60;
constexpr double Dear = 4.15, TooDear = 8.3; // ms

// From lane to lane, always on to the nearest one that he hasn't driven yet.
class Tour {
public:
    explicit Tour(const RoadNetwork& network) : roads(network)
    {
        for (const RoadNetwork::Lane& lane : roads.lanes)
            isDriven.push_back(lane.road.empty()); // a turn across a crossing: some will do
        for (std::vector<int32_t> way{0}; !way.empty(); way = WayToNew(lanes.back()))
            for (const int32_t lane : way) {
                lanes.push_back(lane);
                isDriven[size_t(lane)] = true;
                length += roads.LengthOf(lane);
            }
    }
    Pose PoseAt(float part) const // of the whole way
    {
        float along = part * length;
        size_t lane = 0;
        for (; lane + 1 < lanes.size() && along > roads.LengthOf(lanes[lane]); ++lane)
            along -= roads.LengthOf(lanes[lane]);
        return roads.PoseAt(lanes[lane], along);
    }
    float Length() const { return length; }

private:
    std::vector<int32_t> WayToNew(int32_t from) const
    {
        std::vector<std::vector<int32_t>> ways{{from}};
        std::vector<bool> isSeen(isDriven.size());
        for (size_t i = 0; i < ways.size(); ++i)
            for (const int32_t next : roads.lanes[size_t(ways[i].back())].next) {
                if (isSeen[size_t(next)])
                    continue;
                isSeen[size_t(next)] = true;
                std::vector<int32_t> way = ways[i];
                way.push_back(next);
                if (!isDriven[size_t(next)])
                    return {way.begin() + 1, way.end()};
                ways.push_back(std::move(way));
            }
        return {};
    }

    const RoadNetwork& roads;
    std::vector<bool> isDriven;
    std::vector<int32_t> lanes;
    float length = 0;
};

// Led along the lanes as on rails: nobody stops him, and he harms nobody.
SceneObject* TakeTheWheel()
{
    for (int i = 0; i < 60 && ShowroomParkingSpots::instance->GetOwnedCars().empty(); ++i)
        RunFrame();
    SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    Hearthforge::GameCanvas::Instance->CurrentSelectedCar = car;
    Hearthforge::GameCanvas::Instance->EnterCar();
    car->Get<Body>()->SetKinematic(true);
    car->Get<Body>()->SetFelt(false);
    return car;
}

void TownDrive(benchmark::State& state)
{
    constexpr Vec3 AboveRoad(0, 0.5f, 0);
    Prefs::DeleteAll();
    Prefs::SetInt("FirstStart", 0);
    Prefs::SetInt("v2_tut_step", 16);
    OwnedCars::Add({.carId = 3});
    Quality::SetLevel(1);
    if (!StartTown(state))
        return;
    const auto roads = Content::Load<RoadNetwork>("RoadNetwork");
    const Tour tour(*roads);
    SceneObject* car = TakeTheWheel();
    const auto driveTo = [&](int frame) {
        const Pose pose = tour.PoseAt(float(frame) / Frames);
        car->SetPositionAndRotation(pose.position + AboveRoad, pose.rotation);
    };
    driveTo(0);
    Game::ShowTown();
    for (int i = 0; i < 5 * 60; ++i) // people and cars come there
        RunFrame();
    Clock::RunBetweenMoves();

    std::vector<double> taken; // ms
    for (auto _ : state) {
        driveTo(int(taken.size()));
        BackgroundLoad::FinishReading(); // it has as much time for a frame as there is, not as we take
        const double start = ThreadMilliseconds();
        RunFrame();
        taken.push_back(ThreadMilliseconds() - start);
    }
    const auto countOver = [&taken](double limit) {
        return double(std::ranges::count_if(taken, [limit](double each) { return each > limit; }));
    };
    state.counters["over 4.15 ms"] = countOver(Dear);
    state.counters["over 8.3 ms"] = countOver(TooDear);
    std::ranges::sort(taken);
    state.counters["median, ms"] = taken[taken.size() / 2];
    state.counters["99.9 %, ms"] = taken[taken.size() * 999 / 1000];
    state.counters["worst, ms"] = taken.back();
    state.counters["km/h"] = tour.Length() / (Frames / 60.0) * 3.6;
    Game::End();
}
BENCHMARK(TownDrive)->Iterations(Frames)->Unit(benchmark::kMillisecond);

}
