#include "town/WorldMapRoute.h"

#include "base/Rounding.h"
#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/HudPart.h"
#include "meta/TutorialGlowV2.h"
#include "packages/map/RouteNavigator.h"
#include "packages/map/TownMap.h"
#include "town/WorldMap.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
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
    // To a place nearby he is led at least half the way.
    routeArrival = arrival > 0     ? arrival
                   : map->followed ? std::min(arrivalDistance, MetersLeft() / 2)
                                   : arrivalDistance;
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

const std::vector<Vec3>& WorldMapRoute::Way() const
{
    return navigator->Way();
}

// --- the small map asks to be seen -------------------------------------------------------------------------

void WorldMapRoute::DrawAttention()
{
    attention.Stop();
    if (IsActiveAndEnabled()) // else nobody sees the map
        attention = StartRoutine(Pulse());
}

void WorldMapRoute::EnsureRing()
{
    if (ring)
        return;
    const SceneObject& small = *map->smallFrame;
    SceneObject* object = SceneObject::Create("RouteAttentionRing", small.Parent());
    const Rectangle& frame = *small.Get<Rectangle>();
    object->Add<Rectangle>()->Place(frame.AnchorMin(), frame.AnchorMax(),
                                    frame.Position() + (Vec2(0.5f) - frame.Pivot()) * frame.Size(),
                                    frame.Size());
    ring = object->Add<Picture>();
    ring->SetSprite(TutorialGlowV2::Ring());
    ring->takesTouches = false;
}

Routine WorldMapRoute::Pulse()
{
    constexpr float PulseSeconds = 0.7f, Pulses = 3;
    constexpr float RingSize = 1 / 0.8f; // the ring fills so much of its picture
    SceneObject& small = *map->smallFrame;
    co_await Wait::Until([this, &small] { return small.IsActive() && !map->IsFull(); });
    EnsureRing();
    ring->Object().SetActive(true);
    for (float time = 0; time < PulseSeconds * Pulses && small.IsActive() && !map->IsFull();
         time += Clock::UnscaledFrame()) {
        const float part = std::fmod(time, PulseSeconds) / PulseSeconds;
        const Vec2& size = small.Get<Rectangle>()->Size();
        ring->Area().SetSize(Vec2(std::min(size.x, size.y) * RingSize * (1 + 0.45f * part)));
        ring->SetColor({LoudColor.r, LoudColor.g, LoudColor.b, (1 - part) * (1 - part)});
        const float swell = std::sin(std::numbers::pi_v<float> * std::min(2 * part, 1.0f));
        small.SetLocalScale(Vec3(1 + 0.07f * swell));
        co_await Wait::Frame();
    }
    small.SetLocalScale(Vec3(1));
    ring->Object().SetActive(false);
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
