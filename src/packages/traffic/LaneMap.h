// Where traffic drives: the lanes of the road network in even steps, with what drivers must know of each.
#pragma once

#include "engine/core/Math.h"

#include <vector>

class RoadNetwork;

struct Lane {
    std::vector<Vec3> points;
    std::vector<float> speeds; // m/s that the bend here and those to come allow
    float step = 1;            // metres between two points
    float length = 0;
    std::vector<int32_t> next; // turns at its end; of a turn, the lane that it leads to
    int32_t opposite = -1;     // the other way along the same road, or none

    // Of a turn, which leads across a crossing.
    bool isTurn = false;
    int32_t side = 0;               // -1 to the left, across those who come towards it; 1 to the right
    bool givesWay = false;          // it comes out of a side street
    int32_t lights = -1;            // the crossing's, or none
    int32_t phase = 0;              // of the lights, in which it is green
    std::vector<int32_t> conflicts; // turns that cross it or end where it does

    Vec3 At(float metres) const;
    float SpeedAt(float metres) const;
};

struct LaneMap {
    std::vector<Lane> lanes; // numbered as those of the network

    explicit LaneMap(const RoadNetwork& network);
};
