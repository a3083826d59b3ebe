#include "hud/GameCanvas.h"

#include "engine/core/Members.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/CarCustomization.h"
#include "state/CarInfoRandomizer.h"
#include "state/DrivingV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/OwnedCars.h"
#include "ui/NotificationBand.h"
#include "ui/Utils.h"

KIND(Hearthforge::GameCanvas, Component)
{
    FIELD(isPaused);
    FIELD(Image_Health);
    FIELD(Image_Stamina);
    FIELD(Image_Hungriness);
    FIELD(Image_Thirst);
    FIELD(Image_Sprite_Blood);
    FIELD(HungryPopup);
    FIELD(HungryPriceTxt);
    FIELD(Panel_WarningPanel);
    FIELD(NotificationTop);
    FIELD(StickyNotificationTop);
    FIELD(NotificationMinimap);
    FIELD(DealershipTxt);
    FIELD(Crosshair);
    FIELD(image_Blinking);
    FIELD(Panel_SpendGetNotification);
    FIELD(Panel_SpendGetNotificationGems);
    FIELD(PositiveColor);
    FIELD(NegativeColor);
    OPERATION(Show_Warning_Not);
    OPERATION(UpdateStamina);
    OPERATION(UpdateStatus);
    OPERATION(Hide_Blood_Effect);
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

void GameCanvas::Show_Warning_Not(const std::string& text, bool positive)
{
    NotificationBand::Show(text, positive ? NotificationBand::Kind::Ok : NotificationBand::Kind::Error);
}

// --- how the player is -------------------------------------------------------------------------------------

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

void GameCanvas::Show_Blood_Effect()
{
    if (!Image_Sprite_Blood)
        return;
    Image_Sprite_Blood->SetActive(true);
    if (ElementClipPlayer* clips = Image_Sprite_Blood->Get<ElementClipPlayer>())
        clips->Play("BloodEffect");
    CancelCalls("Hide_Blood_Effect");
    CallLater("Hide_Blood_Effect", 1);
}

void GameCanvas::Hide_Blood_Effect()
{
    Image_Sprite_Blood->SetActive(false);
}

void GameCanvas::Show_GameOverPanel()
{
    if (EconomyService::IsV2() || !HungryPopup)
        return;
    if (HungryPriceTxt)
        HungryPriceTxt->SetText(Utils::FormatPrice(GlobalFunctions::HungryPrice(), false));
    HungryPopup->SetActive(true);
}

// --- at the wheel ------------------------------------------------------------------------------------------

void GameCanvas::EnterCar()
{
    SceneObject* car = CurrentSelectedCar.Get();
    CarController* controller = car ? car->Get<CarController>() : nullptr;
    if (!controller)
        return;
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->CurrentMode = AdvancedGameManager::Mode::InCarSeller;
    if (FirstPersonController::Instance)
        FirstPersonController::Instance->SetEnabled(false);
    if (CameraScript::Instance)
        CameraScript::Instance->SetEnabled(false);
    if (CarInfoRandomizer* info = car->Get<CarInfoRandomizer>()) {
        info->PutCarOutOfSale();
        info->isInCar = true;
    }
    DrivingV2::Ensure(car);
    PlayerCar::Register(*controller);
}

void GameCanvas::RemoveOwnedCarV2(SceneObject& car)
{
    if (const CarCustomization* custom = car.Get<CarCustomization>())
        OwnedCars::Remove(custom->CarPrefId);
    car.Destroy();
}

void GameCanvas::Blink()
{
    if (!image_Blinking)
        return;
    image_Blinking->SetActive(true);
    if (ElementClipPlayer* clips = image_Blinking->Get<ElementClipPlayer>())
        clips->Play();
}

void GameCanvas::UpdateStatus()
{
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->UpdatePlayerValues();
}

static void ShowChange(SceneObject* panel, int32_t amount, const Color& color)
{
    if (!panel || amount == 0)
        return;
    if (Label* text = panel->GetBelow<Label>(true)) {
        text->SetColor(color);
        text->SetText((amount > 0 ? "+" : "") + Utils::FormatPrice(amount, false));
    }
    panel->SetActive(true);
}

void GameCanvas::Show_SpendGet(int32_t amount)
{
    ShowChange(Panel_SpendGetNotification.Get(), amount, amount > 0 ? PositiveColor : NegativeColor);
}

void GameCanvas::Show_SpendGetGems(int32_t amount)
{
    ShowChange(Panel_SpendGetNotificationGems.Get(), amount, amount > 0 ? PositiveColor : NegativeColor);
}

}
