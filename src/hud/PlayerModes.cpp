// Panels that have the whole screen, and what the player can do beside them.
//
// The mouse needs no care here: on foot it turns the player's head, and a panel in the middle of the screen
// has it while it is open.
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/core/Loop.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/FirstUseHint.h"
#include "meta/HiddenUntilFirstSale.h"
#include "meta/NightServicesV2.h"
#include "meta/TutorialV2.h"
#include "packages/vehicle/CarController.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/MechanicSelectionManager.h"
#include "player/furniture/InventoryManager.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/ServiceBay.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "town/WorldMap.h"
#include "trading/CarSellerScript.h"
#include "trading/PanelStatsChat.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <utility>

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_Pause);
    FIELD(Panel_Settings);
    FIELD(Panel_Inventory);
    FIELD(Panel_CarSeller);
    FIELD(Panel_CarBuyer);
    FIELD(PanelPutOnSale);
    FIELD(PutCarOnSalePopup);
    FIELD(OpenDoorArrows);

    OPERATION(Show_Panel_SellerShop);
    OPERATION(Hide_Panel_SellerShop);
    OPERATION(Show_Panel_PutOnSale);
    OPERATION(Hide_Panel_PutOnSale);
    OPERATION(Show_Panel_CarSale);
    OPERATION(Hide_Panel_CarSale);
    OPERATION(Show_Panel_CarInfo);
    OPERATION(Hide_Panel_CarOptions);
    OPERATION(Click_Continue);
    OPERATION(Show_Inventory);
    OPERATION(Hide_Inventory);
    OPERATION(ToogleMap);
    OPERATION(Click_Tab);
}

namespace Hearthforge {

using Mode = AdvancedGameManager::Mode;

static const ItemUse laptops(ItemType::Computer, [](ItemScript&) {
    GameCanvas::Instance->LaptopPopup.SetActive(true);
    FirstUseHint::MarkUsed(ItemType::Computer);
});

static constexpr float TabPause = 0.25f; // seconds between two turns of the tool panel

static void SetMode(Mode mode)
{
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->CurrentMode = mode;
}

static void SetWalks(bool walks)
{
    if (FirstPersonController::Instance)
        FirstPersonController::Instance->SetEnabled(walks);
    if (HeroPlayerScript* hero = HeroPlayerScript::Instance.Get()) {
        if (walks)
            hero->ActivatePlayer();
        else
            hero->DeactivatePlayer();
    }
    if (CameraScript::Instance)
        CameraScript::Instance->SetEnabled(walks);
}

void GameCanvas::SuspendPlay(std::string_view who, HudBehind left)
{
    suspendedBy.insert_or_assign(std::string(who), left);
    LetDrive(false);
    ShowHudBehind();
    SetWalks(false);
    if (left != HudBehind::All && suspendedBy.size() == 1) // else he goes on with what he was at
        SetMode(Mode::InCarSeller);
}

void GameCanvas::ResumePlay(std::string_view who)
{
    const auto hold = suspendedBy.find(who);
    if (hold == suspendedBy.end() || Object().EndsWithScene())
        return;
    suspendedBy.erase(hold);
    if (suspendedBy.size() <= 1) // the wheel itself has one
        LetDrive(true);
    if (suspendedBy.empty())
        GoOn();
    else
        ShowHudBehind();
}

// Whoever looks at a panel at the wheel brakes.
void GameCanvas::LetDrive(bool may)
{
    const Ref<CarController> car = CarController::ActivePlayerCar;
    if (!may && car && car->canControl) {
        car->canControl = false;
        brakedCar = car;
    } else if (may && std::exchange(brakedCar, {}) == car && car)
        car->canControl = true;
}

void GameCanvas::GoOn()
{
    ShowHudBehind();
    SetWalks(true);
    SetMode(Mode::Free);
}

void GameCanvas::ShowHudBehind()
{
    HudBehind left = HudBehind::All;
    for (const auto& [who, leaves] : suspendedBy)
        left = std::min(left, leaves);
    isPaused = left != HudBehind::All;
    HudPart::Show(MiniMap, left != HudBehind::Nothing);
    HudPart::Show(Panel_GameUI, left == HudBehind::All);
}

void GameCanvas::ResetPlayerTouch()
{
    if (InventoryManager::Instance)
        InventoryManager::Instance->CancelLocating();
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
}

// --- the furniture seller ----------------------------------------------------------------------------------

void GameCanvas::Show_Panel_SellerShop()
{
    HudPart::Show(Panel_Inventory, true);
    SetMode(Mode::InSellerList);
    if (InventoryManager::Instance)
        InventoryManager::Instance->LoadAllObjects();
    AudioManager::Click();
}

void GameCanvas::Hide_Panel_SellerShop()
{
    Hide_Inventory();
    AudioManager::Click();
}

void GameCanvas::Show_Inventory()
{
    HudPart::Show(Panel_Inventory, true);
    if (InventoryManager::Instance)
        InventoryManager::Instance->LoadMyInventory();
}

void GameCanvas::Hide_Inventory()
{
    HudPart::Show(Panel_Inventory, false);
}

// --- buying and selling ------------------------------------------------------------------------------------

void GameCanvas::Show_Panel_PutOnSale()
{
    if (ServiceBay::TellIfHeld(CurrentSelectedCar.Get()))
        return;
    const bool isDark = DayNightManager::Instance && DayNightManager::Instance->isDark;
    const bool isOpen = ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen;
    if (isOpen || (TutorialV2::Active() && !isDark)) {
        HudPart::Show(PanelPutOnSale, true);
    } else {
        if (isDark)
            Show_Warning_Not("Please go HOME and sleep so you can open the Dealership tomorrow!", false);
        else {
            HudPart::Show(OpenDoorArrows, true);
            Show_Warning_Not("Please Open The Door of the Dealership to sell this car!", false);
            if (AudioManager::Instance)
                AudioManager::Instance->Play_ForgotToOpenDealership();
        }
        ResetPlayerTouch();
        CurrentSelectedCar = {};
    }
    AudioManager::Click();
}

void GameCanvas::Hide_Panel_PutOnSale()
{
    HudPart::Show(PanelPutOnSale, false);
    CurrentSelectedCar = {};
    ResetPlayerTouch();
    AudioManager::Click();
}

void GameCanvas::Show_Panel_CarSale()
{
    HudPart::Show(Panel_CarSeller, true);
    AudioManager::Click();
}

void GameCanvas::Hide_Panel_CarSale()
{
    if (PanelStatsChat* talk = SellerTalk())
        talk->OnPanelClosedV2();
    HudPart::Show(Panel_CarSeller, false);
    if (CarSellerScript* seller = CurrentCarSeller ? CurrentCarSeller->Get<CarSellerScript>() : nullptr)
        seller->ResetToInitialRotation();
    CurrentCarSeller = {};
    AudioManager::Click();
}

void GameCanvas::Show_Panel_CarInfo()
{
    Show_Panel_CarSale();
    if (PanelStatsChat* talk = SellerTalk()) {
        talk->HideChatAndInspect();
        talk->ShowCarValueGain();
    }
}

void GameCanvas::Hide_Panel_CarOptions()
{
    HudPart::Show(Panel_CarOptions, false);
    AudioManager::Click();
    CurrentSelectedCar = {};
    if (SpawnBuyers::instance)
        SpawnBuyers::instance->HasCarsNeedingBuyers();
}

bool GameCanvas::ServiceClosedForNight()
{
    if (!NightServicesV2::Closed())
        return false;
    Hide_Panel_CarOptions();
    Show_Warning_Not(Texts::Get("V2_ServiceClosedNight", "Closed for the night. Come back tomorrow!"), false);
    return true;
}

// --- pause -------------------------------------------------------------------------------------------------

void GameCanvas::Click_Continue()
{
    suspendedBy.clear();
    GoOn();
    Clock::SetScale(1);
    HudPart::Show(Panel_Pause, false);
    HudPart::Show(Panel_Settings, false);
}

static void ShowSettings(GameCanvas& hud, bool areShown)
{
    HudPart::Show(hud.Panel_Settings, areShown);
    HudPart::Show(hud.Panel_Pause, !areShown);
}

// --- map, tools and the HUD itself -------------------------------------------------------------------------

void GameCanvas::ToogleMap()
{
    if (WorldMap::instance)
        WorldMap::instance->ToggleSize();
}

void GameCanvas::Click_Tab()
{
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    const bool isOnFoot =
        game && (game->CurrentMode == Mode::Free || game->CurrentMode == Mode::InMechanicSelecting) &&
        game->CameraMain && game->CameraMain->IsActive();
    const double now = Clock::GameTime();
    const bool isAsleep = HeroPlayerScript::Instance && HeroPlayerScript::Instance->IsAsleep();
    MechanicSelectionManager* tools = MechanicSelectionManager::Instance.Get();
    // Another panel may have opened in the same moment, and lie below it.
    const bool isOpen = tools && tools->Panel_MechanicSelection.activeSelf();
    if (!isOnFoot || (isPaused && !isOpen) || isGameOver || isAsleep || now - lastTabClick <= TabPause ||
        !HiddenUntilFirstSale::Unlocked())
        return;
    lastTabClick = now;
    if (tools)
        tools->Toogle_Panel_MechanicSelection();
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(Click_ButtonPause, if (self.isPaused) self.Click_Continue());
    HANDLER(Click_Pause); // the pause menu does it
    HANDLER(Click_Settings, ShowSettings(self, true));
    HANDLER(Click_Close_Settings, ShowSettings(self, false));
    HANDLER(Click_BacktoMenu, Loop::Quit());
    HANDLER(Click_Restart, Scenes::Load(Scene::Active()->Name()));
    HANDLER(Show_GameUI, HudPart::Show(self.Panel_GameUI, true));
    HANDLER(Hide_GameUI, HudPart::Show(self.Panel_GameUI, false));
}
