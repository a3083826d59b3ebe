// A group of street sellers: their cars stand there while the player is near, and never appear before his
// eyes.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
#include <vector>

class SellerCarSpawn;

class TriggerCarSpawn final : public Component {
    MEMBERS_BY_NAME

public:
    bool IsOpen() const;

    std::vector<Ref<SellerCarSpawn>> characters;
    float spawnDelayPerCar = 0.1f; // s
    float exitDelay = 5;           // s
    float spawnDistance = 240, despawnDistance = 300;
    float hiddenDistance = 160; // from here on nobody notices what comes and goes
    Ref<SceneObject> TeleportCharacterPos;

    bool MayAppear(const Vec3& position) const; // a car, there and now

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    int32_t AddV2Sellers(); // returns the number of the one with a newcomer's first car, or -1
    void PlaceV2Sellers(int32_t starter);
    void AttachTent(size_t seller);
    void Check(const Vec3& player);
    float DistanceTo(const Vec3& player) const;
    bool IsBargaining() const;
    void HideIdleSellers() const;
    void RenewCars(); // another day: other cars, wherever nobody looks
    void RenewSoldCars() const;
    void RemoveCars();
    Routine SpawnCars();

    Economy::MarketLocation v2Location{};
    bool carsSpawned = false;
    RoutineHandle spawning;
    int32_t dayOfCars = 0;
    std::vector<Ref<SellerCarSpawn>> outdated; // those with cars of another day
    double nextCheck = 0;
    std::optional<double> farSince;
    std::optional<Vec3> lastPlayer;
    double teleportedUntil = 0;
};
