#include "services/GasStationSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::GasStationSpot, Component)
{
    FIELD(GasStationTutorial);
    FIELD(GasPump);
    FIELD(GasStationLady);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
}
