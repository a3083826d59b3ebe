#include "minigames/drift/DriftPopup.h"

#include "engine/core/Handlers.h"
#include "minigames/DragRacePopup.h"
#include "minigames/MiniGame.h"
#include "minigames/drift/DriftMyCarPrefab.h"
#include "startup/Analytics/Telemetry.h"
#include "ui/loading/DPLoadScreen.h"

KIND(DriftPopup, CarChoice)
{
    OPERATION(GoToDrift);
    HANDLER(ExitDriftPopup, self.Close());
}

void DriftPopup::SetUpRow(SceneObject& row, const std::string& id)
{
    DriftMyCarPrefab& car = *row.Get<DriftMyCarPrefab>();
    car.carFullIdString = id;
    car.driftPopup = this;
}

void DriftPopup::Begin(const std::string& carString)
{
    MiniGame::Begin(carString, "TaskDrifting");
    Telemetry::MinigameStart("drift", DragRacePopup::TelemetryCarId(carString), "free", 0);
}

void DriftPopup::GoToDrift() const
{
    Begin(MyCarFullIdString);
    DPLoadScreen::Instance().LoadLevel("DriftScene", "LoadScreen");
}
