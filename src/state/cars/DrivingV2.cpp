#include "state/cars/DrivingV2.h"

#include "base/Rounding.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contacts.h"
#include "engine/text/Texts.h"
#include "market/MarketServiceV2.h"
#include "meta/SkillsV2.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/EngineTuning.h"
#include "ui/notifications/NotificationBand.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace CarValueV2 = Economy::CarValueV2;
using Economy::PartsV2;
using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

KIND(DrivingV2, Component) {}

static constexpr float MaxStepMeters = 50; // a longer one in a frame is a tow or a jump
static constexpr float SaveEverySeconds = 10;
static constexpr double HitCooldown = 1;
static constexpr double TellsAgainAfter = 15; // whoever presses the pedal of a dry car
static constexpr float BumperHeight = 0.15f;  // above the centre of mass

static const Economy::EconomyProfileV2& P()
{
    return EconomyService::Profile();
}

static int32_t Rounded(double value)
{
    return SaturateToInt32(RoundHalfToEvenSingle(value));
}

static int32_t CarIdOf(const Component& part)
{
    const CarCustomization* custom = part.Get<CarCustomization>();
    return custom ? custom->CarId : -1;
}

void DrivingV2::Ensure(SceneObject* car)
{
    if (car && EconomyService::IsV2())
        car->GetOrAdd<DrivingV2>();
}

void DrivingV2::OnCreated()
{
    info = Get<CarInfoRandomizer>();
    rcc = Get<CarController>();
}

void DrivingV2::OnEnabled()
{
    PlayerCar::ListenToCollisions(this, [this](const CarController& car, const Collision& collision) {
        OnPlayerCollision(car, collision);
    });
}

void DrivingV2::OnDisabled()
{
    PlayerCar::StopListening(this);
}

bool DrivingV2::Active() const
{
    return info && info->hasV2State && info->isInCar && rcc && EconomyService::IsV2();
}

bool DrivingV2::IsTankEmpty() const
{
    return info->v2State.fuel >= 1;
}

void DrivingV2::OnFrame()
{
    const bool isDriving = Active();
    if (isDriving && !wasDriving)
        BeginDrive();
    else if (!isDriving && wasDriving)
        EndDrive();
    if (isDriving)
        Move();
}

void DrivingV2::BeginDrive()
{
    wasDriving = true;
    wasEmpty = warnedEmpty = false;
    lastPos = Object().Position();
    saveTimer = 0;
    kmSinceSave = 0;
    roadSinceMinute = MarketServiceV2::GameMinuteNow();
    EngineTuning::Apply(Object());
    info->RefreshV2Value();
}

void DrivingV2::EndDrive()
{
    wasDriving = false;
    EngineTuning::Apply(Object());
    if (info)
        Save();
}

void DrivingV2::Move()
{
    const Vec3 position = Object().Position();
    const float distance = glm::distance(position, std::exchange(lastPos, position));
    if (distance > 0 && distance <= MaxStepMeters) {
        const double km = distance / 1000.0;
        info->BurnV2Fuel(CarValueV2::FuelUsed(P(), km, SkillsV2::FuelEfficiency()));
        kmSinceSave += km;
        saveTimer += Clock::GameFrame();
        if (saveTimer >= SaveEverySeconds)
            Save();
    }
    CheckTank();
}

void DrivingV2::CheckTank()
{
    if (IsTankEmpty() != wasEmpty) {
        wasEmpty = !wasEmpty;
        EngineTuning::Apply(Object());
        if (wasEmpty && !std::exchange(warnedEmpty, true)) {
            Telemetry::EconV2Action("out_of_fuel", {.carId = CarIdOf(*this)});
            TellOfEmptyTank();
        }
    }
    if (wasEmpty && rcc->Throttle() > 0.3f && Clock::GameTime() >= toldOfTank + TellsAgainAfter)
        TellOfEmptyTank();
}

void DrivingV2::TellOfEmptyTank()
{
    toldOfTank = Clock::GameTime();
    NotificationBand::Show(
        Texts::Get("V2_OutOfFuel", "Out of fuel! Use Refuel in the car menu to tow it to the gas station."),
        NotificationKind::Error);
}

void DrivingV2::SaveDrive()
{
    if (wasDriving && info)
        Save();
}

void DrivingV2::Save()
{
    const double now = MarketServiceV2::GameMinuteNow();
    const double driven = now - std::exchange(roadSinceMinute, now);
    const int32_t whole = Rounded(kmSinceSave);
    kmSinceSave -= whole;
    saveTimer = 0;
    info->AddV2Drive(whole, std::max(driven, 0.0));
}

void DrivingV2::OnPlayerCollision(const CarController& car, const Collision& collision)
{
    if (&car != rcc.Get() || !Active() || Clock::GameTime() - lastHitTime < HitCooldown)
        return;
    const float kmh = glm::length(collision.relativeVelocity) * 3.6f;
    const double damage = CarValueV2::CrashDamage(P(), kmh, SkillsV2::LessDamage());
    if (damage <= 0)
        return;
    lastHitTime = Clock::GameTime();
    double added = 0;
    info->ApplyV2Job(
        [&](Economy::CarStateV2& state) { added = CarValueV2::Crash(state, PartHit(collision), damage); });
    if (added <= 0)
        return;
    Telemetry::EconV2Action("crash",
                            {.carId = CarIdOf(*this), .amount = Rounded(added * 100), .value = Rounded(kmh)});
    const int32_t all = Rounded(info->v2State.Damage() * 100);
    const std::string text = Texts::Get("V2_CrashDamage", "Damage +{0}% (car {1}%)");
    NotificationBand::Show(fmt::format(fmt::runtime(text), std::max(Rounded(added * 100), 1), all),
                           NotificationKind::Error);
}

int32_t DrivingV2::PartHit(const Collision& collision) const
{
    if (collision.points.empty())
        return PartsV2::FrontBumper;
    const Body* body = Get<Body>();
    const Vec3 center = body ? body->WorldCenterOfMass() : Object().Position();
    const Vec3 hit = Object().DirectionToLocal(collision.points.front() - center);
    const float angle = std::abs(glm::degrees(std::atan2(hit.x, hit.z)));
    const bool isLow = hit.y < BumperHeight;
    if (angle <= 35)
        return isLow ? PartsV2::FrontBumper : PartsV2::Hood;
    if (angle >= 145)
        return isLow ? PartsV2::RearBumper : PartsV2::Trunk;
    return PartsV2::FirstDoor + (hit.z >= 0 ? 0 : 2) + (hit.x >= 0 ? 1 : 0);
}
