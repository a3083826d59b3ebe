// Ways into the store when something is missing, a buyer at once, and an empty stomach.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Canvas.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PaidAhead.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "store/ContextOfferV2.h"
#include "store/IapsPopup.h"
#include "store/StoreNotice.h"
#include "trading/SpawnBuyers.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <utility>

// Leads the player from a shortage to a way out: a store or a fitting offer, a buyer called for
// gems, or a meal paid for with coins or an advert. Purchases go through Till, which is handed a
// callback that delivers the goods, and the static handlers bound at the end connect the buttons
// to them. The store methods share the pending source and item kept in Telemetry, while the HUD
// canvas is raised on opening and lowered on hiding.
MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(BuyerSpawnInstantButtons);
    FIELD(BuyerSpawnInstantCosttxt);
    FIELD(HungryPopup);
    FIELD(Panel_GameOver);
    FIELD(HungryPriceTxt);
    OPERATION(ShowIapPopup);
    OPERATION(ShowIapPopupGems);
    OPERATION(HideIapPopup);
}

namespace Hearthforge {

static constexpr int32_t StoreOrder = 3; // of the HUD's canvas while the store is open
static constexpr float HungerMeal = 100;

void GameCanvas::RememberAdvert()
{
    Progress::LastAdvert.Set(float(Clock::GameTime()));
    Prefs::Save();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_audioClip_Coin();
}

// ShowIapPopup asks for a shortfall under the same word "coins", so the two spellings must stay
// alike; the same goes for "gems" below.
void GameCanvas::TelemetryNoCoins(int32_t needed, const std::string& category, const std::string& item)
{
    Telemetry::ShortOf("coins", needed, AdvancedGameManager::Instance->playerValues.Money, {category, item});
}

void GameCanvas::TelemetryNoGems(int32_t needed, const std::string& category, const std::string& item)
{
    Telemetry::ShortOf("gems", needed, AdvancedGameManager::Instance->playerValues.Gems, {category, item});
}

// An offer of just what was missing a moment ago goes before the store.
static bool OfferMissing(std::string_view currency, bool (*show)(int32_t missing))
{
    if (!EconomyService::IsV2())
        return false;
    // The shortfall is taken before the offer is tried, and if show refuses it the caller still
    // goes on to open the store.
    const std::optional<int32_t> missing = Telemetry::TakeShortfall(currency);
    if (!missing || !show(*missing))
        return false;
    // The store stays shut here, so its pending source and item are dropped; left in place, they
    // would be credited to a later opening, because OpenStore fills in a source only when it is
    // empty.
    Telemetry::NextStoreSource.clear();
    Telemetry::NextStoreCtxItem.clear();
    return true;
}

static void SetOrder(const SceneObject& hud, int32_t order)
{
    if (Canvas* canvas = hud.Get<Canvas>())
        canvas->order = order;
}

void GameCanvas::OpenStore()
{
    if (Telemetry::NextStoreSource.empty())
        Telemetry::NextStoreSource = "hud_button";
    // Raises the whole HUD canvas, not just the popup; HideIapPopup puts it back to 0, so closing
    // the store by another way must also reset the order.
    SetOrder(Object(), StoreOrder);
    PopupQueue::ShowNow(IapPopup);
    if (!EconomyService::IsV2())
        StoreNotice::Offer(ProPack);
}

void GameCanvas::ShowIapPopup()
{
    if (!OfferMissing("coins", ContextOfferV2::ShowCoins))
        OpenStore();
}

void GameCanvas::ShowIapPopupGems()
{
    if (OfferMissing("gems", ContextOfferV2::ShowGems))
        return;
    // The gems page is asked for before the popup is shown, and a popup without this component
    // still opens as the plain store.
    if (IapsPopup* store = IapPopup.GetComponent<IapsPopup>())
        store->ShowGemsPopup();
    OpenStore();
}

void GameCanvas::HideIapPopup()
{
    SetOrder(Object(), 0);
    IapPopup.SetActive(false);
    AudioManager::Click();
}

// --- a buyer at once ---------------------------------------------------------------------------------------

int32_t GameCanvas::InstantBuyerGems()
{
    // Both the label on the button and the charge in ForceBuyer come from here, which keeps the
    // shown price and the paid price on one source.
    return EconomyService::IsV2() ? EconomyService::Profile().client.instantGems
                                  : GlobalFunctions::ForceSpawnBuyersGemsCost();
}

void GameCanvas::Show_BuyerSpawnInstantBtns()
{
    HudPart::Write(BuyerSpawnInstantCosttxt, Utils::FormatPrice(InstantBuyerGems(), false));
    HudPart::Show(BuyerSpawnInstantButtons, true);
}

void GameCanvas::Hide_BuyerSpawnInstantBtns()
{
    HudPart::Show(BuyerSpawnInstantButtons, false);
}

static void ForceBuyer(GameCanvas& hud)
{
    // The button may stay for the next car: whoever presses on only wants to be sure.
    constexpr double Pause = 1.5; // s
    // Static, so the pause is shared by every canvas and outlives each of them; it is measured in
    // unscaled time and therefore runs on even when the game clock is stopped.
    static double calledUntil = 0;
    const double now = Clock::UnscaledTime();
    if (now < calledUntil) {
        // Each early press pushes the end further: after a sale at 10.0 the pause lasts until
        // 11.5, a press at 11.0 moves it to 12.5, and a press at 12.5 or later can buy again.
        calledUntil = now + Pause;
        return;
    }
    SpawnBuyers* buyers = SpawnBuyers::instance.Get();
    // Checked before any gems are asked for; the buttons go away in either case, but the warning
    // appears only when the hour is the reason.
    if (!buyers || !buyers->CanForceBuyer()) {
        if (SpawnBuyers::IsTooLateToCome())
            hud.Show_Warning_Not("A buyer wouldn't be here before closing time.", false);
        return hud.Hide_BuyerSpawnInstantBtns();
    }
    const Price price = Gems(GameCanvas::InstantBuyerGems());
    const bool isSold = Till::Sell(price, {"instant", "buyer_spawn"}, [&] {
        PaidAhead::Note(price, PaidAhead::Deal);
        buyers->ForceSpawnAllPending();
    });
    // Only a sale starts the pause, so a failed purchase can be tried again at once.
    if (isSold)
        calledUntil = now + Pause;
    // The buttons stay while some car still needs a buyer.
    if (isSold && !buyers->HasCarsNeedingBuyers())
        hud.Hide_BuyerSpawnInstantBtns();
}

// --- an empty stomach --------------------------------------------------------------------------------------

void GameCanvas::Show_GameOverPanel()
{
    // The second economy never opens the hungry popup from here.
    if (EconomyService::IsV2())
        return;
    HudPart::Write(HungryPriceTxt, Utils::FormatPrice(GlobalFunctions::HungryPrice(), false));
    HudPart::Show(HungryPopup, true);
}

static void BuyMeal(GameCanvas& hud)
{
    Till::Sell(Coins(GlobalFunctions::HungryPrice()), {"food", "hunger_recovery"}, [&hud] {
        Telemetry::PlayerFainted("coins");
        hud.FillStomach();
    });
}

static void WatchAdvertForMeal(GameCanvas& hud)
{
    // The canvas comes back as the callback's argument instead of being captured, and the advert's
    // time is noted before FillStomach reaches its own interstitial call.
    Till::SellForAdvert(hud, "hunger", [](GameCanvas& here) {
        GameCanvas::RememberAdvert();
        Telemetry::PlayerFainted("ad");
        here.FillStomach();
    });
}

void GameCanvas::FillStomach()
{
    Show_Warning_Not("Succesfully refilled your Stomach!", true);
    HudPart::Show(HungryPopup, false);
    // The placement name has to be set before the interstitial is requested on the next line.
    Telemetry::NextInterstitialPlacement = "int_food";
    QorSegmentation::ShowInterstitialAdIfNeeded({});
    if (HeroPlayerScript* hero = HeroPlayerScript::Instance.Get()) {
        hero->Eat(HungerMeal);
        hero->Drink(HungerMeal); // or he would fall again at once
        // Health is written straight into the field, so UpdateHealth has to follow.
        hero->Health = 100;
        UpdateHealth();
    }
}

void GameCanvas::WaitAndShowGameOver(float seconds)
{
    StartRoutine(GameOver(seconds));
}

Routine GameCanvas::GameOver(float seconds)
{
    Input::SetCursor(CursorMode::Free);
    if (CameraScript::Instance)
        CameraScript::Instance->SetEnabled(false);
    // Cursor and camera change at once, but the clock is stopped only after the wait, so the world
    // keeps moving until the panel appears.
    co_await Wait::Seconds(seconds);
    Clock::SetScale(0);
    HudPart::Show(Panel_GameUI, false);
    HudPart::Show(Panel_GameOver, true);
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(ForceSpawnBuyer, ForceBuyer(self));
    HANDLER(BuyHungry, BuyMeal(self));
    HANDLER(UnlockHungryRewarded, WatchAdvertForMeal(self));
}
