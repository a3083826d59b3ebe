#include "minigames/DragRacePopup.h"

#include "state/cars/OwnedCars.h"

#include <string>

int32_t DragRacePopup::TelemetryCarId(std::string_view carString)
{
    return OwnedCars::ModelOf(std::string(carString) + "_"); // models are named without a serial number
}
