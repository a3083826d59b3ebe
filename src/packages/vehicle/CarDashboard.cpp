/*
 * Shows speed, gear and revs of the ActivePlayerCar, and hides its own child objects when there is
 * none or Mode isn't Full. OnFrame asks for the car anew each frame, so a change of car needs no
 * notice, and Write sets a label only when its text differs.
 */
#include "packages/vehicle/CarDashboard.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"

#include <algorithm>
#include <cmath>

KIND(CarDashboard, Component)
{
    FIELD(speed);
    FIELD(unit);
    FIELD(gear);
    FIELD(needle);
    FIELD(needleFrom);
    FIELD(needleTo);
}

DashboardMode CarDashboard::Mode = DashboardMode::Full;

void CarDashboard::Write(Ref<Label> label, const std::string& text)
{
    if (label && label->Text() != text)
        label->SetText(text);
}

void CarDashboard::OnFrame()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    const bool isShown = car && Mode == DashboardMode::Full;
    Object().ForEachChild([isShown](SceneObject& part) { part.SetActive(isShown); });
    if (!isShown)
        return;
    Write(speed, std::to_string(int(std::round(DriverHands::InHisUnit(std::abs(car->Speed()))))));
    Write(unit, DriverHands::UnitName());
    const Gearbox& box = car->gearbox;
    Write(gear, box.direction < 0                     ? "R"
                : box.isNeutral || box.direction == 0 ? "N"
                                                      : std::to_string(box.index + 1));
    if (needle) {
        // The scale ends at 9000 unless the engine goes higher: 4500 revs give 0.5, and the needle
        // stands at 0 degrees, midway between 135 and -135.
        const float part = car->EngineRPM() / std::max(car->maxEngineRPM, 9000.0f);
        needle->Object().SetLocalRotation(
            Space::FromEuler({0, 0, needleFrom + part * (needleTo - needleFrom)}));
    }
}
