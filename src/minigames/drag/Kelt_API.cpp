#include "minigames/drag/Kelt_API.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/BurnoutSmoke.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "minigames/drag/Kelt_Player.h"
#include "minigames/drag/garage/Kelt_Look.h"
#include "minigames/drag/garage/Kelt_Upgrades.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarPicture.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"

#include <fmt/format.h>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

struct Kelt_AIOpponentNames {
    std::vector<std::string> aiOpponentNames;
};
RECORD(Kelt_AIOpponentNames)
{
    FIELD(aiOpponentNames);
}
static const RecordAsset<Kelt_AIOpponentNames> asset("Kelt_AIOpponentNames");

static SceneObject* Make(const std::string& model, SceneObject& spawnPoint)
{
    SceneObject* car = CarLoader::Instantiate(model, &spawnPoint);
    if (!car)
        return nullptr;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.isInDragRaceMode = true;
    info.HideCarSaleTooltip();
    car->GetOrAdd<BurnoutSmoke>();
    for (const char* lamp : {"Lights/HeadL", "Lights/HeadR"})
        Content::Template("cars/light_shaft")->Instantiate(car->FindPath(lamp).Get());
    car->Get<CarController>()->areLowBeamsOn = true;
    return car;
}

static const char* RivalsBody()
{
    static constexpr const char* Bodies[]{"people/otto", "people/ines", "people/kai", "people/nora",
                                          "people/hugo"};
    return Bodies[size_t(Random::Shared().Below(int32_t(std::size(Bodies))))];
}

Kelt_Player* Kelt_API::GetPlayer(SceneObject& spawnPoint)
{
    const std::string owned = MiniGameKeys::DragCar.Get();
    std::string model = owned.substr(0, owned.find('_'));
    if (model.empty())
        model = "car0";
    SceneObject* car = Make(model, spawnPoint);
    if (!car)
        return nullptr;
    car->Get<CarInfoRandomizer>()->isPurchased = true;
    car->Get<CarCustomization>()->CarPrefId = owned;
    car->Get<CarCustomization>()->DriverAvatar->SetActive(true);
    if (owned == model) // it comes from the drag garage; one from the town has a serial number
        car->Add<Kelt_Look>();
    return &AttachRaceComponents(*car, model);
}

Kelt_Player* Kelt_API::GetMatchingOpponent(SceneObject& spawnPoint)
{
    std::string model = MiniGameKeys::DragRival.Get();
    if (model.empty())
        model = "car0";
    Log::Info("{}", model);
    SceneObject* car = Make(model, spawnPoint);
    if (!car)
        return nullptr;
    CarPicture::SeatDriver(*car, *car, *Content::Template(RivalsBody()))->SetActive(true);
    return &AttachRaceComponents(*car, model);
}

Kelt_Player& Kelt_API::AttachRaceComponents(SceneObject& car, std::string_view carId)
{
    car.GetOrAdd<Kelt_LaunchGripController>()->SetEnabled(true);
    Kelt_Player& driver = *car.GetOrAdd<Kelt_Player>();
    driver.vehicleSaveNameForPlayer = Kelt_Upgrades::PlayersName(carId);
    driver.vehicleSaveNameForAIOpponent = fmt::format("AI_Opponent_{}", carId);
    driver.SetEnabled(true);
    car.GetOrAdd<Kelt_Upgrades>();
    return driver;
}

std::string Kelt_API::GetRandomOpponentName()
{
    const auto names = Content::Load<Kelt_AIOpponentNames>("Kelt_AIOpponentNames");
    if (!names || names->aiOpponentNames.empty())
        return "AI_Opponent";
    return names->aiOpponentNames[size_t(Random::Shared().Below(int32_t(names->aiOpponentNames.size())))];
}

bool Kelt_API::IsPlayerWinner(const Kelt_Player& player)
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    if (!race)
        Log::Error("Kelt_GameplayManager couldn't found in the scene!");
    return race && race->winnerVehicle == &player;
}

Kelt_Player* Kelt_API::GetPlayerInRace()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    return race ? race->spawnedPlayerVehicle.Get() : nullptr;
}

Kelt_Player* Kelt_API::GetOpponentInRace()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    return race ? race->spawnedOpponentVehicle.Get() : nullptr;
}

std::string Kelt_TimeUtility::ConvertSecondsToTimeFormat(float seconds)
{
    const auto whole = int32_t(seconds);
    const auto thousandths = int32_t((seconds - float(whole)) * 1000);
    return whole < 60 ? fmt::format("{:02}:{:03}", whole, thousandths)
                      : fmt::format("{}:{:02}:{:03}", whole / 60, whole % 60, thousandths);
}
