#include "town/WorldMapRoute.h"

#include "base/Rounding.h"
#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "hud/HudPart.h"
#include "packages/map/RouteNavigator.h"
#include "packages/map/TownMap.h"
#include "town/WorldMap.h"

#include <fmt/format.h>

#include <numbers>

KIND(WorldMapRoute, Component)
{
    ORDER(3);
    FIELD(map);
    FIELD(navigator);
    FIELD(clearButton);
    FIELD(infoText);
    FIELD(arrivalDistance);
    FIELD(edgeRadius);
}

Ref<WorldMapRoute> WorldMapRoute::instance;

void WorldMapRoute::OnCreated()
{
    instance = this;
    WorldMap::OnSizeChanged.Add(this, [this](bool) { ShowChip(); });
}

void WorldMapRoute::OnStarted()
{
    map->edgeRadius = edgeRadius;
    clearButton->onClick.Add(this, [this] {
        ClearRoute();
        clearedByPlayer = true;
    });
    ShowChip();
}

bool WorldMapRoute::HasRoute() const
{
    return navigator->HasTarget();
}

void WorldMapRoute::SetRoute(const Vec3& worldPosition, std::string_view name, float arrival, bool isLoud)
{
    destination = worldPosition;
    destinationName = name;
    clearedByPlayer = false;
    routeArrival = arrival > 0 ? arrival : arrivalDistance;
    loud = isLoud;
    navigator->lineColorOverride = loud ? std::optional(LoudColor) : std::nullopt;
    navigator->SetTarget(worldPosition);
    ShowChip();
}

void WorldMapRoute::ClearRoute()
{
    loud = false;
    navigator->lineColorOverride.reset();
    navigator->Stop();
    ShowChip();
}

// --- what is told of it ------------------------------------------------------------------------------------

void WorldMapRoute::ShowChip()
{
    const bool isShown = HasRoute() && map->IsFull();
    clearButton->Object().SetActive(isShown);
    if (isShown)
        WriteChip();
}

float WorldMapRoute::MetersLeft() const
{
    const Vec3 way = destination - map->followed->Position();
    return glm::length(Vec2(way.x, way.z));
}

std::string WorldMapRoute::DistanceText(float metres)
{
    if (metres < 1000)
        return fmt::format("{} M", std::max(10, int32_t(RoundHalfToEven(metres / 10.0)) * 10));
    std::string text = fmt::format("{:.1f} KM", metres / 1000);
    text.replace(text.find('.'), 1, Texts::Get("DecimalSign", "."));
    return text;
}

void WorldMapRoute::WriteChip() const
{
    const float length = navigator->Length();
    const std::string distance = DistanceText(length > 0 || !map->followed ? length : MetersLeft());
    HudPart::Write(infoText,
                   destinationName.empty() ? distance : ToUpper(destinationName) + "  ·  " + distance);
}

void WorldMapRoute::OnLateFrame()
{
    if (!HasRoute())
        return;
    if (map->followed && MetersLeft() <= routeArrival)
        return ClearRoute();
    if (clearButton->Object().IsActive())
        WriteChip();
    if (!loud)
        return;
    const double breath = 2 * std::numbers::pi * Clock::UnscaledTime() / LoudBreathSeconds;
    navigator->TintLine(Mix(LoudColor, LoudPeak, float(0.5 - 0.5 * std::cos(breath))));
}
