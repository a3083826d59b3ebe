// The HUD's hub in the gameplay scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class Picture;
class Label;

namespace Hearthforge {

class GameCanvas final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<GameCanvas> Instance;

    bool isPaused = false;

    // How the player is.
    Ref<Picture> Image_Health, Image_Stamina, Image_Hungriness, Image_Thirst;
    Ref<SceneObject> Image_Sprite_Blood; // flashes with its own clip when he is hurt
    Ref<SceneObject> HungryPopup;        // sells him a full stomach
    Ref<Label> HungryPriceTxt;

    // Hidden, since the notification band speaks for them.
    Ref<SceneObject> Panel_WarningPanel, NotificationTop, StickyNotificationTop, NotificationMinimap;
    Ref<Label> DealershipTxt;
    Ref<SceneObject> Crosshair;
    Ref<SceneObject> image_Blinking; // the dark of closed eyes, with the clip that opens them
    Ref<SceneObject> Panel_SpendGetNotification, Panel_SpendGetNotificationGems;
    Color PositiveColor{0, 1, 0, 1}, NegativeColor{1, 0, 0, 1};

    // The car that the player chose, and the one whose figures he reads.
    Ref<SceneObject> CurrentSelectedCar, CurrentCarPanelStats;

    void EnterCar();                         // the chosen one
    void RemoveOwnedCarV2(SceneObject& car); // from the save and from the world

    void Show_Warning_Not(const std::string& text, bool positive);
    void Blink();

    // After whoever changed money, gems or experience.
    void UpdateStatus();
    void Show_SpendGet(int32_t amount);
    void Show_SpendGetGems(int32_t amount);

    void UpdateHealth();
    void UpdateStamina();
    void UpdateHungerUI();
    void UpdateThirstUI();
    void Show_Blood_Effect();
    void Show_GameOverPanel();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void Hide_Blood_Effect();
};

}
