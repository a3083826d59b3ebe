#include "hud/GameCanvas.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "meta/DealershipNameV2.h"
#include "meta/NewDay.h"
#include "meta/TutorialHiddenV2.h"
#include "meta/TutorialV2.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PaidAhead.h"
#include "state/Progress.h"
#include "state/cars/CarsInfo.h"
#include "store/DailyReward.h"
#include "store/DealOfDayV2.h"
#include "store/GrandOpeningV2.h"
#include "store/StoreNotice.h"
#include "store/VoucherDealsV2.h"
#include "ui/BannerAdvertView.h"
#include "ui/Utils.h"
#include "ui/menus/ChooseNameView.h"
#include "ui/menus/MechanicSelectionView.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

KIND(Hearthforge::GameCanvas, Component)
{
    FIELD(isPaused);
    FIELD(isGameOver);
    FIELD(CurrentSelectedCar);
    FIELD(CurrentCarPanelStats);
    FIELD(CurrentCarSeller);
    FIELD(CurrentCarToSell);
    FIELD(LastClickedArea);
    FIELD(HeroPlayer);
    FIELD(Panel_GameUI);
    FIELD(MiniMap);
    FIELD(Crosshair);
    FIELD(Sprite_Touch);
    FIELD(Item_FoodDrink);
    FIELD(Button_Build);
    FIELD(Button_Rotate);
    FIELD(Panels_Mobile);
    FIELD(Text_Map);
    FIELD(layerMaskForInteract);
    FIELD(Text_Money);
    FIELD(Text_Gems);
    FIELD(Text_Experience);
    FIELD(Image_Health);
    FIELD(Image_Stamina);
    FIELD(Image_Hungriness);
    FIELD(Image_Thirst);
    FIELD(Panel_Hungriness);
    FIELD(Panel_Thirst);
    OPERATION(UpdateStamina);
    OPERATION(UpdateStatus);
    OPERATION(ApplyTierCarPrices);
}

namespace Hearthforge {

Ref<GameCanvas> GameCanvas::Instance;

void GameCanvas::OnCreated()
{
    Instance = this;
    NotificationBand::Create(*this);
    playerLevel = Progress::Level();
    playerXP = QorPlayerPref::Experience.Get();
    HudPart::Show(RccCamObj, false);
    HudPart::Show(RccCanvasObj, false);
    CloseDealership();
    HudPart::Show(towingAttachButton, false);
    HudPart::Show(towingDetachButton, false);
    if (!Progress::CelebratedLevel.Exists()) // the level that one begins with is no news
        Progress::CelebratedLevel.Set(EconomyService::IsV2() ? std::max(playerLevel, 1) : playerLevel);
}

void GameCanvas::OnStarted()
{
    UpdateStatus();
    Hide_RepareHint();
    Hide_GrabbingHint();
    ShowControls();
    TutorialHiddenV2::HideJumpButton();
    TutorialHiddenV2::HideBackpack();

    const bool isFirstVisit = !Progress::DealershipName.Exists();
    if (isFirstVisit)
        WelcomeNewcomer();
    else
        ChooseNamePopup.SetActive(false);
    LoadDealership();
    LoadHouse();
    TelemetrySessionSnapshot();
    Telemetry::GameplayLoaded();
    ShowSessionOffers();

    ApplyMaxBargain();
    ApplyGlobalMultipliers();
    if (isFirstVisit)
        FirebaseDispatch::Instance().LogEvent("ReachedGameStart");
    CallLater("ApplyTierCarPrices", 3);
    Object().Add<NewDay>();
    Object().Add<PaidAhead>();
}

void GameCanvas::OnFrame()
{
    CountDownRental();
}

void GameCanvas::ShowControls()
{
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    const bool isTouch = AdvancedGameManager::IsTouchPlay();
    HudPart::Write(Text_Map, isTouch ? "Map" : "Map (M)");
    for (const Ref<SceneObject>& panel : Panels_Mobile)
        HudPart::Show(panel, isTouch);
    const bool isThirsty = game && game->ThirstActive, isHungry = game && game->HungrinessActive;
    HudPart::Show(Panel_Thirst, isThirsty);
    HudPart::Show(Panel_Hungriness, isHungry);
    if (SceneObject* food = Panel_FoodDrink(); food && !isThirsty && !isHungry)
        food->SetActive(false);
}

void GameCanvas::WelcomeNewcomer()
{
    Telemetry::OnboardingStep("gameplay_loaded");
    if (EconomyService::IsV2())
        NameDealership(DealershipNameV2::DefaultName(), "dealership_named_default");
    else
        AskDealershipName();
    if (CameraScript::Instance && StartPlayerosition)
        CameraScript::Instance->SnapYawTo(*StartPlayerosition);
}

void GameCanvas::ShowSessionOffers()
{
    if (Progress::AwaitsOffers.Exists() && !TutorialV2::Active()) {
        if (!EconomyService::IsV2()) {
            StoreNotice::Offer(StarterPack);
            StoreNotice::Offer(FirstPack);
        }
        FreeItemsCounterDailyReward::Announce(DailyRewardVideoRewardPopup);
        Progress::AwaitsOffers.Delete();
    }
    GrandOpeningV2::AtSessionStart();
    DealOfDayV2::AtSessionStart();
    VoucherDealsV2::AtSessionStart();
}

// --- what he has, and how he is ----------------------------------------------------------------------------

void GameCanvas::UpdateStatus()
{
    UpdateLevel();
    AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    if (!game)
        return;
    game->UpdatePlayerValues();
    const PlayerValues& player = game->playerValues;
    HudPart::Write(Text_Money, Utils::FormatPrice(player.Money, false));
    HudPart::Write(Text_Gems, Utils::FormatPrice(player.Gems, false));
    HudPart::Write(Text_Experience, fmt::to_string(player.Experience));
    Telemetry::LevelReached(playerLevel, player.Experience, player.Money, player.Gems);
}

static void Fill(Picture* bar, float HeroPlayerScript::*value, float HeroPlayerScript::*total)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (bar && hero)
        bar->SetFillAmount(hero->*value / (hero->*total));
}

void GameCanvas::UpdateHealth()
{
    Fill(Image_Health.Get(), &HeroPlayerScript::Health, &HeroPlayerScript::TotalHealth);
}

void GameCanvas::UpdateStamina()
{
    Fill(Image_Stamina.Get(), &HeroPlayerScript::Stamina, &HeroPlayerScript::TotalStamina);
}

void GameCanvas::UpdateHungerUI()
{
    Fill(Image_Hungriness.Get(), &HeroPlayerScript::Fullness, &HeroPlayerScript::TotalFullness);
}

void GameCanvas::UpdateThirstUI()
{
    Fill(Image_Thirst.Get(), &HeroPlayerScript::Hydration, &HeroPlayerScript::TotalHydration);
}

// --- prices that follow the player's level -----------------------------------------------------------------

void GameCanvas::ApplyMaxBargain()
{
    GlobalFunctions::ApplyMaxBargain();
}

void GameCanvas::ApplyGlobalMultipliers()
{
    GlobalFunctions::ApplyGlobalMultipliers();
}

void GameCanvas::ApplyTierCarPrices()
{
    CarsInfo::ScaleBestTiers();
}

// --- what other panels hold --------------------------------------------------------------------------------

SceneObject* GameCanvas::Panel_FoodDrink() const
{
    const SceneObject* panel = PanelHandle(PanelId::Panel_MechanicSelection).Instance();
    const MechanicSelectionView* view = panel ? panel->Get<MechanicSelectionView>() : nullptr;
    return view ? view->foodDrinkPanel.Get() : nullptr;
}

SceneObject* GameCanvas::Container_FoodDrink() const
{
    const auto* view = PanelHandle(PanelId::Panel_MechanicSelection).GetComponent<MechanicSelectionView>();
    return view ? view->foodDrinkContainer.Get() : nullptr;
}

std::string GameCanvas::DealershipNameInput() const
{
    const ChooseNameView* view = ChooseNamePopup.GetComponent<ChooseNameView>();
    return view && view->nameInput ? view->nameInput->Text() : "";
}

static Label* TextOf(const PanelHandle& panel, Ref<Label> BannerAdvertView::*text)
{
    const BannerAdvertView* view = panel.GetComponent<BannerAdvertView>();
    return view ? (view->*text).Get() : nullptr;
}

Label* GameCanvas::BannerAdGemPerDayTxt() const
{
    return TextOf(BannerAdsPopup, &BannerAdvertView::gemsPerDay);
}

Label* GameCanvas::BannerTitleTopTxt() const
{
    return TextOf(BannerAdsPopup, &BannerAdvertView::titleTop);
}

Label* GameCanvas::BannerLevelTxt() const
{
    return TextOf(BannerAdsPopup, &BannerAdvertView::level);
}

Label* GameCanvas::BannerUpgradeCostTxt() const
{
    return TextOf(BannerAdsPopup, &BannerAdvertView::upgradeCost);
}

}
