#include "minigames/MiniGame.h"

#include "engine/core/Scene.h"
#include "engine/prefs/Prefs.h"
#include "engine/prefs/Stored.h"
#include "hud/GameCanvas.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/MiniGameSpot.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>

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
    for (const MiniGameKeys::WayBack& way : MiniGameKeys::WaysBack)
        if (way.scene == Scene::Active()->Name())
            way.key.Set(1);
}

void MiniGame::Begin(std::string_view carString, std::string_view counterKey)
{
    MiniGameSpot::ParkOutside();
    MiniGameKeys::IsOfficeOpen.Set(ShowroomParkingSpots::instance &&
                                   ShowroomParkingSpots::instance->DealershipOpen);
    QorPlayerPref::CurrentGameplayType.Set(GameplayType::MiniGame);
    QorPlayerPref::IsMultiplayer.Set(false);
    QorPlayerPref::DrivenCar.Set(std::string(carString));
    Prefs::SetInt(counterKey, Prefs::GetInt(counterKey) + 1);
    Prefs::Save();
}
