#include "services/MechanicController.h"

#include "engine/core/Members.h"
#include "services/LiftStationSpot.h"
#include "state/ServicePrices.h"

KIND(Hearthforge::MechanicController, Hearthforge::ServiceWorker)
{
    FIELD(initialPos);
    FIELD(repairTarget);
    FIELD(repairSeconds);
    FIELD(QuestionMark);
}

void Hearthforge::MechanicController::StartRepairAt()
{
    const LiftStationSpot* lift = LiftStationSpot::ForMechanic(&Object());
    if (!lift || !lift->currentCar)
        return;
    repairSeconds = ServicePrices::RepairSeconds(lift->currentCar.Get());
    Begin(lift->currentCar.Get());
}
