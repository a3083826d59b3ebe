#include "state/cars/DashboardOdometer.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/cars/CarInfoRandomizer.h"

#include <fmt/format.h>

KIND(DashboardOdometer, Component)
{
    FIELD(odometerText);
    FIELD(odometerUnitText);
}

static void Write(Ref<Label> label, const std::string& text)
{
    if (label && label->Text() != text)
        label->SetText(text);
}

void DashboardOdometer::OnLateFrame()
{
    const Ref<CarController> vehicle = CarController::ActivePlayerCar;
    if (vehicle != cachedVehicle) {
        cachedVehicle = vehicle;
        cachedInfo = vehicle ? vehicle->Get<Hearthforge::CarInfoRandomizer>().Get() : nullptr;
    }
    const bool isMiles = DriverHands::settings.showsMiles;
    const float unit = isMiles ? 0.62f : 1;
    Write(odometerText,
          cachedInfo
              ? fmt::format("{:06}", SaturateToInt32(RoundHalfToEvenSingle(cachedInfo->carMileage * unit)))
              : "------");
    Write(odometerUnitText, isMiles ? "MI" : "KM");
}
