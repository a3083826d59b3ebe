// The display of a drift: its points, angle, way and time, the next multiplier, and how soon the points are
// safe. Between two drifts it shows the best of this visit.
#pragma once

#include "engine/core/Component.h"

#include <string>

class CanvasGroup;
class CarController;
class DriftController;
class Gauge;
class Label;

class DriftUI final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<CarController> car;
    Ref<DriftController> driftController;
    Ref<CanvasGroup> currentPanel;
    Ref<Label> currentPointsText, currentMultiplierText, currentTimeText, currentAngleText,
        currentDistanceText;
    Ref<Gauge> currentMultiplierGauge, currentCompletionGauge;
    Ref<Label> totalPointsText, bestPointsText, bestDistanceText, bestTimeText, bestAngleText,
        bestMultiplierText;
    Ref<SceneObject> carFromAbove; // turned by the angle
    Ref<SceneObject> results;      // seen between drifts, once there is one
    Ref<SceneObject> hint;         // until then

    void Bind(CarController* carController, DriftController* drift);
    void Refresh(); // all that it shows

    static std::string FormatPoints(float points);         // 12 345
    static std::string FormatTime(float seconds);          // 01:15.3
    static std::string FormatMultiplier(float multiplier); // 2.2x

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Toggle(bool show);
    void Clear() const;
    void ShowResults() const;
    void ShowMultiplier() const;
};
