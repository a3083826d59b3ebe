#include "town/SpawnLevel.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "minigames/MiniGame.h"
#include "minigames/drag/garage/Kelt_Upgrades.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingCamera.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/PlayerCar.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/ComHeight.h"
#include "town/ExitCarBtn.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

KIND(SpawnLevel, Component)
{
    FIELD(SpawnPoints);
    FIELD(drivingCamera);
    FIELD(drivingHud);
    FIELD(multiplayer);
    FIELD(minimap);
    OPERATION(SpawnCar);
    OPERATION(RepositionToStart);
    OPERATION(RepositionCharacter);
    OPERATION(DelayReposition);
    OPERATION(ResetRigidbodyDelayed);
}

Ref<SpawnLevel> SpawnLevel::instance;

static constexpr float Drop = 1; // metres above the start, onto the wheels

static constexpr Stored<int32_t> HasEntered{"firstSceneEnter"};
static constexpr std::string_view TestDriveCar = "TestDriveCar";

static bool hasFailed = false; // the player will be told in the town

void SpawnLevel::OnCreated()
{
    instance = this;
    if (!SpawnPoints.empty())
        SpawnPoint = SpawnPoints[size_t(Random::Shared().Below(int32_t(SpawnPoints.size())))];
}

void SpawnLevel::OnStarted()
{
    OnEnableStart();
    CallLater(&SpawnLevel::OnEnableStart, 1);
}

// --- his car -----------------------------------------------------------------------------------------------

static std::string ChosenCar(GameplayType type)
{
    std::string id = QorPlayerPref::DrivenCar.Get();
    if (type == GameplayType::Dealership && Prefs::Has(TestDriveCar)) {
        id = Prefs::GetText(TestDriveCar);
        Prefs::Delete(TestDriveCar);
    }
    return id;
}

void SpawnLevel::OnEnableStart()
{
    if (car_container || newVehicle) {
        Log::Info("Car already instantiated");
        return;
    }
    gameplayType = QorPlayerPref::CurrentGameplayType.Get();
    if (QorPlayerPref::IsMultiplayer.Get()) {
        if (multiplayer)
            multiplayer->SetActive(true);
    } else if (SceneObject* car = SpawnPoint ? MakeCar() : nullptr) {
        car_container = car;
        StartRoutine(StartLevel());
    } else
        return GoHome();
    if (minimap)
        minimap->SetActive(true);
}

SceneObject* SpawnLevel::MakeCar()
{
    const std::string id = ChosenCar(gameplayType);
    HasEntered.Set(1);
    SceneObject* car = CarLoader::Instantiate(
        id.empty() ? "car0" : id, SpawnPoint->Position() + Space::Up * Drop, SpawnPoint->Rotation());
    if (!car)
        return nullptr;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.isPurchased = true;
    info.isInDragRaceMode = true; // so the showroom leaves it alone
    info.HideCarSaleTooltip();
    CarCustomization& custom = *car->Get<CarCustomization>();
    custom.DriverAvatar->SetActive(true);
    if (!id.empty())
        custom.CarPrefId = id;
    car->GetOrAdd<Kelt_Upgrades>()->Load(Kelt_Upgrades::PlayersName(CarLoader::KeyFor(id)));
    return car;
}

Routine SpawnLevel::StartLevel()
{
    constexpr int MostTries = 4;
    constexpr float BeforeEngine = 0.8f, BeforeCamera = 0.5f, BeforeNextTry = 0.5f;
    for (int tries = 1; car_container; ++tries) {
        bool hasStarted = false;
        Guarded("StartLevel", [&] {
            TakeWheel();
            hasStarted = true;
        });
        if (hasStarted)
            break;
        if (tries == MostTries)
            co_return GoHome();
        co_await Wait::Seconds(BeforeNextTry);
    }
    co_await Wait::Seconds(BeforeEngine);
    if (!car_container)
        co_return;
    CarController& car = *car_container->Get<CarController>();
    if (const Ref<SceneObject>& sound = car.Get<CarCustomization>()->RealisticSoundObj)
        sound->SetActive(true);
    car.StartEngine();
    car.isSemiAutomatic = false;
    car.areLowBeamsOn = true;
    co_await Wait::Seconds(BeforeCamera);
    if (car_container)
        ShowCamera(*car_container->Get<CarController>());
}

void SpawnLevel::TakeWheel()
{
    CarController& car = *car_container->Get<CarController>();
    if (gameplayType == GameplayType::MegaRamp || gameplayType == GameplayType::BreakMode ||
        gameplayType == GameplayType::Parking)
        ShowCamera(car);
    if (DrivingCamera::Active)
        DrivingCamera::Active->SetTarget(&car);
    DrivingStyle::Select(0);
    car.centerOfMass->Get<ComHeight>()->ApplyComY();
    PlayerCar::Register(car, true, false);
}

void SpawnLevel::ShowCamera(CarController& car) const
{
    DrivingCamera* camera = drivingCamera ? drivingCamera->GetBelow<DrivingCamera>(true) : nullptr;
    if (!camera)
        return;
    drivingCamera->SetActive(true);
    DrivingCamera::Active = camera;
    camera->SetTarget(&car);
}

void SpawnLevel::SpawnCar()
{
    if (newVehicle || !SpawnPoint)
        return;
    RandomXPoint = float(Random::Shared().WholeBetween(-1, 1)) * 2;
    const Vec3 place = SpawnPoint->PointToWorld({RandomXPoint, Drop, 0});
    newVehicle = CarLoader::Instantiate(CarLoader::KeyFor(QorPlayerPref::CurrentSelectedCar.Get()), place,
                                        SpawnPoint->Rotation());
    if (!newVehicle)
        return GoHome();
    CarController& car = *newVehicle->Get<CarController>();
    gameplayType = QorPlayerPref::CurrentGameplayType.Get();
    PlayerCar::Register(car);
    ShowCamera(car);
    if (drivingHud)
        drivingHud->SetActive(true);
    car.centerOfMass->Get<ComHeight>()->ApplyComY();
    car.isSemiAutomatic = false;
    car.areLowBeamsOn = true;
}

void SpawnLevel::OnFrame()
{
    if (const SceneObject* car = PlayersCar(); car && CarSafety::IsBelowAllGround(car->Position()))
        RepositionToStart();
}

// --- buttons -----------------------------------------------------------------------------------------------

void SpawnLevel::RepositionToStart()
{
    const SceneObject* car = PlayersCar();
    if (Body* body = car ? car->Get<Body>().Get() : nullptr) {
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
    DelayReposition();
}

void SpawnLevel::DelayReposition()
{
    if (SceneObject* car = PlayersCar(); car && SpawnPoint)
        car->SetPositionAndRotation(SpawnPoint->Position() + Space::Up * Drop, SpawnPoint->Rotation());
}

void SpawnLevel::RepositionCharacter()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    if (car && ExitCarBtn::instance && ExitCarBtn::instance->Character)
        ExitCarBtn::instance->Character->SetPosition(car->Object().Position() + Vec3(3, 0.2f, 0));
}

void SpawnLevel::ResetRigidbodyDelayed()
{
    CallLater(&SpawnLevel::ReleaseBody, 3);
}

void SpawnLevel::ReleaseBody()
{
    Body* body = CarController::ActivePlayerCar ? CarController::ActivePlayerCar->Get<Body>().Get() : nullptr;
    if (!body)
        return;
    body->SetLockedPosition(Vec3(0));
    body->SetLockedRotation(Vec3(0));
    body->SetKinematic(false);
}

// --- when there is no car ----------------------------------------------------------------------------------

void SpawnLevel::GoHome()
{
    CancelAllCalls();
    Log::Error("{} has no car for the player", Object().Name());
    hasFailed = true;
    MiniGame::LeadBack();
    QorPlayerPref::IsMultiplayer.Set(false);
    DPLoadScreen::Instance().LoadLevel("Gameplay", "LoadScreen");
}

static void TellOfFailure()
{
    if (!hasFailed || !NotificationBand::Exists() || DPLoadScreen::IsBeforeScene() ||
        PopupQueue::IsPlayerBusy())
        return;
    hasFailed = false;
    NotificationBand::Show("Your car couldn't start there. You are back in town!", NotificationKind::Error);
}

static const Loop::Hook failure(Loop::Moment::End, 0, &TellOfFailure);
