#include "state/cars/DashboardOdometer.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"

#include <fmt/format.h>

KIND(DashboardOdometer, Component)
{
    FIELD(odometerText);
    FIELD(odometerUnitText);
    FIELD(fuel);
}

static constexpr float NearlyEmpty = 0.15f;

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
    if (!fuel)
        return;
    const bool hasTank = EconomyService::IsV2() && cachedInfo && cachedInfo->hasV2State; // none on a ride
    fuel->Object().Parent()->SetActive(hasTank);
    if (hasTank) {
        const float part = float(cachedInfo->carFuel) / 100;
        fuel->SetFillAmount(part);
        fuel->SetColor(part < NearlyEmpty ? Color(0.9f, 0.24f, 0.35f, 1) : Color(1, 0.8f, 0.27f, 1));
    }
}
