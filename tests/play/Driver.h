// Drives a car through the town as a player does, with the same keys.
//
// He drives decently: slows down for bends, keeps his distance, stops at red lights and for whoever crosses.
#pragma once

#include "engine/core/Math.h"

#include <memory>
#include <string>
#include <vector>

class CarController;
class Play;
class RoadNetwork;
namespace Hearthforge {
class ServiceBay;
}

class Driver {
public:
    Driver(Play& newPlay, CarController& newCar);

    // To the end of the last lane, where he stops. False: he got stuck or left the road; `trouble` tells
    // where.
    bool Follow(const std::vector<int32_t>& lanes, float along);

    // Out to the nearest road, along the roads to where the first corner is near, and from corner to corner
    // to the last one. Out of a yard he goes by corners, too.
    bool GoTo(const std::vector<Vec3>& corners, const std::vector<Vec3>& outBy = {});

    bool LeaveBay(); // false: he stands in none
    bool GoTo(const Hearthforge::ServiceBay& bay);
    bool GoHome();           // onto a free place in the player's yard
    void BackOut(int times); // of where he got stuck; in the end somebody pushes him back onto the road
    void StandOnRoad();      // at once, on the nearest

    std::string trouble;

private:
    void AddLanes(const std::vector<int32_t>& lanes, float from, float to);
    void AddWayRound(const Vec3& to);
    void AddLine(const Vec3& to);
    bool DriveWay();
    void SlowDownForBends();
    float SpeedBehindOthers(size_t at, float speed) const;
    float SpeedBeforeCrossing(size_t at, float speed) const;
    void Steer(size_t at);

    Play& play;
    CarController& car;
    std::shared_ptr<const RoadNetwork> roads;
    std::vector<Vec3> way;
    std::vector<float> speeds; // m/s, at which he gets round what comes
    struct Crossing {
        size_t line; // on his way, before it
        int32_t turn;
    };
    std::vector<Crossing> crossings;
    float standsFor = 0; // s
};
