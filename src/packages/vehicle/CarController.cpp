/*
 * Turns a driver's wishes into torque, brakes, steering angle and grip for the wheels of one car.
 * OnCreated derives the car's limits from its CarFigures; after that OnPhysicsStep runs the chain
 * from speed over wishes and gears to the wheels, and last the forces on the body. The order
 * counts: Commands fills acting and pedal, which the later steps read, NoticeSlide settles
 * slideLeft before the step asks for Style, and Steady needs the angle that Steer has set.
 */
#include "packages/vehicle/CarController.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "engine/physics/WheelCollider.h"
#include "packages/people/Bystander.h"
#include "packages/vehicle/CarFigures.h"
#include "packages/vehicle/CarWheel.h"
#include "packages/vehicle/DriverHands.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/PlayerCar.h"

#include <algorithm>
#include <cmath>

KIND(CarController, Component)
{
    FIELD(canControl);
    FIELD(maxEngineRPM);
    FIELD(hasTurbo);
    FIELD(hasNitrous);
    FIELD(centerOfMass);
    OVERLOAD(StartEngine, void(bool));
    OPERATION(KillEngine);
    OPERATION(ShiftUp);
    OPERATION(ShiftDown);
    ORDER(900); // after all who drive, before the wheels
}

Ref<CarController> CarController::ActivePlayerCar;

namespace {

constexpr float Step = Clock::PhysicsStep;
constexpr float RevsPerRadian = 9.5493f;
constexpr float OriginHeight = 0.5f; // of a car's object above the road

// What isn't a number is no wish: engine and wheels would keep it for good.
float Within(float wish, float lowest)
{
    return std::isfinite(wish) ? std::clamp(wish, lowest, 1.0f) : 0;
}

CarInputs Within(const CarInputs& wish)
{
    return {.throttle = Within(wish.throttle, 0),
            .brake = Within(wish.brake, 0),
            .steering = Within(wish.steering, -1),
            .handbrake = Within(wish.handbrake, 0),
            .boost = Within(wish.boost, 0),
            .clutch = Within(wish.clutch, 0)};
}

}

// --- set-up ------------------------------------------------------------------------------------------------

void CarController::OnCreated()
{
    // This comes first, as it fills the train that the lines below read. With 7000 revs at most,
    // the gearbox then shifts up at 3500 and down at 2100.
    SetUpWheels();
    maxEngineTorque = train.maxTorque;
    brakeTorque = train.brakeTorque;
    minEngineRPM = train.idleRevs;
    maxEngineRPM = train.maxRevs;
    gearbox.count = int(train.ratios.size());
    shiftUpRevs = maxEngineRPM / 2;
    shiftDownRevs = 0.3f * maxEngineRPM;
}

void CarController::PrepareLike(const CarController& other)
{
    Get<CarFigures>()->CopyFrom(*other.Get<CarFigures>());
    wheels.clear();
    OnCreated();
}

// A longer last gear and less wind.
void CarController::SetTopSpeedFactor(float factor)
{
    // The change is taken against the factor set before, so calls don't pile up: 1.2 after 1
    // divides the last ratio by 1.2 and the drag by 1.728, and 1.2 again changes nothing. The cube
    // is there because the power spent on wind grows with the cube of the speed.
    const float change = factor / std::exchange(topSpeedFactor, factor);
    train.ratios.back() /= change;
    train.drag /= change * change * change;
}

void CarController::SetUpWheels()
{
    const CarFigures* known = Get<CarFigures>();
    const CarFigures& figures = known ? *known : *Object().GetOrAdd<CarFigures>();
    Body* body = Get<Body>();
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true))
        wheels.push_back(wheel);
    if (!body || wheels.empty())
        return;
    body->SetMass(figures.mass);

    const auto placeOf = [&](Ref<CarWheel> wheel) {
        return Object().PointToLocal(wheel->Object().Position());
    };
    // The object's origin is taken to lie 0.5 m above the road, so a wheel centre at a height of
    // -0.18 gives a radius of 0.32 m. The first wheel decides for all.
    const float radius = std::max(OriginHeight + placeOf(wheels.front()).y, 0.2f);
    const auto [rear, front] =
        std::ranges::minmax(wheels, {}, [&](Ref<CarWheel> each) { return placeOf(each).z; });
    wheelbase = std::max(placeOf(front).z - placeOf(rear).z, 1.0f);
    train = Powertrain::For(figures, radius, wheelbase);
    topSpeedFactor = 1;

    for (const Ref<CarWheel> wheel : wheels) {
        wheel->isDriven = figures.drivenWheels == DrivenWheels::All ||
                          wheel->IsFront() == (figures.drivenWheels == DrivenWheels::Front);
        const float share = (wheel->IsFront() ? train.frontShare : 1 - train.frontShare) / 2;
        const float carried = figures.mass * share;
        WheelCollider& collider = wheel->Collider();
        collider.radius = radius;
        collider.load = carried * 9.81f;
        collider.spring = collider.load / 0.075f;
        collider.damper = 0.9f * std::sqrt(collider.spring * carried);
        collider.grip = train.grip;
        collider.groundLayers = Layers::ForRays & ~Layers::Mask({"Character"}); // it climbs nobody
    }
    // At each speed as much as the front tyres can hold, and the angle at which they hold it.
    for (const float at : {0, 10, 20, 30, 45, 60, 80, 110, 150, 200, 300, 400}) {
        // The tightest bend that the grip allows has the radius v² / (grip * g), and the tangent
        // of the angle is wheelbase / radius. With 2.5 m and a grip of 1, 80 km/h needs 2.8
        // degrees and gets 7.8, while 20 km/h would get 43 and is held at 37. The floor of 1 m/s
        // spares the entry for 0 a division by zero.
        const float metres = std::max(at / 3.6f, 1.0f);
        const float needed = std::atan(wheelbase * train.grip * 9.81f / (metres * metres));
        steerAngle.keys.push_back({at, std::min(glm::degrees(needed) + 5, 37.0f)});
    }
}

// It follows the object that marks it, which the game may raise or lower.
void CarController::PlaceCenterOfMass(Body& body)
{
    const Vec3 marked = centerOfMass ? Object().PointToLocal(centerOfMass->Position()) : Vec3(0);
    const Vec3 wanted = marked + Vec3(0, 0, (train.frontShare - 0.5f) * wheelbase);
    // centerAt is the last centre handed to the body, not the last one computed, so slow changes
    // add up until they reach 2 mm.
    if (hasCenter && glm::distance(wanted, centerAt) < 0.002f)
        return;
    hasCenter = true;
    centerAt = wanted;
    body.SetCenterOfMass(wanted);
}

void CarController::ShiftUp()
{
    if (gearbox.direction < 1)
        gearbox.Turn(gearbox.direction + 1);
    else
        gearbox.ShiftUp();
}

void CarController::ShiftDown()
{
    if (gearbox.index == 0 && gearbox.direction > -1)
        gearbox.Turn(gearbox.direction - 1);
    else
        gearbox.ShiftDown();
}

void CarController::ResetGears()
{
    gearbox.index = std::clamp(gearbox.index, 0, gearbox.count - 1);
}

void CarController::OnDisabled()
{
    LetRoll();
    speed = 0;
}

void CarController::LetRoll()
{
    for (const Ref<CarWheel> wheel : wheels)
        if (wheel) {
            wheel->Collider().motorTorque = 0;
            wheel->Collider().brakeTorque = 0;
        }
    // Throttle() and Braking() read this, so exhaust and brake lights see released pedals too.
    acting = {};
}

// --- engine and gears --------------------------------------------------------------------------------------

void CarController::StartEngine(bool atOnce)
{
    engine.Start(train, atOnce ? 0 : startBlip);
    if (atOnce)
        engine.revs = minEngineRPM;
}

void CarController::KillEngine()
{
    engine.Kill();
}

void CarController::Halt()
{
    KillEngine();
    canControl = false;
    if (Body* body = Get<Body>()) {
        body->ResetInertia();
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
}

void CarController::GoOn()
{
    StartEngine();
    canControl = true;
}

void CarController::LockWheels()
{
    // Each wheel gets the torque meant for the whole car. The next Brake or LetRoll overwrites it.
    for (const Ref<CarWheel> wheel : wheels)
        wheel->Collider().brakeTorque = brakeTorque;
}

float CarController::TorqueAt(float revs) const
{
    return maxEngineTorque * train.TorqueShare(revs);
}

Routine CarController::ChangeGear(int direction)
{
    // The gearbox is stepped in OnPhysicsStep, so a waiter could hang on a car that is switched
    // off or gone; the lambda holds a Ref to notice the latter.
    gearbox.Turn(direction);
    // Others may wait for it while the car is parked or goes.
    co_await Wait::Until(
        [car = Ref(this)] { return !car || !car->IsActiveAndEnabled() || !car->gearbox.IsChanging(); });
}

float CarController::WheelRevs() const
{
    // The mean over the driven wheels becomes revs a minute: 720 degrees a second are 120 turns a
    // minute, and a ratio of 10 makes 1200 revs. In neutral the direction makes it 0.
    float turning = 0, driven = 0;
    for (const Ref<CarWheel> wheel : wheels)
        if (wheel->isDriven) {
            turning += wheel->Collider().TurningSpeed();
            driven += 1;
        }
    const float ratio = train.ratios[size_t(gearbox.index)] * float(gearbox.direction);
    return glm::radians(turning / std::max(driven, 1.0f)) * ratio * RevsPerRadian;
}

void CarController::ChooseGear()
{
    const bool isSliding = slideLeft > 0; // a change would end it
    if (!isAutomatic || isSemiAutomatic || !gearbox.IsDriving() || gearbox.direction < 0 || isSliding)
        return;
    // A pedal on the floor asks for all that a calm gearbox would save.
    const float most = std::clamp((maxEngineRPM - 100) / shiftUpRevs, 1.0f, 1.6f);
    // Between 0.7 and 0.95 of the pedal both thresholds climb. With 3500 and 2100 out of 7000
    // revs, most is 1.6, and a full pedal shifts up at 5600 and down at 3360. With a shiftUpRevs
    // of 5000, most would be 1.38, which ends at 6900, short of the limit.
    const float eager = glm::mix(1.0f, most, std::clamp((pedal - 0.7f) / 0.25f, 0.0f, 1.0f));
    const float upAt = shiftUpRevs * eager, downAt = shiftDownRevs * eager;
    const float turning = WheelRevs();
    // The new gear is looked for with a margin to the opposite threshold, 2268 and 2975 for a calm
    // pedal in that example, as one that landed right on it would be left again at once. Above an
    // eager of 1.3, waitingFor no longer holds back the shift up.
    if (turning > upAt && (gearbox.waitingFor <= 0 || eager > 1.3f))
        gearbox.ShiftTo(train.GearAbove(gearbox.index, turning, 1.08f * downAt));
    else if (turning < downAt) {
        const int lower = train.GearBelow(gearbox.index, turning, 0.85f * upAt);
        blipLeft = lower < gearbox.index ? downshiftBlip : 0;
        gearbox.ShiftTo(lower);
    }
}

// --- the step ----------------------------------------------------------------------------------------------

// After a stop the brake leads backwards, and there the pedals change their places.
void CarController::ChooseDirection(CarInputs& wish)
{
    if (!reversesByItself || !isAutomatic || gearbox.direction == 0)
        return;
    constexpr float Standing = 2; // km/h
    if (gearbox.direction > 0 && wish.brake > 0.1f && wish.throttle < 0.1f && speed < Standing)
        gearbox.Turn(-1);
    else if (gearbox.direction < 0 && wish.throttle > 0.1f && wish.brake < 0.1f && speed > -Standing)
        gearbox.Turn(1);
    // The brake pedal now pushes: 0.8 of brake becomes 0.8 of throttle. Commands passes a copy, so
    // inputs keeps the pedals as they are pressed.
    if (gearbox.direction < 0)
        std::swap(wish.throttle, wish.brake);
}

CarInputs CarController::Commands()
{
    pedal = 0;
    const bool isInPlayersHands = this == ActivePlayerCar.Get() && !isDrivenFromOutside;
    if (!canControl || (isInPlayersHands && !overridingInputs && DriverHands::AreOff())) {
        constexpr float SoftBraking = 4.5f; // m/s²
        // The deceleration in m/s² at full brakes: 3200 Nm, 1000 kg and a radius of 0.32 m make
        // 10, so soft braking takes 0.45 of them.
        const float hardest = train.brakeTorque / (Get<Body>()->Mass() * wheels.front()->Collider().radius);
        return {.brake = std::min(SoftBraking / hardest, 1.0f)};
    }
    if (isInPlayersHands)
        inputs = DriverHands::Now();
    CarInputs wish = Within(overridingInputs.value_or(inputs));
    if (isInPlayersHands && !overridingInputs)
        ChooseDirection(wish);
    // Taken after the swap, so that in reverse it is the player's brake pedal that counts.
    pedal = wish.throttle;
    if (gearbox.IsChanging())
        wish.throttle = 0;
    // An automatic car that nobody drives on doesn't roll away.
    const bool isHeld = isAutomatic && wish.throttle < 0.02f && std::abs(speed) < 1.5f && !gearbox.isNeutral;
    // From 0.1 on the brake also opens the clutch in OnPhysicsStep, so the held car doesn't pull
    // against its engine.
    if (isHeld)
        wish.brake = std::max(wish.brake, 0.5f);
    return wish;
}

void CarController::OnPhysicsStep()
{
    Body* body = Get<Body>();
    if (!body || !body->Simulated() || wheels.empty())
        return;
    speed = glm::dot(body->Velocity(), Object().Forward()) * 3.6f;
    if (body->IsKinematic())
        return;
    PlaceCenterOfMass(*body);
    if (body->IsAwake())
        Bystander::MakeWayFor(*body);
    if (Get<Joint>()) { // on somebody's hook it only rolls
        LetRoll();
        return;
    }
    acting = Commands();
    gearbox.Step(Step);
    ChooseGear();

    // Braking opens the clutch.
    const bool isCoupled = gearbox.IsDriving() && acting.brake < 0.1f;
    const float clutch = isCoupled ? 1 - acting.clutch : 0;
    float throttle = acting.throttle * fuel;
    if (gearbox.IsChanging()) { // the revs go to where the new gear will have them
        const float missed = blipLeft > 0 ? downshiftRevs : 0;
        const float wanted = (WheelRevs() + missed - minEngineRPM) / (maxEngineRPM - minEngineRPM);
        throttle = std::clamp(wanted, 0.0f, 1.0f);
        blipLeft -= Step;
    }
    NoticeSlide();
    const DrivingStyle& style = Style();
    // Tyres that bear no more than the engine would let none of the nitrous through.
    const float pullingGrip = train.pullingGrip * (1 + NitrousPush());
    for (const Ref<CarWheel> wheel : wheels) {
        wheel->baseGrip =
            Vec2(1, pullingGrip) * std::max(1 + gripOffset, 0.0f) * (wheel->IsFront() ? 1 : style.rearGrip);
        // What holds the bend is left to it.
        WheelCollider& collider = wheel->Collider();
        // Grip is shared as on a circle: a sideways slip of 0.07 is half of the full 0.14 and
        // leaves 0.87 of the wanted slip for pulling. The cap at 0.9 leaves 0.44 even in a full
        // slide.
        const float aside = std::min(std::abs(collider.SidewaysSlip()) / 0.14f, 0.9f);
        const float wanted = style.mostSlip * (isAutomatic ? 1 : 3); // who shifts himself may spin his wheels
        collider.mostSlip = wanted * std::sqrt(1 - aside * aside);
    }
    Drive(engine.Step(train, throttle, clutch, WheelRevs(), gearbox.index == 0, Step));
    Brake();
    Steer(*body);
    if (body->IsAwake() && std::abs(speed) > 1) {
        Steady(*body);
        FeelWind(*body);
    }
}

float CarController::NitrousPush() const
{
    return hasNitrous ? 0.35f * acting.boost : 0;
}

// The differentials send the push to where the load is.
void CarController::Drive(float push)
{
    const float ratio =
        gearbox.IsDriving() ? train.ratios[size_t(gearbox.index)] * float(gearbox.direction) : 0;
    const float boost = engineFactor * (1 + (hasTurbo ? 0.2f : 0) + NitrousPush());
    const float torque = push * maxEngineTorque * boost * ratio;
    float driven = 0, load = 0;
    for (const Ref<CarWheel> wheel : wheels)
        if (wheel->isDriven) {
            driven += 1;
            load += wheel->Collider().CarriedLoad();
        }
    for (const Ref<CarWheel> wheel : wheels) {
        WheelCollider& collider = wheel->Collider();
        // Braking opens the clutch.
        const bool isCoupled = wheel->isDriven && acting.brake < 0.1f;
        collider.inertia = isCoupled ? train.Inertia(ratio, driven) : Powertrain::WheelInertia;
        collider.motorTorque = 0;
        if (!wheel->isDriven)
            continue;
        // Loads of 3000 and 1000 N take three quarters and one quarter. With no load on the driven
        // wheels they share alike.
        collider.motorTorque = torque * (load > 0 ? collider.CarriedLoad() / load : 1 / driven);
    }
}

// Each wheel by what it carries, so that none locks long before the others.
void CarController::Brake()
{
    float load = 0;
    for (const Ref<CarWheel> wheel : wheels)
        load += wheel->Collider().CarriedLoad();
    for (const Ref<CarWheel> wheel : wheels) {
        WheelCollider& collider = wheel->Collider();
        const float share = load > 0 ? collider.CarriedLoad() / load : 0.25f;
        collider.brakeTorque = brakeTorque * share * acting.brake;
        // A full pull gives 1.5 times what the road can answer at the resting load: 2000 N, a grip
        // of 1 and 0.32 m make 960 Nm against 640, so the rear wheels tend to lock. It isn't part
        // of acting.brake and so leaves the clutch closed.
        if (!wheel->IsFront())
            collider.brakeTorque += acting.handbrake * 1.5f * collider.load * train.grip * collider.radius;
    }
}

void CarController::Steer(const Body& body)
{
    const DrivingStyle& style = Style();
    const Vec3 velocity = Object().DirectionToLocal(body.Velocity());
    float angle = acting.steering * steerAngle.At(std::abs(speed)) * style.steering * (1 + steeringOffset);
    // Above 5 m/s forwards the front wheels turn towards where the car really goes. The first 4
    // degrees are free: a slide of 10 adds 6 times counterSteer.
    if (velocity.z > 5) {
        const float sliding = glm::degrees(std::atan2(velocity.x, velocity.z));
        angle += style.counterSteer * (sliding - std::clamp(sliding, -4.0f, 4.0f));
    }
    angle = std::clamp(angle, -42.0f, 42.0f);
    for (const Ref<CarWheel> wheel : wheels)
        wheel->Collider().steerAngle = wheel->IsFront() ? angle : 0;
}

// A car that turns faster than its front wheels ask for is held back a little.
void CarController::Steady(Body& body) const
{
    const float metres = speed / 3.6f;
    // The first wheel in the list has to be a front one, as Steer gives the rear ones 0.
    const float steered = glm::radians(wheels.front()->Collider().steerAngle);
    // The fastest turn that the grip allows: 0.49 rad/s at 20 m/s and a grip of 1. The floor of 3
    // m/s keeps it finite near standstill.
    const float most = train.grip * 9.81f / std::max(std::abs(metres), 3.0f);
    const float wanted = std::clamp(metres * std::tan(steered) / wheelbase, -most, most);
    const float turning = glm::dot(body.AngularVelocity(), Object().Up());
    // Only what lies outside the span from 0 to wanted counts: with 0.28 wanted, turning at 0.4 is
    // 0.12 too much, and at 0.1 nothing.
    const float tooMuch = turning - std::clamp(turning, std::min(wanted, 0.0f), std::max(wanted, 0.0f));
    const Vec3 velocity = Object().DirectionToLocal(body.Velocity());
    const float sliding = metres > 3 ? std::atan2(velocity.x, velocity.z) : 0; // the nose points to its left
    const float tooFar = sliding - std::clamp(sliding, -0.07f, 0.07f);
    const float inertia = body.Mass() * wheelbase * wheelbase * 0.25f;
    body.AddTorque(Object().Up() * ((3 * tooFar - tooMuch) * inertia * 8 * Style().steadying));
}

void CarController::FeelWind(Body& body) const
{
    const Vec3 velocity = body.Velocity();
    const float fast = glm::length(velocity);
    // The second part is rolling resistance, 1.2 per cent of the weight, about 118 N for 1000 kg.
    // Below 1 m/s it fades with the speed instead of turning round at full strength when the
    // direction does.
    if (fast > 0.3f)
        body.AddForce(-velocity * (train.drag * fast + 0.012f * body.Mass() * 9.81f / std::max(fast, 1.0f)));
}

// Who pulls the handbrake at speed asks for a slide: until it has ended, the car helps as little as in Drift.
void CarController::NoticeSlide()
{
    // The 0.7 s run down only while the rear isn't sliding or the car is below 15 km/h; otherwise
    // they stand still, so a long drift stays one slide.
    if (acting.handbrake > 0.5f && speed > 25)
        slideLeft = 0.7f;
    else if (speed < 15 || !IsDrifting())
        slideLeft = std::max(slideLeft - Step, 0.0f);
}

const DrivingStyle& CarController::Style() const
{
    return slideLeft > 0 ? DrivingStyle::All()[DrivingStyle::Drift] : DrivingStyle::Selected();
}

bool CarController::IsDrifting() const
{
    float slip = 0;
    for (const Ref<CarWheel> wheel : wheels)
        if (!wheel->IsFront())
            slip += wheel->Collider().SidewaysSlip() / 2;
    return std::abs(slip) > 0.25f;
}

void CarController::OnCollided(const Collision& collision)
{
    onCrashed.Raise(glm::length(collision.relativeVelocity));
    if (this == ActivePlayerCar.Get())
        PlayerCar::TellOfCollision(*this, collision);
}
