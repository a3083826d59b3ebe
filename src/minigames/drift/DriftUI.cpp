#include "minigames/drift/DriftUI.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/drift/DriftController.h"
#include "minigames/drift/Gauge.h"
#include "packages/vehicle/CarController.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(DriftUI, Component)
{
    FIELD(currentPanel);
    FIELD(currentPointsText);
    FIELD(currentMultiplierText);
    FIELD(currentTimeText);
    FIELD(currentAngleText);
    FIELD(currentDistanceText);
    FIELD(currentMultiplierGauge);
    FIELD(currentCompletionGauge);
    FIELD(totalPointsText);
    FIELD(bestPointsText);
    FIELD(bestDistanceText);
    FIELD(bestTimeText);
    FIELD(bestAngleText);
    FIELD(bestMultiplierText);
    FIELD(carFromAbove);
    FIELD(results);
    FIELD(hint);
}

using HudPart::Write;

std::string DriftUI::FormatPoints(float points)
{
    std::string text = Utils::FormatPrice(int64_t(points), false);
    std::ranges::replace(text, '.', ' ');
    return text;
}

std::string DriftUI::FormatTime(float seconds)
{
    const int32_t tenths = std::max(int32_t(seconds * 10), 0);
    return fmt::format("{:02}:{:02}.{}", tenths / 600, tenths / 10 % 60, tenths % 10);
}

std::string DriftUI::FormatMultiplier(float multiplier)
{
    return fmt::format("{:.1f}x", multiplier);
}

void DriftUI::Bind(CarController* carController, DriftController* drift)
{
    car = carController;
    driftController = drift;
    Toggle(false);
}

void DriftUI::Refresh()
{
    if (!driftController)
        return;
    ShowResults();
    Toggle(driftController->HasDriftStarted);
    ShowMultiplier();
}

void DriftUI::OnEnabled()
{
    const auto listen = [this](Event<DriftController::Self>& event, auto act) {
        event.Add(this, [this, act](const DriftController::Self& drift) {
            if (drift == driftController)
                act();
        });
    };
    listen(DriftController::OnDriftStart, [this] { Toggle(true); });
    listen(DriftController::OnMultiplierReached, [this] { ShowMultiplier(); });
    listen(DriftController::OnDriftEnd, [this] {
        ShowResults();
        Toggle(false);
    });
    Toggle(driftController && driftController->HasDriftStarted);
}

void DriftUI::OnDisabled()
{
    DriftController::OnDriftStart.RemoveAllOf(this);
    DriftController::OnMultiplierReached.RemoveAllOf(this);
    DriftController::OnDriftEnd.RemoveAllOf(this);
}

void DriftUI::Toggle(bool show)
{
    Clear();
    if (currentPanel)
        currentPanel->Show(show);
    const bool hasAny = driftController && driftController->TotalPoints > 0;
    HudPart::Show(results, !show && hasAny);
    HudPart::Show(hint, !show && !hasAny);
}

void DriftUI::Clear() const
{
    Write(currentPointsText, "0");
    Write(currentAngleText, "0°");
    Write(currentDistanceText, "0 m");
    Write(currentTimeText, FormatTime(0));
    Write(currentMultiplierText, FormatMultiplier(1));
    for (const Ref<Gauge>& gauge : {currentMultiplierGauge, currentCompletionGauge})
        if (gauge)
            gauge->SetValue(0);
}

void DriftUI::ShowMultiplier() const
{
    Write(currentMultiplierText, FormatMultiplier(driftController->CurrentMultiplier));
}

void DriftUI::ShowResults() const
{
    const DriftController& drift = *driftController;
    Write(totalPointsText, Utils::FormatPrice(drift.TotalPoints, false));
    Write(bestPointsText, Utils::FormatPrice(int64_t(drift.BestPoints), false));
    Write(bestDistanceText, fmt::format("{:.1f}m", drift.BestDistance));
    Write(bestTimeText, fmt::format("{:.1f}s", drift.BestTime));
    Write(bestAngleText, fmt::format("{:.1f}°", drift.BestAngle));
    Write(bestMultiplierText, FormatMultiplier(drift.BestMultiplier));
}

void DriftUI::OnFrame()
{
    constexpr int64_t FramesBetweenPoints = 5; // or nobody could read them
    if (!car || !driftController || !driftController->HasDriftStarted)
        return;
    const DriftController& drift = *driftController;
    if (Clock::FrameCount() % FramesBetweenPoints == 0)
        Write(currentPointsText, FormatPoints(drift.CurrentPoints));
    Write(currentAngleText, fmt::format("{:.0f}°", drift.CurrentAngle));
    Write(currentDistanceText, fmt::format("{:.0f} m", drift.CurrentDistance));
    Write(currentTimeText, FormatTime(drift.CurrentTimer));
    if (carFromAbove)
        carFromAbove->SetLocalRotation(Space::FromEuler({0, 0, drift.CurrentAngle}));
    if (currentMultiplierGauge)
        currentMultiplierGauge->SetValue(drift.MultiplierProgress);
    if (currentCompletionGauge)
        currentCompletionGauge->SetValue(drift.CompleteProgress);
}
