#include "services/GasStationSpot.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "services/FuelPump.h"
#include "startup/Analytics/Telemetry.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"
#include "world/OutlineEffectBuyer.h"

KIND(Hearthforge::GasStationSpot, Hearthforge::ServiceBay)
{
    FIELD(GasStationTutorial);
    FIELD(GasPump);
    FIELD(GasStationLady);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
    FIELD(till);
}

namespace Hearthforge {

Ref<GasStationSpot> GasStationSpot::instance;

void GasStationSpot::OnCarCame(CarInfoRandomizer& car)
{
    if (car.isInCar && NextStep())
        GameCanvas::Instance->Show_Warning_Not("You can exit the car and start refuelling", true);
    ShowNextStep();
}

static void ReportUnpaid(const CarInfoRandomizer& car)
{
    static std::string lastUnpaid;
    const std::string key = GameCanvas::TelemetryCarKey(&car.Object());
    if (std::exchange(lastUnpaid, key) != key)
        Telemetry::ServiceAbandoned("refuel", ServicePrices::Refuel(&car.Object()), "");
}

void GasStationSpot::OnCarLeft(CarInfoRandomizer& car)
{
    if (car.IsUnpaid())
        ReportUnpaid(car);
    ShowNextStep();
}

const char* GasStationSpot::WhyItStays(const CarInfoRandomizer& car) const
{
    return car.isRefuelling ? "carRefuelling" : car.IsUnpaid() ? "fuel2" : nullptr;
}

void GasStationSpot::ShowNextStep()
{
    const SceneObject* next = NextStep();
    OutlineEffectBuyer::Show(GasPump, next && next == GasPump);
    ShowPaymentHint(next && next == GasStationLady);
}

SceneObject* GasStationSpot::NextStep() const
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    const FuelPump* nozzle = GasPump ? GasPump->Get<FuelPump>().Get() : nullptr;
    if (car && car->IsUnpaid())
        return GasStationLady.Get();
    if (!car || !nozzle || nozzle->isInserted || car->carFuel >= 100 || car->refuellingComplete)
        return nullptr;
    return nozzle->isHolding ? currentCar.Get() : GasPump.Get();
}

SceneObject* GasStationSpot::PaidAt(std::string_view deed) const
{
    return deed == Deeds::Refuelling ? NextStep() : nullptr;
}

ServiceBay::Step GasStationSpot::LeftToDo() const
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    return car && car->IsUnpaid() && IsWithPlayer(*car) ? Step{GasStationLady.Get(), "Pay for the fuel"}
                                                        : Step();
}

void GasStationSpot::TakePayment()
{
    ShowPaymentHint(false);
    if (GasStationLady)
        GameAudio::PlayAt(till, GasStationLady->Position());
}

void GasStationSpot::ShowPaymentHint(bool show)
{
    if (GasStationTutorial)
        GasStationTutorial->SetActive(show);
    OutlineEffectBuyer::Show(GasStationLady, show);
}

}
