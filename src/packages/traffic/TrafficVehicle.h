// A car in traffic: looks like one of the town's cars, but nobody can use it. TrafficManager makes and moves
// it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "packages/vehicle/RollingWheels.h"

class AudioSource;
class Body;
class BoxCollider;
class GroundPatch;
class MeshRenderer;
class Tint;

class TrafficVehicle final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr float Height = 0.5f; // of the object above the road, as of all cars

    int32_t index = -1; // in the manager's list
    float length = 4;   // metres of road that it takes
    bool hasModel = false;

    void TakeModel(const SceneObject& car, const Color& paint,
                   const SceneObject& person); // of their templates
    void Enter(const Pose& onRoad, float speed);
    void Follow(const Pose& onRoad, float speed); // in each physics step
    bool IsPushedAside() const { return isPushedAside; }

    struct Signs {
        bool isBraking = false;
        int32_t turnsTo = 0; // -1 left, 1 right
    };
    void Show(const Signs& signs, float speed, float steering, float metresAway);
    void SetLights(bool areOn);
    void Hoot(); // unless it has just done so

protected:
    void OnCreated() override;

private:
    void Glow();

    Ref<Body> body;
    Ref<BoxCollider> box;
    Ref<AudioSource> engine;
    Ref<AudioSource> horn;
    Ref<Tint> lamps;
    Ref<SceneObject> beams;
    Ref<SceneObject> driver;
    std::vector<Ref<SceneObject>> plates;
    std::vector<Ref<SceneObject>> indicators; // left front, left rear, right front, right rear
    RollingWheels wheels;
    Quat lastRotation{1, 0, 0, 0};
    double hootEnds = 0; // in game time; 0: it is silent
    double nextHoot = 0;
    bool isPushedAside = false;
    bool areLightsOn = false;
    bool isBraking = false;
};
