#include "services/GasStationSpot.h"

#include "engine/core/Members.h"
#include "world/OutlineEffectBuyer.h"

KIND(Hearthforge::GasStationSpot, Hearthforge::ServiceBay)
{
    FIELD(GasStationTutorial);
    FIELD(GasPump);
    FIELD(GasStationLady);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
}

Ref<Hearthforge::GasStationSpot> Hearthforge::GasStationSpot::instance;

void Hearthforge::GasStationSpot::ShowPaymentHint(bool show)
{
    if (GasStationTutorial)
        GasStationTutorial->SetActive(show);
    OutlineEffectBuyer::Show(GasStationLady, show);
}
