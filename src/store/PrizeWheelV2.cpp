#include "store/PrizeWheelV2.h"

#include "engine/core/Random.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/cars/WheelTokensV2.h"
#include "store/StoreNotice.h"
#include "ui/Utils.h"

#include <cstdint>
#include <iterator>

void PrizeWheelV2::Turn()
{
    static constexpr int32_t Prizes[] = {4000, 8000, 16000, 32000};
    constexpr int MostAtOnce = 100; // a damaged save may hold millions of turns
    if (!EconomyService::IsV2())
        return;
    AllOrNothing turns;
    int32_t coins = 0;
    for (int turn = 0; turn < MostAtOnce && WheelTokensV2::TryUse(); ++turn)
        coins += Prizes[Random::Shared().Below(int32_t(std::size(Prizes)))];
    if (coins == 0)
        return;
    Hearthforge::AdvancedGameManager::Get(CollactableType::Money, coins, {"spin_wheel", "spin"});
    turns.Keep();
    StoreNotice::Tell(Texts::Fill(Texts::Get("V2_WheelPrize", "The prize wheel brings you {0} coins!"),
                                  Utils::FormatPrice(coins, false)),
                      true);
}
