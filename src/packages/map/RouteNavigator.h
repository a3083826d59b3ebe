// Finds the way along the roads from whom the map follows to a point, and keeps it drawn while he goes.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <optional>
#include <vector>

class RoadNetwork;
class RouteLine;
class TownMap;

class RouteNavigator final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<TownMap> map;
    Ref<RouteLine> line;
    Color lineColor{1, 0.8f, 0.27f, 1};
    std::optional<Color> lineColorOverride;

    void SetTarget(const Vec3& point);
    void Stop();
    bool HasTarget() const { return target.has_value(); }
    float Length() const { return length; }              // metres of road; 0: there is no way
    const std::vector<Vec3>& Way() const { return way; } // along the roads; empty: there is none
    void TintLine(const Color& color) const;

    // The shortest way, out of a yard and into one by its gates. Empty within one yard, too.
    static std::vector<Vec3> FindWay(const RoadNetwork& roads, const Vec3& from, const Vec3& to);

protected:
    void OnLateFrame() override;

private:
    void FindRoute();

    std::shared_ptr<const RoadNetwork> roads;
    std::optional<Vec3> target;
    Vec3 foundFrom{0};
    std::vector<Vec3> way;
    float length = 0;
};
