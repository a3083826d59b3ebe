#include "minigames/drag/Kelt_GameplayManager.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/core/Scene.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Taps.h"
#include "meta/CountersV2.h"
#include "minigames/DragRacePopup.h"
#include "minigames/MiniGame.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Camera.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_FinishLineTrigger.h"
#include "minigames/drag/Kelt_Player.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Progress.h"
#include "state/cars/CarCustomization.h"
#include "ui/loading/DPLoadScreen.h"

#include <algorithm>

using Hearthforge::AdvancedGameManager;
using Hearthforge::CarCustomization;

KIND(Kelt_GameplayManager, Component)
{
    FIELD(cameraController);
    FIELD(playerSpawnPoint);
    FIELD(opponentSpawnPoint);
    FIELD(countdownDuration);
    FIELD(winReward);
    OPERATION(Restart);
    OPERATION(MainMenu);
}

static const EconReason Reason{"minigame", "drag"};

static constexpr float Chance = 0.03f; // by which a rival's engine is stronger or weaker than expected

static Ref<Kelt_GameplayManager> ofScene;

Kelt_GameplayManager* Kelt_GameplayManager::Instance()
{
    return ofScene.Get();
}

void Kelt_GameplayManager::OnCreated()
{
    ofScene = this;
    Clock::SetScale(1);
    Audio::SetPaused(false);
}

// --- to the start ------------------------------------------------------------------------------------------

void Kelt_GameplayManager::OnStarted()
{
    startLine = playerSpawnPoint->Position().z;
    if (const Kelt_FinishLineTrigger* finish = Find::First<Kelt_FinishLineTrigger>())
        finishLine = finish->Object().Position().z;
    SpawnVehicles();
    if (!spawnedPlayerVehicle || !spawnedOpponentVehicle) {
        MiniGame::LeadBack();
        return DPLoadScreen::Instance().LoadLevel("Gameplay", "LoadScreen"); // his stake awaits him there
    }
    SetControl(ControlState::RevEngine);
    StartRoutine(StartRaceCountdown());
}

void Kelt_GameplayManager::SpawnVehicles()
{
    spawnedPlayerVehicle = Kelt_API::GetPlayer(*playerSpawnPoint);
    if (Kelt_Player* player = spawnedPlayerVehicle.Get()) {
        Log::Info("{}", player->Object().Name());
        PlayerCar::Register(player->Car(), false, true);
        player->vehicleNickname = Texts::GetOrTerm("Player");
        player->Object().SetName("PlayerVehicle");
        if (cameraController)
            cameraController->SetPlayerTarget(player);
        Kelt_Events::Event_OnPlayerSpawned(*player);
        player->isOpponent = false;
        player->Initialize();
    }
    spawnedOpponentVehicle = Kelt_API::GetMatchingOpponent(*opponentSpawnPoint);
    if (Kelt_Player* opponent = spawnedOpponentVehicle.Get()) {
        if (spawnedPlayerVehicle) // both race in one class, whatever stands on their bonnets
            opponent->Car().PrepareLike(spawnedPlayerVehicle->Car());
        opponent->Car().StartEngine(true);
        opponent->Car().canControl = false;
        opponent->vehicleNickname = Kelt_API::GetRandomOpponentName();
        opponent->Object().SetName("OpponentVehicle");
        if (cameraController)
            cameraController->SetOpponentTarget(opponent);
        Kelt_Events::Event_OnOpponentSpawned(*opponent);
        opponent->isOpponent = true;
        opponent->rivalsEngine = RacingFame::RivalsEngine(MiniGameKeys::DragStake.Get()) +
                                 Random::Shared().Between(-Chance, Chance);
        opponent->Initialize();
    }
    CallLater(&Kelt_GameplayManager::SpawnSounds, 0.5f);
}

void Kelt_GameplayManager::SpawnSounds()
{
    for (const Ref<Kelt_Player>& car : {spawnedPlayerVehicle, spawnedOpponentVehicle})
        if (car)
            if (const CarCustomization* custom = car->Get<CarCustomization>();
                custom && custom->RealisticSoundObj)
                custom->RealisticSoundObj->SetActive(true);
}

void Kelt_GameplayManager::SetControl(ControlState state) const
{
    for (const Ref<Kelt_Player>& car : {spawnedPlayerVehicle, spawnedOpponentVehicle})
        if (car)
            ToggleVehicleControl(*car, state);
}

void Kelt_GameplayManager::ToggleVehicleControl(Kelt_Player& car, ControlState state)
{
    car.controlState = state;
}

// He sees all of it.
bool Kelt_GameplayManager::IsWaiting() const
{
    return isHeld || DPLoadScreen::IsShown();
}

Routine Kelt_GameplayManager::StartRaceCountdown()
{
    do
        co_await Wait::Frame(); // all others of the scene have started by then
    while (IsWaiting());
    Kelt_Events::Event_OnCountdownStarted(countdownDuration);
    co_await Wait::Seconds(countdownDuration);
    SetControl(ControlState::Enabled);
    raceStarted = true;
    RacingFame::Add(-MiniGame::StakeToReturn());
    MiniGame::HasBegun();
    Kelt_Events::Event_OnRaceStarted();
}

float Kelt_GameplayManager::GetRangeToFinish(const Vec3& position) const
{
    const float length = finishLine - startLine;
    return length == 0 ? 0 : std::clamp((position.z - startLine) / length, 0.0f, 1.0f);
}

// --- the end -----------------------------------------------------------------------------------------------

void Kelt_GameplayManager::OnRaceFinish(Kelt_Player& car)
{
    if (car.controlState != ControlState::Enabled)
        return;
    car.Car().canControl = false;
    car.Car().overridingInputs.reset();
    car.controlState = ControlState::Disabled;
    car.SaveStats();
    if (!winnerVehicle)
        Win(car);
    if (&car == spawnedPlayerVehicle.Get())
        Kelt_Events::Event_OnPlayerFinished();
    else
        Kelt_Events::Event_OnOpponentFinished();
    raceStarted = CheckRaceFinish();
}

void Kelt_GameplayManager::Win(Kelt_Player& car)
{
    winnerVehicle = &car;
    Kelt_Events::Event_OnPlayerWins(car);
    if (&car != spawnedPlayerVehicle.Get())
        return Telemetry::MinigameEnd("drag", "lose", 0);
    const int32_t reward = winReward + DragBetPayout();
    AdvancedGameManager::Get(CollactableType::Money, reward, Reason);
    RacingFame::Add(reward);
    CountersV2::Add(CountersV2::RacesWon, 1);
    Prefs::Save();
    Telemetry::MinigameEnd("drag", "win", reward);
}

bool Kelt_GameplayManager::CheckRaceFinish() const
{
    const auto races = [](const Ref<Kelt_Player>& car) {
        return car && car->controlState != ControlState::Disabled;
    };
    if (races(spawnedPlayerVehicle) || races(spawnedOpponentVehicle))
        return true;
    Kelt_Events::Event_OnRaceFinished();
    return false;
}

void Kelt_GameplayManager::OnRaceFailed(Kelt_Player& car)
{
    if (!raceStarted)
        return;
    raceStarted = false;
    SetControl(ControlState::Disabled);
    if (!winnerVehicle) {
        winnerVehicle = spawnedOpponentVehicle;
        Telemetry::MinigameEnd("drag", "blowout", 0);
    }
    Kelt_Events::Event_OnPlayerWins(*winnerVehicle);
    Kelt_Events::Event_OnPlayerTotaled(car);
    for (const Ref<Kelt_Player>& each : {spawnedPlayerVehicle, spawnedOpponentVehicle})
        if (each) {
            each->Car().canControl = false;
            each->Car().overridingInputs.reset();
        }
}

int32_t Kelt_GameplayManager::DragBetPayout()
{
    return MiniGameKeys::DragStake.Get() * (MiniGameKeys::IsDragStakePaid.Get() == 1 ? 2 : 1);
}

// --- on from here ------------------------------------------------------------------------------------------

int32_t Kelt_GameplayManager::RestartPrice()
{
    return MiniGameKeys::DragStake.Get();
}

bool Kelt_GameplayManager::CanPayRestart()
{
    return int64_t(QorPlayerPref::Money.Get()) + MiniGame::StakeToReturn() >= RestartPrice();
}

bool Kelt_GameplayManager::TryChargeRestartBet()
{
    const int32_t needed = RestartPrice();
    if (!CanPayRestart()) {
        Telemetry::InsufficientFunds("coins", needed, QorPlayerPref::Money.Get(), Reason);
        return false;
    }
    AdvancedGameManager::Spend(needed, Reason);
    MiniGameKeys::IsDragStakePaid.Set(1);
    MiniGame::Stake(needed);
    Prefs::Save();
    return true;
}

void Kelt_GameplayManager::Leave(const std::string& scene) const
{
    if (!winnerVehicle)
        Telemetry::MinigameEnd("drag", "quit", 0);
    constexpr double LongAgo = 260; // seconds, so that an advert may come on the way
    Progress::LastAdvert.Set(float(Clock::GameTime() - LongAgo));
    Telemetry::NextInterstitialPlacement = "int_minigame";
    DPLoadScreen::Instance().LeaveFor(scene);
}

void Kelt_GameplayManager::Restart()
{
    if (DPLoadScreen::IsShown() || !Taps::MayDeal())
        return;
    MiniGame::GiveBack(); // of a race that hasn't begun, or of a first tap
    if (!TryChargeRestartBet())
        return;
    Leave(Scene::Active()->Name());
    Telemetry::MinigameStart("drag", DragRacePopup::TelemetryCarId(MiniGameKeys::DragCar.Get()), "coins",
                             MiniGameKeys::DragStake.Get());
}

void Kelt_GameplayManager::MainMenu()
{
    if (DPLoadScreen::IsShown())
        return;
    MiniGame::LeadBack();
    Prefs::Save();
    Leave("Gameplay");
}
