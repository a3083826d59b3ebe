#include "hud/GameCanvas.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/GlobalFunctions.h"
#include "ui/NotificationBand.h"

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
}

namespace Hearthforge {

Ref<GameCanvas> GameCanvas::Instance;

void GameCanvas::OnCreated()
{
    Instance = this;
    NotificationBand::Create(*this);
}

void GameCanvas::OnStarted()
{
    GlobalFunctions::ApplyMaxBargain();
    GlobalFunctions::ApplyGlobalMultipliers();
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

void GameCanvas::UpdateStatus()
{
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->UpdatePlayerValues();
}

}
