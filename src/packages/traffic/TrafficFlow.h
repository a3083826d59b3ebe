// How traffic moves: cars on the lanes of a map that keep their distance, wait at lights and give way.
//
// It knows only lanes and times, so that an hour of a town's traffic takes a moment. Whoever shows the cars
// tells what else stands in their way.
#pragma once

#include "engine/core/Random.h"
#include "engine/core/ValueTypes.h"
#include "packages/traffic/LaneMap.h"

#include <array>
#include <limits>
#include <vector>

enum class TrafficAction : int32_t { Driving, Following, GivingWay, StoppingAtStopPoint, AvoidingObstacle };

struct TrafficCar {
    static constexpr float Nothing = std::numeric_limits<float>::max();

    bool isOn = false;
    float length = 4;
    std::array<int32_t, 4> way{-1, -1, -1, -1}; // the lane behind it, its own, and the next two
    float place = 0;                            // of its middle, in metres along its lane
    float speed = 0;                            // m/s, negative backwards
    float acceleration = 0;
    float obstacle = Nothing; // metres from its front to what isn't traffic
    float obstacleSpeed = 0;  // m/s along its way
    float aside = 0;          // metres to the left of its lane, past what stands there
    float wishedAside = 0;
    float backing = 0; // metres that it still reverses, for room to get round
    float turning = 0; // metres that are left of its way round, back where it came from
    TrafficAction action = TrafficAction::Driving;
    float standing = 0;       // seconds since it last got anywhere
    float covered = 0;        // metres in that time
    int32_t claimedTurn = -1; // the turn that it drives or is about to: nobody crosses it
};

class TrafficFlow {
public:
    std::vector<TrafficCar> cars;

    TrafficFlow(const RoadNetwork& network, size_t carCount, uint64_t seed = 1);

    const LaneMap& Map() const { return map; }
    bool HasRoom(int32_t lane, float place, float room) const;
    bool HasQueue(const TrafficCar& car, float metres) const; // of others ahead of it on its way
    void Put(size_t car, int32_t lane, float place);          // onto a lane that isn't a turn
    void PushTo(size_t car, const Vec3& place);               // somebody did; it drives on from there
    void TurnRound(size_t car);                               // back where it came from
    bool MayTurnRound(const TrafficCar& car) const;           // nobody comes along there
    bool DoesTurnNear(const TrafficCar& car) const;           // somebody else
    TrafficCar TurnedRound(const TrafficCar& car) const;      // as it is when it begins to

    void Step(float seconds);
    Pose PoseOf(const TrafficCar& car) const; // between its axles, on the road

    struct Spot {
        int32_t lane;
        float place;
    };
    Spot SpotBefore(const TrafficCar& car, float metres) const; // on its way, from its middle; also behind it
    Vec3 PointBefore(const TrafficCar& car, float metres) const;

    // Nobody gets past there in that time: drivers take other ways, as long as there are any.
    void CloseFor(const Spot& spot, float seconds);
    bool IsShutIn(const TrafficCar& car) const; // it has no way but back

    enum class Light : uint8_t { Green, Yellow, Red };
    Light LightFor(const Lane& turn) const;

private:
    struct Closure {
        double until = 0;
        float place = 0;
    };
    struct Leader {
        float gap = TrafficCar::Nothing;
        float speed = 0;
    };

    const Lane& LaneAt(int32_t index) const { return map.lanes[size_t(index)]; }
    int32_t ChooseNext(int32_t lane);
    void ChooseWay(TrafficCar& car); // from its lane on, which isn't a turn
    bool IsClosed(int32_t lane) const { return time < closures[size_t(lane)].until; }
    bool LeadsToClosed(const TrafficCar& car) const; // though it could still choose
    Spot SpotBeside(const TrafficCar& car) const;    // on the lane that leads back
    float WidthAt(const TrafficCar& car) const;      // metres from there to its own lane
    float MetresTo(const Spot& spot, const TrafficCar& car) const;
    Leader FindLeader(const TrafficCar& car) const;
    float AllowedSpeed(const TrafficCar& car) const;
    void WatchCrossing(TrafficCar& car, Leader& leader);
    bool MayTurn(const TrafficCar& car) const;
    bool MustGiveWay(const TrafficCar& car, const Lane& turn) const;
    bool HasSomebodyWaited(const TrafficCar& car, const Lane& turn) const;
    bool HasRoomBehind(const TrafficCar& car, const Lane& turn) const;
    void Drive(TrafficCar& car, const Leader& leader, float seconds);
    void BackOff(TrafficCar& car, float seconds);
    void DriveRound(TrafficCar& car, float seconds) const;
    void ReturnToLaneBehind(TrafficCar& car);
    void Advance(TrafficCar& car);
    static void SteerAside(TrafficCar& car, float seconds);

    LaneMap map;
    Random random;
    double time = 0;
    std::vector<Closure> closures; // each lane's
};

ENUM_NAMES(TrafficAction, {"Driving", TrafficAction::Driving}, {"Following", TrafficAction::Following},
           {"GivingWay", TrafficAction::GivingWay},
           {"StoppingAtStopPoint", TrafficAction::StoppingAtStopPoint},
           {"AvoidingObstacle", TrafficAction::AvoidingObstacle});
