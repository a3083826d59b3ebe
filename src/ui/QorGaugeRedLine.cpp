#include "ui/QorGaugeRedLine.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"
#include "ui/QorRPMGaugeSO.h"

KIND(QorGaugeRedLine, Component)
{
    FIELD(redlineImage);
    FIELD(rpmGauge);
}

void QorGaugeRedLine::OnFrame()
{
    if (!rpmGauge)
        return;
    vehicle = CarController::ActivePlayerCar;
    if (!vehicle)
        return;
    redlineImage->SetSprite(rpmGauge->redlineSprite);
    const float missing = std::max(rpmGauge->maxRPM - vehicle->maxEngineRPM, 0.0f) / 1000;
    redlineImage->SetFillAmount(rpmGauge->minValue + missing * rpmGauge->stepValue);
}
