// Drives one car, from what its driver wants to what its wheels do.
//
// It is set up from the car's papers. Each physics step the wheels take their grip back first; then whoever
// drives the car may write inputs and change the grip; then the controller acts, and the wheels last.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"
#include "engine/render/Curve.h"
#include "packages/vehicle/CarInputs.h"
#include "packages/vehicle/Engine.h"
#include "packages/vehicle/Gearbox.h"
#include "packages/vehicle/Powertrain.h"

#include <optional>
#include <vector>

class Body;
class CarTrailer;
class CarWheel;
struct DrivingStyle;

class CarController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarController> ActivePlayerCar; // none while nobody drives

    // Control. What is written into the inputs from outside stays until it is written again; an override goes
    // before them. Without control the car brakes softly, whatever the inputs say.
    bool canControl = true;
    bool isDrivenFromOutside = false; // else the player's hands drive it while it is the player's car
    CarInputs inputs;
    std::optional<CarInputs> overridingInputs;
    float fuel = 1; // 0: the engine pushes no more

    Engine engine;
    Gearbox gearbox;
    bool isAutomatic = true;
    bool isSemiAutomatic = false; // the driver shifts, the clutch works by itself
    bool reversesByItself = true; // braking on after a stop leads backwards
    float maxEngineTorque = 0;    // newton metres
    float brakeTorque = 0;        // of all wheels together
    float minEngineRPM = 850;
    float maxEngineRPM = 7000;
    float shiftUpRevs = 0;
    float shiftDownRevs = 0;
    float downshiftRevs = -100; // by which the engine misses the new gear's revs on the way down...
    float downshiftBlip = 0.1f; // ...and for how long
    float startBlip = 0.4f;     // seconds for which the revs leap up at the start
    bool hasTurbo = false;
    bool hasNitrous = false;
    float engineFactor = 1;   // how much more it pushes than it would without a race garage
    float gripOffset = 0;     // what the player's sliders add to the grip...
    float steeringOffset = 0; // ...and to how far the wheels turn

    bool areLowBeamsOn = false;
    bool areHighBeamsOn = false;
    bool hasExhaustFlames = false;
    Ref<SceneObject> centerOfMass;
    Event<float> onCrashed; // m/s at which something was hit
    Ref<CarTrailer> trailer;

    void StartEngine(bool atOnce = false);
    void KillEngine();
    void Halt();                                  // stands still at once, and nobody drives it
    void GoOn();                                  // after that
    void LockWheels();                            // of a car that is off, and would roll away
    void PrepareLike(const CarController& other); // it goes as that one does from the works
    void SetTopSpeedFactor(float factor);         // by which it is faster than from the works
    bool IsEngineRunning() const { return engine.isRunning; }
    float EngineRPM() const { return engine.revs; }
    float TorqueAt(float revs) const; // newton metres at full throttle
    void ShiftUp();                   // by hand: from reverse over neutral into the first
    void ShiftDown();
    void ResetGears();                 // after a change of the revs at which it shifts
    Routine ChangeGear(int direction); // 1 forwards, -1 backwards; ends when the gear is in

    float Speed() const { return speed; } // km/h, negative backwards
    float Throttle() const { return acting.throttle; }
    float Pedal() const { return pedal; }
    float Braking() const { return acting.brake; }
    bool IsBraking() const { return acting.brake > 0.05f; }
    bool IsDrifting() const;
    const Curve& SteerAngleOverSpeed() const { return steerAngle; } // degrees by km/h
    const std::vector<Ref<CarWheel>>& Wheels() const { return wheels; }
    const Powertrain& Train() const { return train; }

protected:
    void OnCreated() override;
    void OnPhysicsStep() override;
    void OnDisabled() override;
    void OnCollided(const Collision& collision) override;

private:
    void SetUpWheels();
    void PlaceCenterOfMass(Body& body);
    void LetRoll();
    CarInputs Commands();
    void ChooseDirection(CarInputs& wish);
    void ChooseGear();
    float WheelRevs() const;   // what the driven wheels ask of the engine
    float NitrousPush() const; // so much more than without it
    void Drive(float push);
    void Brake();
    void Steer(const Body& body);
    void Steady(Body& body) const;
    void FeelWind(Body& body) const;
    void NoticeSlide();
    const DrivingStyle& Style() const;

    Powertrain train;
    Curve steerAngle;
    std::vector<Ref<CarWheel>> wheels;
    CarInputs acting; // what the car really does in this step
    float pedal = 0;  // throttle that the driver asks for, also while the gears change
    float speed = 0;
    float topSpeedFactor = 1;
    float wheelbase = 2.5f;
    float blipLeft = 0;
    float slideLeft = 0;
    Vec3 centerAt{0};
    bool hasCenter = false;
};
