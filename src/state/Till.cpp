#include "state/Till.h"

#include "engine/core/Clock.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Taps.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "packages/store/StoreService.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/cars/OwnedCars.h"

#include <memory>

namespace Hearthforge {

static constexpr double LongestWait = 30; // seconds for an advert that may never come

static int64_t frameOfLastSale = -1;
static std::weak_ptr<const double> advert; // when it was asked for; its network forgets it when it ends

static bool IsBusy()
{
    const std::shared_ptr<const double> askedAt = advert.lock();
    return frameOfLastSale == Clock::FrameCount() || (askedAt && Clock::RealTime() - *askedAt < LongestWait);
}

static bool Complete(const std::function<bool()>& take, const Till::Give& give)
{
    AllOrNothing sale;
    const bool isPaid = take();
    if (isPaid) {
        give();
        frameOfLastSale = Clock::FrameCount();
    }
    sale.Keep();
    Prefs::Save();
    return isPaid;
}

// In the first economy no night falls before his first sale: without a car he would earn nothing any more.
static int32_t SavingsForCar()
{
    constexpr int32_t DearestFirstCar = 15000; // that a newcomer is offered in the village
    if (EconomyService::IsV2())
        return TutorialV2::SavingsForCar();
    return PlayerStats::CarsSold() == 0 && OwnedCars::Ids().empty() ? DearestFirstCar : 0;
}

// The way to the car, and what he needs to stay on his feet until then.
static bool MayCostSavings(const EconReason& reason)
{
    return reason.category == "car_purchase" || reason.category == "teleport" || reason.category == "food";
}

bool Till::HasEnough(const Price& price, const EconReason& reason)
{
    const int32_t balance = (price.isInGems ? QorPlayerPref::Gems : QorPlayerPref::Money).Get();
    const bool isForLater = !price.isInGems && price.amount > 0 && price.amount <= balance &&
                            balance - price.amount < SavingsForCar() && !MayCostSavings(reason);
    if (balance >= price.amount && !isForLater)
        return true;
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (hud && isForLater)
        hud->Show_Warning_Not(Texts::Get("V2_TutCarFirst", "First a car!"), false);
    else if (hud) {
        hud->Show_Warning_Not(price.isInGems ? "Insufficent Gems!" : "Insufficent Money!", false);
        Telemetry::ShortOf(price.isInGems ? "gems" : "coins", price.amount, balance, reason);
        if (!StoreService::IsConnected()) // it could sell him nothing
            return false;
        if (price.isInGems)
            hud->ShowIapPopupGems();
        else
            hud->ShowIapPopup();
    }
    return false;
}

bool Till::Sell(const Price& price, const EconReason& reason, const Give& give)
{
    const auto charge = price.isInGems ? AdvancedGameManager::SpendGems : AdvancedGameManager::Spend;
    const auto take = [&] {
        if (!HasEnough(price, reason))
            return false;
        if (price.amount > 0)
            charge(price.amount, reason);
        return true;
    };
    return Redeem(take, give);
}

bool Till::Redeem(const std::function<bool()>& take, const Give& give)
{
    return !IsBusy() && Taps::MayDeal() && Complete(take, give);
}

// What has been earned is given whatever else goes on.
void Till::SellForAdvert(const char* placement, Give give)
{
    if (IsBusy() || !Taps::MayDeal())
        return;
    const auto askedAt = std::make_shared<const double>(Clock::RealTime());
    advert = askedAt;
    Telemetry::NextRewardedPlacement = placement;
    AdsManager::Instance().ShowRewarded(AdsManager::RewardAdType::Gameplay,
                                        [askedAt, give = std::move(give)](bool isEarned) {
                                            advert.reset();
                                            if (isEarned)
                                                Complete([] { return true; }, give);
                                        });
}

}
