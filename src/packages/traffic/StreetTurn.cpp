#include "packages/traffic/StreetTurn.h"

#include <cmath>
#include <numbers>

static constexpr float HalfTurn = std::numbers::pi_v<float>;
static constexpr float Radius = StreetTurn::Length / HalfTurn;

// So that it ends just beside where it began.
StreetTurn::StreetTurn(float metresBetweenLanes) : bend(std::acos(0.5f - metresBetweenLanes / (4 * Radius)))
{
}

bool StreetTurn::IsBackwards(float metresToGo) const
{
    return metresToGo > Radius * bend && metresToGo < Radius * (HalfTurn - bend);
}

float StreetTurn::ToNextStop(float metresToGo) const
{
    const float last = Radius * bend, first = Length - last;
    return metresToGo - (metresToGo > first ? first : metresToGo > last ? last : 0);
}

Pose StreetTurn::Before(float metresToGo) const
{
    const float toTurn = metresToGo / Radius;
    Vec3 place(std::cos(toTurn) - 1, 0, -std::sin(toTurn));
    if (IsBackwards(metresToGo))
        place = {2 * std::cos(bend) - 1 - std::cos(toTurn), 0, std::sin(toTurn) - 2 * std::sin(bend)};
    else if (toTurn > HalfTurn / 2)
        place.x += 4 * std::cos(bend);
    return {place * Radius, Space::Yaw(glm::degrees(toTurn))};
}
