// The ways on which a tow truck fetches the cars of street sellers: one for each car.
#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

struct TowRoutes {
    struct Route {
        std::string seller;
        Vec3 carPosition{0};
        Vec3 carForward{0, 0, 1};
        Vec3 roadPoint{0}; // where the truck stops before it backs up
        Vec3 roadDirection{0, 0, 1};
        Vec3 cameraPosition{0};
        Vec3 pickForward{0};                       // the truck's when it hooks the car; none: the car's
        std::vector<Vec3> approachPath, leavePath; // through a yard; empty: along the road
        bool leaveFromCar = false;                 // not by way of the road point

        bool UsesYardPaths() const { return approachPath.size() > 1 && leavePath.size() > 1; }
    };

    std::vector<Route> routes;

    // The one for a car that stands there, or near it; null: there is none.
    static const Route* Find(const Vec3& carPosition, float maxDistance);
};
