#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include "base/Unicode.h"
#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/TextField.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_Player.h"
#include "minigames/drag/Kelt_PlayerVehicles.h"
#include "minigames/drag/garage/Kelt_Look.h"
#include "minigames/drag/garage/Kelt_UI_Informer.h"
#include "minigames/drag/garage/Kelt_VehicleStats.h"
#include "packages/store/StoreService.h"
#include "packages/vehicle/PlayerCar.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/QorPlayerPref.h"
#include "state/AudioManager.h"
#include "state/NamesV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "ui/loading/DPLoadScreen.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::AudioManager;

RECORD(Kelt_MainMenuManager::RaceScene)
{
    FIELD(sceneIndex);
    FIELD(name);
    FIELD(mark);
}
KIND(Kelt_MainMenuManager, Component)
{
    FIELD(spawnPoint);
    FIELD(panels);
    FIELD(welcomePanel);
    FIELD(playerNameInputField);
    FIELD(playerName);
    FIELD(cashText);
    FIELD(vehiclePriceText);
    FIELD(vehicleName);
    FIELD(vehicleCategory);
    FIELD(sceneName);
    FIELD(selectVehicleButton);
    FIELD(purchaseVehicleButton);
    FIELD(ownersButtons);
    FIELD(vehicleStats_Engine);
    FIELD(vehicleStats_Acceleration);
    FIELD(vehicleStats_Speed);
    FIELD(scenes);
    FIELD(cartPanel);
    FIELD(cartItemsContent);
    FIELD(cartItemReference);
    FIELD(purchaseCartButton);
    OPERATION(NextVehicle);
    OPERATION(PreviousVehicle);
    OPERATION(ShowCurrentOwnedCar);
    OPERATION(SelectVehicle);
    OPERATION(PurchaseVehicle);
    OPERATION(GetOpponent);
    OPERATION(SelectScene);
    OPERATION(StartScene);
    OPERATION(OpenPanel);
    OPERATION(PurchaseCart);
    HANDLER(SavePlayerName, Self::SetPlayerName(self.playerNameInputField->Text()));
    HANDLER(Testing_AddMoney, Kelt_API::ChangeMoney(10000));
    HANDLER(Testing_UnlockAllCars, Kelt_API::UnlockAllVehicles());
    HANDLER(Testing_ResetSave, Kelt_API::ResetGame());
    HANDLER(Leave, DPLoadScreen::Instance().LoadLevel("MainMenuScene", "LoadScreen"));
    HANDLER(Quit, Kelt_API::Quit());
}

Ref<Kelt_MainMenuManager> Kelt_MainMenuManager::instance;

static const PlayerVehicle& Listed(int32_t index)
{
    return Kelt_PlayerVehicles::Instance().playerVehicles.at(size_t(index));
}

void Kelt_MainMenuManager::OnCreated()
{
    instance = this;
    Clock::SetScale(1);
    Audio::SetPaused(false);
    selectedVehicleIndex = Kelt_API::GetVehicle();
    for (Button* button : Object().GetAllBelow<Button>(true))
        button->onClick.Add(this, &AudioManager::Click);
}

void Kelt_MainMenuManager::OnStarted()
{
    SpawnAllPlayerVehicles();
    if (Listed(selectedVehicleIndex).price < 1)
        Kelt_API::UnlockVehicle(selectedVehicleIndex); // a free car is his at once
    if (std::ranges::find(scenes, Kelt_API::GetScene(), &RaceScene::sceneIndex) == scenes.end())
        Kelt_API::SetScene(scenes.front().sceneIndex);
    ShowScene();
    ShowPlayerName();
    UpdateCartItemsList();
}

void Kelt_MainMenuManager::OnEnabled()
{
    Kelt_Events::OnPlayerNameChanged.Add(this, [this] {
        welcomePanel->SetActive(false);
        ShowPlayerName();
    });
}

void Kelt_MainMenuManager::OnDisabled()
{
    Kelt_Events::OnPlayerNameChanged.RemoveAllOf(this);
}

// --- cars --------------------------------------------------------------------------------------------------

SceneObject& Kelt_MainMenuManager::SpawnPoint()
{
    if (!spawnPoint) {
        Log::Warning(
            "Spawn point couldn't found, creating it at vector3 zero. Be sure to create a spawn point "
            "and assign it in the Kelt_MainMenuManager!");
        spawnPoint = SceneObject::Create("Kelt_SpawnPoint");
        spawnPoint->SetPosition({0, 1.5f, 15});
    }
    return *spawnPoint;
}

void Kelt_MainMenuManager::SpawnAllPlayerVehicles()
{
    if (currentVehicle)
        currentVehicle->Object().Destroy();
    const PlayerVehicle& listed = Listed(selectedVehicleIndex);
    vehicleName->SetText(NamesV2::Car(listed.CarId));
    vehicleCategory->SetText(EnumNames<CarCategory>::list[size_t(listed.category)].first);
    const std::string model = CarLoader::KeyFor(listed.CarId);
    SceneObject* car = CarLoader::Instantiate(model, &SpawnPoint());
    if (!car)
        return;
    Hearthforge::CarInfoRandomizer& info = *car->Get<Hearthforge::CarInfoRandomizer>();
    info.isInDragRaceMode = true;
    info.HideCarSaleTooltip();
    Kelt_Player& driver = Kelt_API::AttachRaceComponents(*car, model);
    PlayerCar::Register(driver.Car(), false, false);
    car->Get<Body>()->SetKinematic(true); // the turntable carries nobody
    driver.isOpponent = false;
    driver.Initialize();
    car->Add<Kelt_Look>();
    currentVehicle = &driver;
}

void Kelt_MainMenuManager::Browse(int32_t step)
{
    const auto count = int32_t(Kelt_PlayerVehicles::Instance().playerVehicles.size());
    selectedVehicleIndex = (selectedVehicleIndex + step + count) % count;
    SpawnAllPlayerVehicles();
}

void Kelt_MainMenuManager::ShowCurrentOwnedCar()
{
    selectedVehicleIndex = Kelt_API::GetVehicle();
    SpawnAllPlayerVehicles();
}

void Kelt_MainMenuManager::SelectVehicle() const
{
    Kelt_API::SetVehicle(selectedVehicleIndex);
    Prefs::Save();
}

void Kelt_MainMenuManager::PurchaseVehicle()
{
    const int32_t price = Listed(selectedVehicleIndex).price;
    const int64_t missing = int64_t(price) - Kelt_API::GetMoney();
    if (Kelt_API::IsOwnedVehicle(selectedVehicleIndex))
        return; // he has pressed twice
    if (missing > 0)
        return TellShortage(
            fmt::format("{}{}", missing, Texts::GetOrTerm(" more money needed to purchase this vehicle!")));
    Sell(price, [this] { Kelt_API::UnlockVehicle(selectedVehicleIndex); });
    Kelt_UI_Informer::Tell("New vehicle has been purchased!");
    SpawnAllPlayerVehicles();
}

void Kelt_MainMenuManager::Sell(int32_t price, const std::function<void()>& give)
{
    AllOrNothing purchase;
    give();
    Kelt_API::ChangeMoney(-price);
    purchase.Keep();
    Prefs::Save();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_MoneySpent();
}

void Kelt_MainMenuManager::TellShortage(std::string_view message) const
{
    Kelt_UI_Informer::Tell(message);
    if (StoreService::IsConnected())
        IapPopup.SetActive(true);
}

void Kelt_MainMenuManager::OnFrame()
{
    const bool isOwned = Kelt_API::IsOwnedVehicle(selectedVehicleIndex);
    cashText->SetText(fmt::to_string(Kelt_API::GetMoney()));
    selectVehicleButton->Object().SetActive(isOwned);
    selectVehicleButton->SetInteractable(Kelt_API::GetVehicle() != selectedVehicleIndex);
    purchaseVehicleButton->Object().SetActive(!isOwned);
    for (const Ref<Button>& button : ownersButtons)
        button->SetInteractable(isOwned);
    vehiclePriceText->SetText(isOwned ? "" : fmt::format("$ {}", Listed(selectedVehicleIndex).price));
    if (currentVehicle)
        ShowStats();
}

void Kelt_MainMenuManager::ShowStats() const
{
    const float part = std::min(15 * Clock::GameFrame(), 1.0f);
    const auto fill = [part](const Ref<Picture>& bar, float value) {
        bar->SetFillAmount(bar->FillAmount() + (value - bar->FillAmount()) * part);
    };
    const Kelt_VehicleStats stats(currentVehicle->Object());
    fill(vehicleStats_Engine, stats.normalizedEngine);
    fill(vehicleStats_Acceleration, stats.normalizedAcceleration);
    fill(vehicleStats_Speed, stats.normalizedSpeed);
}

void Kelt_MainMenuManager::GetOpponent()
{
    currentOpponent = Kelt_API::GetMatchingOpponent(SpawnPoint());
}

// --- where to race, and as whom ----------------------------------------------------------------------------

void Kelt_MainMenuManager::SelectScene(int32_t sceneIndex)
{
    Kelt_API::SetScene(sceneIndex);
    Prefs::Save();
    ShowScene();
}

void Kelt_MainMenuManager::ShowScene() const
{
    for (const RaceScene& scene : scenes) {
        const bool isChosen = scene.sceneIndex == Kelt_API::GetScene();
        scene.mark->SetActive(isChosen);
        if (isChosen)
            sceneName->SetText(scene.name->Text());
    }
}

// In the car on show, for no stake, against any of the garage's cars.
void Kelt_MainMenuManager::StartScene() const
{
    SelectVehicle();
    const std::vector<PlayerVehicle>& cars = Kelt_PlayerVehicles::Instance().playerVehicles;
    const PlayerVehicle& rival = cars[size_t(Random::Shared().Below(int32_t(cars.size())))];
    const std::string car = CarLoader::KeyFor(Listed(selectedVehicleIndex).CarId);
    MiniGameKeys::DragCar.Set(car);
    MiniGameKeys::DragRival.Set(CarLoader::KeyFor(rival.CarId));
    MiniGameKeys::DragStake.Set(0);
    QorPlayerPref::DrivenCar.Set(car);
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::MiniGame);
    QorPlayerPref::IsMultiplayer.Set(false);
    Prefs::Save();
    QorSegmentation::ShowInterstitialAdIfNeeded([](bool) { Kelt_API::OpenScene(); });
}

void Kelt_MainMenuManager::OpenPanel(SceneObject* panel) const
{
    for (const Ref<SceneObject>& each : panels)
        each->SetActive(each.Get() == panel);
}

void Kelt_MainMenuManager::SetPlayerName(std::string_view newNickName)
{
    constexpr size_t Shortest = 4;
    if (ToUtf16(newNickName).size() < Shortest)
        return Kelt_UI_Informer::Tell("Please enter a proper player name");
    Kelt_API::SetPlayerName(newNickName);
    Prefs::Save();
    Kelt_Events::Event_OnPlayerNameChanged();
}

void Kelt_MainMenuManager::ShowPlayerName() const
{
    playerName->SetText(Kelt_API::GetPlayerName());
    playerNameInputField->SetText(Kelt_API::GetPlayerName());
}
