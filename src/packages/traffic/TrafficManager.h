// The town's traffic: a fixed number of cars that drive around the cameras in use. They come and go where
// nobody looks, keep their lanes and stop for whatever stands on the road.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"

#include <memory>
#include <string>
#include <vector>

class ContentRequest;
class TrafficFlow;
class TrafficVehicle;
enum class TrafficAction : int32_t;

class TrafficManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TrafficManager> Instance;

    int32_t vehicleCount = 40;
    std::vector<std::string> models;  // cars' templates
    std::vector<std::string> drivers; // people's
    std::vector<Color> paints;

    std::vector<Ref<SceneObject>> activeCameras; // none: the main one
    std::vector<Ref<TrafficVehicle>> vehicles;   // as many as ever, on the road or not
    Event<int32_t> onVehicleAdded;               // to the road; its place in the list

    TrafficManager();
    ~TrafficManager() override;

    float MetresToCamera(const Vec3& position) const; // to the nearest in use
    TrafficAction ActionOf(const TrafficVehicle& vehicle) const;
    bool MayRemove(const TrafficVehicle& vehicle) const; // nobody would see it vanish
    void RemoveVehicle(SceneObject& vehicle);
    void SetLights(bool areOn);
    const TrafficFlow& Flow() const { return *flow; }

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

private:
    void DressVehicles();
    void LookAround();
    void AddVehicle();
    void Place(size_t index, int32_t lane, float along);
    void TakeOff(size_t index);

    // What its driver sees, and what he does about it.
    struct Obstacle {
        float metres;           // from the car's front
        float speed = 0;        // along the car's way
        bool isParked = false;  // or somebody at its wheel waits
        bool isDriven = false;  // by the player
        bool isPassing = false; // what is parked on its own side, and needs room to get back there
        bool isTurning = false; // round, back where it came from
    };
    Obstacle LookAhead(size_t index, float aside, float from, float to) const;
    float MetresToCrosser(size_t index) const;
    void FindObstacle(size_t index);
    void Complain(size_t index, const Obstacle& obstacle) const;
    void WarnOthers(size_t index, const Obstacle& obstacle);
    void GoRound(size_t index, const Obstacle& obstacle);
    bool MayPass(size_t index, float obstacle) const;
    bool MaySqueezeBy(size_t index, float aside, float obstacle) const;
    void TurnBack(size_t index);
    bool HasRoomToTurn(size_t index) const;
    bool MayTurnOn(size_t index) const;
    void BackOff(size_t index);

    void ShowVehicle(size_t index);

    std::unique_ptr<TrafficFlow> flow;
    std::vector<ContentRequest> cars; // one for each model, while vehicles wait for them
    Random random{1};
    double nextLook = 0;
    double created = 0;
    uint32_t steps = 0;
    bool areLightsOn = false;
};
