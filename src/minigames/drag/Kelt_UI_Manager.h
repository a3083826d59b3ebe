// The display of the drag race: revs with the right moment for the next gear at the top, how far both cars
// are, the grade of each start and shift, and who has won.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/Kelt_RaceStats.h"

#include <string_view>

class Button;
class CanvasGroup;
class Kelt_Player;
class Label;
class Picture;
class Slider;

class Kelt_UI_Manager final : public Component {
    MEMBERS_BY_NAME

public:
    struct Row {
        Ref<Label> name, distance, time, to100;
        Ref<SceneObject> frame; // around who has won
    };

    Ref<Label> gear, speed;
    Ref<SceneObject> scale, needle; // the whole scale is turned so that the ideal revs are at the top
    Ref<Picture> perfectZone, goodZone, redZone; // of the scale
    Ref<Picture> rim, pointer;                   // light up when it is time...
    Ref<Button> shiftUp;                         // ...and so does this
    Ref<Picture> engineHeatFill, engineFail, esp;
    Ref<SceneObject> hudPanel, countdownPanel, raceFinishedPanel, launchHint, oveheatingEnginePanel;
    Ref<SceneObject> firstTimeTutorial, mobileTutorial; // each is shown once, and the race waits for it
    Ref<SceneObject> celebration;                       // behind the result of who has won
    Ref<SceneObject> GasPedal, shiftButtons, RestartBtn;
    Ref<Label> shiftQualityText;
    Ref<CanvasGroup> shiftQualityPanel;
    Ref<Slider> playerProgress, opponentProgress;
    Ref<Label> opponentProgressName;
    Ref<Label> titleName, reward, prize, restartPrice; // the reward comes from the stake
    Row player, opponent;

    void GearShiftUp();
    void GearShiftDown();
    void Button_Restart();
    void Button_MainMenu();
    void CloseTutorial();

protected:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    static Kelt_Player* Own();
    void Listen(Kelt_Player& car);
    void ShowRevs(const Kelt_Player& car, float seconds);
    void ShowWarnings(const Kelt_Player& car, float seconds);
    void OnPlayerFinished();
    void OnPlayerTotaled();
    void OnGamePaused(bool state) const;
    void ShowResult(std::string_view title);
    static void Fill(const Row& row, const Kelt_Player& car, bool hasFinished);
    void HideHud();
    void HideCountdown();
    void Flash(ShiftQuality grade, bool isLaunch);

    bool listeningPlayerEvent = false;
    float scaleTurn = 0; // degrees
    float flashLeft = 0; // seconds
    double lastShiftUp = -1;
};
