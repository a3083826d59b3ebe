#include "minigames/drag/Kelt_Player.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/WheelCollider.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/garage/Kelt_Upgrades.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"
#include "packages/vehicle/CarWheel.h"
#include "packages/vehicle/RCC_CarModes.h"

#include <algorithm>
#include <cmath>

KIND(Kelt_Player, Kelt_Vehicle) {}

static constexpr float PerfectWindow = 250, GoodWindow = 500; // revs to either side

float Kelt_GearShiftRPMUtility::ShiftUpRevs(const CarController& car, float torquePart)
{
    constexpr float Step = 10;
    float peakAt = car.minEngineRPM, peak = car.TorqueAt(peakAt);
    for (float revs = peakAt; revs <= car.maxEngineRPM; revs += Step)
        if (car.TorqueAt(revs) > peak) {
            peak = car.TorqueAt(revs);
            peakAt = revs;
        }
    for (float revs = peakAt; revs <= car.maxEngineRPM; revs += Step)
        if (peak * torquePart >= car.TorqueAt(revs))
            return std::nearbyint(revs);
    return std::nearbyint(car.maxEngineRPM);
}

// Once more when the car has set itself up: this is the last word on how it shifts.
void Kelt_Player::OnEnabled()
{
    CallLater(&Kelt_Player::Initialize, 0.06f);
}

void Kelt_Player::Initialize()
{
    CarController& car = Car();
    car.isDrivenFromOutside = false;
    car.reversesByItself = false;
    car.isAutomatic = isOpponent;
    car.gearbox.shiftDelay = RCCExtensions::RCC_CarModes::Mode::Sport().shiftDelay;
    car.shiftUpRevs = Kelt_GearShiftRPMUtility::ShiftUpRevs(car, 0.625f);
    if (Kelt_Upgrades* upgrades = Get<Kelt_Upgrades>())
        upgrades->Load(isOpponent ? vehicleSaveNameForAIOpponent : vehicleSaveNameForPlayer);
    if (isOpponent)
        car.engineFactor = rivalsEngine;
    if (CarSound* sound = Object().GetBelow<CarSound>(true))
        sound->isEverywhere = !isOpponent; // he shifts by ear, wherever the camera is
    spawnPosition = lastPosition = Object().Position();
    savedUpRpm = car.EngineRPM();
    gearNOld = car.gearbox.isNeutral; // that it stands in gear now is no start
    initialized = true;
}

void Kelt_Player::RestoreAndReload()
{
    Initialize();
    engineBlown = ESPEngaged = perfectRPMToShift = goodRPMToShift = false;
    timeToBreakEngine = 3;
    controlState = controlStateOld = ControlState::Disabled;
    gear = gearOld = Car().gearbox.index + 1;
    gearN = gearNOld = Car().gearbox.isNeutral;
}

void Kelt_Player::ShiftUp()
{
    if (controlState != ControlState::Enabled || gearNOld) // nobody skips the grade of his start
        return;
    savedUpRpm = Car().EngineRPM();
    Car().ShiftUp();
}

void Kelt_Player::ShiftDown()
{
    if (controlState == ControlState::Enabled && Car().gearbox.index > 0)
        Car().ShiftDown();
}

void Kelt_Player::SaveStats()
{
    raceStats = {time, distance, timeTo100kmh};
}

void Kelt_Player::OnFrame()
{
    const Vec3 position = Object().Position();
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    if (race && race->raceStarted && controlState == ControlState::Enabled) {
        time += Clock::GameFrame();
        distance += glm::distance(position, lastPosition);
        if (speed >= 100 && timeTo100kmh == 0)
            timeTo100kmh = time;
    }
    lastPosition = position;
}

// --- driving -----------------------------------------------------------------------------------------------

void Kelt_Player::OnPhysicsStep()
{
    if (!initialized || controlState == ControlState::Disabled)
        return;
    ReadCar();
    Inputs();
    OnShift();
    OnLaunch();
    ShiftByItself();
    CheckTraction();
    ShowShift();
    WearEngine(Clock::PhysicsStep);
    Push(Clock::PhysicsStep);
}

void Kelt_Player::ReadCar()
{
    const CarController& car = Car();
    if (const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance())
        progress = race->GetRangeToFinish(Object().Position());
    speed = std::max(car.Speed(), 0.0f);
    gear = car.gearbox.index + 1;
    gearN = car.gearbox.isNeutral;
    rpm = car.EngineRPM();
    maxrpm = car.maxEngineRPM;
    optimalGearRPM = car.shiftUpRevs - 500;
    optimalLaunchRPM = maxrpm * 0.6f;
}

// It keeps to its lane by aiming at a point of it 50 m ahead.
static float SteeringTo(const SceneObject& car, float lane)
{
    constexpr float Ahead = 50, DegreesForAll = 40;
    const float wanted = Space::YawTowards({lane - car.Position().x, 0, Ahead});
    return Space::DeltaAngle(Space::YawTowards(car.Forward()), wanted) / DegreesForAll;
}

void Kelt_Player::Inputs()
{
    CarController& car = Car();
    car.isDrivenFromOutside = car.isAutomatic = isOpponent;
    car.canControl = true;
    car.gearbox.isNeutral = controlState == ControlState::RevEngine;
    if (controlState == ControlState::Enabled) {
        if (controlStateOld != ControlState::Enabled)
            car.gearbox.ShiftTo(0);
        CarInputs inputs;
        inputs.throttle = 1;
        inputs.steering = SteeringTo(Object(), spawnPosition.x);
        if (isOpponent)
            car.inputs = inputs;
        else
            car.overridingInputs = inputs;
    } else if (isOpponent) {
        car.inputs = {};
        car.inputs.throttle = rpm < optimalLaunchRPM ? 1.0f : 0.0f;
    }
    controlStateOld = controlState;
}

ShiftQuality Kelt_Player::Grade(float revs, float ideal)
{
    constexpr float PushSeconds[]{0.2f, 0.5f, 1};
    const float missed = std::abs(revs - ideal);
    const ShiftQuality grade = missed <= PerfectWindow ? ShiftQuality::Perfect
                               : missed <= GoodWindow  ? ShiftQuality::Good
                                                       : ShiftQuality::Bad;
    pushLeft = PushSeconds[size_t(grade)];
    return grade;
}

void Kelt_Player::OnShift()
{
    if (gearOld < gear) {
        shiftQuality = Grade(savedUpRpm, optimalGearRPM);
        onShifted.Raise(shiftQuality);
    }
    gearOld = gear;
}

void Kelt_Player::OnLaunch()
{
    // As it was before this step's inputs took it out of neutral.
    if (gear == 1 && !gearN && gearNOld) {
        launchQuality = Grade(rpm, optimalLaunchRPM);
        onLaunched.Raise(launchQuality);
    }
    gearNOld = gearN;
}

void Kelt_Player::ShiftByItself()
{
    if (isOpponent && controlState == ControlState::Enabled &&
        rpm >= Car().shiftUpRevs + Random::Shared().Between(-400.0f, 200.0f) && !ESPEngaged)
        Car().ShiftUp();
}

void Kelt_Player::CheckTraction()
{
    constexpr float Slipping = 0.25f;
    ESPEngaged = std::ranges::any_of(Car().Wheels(), [](const Ref<CarWheel>& wheel) {
        return wheel->isDriven && std::abs(wheel->Collider().ForwardSlip()) > Slipping;
    });
}

void Kelt_Player::ShowShift()
{
    constexpr float ShownAsGood = 650;
    const float missed = std::abs(rpm - optimalGearRPM);
    const bool canShift = !gearN && gear < Car().gearbox.count;
    perfectRPMToShift = canShift && missed <= PerfectWindow;
    goodRPMToShift = canShift && !perfectRPMToShift && missed <= ShownAsGood;
}

void Kelt_Player::WearEngine(float seconds)
{
    constexpr float BelowLimit = 250, Longest = 3;
    if (isOpponent)
        return;
    const bool suffers = gear < Car().gearbox.count && !gearN && rpm >= maxrpm - BelowLimit;
    timeToBreakEngine = std::clamp(timeToBreakEngine + (suffers ? -seconds : seconds), -1.0f, Longest);
    if (timeToBreakEngine >= 0 || !Car().IsEngineRunning())
        return;
    timeToBreakEngine = 0;
    BreakEngine();
}

void Kelt_Player::BreakEngine()
{
    if (engineBlown)
        return;
    engineBlown = true;
    Car().KillEngine();
    if (Kelt_GameplayManager* race = Kelt_GameplayManager::Instance())
        race->OnRaceFailed(*this);
}

void Kelt_Player::Push(float seconds)
{
    if (pushLeft <= 0)
        return;
    pushLeft = std::max(pushLeft - seconds, 0.0f);
    if (Body* body = Get<Body>())
        body->SetVelocity(body->Velocity() + Object().Forward() * seconds); // 1 m/s²
}
