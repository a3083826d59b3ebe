// A drag race: it makes both cars, counts down, decides who has won, pays for it, and leads on.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "minigames/drag/Kelt_RaceStats.h"
#include "minigames/drag/RacingFame.h"

class Kelt_Camera;
class Kelt_Player;

class Kelt_GameplayManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Kelt_GameplayManager* Instance(); // of the scene, or none

    Ref<Kelt_Camera> cameraController;
    Ref<SceneObject> playerSpawnPoint; // on the starting line; the strip leads along z
    Ref<SceneObject> opponentSpawnPoint;
    float countdownDuration = 3; // seconds
    int32_t winReward = RacingFame::WinnersCoins;
    Ref<Kelt_Player> spawnedPlayerVehicle, spawnedOpponentVehicle;
    Ref<Kelt_Player> winnerVehicle;
    bool raceStarted = false;
    bool isHeld = false; // while the player has something to read before the start

    bool IsWaiting() const; // nothing begins yet
    void OnRaceFinish(Kelt_Player& car);
    void OnRaceFailed(Kelt_Player& car);
    static void ToggleVehicleControl(Kelt_Player& car, ControlState state);
    float GetRangeToFinish(const Vec3& position) const; // 0 to 1

    static int32_t DragBetPayout();
    static int32_t RestartPrice(); // the stake, in coins
    static bool CanPayRestart();
    static bool TryChargeRestartBet(); // false: he hasn't enough

    // For buttons
    void Restart();
    void MainMenu();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void SpawnVehicles();
    void SpawnSounds();
    Routine StartRaceCountdown();
    void SetControl(ControlState state) const;
    void Win(Kelt_Player& car);
    bool CheckRaceFinish() const;
    void Leave(const std::string& scene) const;

    float startLine = 0, finishLine = 0; // z
};
