// The pause: it freezes the game, changes the settings, and leads out of the scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/prefs/Stored.h"
#include "ui/panels/PanelHandle.h"

#include <functional>

class PausePopupView;

class PauseMenu final : public Component {
    MEMBERS_BY_NAME

public:
    PanelHandle PausePopup{PanelId::PausePopup};
    Ref<SceneObject> GearUp, GearDown; // of those who change gears by hand
    Ref<SceneObject> TrafficParent;    // all other cars

    void PauseGame();
    void ResumeGame();
    void RestartGame();
    void MainMenu();
    void ExitMiniGame();
    void GoToGameScene();

    void ArrowsControl();
    void GyroControl();
    void SteeringWheelControl();
    void UpdateControlInGame(int32_t index);
    void GraphicsLow();
    void GraphicsMedium();
    void GraphicsHigh();
    void SetFps();
    void PlusValSensitivity();
    void MinusValSensitivity();
    void SetTraffic();
    void SetPostProcessing();
    void SetAntialising();
    void SetGradualGas();
    void SetGradualBrake();
    void SetUnits();
    void SetAutomaticGear();

protected:
    void OnCreated() override;
    void OnEnabled() override { UpdateBtns(); }
    void OnFrame() override;
    void OnFocusLost() override;

private:
    static bool IsPlaying();
    PausePopupView* View() const; // none while the panel isn't loaded
    void StopTime();
    void SetContinue(bool isShown) const;
    void UpdateBtns();
    void UpdateCheckmarks() const;
    void ShowFps() const;
    void SetControls(int32_t stored);
    void SetGraphics(int32_t stored);
    void MoveSensitivity(float by);
    void Flip(const Stored<bool>& setting);
    void AskBefore(const std::function<void()>& way,
                   const std::string& name = "Leave") const; // out of a race for a stake
    void Leave(const std::string& scene, bool isRestart);
    static void TelemetryMinigameExit(bool restart);

    bool wasPlaying = false; // in the frame before
};
