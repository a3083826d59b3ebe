#include "minigames/CarChoice.h"

#include "engine/core/Members.h"
#include "engine/core/Scene.h"
#include "engine/prefs/Prefs.h"
#include "engine/prefs/Stored.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/MiniGameSpot.h"
#include "packages/vehicle/CarController.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"

#include <algorithm>

KIND(CarChoice, Component)
{
    FIELD(OwnedCarPrefab);
    FIELD(NoMyCarsPrefab);
    FIELD(ContentMyCars);
    OPERATION(Close);
}

void CarChoice::Clear(const SceneObject& rows)
{
    rows.ForEachChild([](SceneObject& row) { row.Destroy(); });
}

void CarChoice::ShowCar(const SceneObject& row, int32_t carId)
{
    row.FindBelow("CarIco")->Get<Picture>()->SetSprite(Hearthforge::CarsInfo::PictureOf(carId));
    row.FindBelow("CarNameTxt")->Get<Label>()->SetText(NamesV2::Car(carId));
}

void CarChoice::ShowMyCars()
{
    MyGarageCarsArray = OwnedCars::Ids();
    HudPart::Show(NoMyCarsPrefab, MyGarageCarsArray.empty());
    Clear(*ContentMyCars);
    for (const std::string& id : MyGarageCarsArray) {
        const int32_t carId = OwnedCars::ModelOf(id);
        if (!TakesPart(carId))
            continue;
        SceneObject* row = OwnedCarPrefab->Instantiate(ContentMyCars.Get());
        ShowCar(*row, carId);
        SetUpRow(*row, id);
    }
}

void CarChoice::Close()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->GoOn();
    Object().SetActive(false);
}

static constexpr Stored<int32_t> StakeOfNoGame{"MiniGameStake"};

void MiniGame::Stake(int32_t coins)
{
    StakeOfNoGame.Set(coins);
}

int32_t MiniGame::StakeToReturn()
{
    return std::max(StakeOfNoGame.Get(), 0);
}

void MiniGame::HasBegun()
{
    StakeOfNoGame.Set(0);
    Prefs::Save();
}

void MiniGame::GiveBack()
{
    const int32_t coins = StakeToReturn();
    if (coins == 0)
        return;
    StakeOfNoGame.Set(0);
    Hearthforge::AdvancedGameManager::Get(CollactableType::Money, coins, {"minigame", "refund"});
    Prefs::Save();
    if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->Show_Warning_Not("It couldn't begin. You have your coins back.",
                                                            true);
}

void MiniGame::LeadBack()
{
    const std::string& scene = Scene::Active()->Name();
    if (scene == "CityDay")
        MiniGameKeys::FromDragRace.Set(1);
    else if (scene == "DriftScene")
        MiniGameKeys::FromDrift.Set(1);
    else if (scene == "Speedway")
        MiniGameKeys::FromSpeedTest.Set(1);
}

void MiniGame::Begin(std::string_view carString, std::string_view counterKey)
{
    MiniGameSpot::ParkOutside();
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::MiniGame);
    QorPlayerPref::IsMultiplayer.Set(false);
    QorPlayerPref::DrivenCar.Set(std::string(carString));
    Prefs::SetInt(counterKey, Prefs::GetInt(counterKey) + 1);
    Prefs::Save();
}
