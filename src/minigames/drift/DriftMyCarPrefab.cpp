#include "minigames/drift/DriftMyCarPrefab.h"

#include "engine/core/Members.h"
#include "minigames/drift/DriftPopup.h"
#include "startup/Analytics/Telemetry.h"
#include "ui/loading/DPLoadScreen.h"

KIND(DriftMyCarPrefab, Component)
{
    OPERATION(GoToDrift);
}

void DriftMyCarPrefab::GoToDrift()
{
    if (!driftPopup->Object().IsActive())
        return; // he has pressed twice
    driftPopup->Object().SetActive(false);
    DriftPopup::Begin(carFullIdString);
    Telemetry::NextInterstitialPlacement = "int_drift";
    DPLoadScreen::Instance().LeaveFor("DriftScene");
}
