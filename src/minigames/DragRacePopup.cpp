#include "minigames/DragRacePopup.h"

#include "state/cars/OwnedCars.h"

int32_t DragRacePopup::TelemetryCarId(std::string_view carString)
{
    return OwnedCars::ModelOf(carString);
}
