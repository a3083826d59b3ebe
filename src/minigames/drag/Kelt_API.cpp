#include "minigames/drag/Kelt_API.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "minigames/drag/Kelt_Player.h"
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

static Kelt_Player* Make(const std::string& carName, SceneObject& spawnPoint, bool isPlayers)
{
    SceneObject* car = CarLoader::Instantiate(carName.empty() ? "car0" : carName, &spawnPoint);
    if (!car)
        return nullptr;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    info.isInDragRaceMode = true;
    info.HideCarSaleTooltip();
    if (isPlayers) {
        info.isPurchased = true;
        car->Get<CarCustomization>()->CarPrefId = carName;
    }
    car->GetOrAdd<Kelt_LaunchGripController>();
    return car->GetOrAdd<Kelt_Player>();
}

Kelt_Player* Kelt_API::GetPlayer(SceneObject& spawnPoint)
{
    return Make(MiniGameKeys::DragCar.Get(), spawnPoint, true);
}

Kelt_Player* Kelt_API::GetMatchingOpponent(SceneObject& spawnPoint)
{
    return Make(MiniGameKeys::DragRival.Get(), spawnPoint, false);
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
    return race && race->winnerVehicle == &player;
}

std::string Kelt_TimeUtility::ConvertSecondsToTimeFormat(float seconds)
{
    const auto whole = int32_t(seconds);
    const auto thousandths = int32_t((seconds - float(whole)) * 1000);
    return whole < 60 ? fmt::format("{:02}:{:03}", whole, thousandths)
                      : fmt::format("{}:{:02}:{:03}", whole / 60, whole % 60, thousandths);
}
