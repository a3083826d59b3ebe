// Clears the streets of traffic that gets nowhere: cars that came inside others, are locked into each other
// or have stood for too long. They go where nobody sees them vanish; in view, drivers help themselves.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"

#include <optional>
#include <vector>

class Collider;
class TrafficManager;
class TrafficVehicle;
struct Frustum;

class TrafficStuckRecovery final : public Component {
    MEMBERS_BY_NAME

public:
    // Seconds.
    float checkInterval = 1.5f;
    float stuckSeconds = 7; // that it may stand with nobody ahead
    float overlapSeconds = 3;
    float maxWaitSeconds = 60; // in a queue, or where it has to wait

    // Metres.
    float moveTolerance = 1.5f; // who gets no farther than that stands
    float minPenetration = 0.25f;
    float queueRange = 14;
    float queueHalfWidth = 2.2f;
    float farRemoveDistance = 80; // from the player, from where on it goes whoever looks

    static void Bootstrap(); // adds one to the traffic of each scene

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    // A vehicle of the traffic's list, in the same place.
    struct Watched {
        Ref<TrafficVehicle> vehicle;
        Ref<Collider> body;
        Vec3 position{0};
        Vec3 anchor{0}; // where it was when it last got anywhere
        float stillTime = 0;
        float idleTime = 0; // of it, in which nothing kept it from going
        int32_t leader = -1;
        bool tracked = false;

        void Rest()
        {
            anchor = position;
            stillTime = idleTime = 0;
        }
    };

    bool Acquire();
    static bool IsOnRoad(const Watched& car);
    void RemoveSpawned();
    void CheckAll(float seconds);
    void TakePosition(Watched& car) const;
    int32_t FindLeader(const Watched& car) const;
    bool IsStuck(size_t index, float seconds);
    bool Overlapping(const Watched& car) const;
    bool CanRemoveUnseen(const Watched& car, const std::optional<Frustum>& view) const;
    void Remove(Watched& car, const std::string& reason);

    Ref<TrafficManager> traffic;
    std::vector<Watched> cars; // none until the traffic has its own
    std::vector<int32_t> spawned;
    ListenerId added{};
    double nextCheck = 0, lastCheck = -1, nextAcquire = 0;
};
