// The way to a place that the player has chosen on the map, or was sent to: it ends when he arrives.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <string>
#include <string_view>
#include <vector>

class Button;
class Label;
class Picture;
class RouteNavigator;
class TownMap;

class WorldMapRoute final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<WorldMapRoute> instance;

    Ref<TownMap> map;
    Ref<RouteNavigator> navigator;
    Ref<Button> clearButton; // on the large map: where it leads, and how far that is
    Ref<Label> infoText;
    float arrivalDistance = 45; // metres
    float edgeRadius = 0.88f;

    static constexpr Color LoudColor{1, 0.45f, 0, 1}, LoudPeak{1, 0.7f, 0.3f, 1};
    static constexpr float LoudBreathSeconds = 1;

    // `arrival`: how near is there, in metres; 0: as everywhere. A loud one can't be overlooked.
    void SetRoute(const Vec3& worldPosition, std::string_view name, float arrival = 0, bool loud = false);
    void ClearRoute();
    bool HasRoute() const;
    bool IsLoud() const { return loud && HasRoute(); }
    const Vec3& Destination() const { return destination; }
    bool ClearedByPlayer() const { return clearedByPlayer; } // until the next one
    const std::vector<Vec3>& Way() const;                    // along the roads; empty: there is none

    void DrawAttention(); // to the small map, with a ring that widens round it
    bool DrawingAttention() const { return bool(attention); }

    static std::string DistanceText(float metres);

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    void ShowChip();
    void WriteChip() const;
    float MetersLeft() const; // as a bird flies
    Routine Pulse();
    void EnsureRing();

    Vec3 destination{0};
    std::string destinationName;
    float routeArrival = 0;
    bool clearedByPlayer = false;
    bool loud = false;
    Ref<Picture> ring;
    RoutineHandle attention;
};
