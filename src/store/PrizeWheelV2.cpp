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
    AllOrNothing turn;
    if (!EconomyService::IsV2() || !WheelTokensV2::TryUse())
        return;
    const int32_t coins = Prizes[Random::Shared().Below(int32_t(std::size(Prizes)))];
    Hearthforge::AdvancedGameManager::Get(CollactableType::Money, coins, {"spin_wheel", "spin"});
    turn.Keep();
    StoreNotice::Tell(Texts::Fill(Texts::Get("V2_WheelPrize", "The prize wheel stops at {0} coins!"),
                                  Utils::FormatPrice(coins, false)),
                      true);
}
