#include "ui/menus/PauseMenu.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/core/Loop.h"
#include "engine/core/Scene.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Quality.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "minigames/DragRacePopup.h"
#include "minigames/MiniGame.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drift/DriftNotification.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/furniture/InventoryManager.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Progress.h"
#include "ui/ToggleButtonVisual.h"
#include "ui/Utils.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/menus/PausePopupView.h"
#include "ui/menus/QuitButton.h"
#include "world/FullScreen.h"
#include "world/GameFrameRate.h"
#include "world/PostFxController.h"

#include <fmt/format.h>

using Hearthforge::InventoryManager;

KIND(PauseMenu, Component)
{
    FIELD(GearUp);
    FIELD(GearDown);
    FIELD(TrafficParent);
    OPERATION(PauseGame);
    OPERATION(ResumeGame);
    OPERATION(RestartGame);
    OPERATION(MainMenu);
    OPERATION(ExitMiniGame);
    OPERATION(GoToGameScene);
    OPERATION(ArrowsControl);
    OPERATION(GyroControl);
    OPERATION(SteeringWheelControl);
    OPERATION(UpdateControlInGame);
    OPERATION(GraphicsLow);
    OPERATION(GraphicsMedium);
    OPERATION(GraphicsHigh);
    OPERATION(SetFps);
    OPERATION(PlusValSensitivity);
    OPERATION(MinusValSensitivity);
    HANDLER(SaveSensitivity, QorPlayerPref::Sensitivity.Set(DriverHands::settings.sensitivity));
    OPERATION(SetTraffic);
    OPERATION(SetPostProcessing);
    OPERATION(SetAntialising);
    HANDLER(SetFullScreen, FullScreen::Toggle());
    OPERATION(SetGradualGas);
    OPERATION(SetGradualBrake);
    OPERATION(SetUnits);
    OPERATION(SetAutomaticGear);
}

static constexpr float StopDelay = 1.05f; // the panel has come up by then
static constexpr float Standstill = 0.000001f;
static constexpr float SensitivityStep = 0.5f;

static constexpr Stored<bool> GradualBrake{"GradualBrake"};

static void Show(const Ref<SceneObject>& object, bool isShown)
{
    if (object)
        object->SetActive(isShown);
}

static void Write(const Ref<Label>& label, std::string_view text)
{
    if (label)
        label->SetText(text);
}

static void WriteOnOff(const Ref<Label>& label, bool isOn)
{
    if (!label)
        return;
    label->SetTerm(isOn ? "ON" : "OFF");
    if (ToggleButtonVisual* look = label->Object().GetAbove<ToggleButtonVisual>(true))
        look->SetOn(isOn);
}

PausePopupView* PauseMenu::View() const
{
    const SceneObject* panel = PausePopup.Instance();
    return panel ? panel->Get<PausePopupView>() : nullptr;
}

void PauseMenu::OnCreated()
{
    UpdateControlInGame(QorPlayerPref::ControllerType.Get());
    GameFrameRate::Apply();
    ShowFps();
    constexpr float Usual = 3.25f;
    const float chosen = QorPlayerPref::Sensitivity.Get();
    const bool hasChosen = chosen > 0 && chosen != QorPlayerPref::Defaults::StartingSensitivity;
    DriverHands::settings.sensitivity = hasChosen ? chosen : Usual;
    DriverHands::settings.gravity = Usual;
    Texts::LanguageChanged().Add(Ref<Referable>(this), [this] { UpdateBtns(); });
    FullScreen::Changed().Add(Ref<Referable>(this), [this] { UpdateBtns(); });
}

// --- to stop and to go on ---------------------------------------------------------------------------------

// On foot or at the wheel, with no panel in front of him.
bool PauseMenu::IsPlaying()
{
    const Hearthforge::FirstPersonController* walker = Hearthforge::FirstPersonController::Instance.Get();
    const bool moves = CarController::ActivePlayerCar || (walker && walker->IsActiveAndEnabled());
    return moves && !Hearthforge::FootControls::IsScreenTaken();
}

// The key that has just closed a panel doesn't open this one, nor the one that puts furniture away.
void PauseMenu::OnFrame()
{
    const bool isPlaying = !Hearthforge::AdvancedGameManager::IsTouchPlay() && IsPlaying();
    if (isPlaying && wasPlaying && Input::WentDown(Key::Escape)) {
        InventoryManager* furniture = InventoryManager::Instance.Get();
        if (furniture && furniture->CreatedObject)
            furniture->CancelLocating();
        else
            PauseGame();
    }
    wasPlaying = isPlaying;
}

// Whoever changes to another window lets go of the wheel. On foot he may be waiting for a buyer.
void PauseMenu::OnFocusLost()
{
    if (CarController::ActivePlayerCar && IsPlaying() && !Loop::IsFrozen())
        PauseGame();
}

void PauseMenu::PauseGame()
{
    if (PausePopup.activeSelf()) // time stands still: the way back would never show again
        return;
    PausePopup.SetActive(true);
    UpdateBtns();
    UpdateCheckmarks();
    ShowFps();
    SetContinue(false);
    CancelCalls(&PauseMenu::StopTime);
    if (Kelt_GameplayManager::Instance()) // at full throttle, and for a stake
        StopTime();
    else {
        DriverHands::TakeOff();
        CallLater(&PauseMenu::StopTime, StopDelay);
    }
}

void PauseMenu::SetContinue(bool isShown) const
{
    if (const PausePopupView* view = View())
        Show(view->BtnContinue, isShown);
}

void PauseMenu::StopTime()
{
    if (!PausePopup.activeSelf())
        return;
    SetContinue(true);
    Audio::SetListenerVolume(0);
    Clock::SetScale(Standstill);
    if (Kelt_GameplayManager::Instance())
        Kelt_Events::Event_OnGamePaused(true);
}

void PauseMenu::ResumeGame()
{
    PausePopup.SetActive(false);
    Clock::SetScale(1);
    Audio::SetListenerVolume(1);
    if (Kelt_GameplayManager::Instance())
        Kelt_Events::Event_OnGamePaused(false);
    else
        DriverHands::TakeOff(); // a thumb comes back to the pedals a moment later
}

// --- out of the scene -------------------------------------------------------------------------------------

void PauseMenu::Leave(const std::string& scene, bool isRestart)
{
    TelemetryMinigameExit(isRestart);
    Telemetry::NextInterstitialPlacement = "int_pause";
    DPLoadScreen::Instance().LeaveFor(scene);
}

void PauseMenu::AskBefore(const std::function<void()>& way, const std::string& name) const
{
    if (QuitButton* quit = View() ? View()->Object().GetBelow<QuitButton>(true).Get() : nullptr)
        quit->AskBefore(way, name);
    else
        way();
}

// A race is started anew for its stake: the answer says so, or whoever wants to leave would pay it again.
void PauseMenu::RestartGame()
{
    if (Kelt_GameplayManager* race = Kelt_GameplayManager::Instance())
        return AskBefore([race] { race->Restart(); }, View() ? View()->restartText->Text() : "");
    Leave(Scene::Active()->Name(), true);
}

void PauseMenu::MainMenu()
{
    AskBefore([this] {
        MiniGame::LeadBack();
        QorPlayerPref::IsMultiplayer.Set(false);
        Leave("MainMenuScene", false);
    });
}

void PauseMenu::ExitMiniGame()
{
    if (Kelt_GameplayManager* race = Kelt_GameplayManager::Instance())
        return AskBefore([race] { race->MainMenu(); });
    MiniGame::LeadBack();
    QorPlayerPref::IsMultiplayer.Set(false);
    Prefs::Save();
    Leave("Gameplay", false);
}

void PauseMenu::GoToGameScene()
{
    QorPlayerPref::IsMultiplayer.Set(false);
    Progress::AwaitsOffers.Set(1);
    Leave("Gameplay", false);
}

// A drag race that is started anew tells of it by itself.
void PauseMenu::TelemetryMinigameExit(bool restart)
{
    const std::string& scene = Scene::Active()->Name();
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    const char* mode = scene == "DriftScene" ? "drift" : scene == "Speedway" ? "speedway" : nullptr;
    if (mode)
        Telemetry::MinigameEnd(mode, "quit",
                               scene == "DriftScene" ? DriftNotification::TelemetrySessionCoins : 0);
    else if (race && !race->winnerVehicle)
        Telemetry::MinigameEnd("drag", "quit", 0);
    if (restart && mode)
        Telemetry::MinigameStart(mode, DragRacePopup::TelemetryCarId(QorPlayerPref::DrivenCar.Get()), "free",
                                 0);
}

// --- settings ---------------------------------------------------------------------------------------------

void PauseMenu::UpdateBtns()
{
    const bool isAutomatic = !QorPlayerPref::ShiftsByHand.Get();
    const bool hasTraffic = QorPlayerPref::TrafficEnabled.Get() && !QorPlayerPref::IsMultiplayer.Get();
    Show(GearUp, !isAutomatic);
    Show(GearDown, !isAutomatic);
    Show(TrafficParent, hasTraffic);
    DriverHands::settings.isGasGradual = QorPlayerPref::GradualGas.Get();
    DriverHands::settings.isBrakeGradual = GradualBrake.Get();
    DriverHands::settings.showsMiles = QorPlayerPref::ShowsMiles.Get();

    const PausePopupView* view = View();
    if (!view)
        return;
    const bool isInTown = bool(Hearthforge::GameCanvas::Instance);
    Show(view->ofTown, isInTown);
    Show(view->toTown, !isInTown);
    const int32_t stake = Kelt_GameplayManager::Instance() ? Kelt_GameplayManager::RestartPrice() : 0;
    const std::string again = Texts::GetOrTerm(isInTown ? "Reload the town" : "Start again");
    Write(view->restartText,
          stake > 0 ? fmt::format("{} ({})", again, Utils::FormatPrice(stake, false)) : again);
    if (Button* restart = view->restartText ? view->restartText->Object().GetAbove<Button>(true) : nullptr)
        restart->SetInteractable(stake == 0 || Kelt_GameplayManager::CanPayRestart());
    Write(view->UnitsTxt, DriverHands::UnitName());
    WriteOnOff(view->GearTxt, isAutomatic);
    WriteOnOff(view->TrafficTxt, hasTraffic);
    Show(view->fullScreen, !Hearthforge::AdvancedGameManager::IsTouchPlay());
    WriteOnOff(view->FullScreenTxt, Screen::IsFullScreen());
    if (view->SliderSensitivity)
        view->SliderSensitivity->SetValueSilently(DriverHands::settings.sensitivity);
    for (const auto& [label, setting] : {std::pair(view->PostProcessTxt, QorPlayerPref::PostProcessing),
                                         std::pair(view->AntialisingTxt, QorPlayerPref::Antialiasing),
                                         std::pair(view->GradualGasTxt, QorPlayerPref::GradualGas),
                                         std::pair(view->GradualBrakeTxt, GradualBrake)})
        WriteOnOff(label, setting.Get());
}

void PauseMenu::UpdateCheckmarks() const
{
    const PausePopupView* view = View();
    if (!view)
        return;
    const int32_t controls = QorPlayerPref::ControllerType.Get();
    Show(view->CheckMarkArrowControl, controls == 0);
    Show(view->CheckMarkGyroControl, controls == 1);
    Show(view->CheckMarkSteeringControl, controls == 2);
    const int32_t graphics = QorPlayerPref::GraphicsQuality.Get();
    if (graphics < 1 || graphics > 3)
        return;
    Show(view->CheckGraphicLow, graphics == 1);
    Show(view->CheckGraphicMedium, graphics == 2);
    Show(view->CheckGraphicHigh, graphics == 3);
}

void PauseMenu::ShowFps() const
{
    if (const PausePopupView* view = View())
        Write(view->FpsTxt, fmt::format("{} FPS", GameFrameRate::Current()));
}

void PauseMenu::UpdateControlInGame(int32_t index)
{
    if (index >= 0 && index <= int32_t(DrivingControls::Stick))
        DriverHands::settings.controls = DrivingControls(index);
    UpdateCheckmarks();
}

void PauseMenu::SetControls(int32_t stored)
{
    QorPlayerPref::ControllerType.Set(stored);
    UpdateControlInGame(stored);
}

void PauseMenu::ArrowsControl()
{
    SetControls(0);
}

void PauseMenu::GyroControl()
{
    SetControls(1);
}

void PauseMenu::SteeringWheelControl()
{
    SetControls(2);
}

void PauseMenu::SetGraphics(int32_t stored)
{
    QorPlayerPref::GraphicsQuality.Set(stored);
    Quality::SetLevel(stored - 1);
    UpdateCheckmarks();
}

void PauseMenu::GraphicsLow()
{
    SetGraphics(1);
}

void PauseMenu::GraphicsMedium()
{
    SetGraphics(2);
}

void PauseMenu::GraphicsHigh()
{
    SetGraphics(3);
}

void PauseMenu::SetFps()
{
    GameFrameRate::Next();
    ShowFps();
}

void PauseMenu::MoveSensitivity(float by)
{
    const PausePopupView* view = PausePopup.GetComponent<PausePopupView>();
    if (!view || !view->SliderSensitivity)
        return;
    view->SliderSensitivity->SetValue(view->SliderSensitivity->Value() + by);
}

void PauseMenu::PlusValSensitivity()
{
    MoveSensitivity(SensitivityStep);
}

void PauseMenu::MinusValSensitivity()
{
    MoveSensitivity(-SensitivityStep);
}

void PauseMenu::Flip(const Stored<bool>& setting)
{
    setting.Set(!setting.Get());
    UpdateBtns();
}

void PauseMenu::SetTraffic()
{
    Flip(QorPlayerPref::TrafficEnabled);
}

void PauseMenu::SetPostProcessing()
{
    Flip(QorPlayerPref::PostProcessing);
    PostFxController::RefreshSettings();
}

void PauseMenu::SetAntialising()
{
    Flip(QorPlayerPref::Antialiasing);
    PostFxController::RefreshSettings();
}

void PauseMenu::SetGradualGas()
{
    Flip(QorPlayerPref::GradualGas);
}

void PauseMenu::SetGradualBrake()
{
    Flip(GradualBrake);
}

void PauseMenu::SetUnits()
{
    Flip(QorPlayerPref::ShowsMiles);
}

void PauseMenu::SetAutomaticGear()
{
    Flip(QorPlayerPref::ShiftsByHand);
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->isAutomatic = !QorPlayerPref::ShiftsByHand.Get();
}
