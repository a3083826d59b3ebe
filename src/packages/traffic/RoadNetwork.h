// All lanes of the town with what is allowed on them: traffic, the map, routes and tow trucks share it.
//
// A lane is one way. Between crossings it belongs to a road; across one it leads from a lane to another.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"

#include <string>
#include <vector>

class RoadNetwork {
public:
    enum class Rule { None, GiveWay, Lights }; // at the lane's end

    struct Lane {
        std::string road; // empty: across a crossing
        std::vector<Vec3> points;
        float speed = 50; // km/h
        Rule rule = Rule::None;
        int32_t crossing = -1; // at its end, or the one it leads across
        int32_t phase = 0;     // of the crossing's lights: lanes of one phase have green together
        std::vector<int32_t> next;
    };
    struct Place {
        int32_t lane = -1; // none
        float along = 0;   // m
        float away = 0;    // m from its middle
    };

    struct Yard { // which a car enters and leaves by its gates
        Vec2 from{0}, to{0};
        std::vector<Vec3> gates;
    };

    std::vector<Lane> lanes;
    std::vector<Yard> yards;

    float LengthOf(int32_t lane) const;
    Pose PoseAt(int32_t lane, float along) const;
    Place Nearest(const Vec3& position) const;
    // The nearest one, and others at most so much farther away; none on a crossing.
    std::vector<Place> Around(const Vec3& position, float further) const;

    const Yard* YardAt(const Vec3& position) const; // none: it lies open

    // The lanes from one place to another, the quickest way; empty: there is none.
    std::vector<int32_t> Route(const Place& from, const Place& to) const;
};

ENUM_NAMES(RoadNetwork::Rule, {"None", RoadNetwork::Rule::None}, {"GiveWay", RoadNetwork::Rule::GiveWay},
           {"Lights", RoadNetwork::Rule::Lights});
