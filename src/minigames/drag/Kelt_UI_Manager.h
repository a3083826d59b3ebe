// The display of the drag race: revs with the right moment for the next gear at the top, how far both cars
// are, the grade of each start and shift, and who has won.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/Kelt_RaceStats.h"

#include <string_view>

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
        Ref<Picture> picture;
    };

    Ref<Label> gear, speed;
    Ref<SceneObject> scale, needle;     // the whole scale is turned so that the ideal revs are at the top
    Ref<Picture> perfectZone, goodZone; // of the scale
    Ref<Picture> rim;                   // lights up when it is time
    Ref<Picture> engineHeatFill, engineFail, esp;
    Ref<SceneObject> hudPanel, raceFinishedPanel, launchHint, oveheatingEnginePanel;
    Ref<SceneObject> GasPedal, shiftButtons, RestartBtn;
    Ref<Label> shiftQualityText;
    Ref<CanvasGroup> shiftQualityPanel;
    Ref<Slider> playerProgress, opponentProgress;
    Ref<Label> opponentProgressName;
    Ref<Label> titleName, reward, restartPrice;
    Row player, opponent;

    void GearShiftUp();
    void GearShiftDown();
    void Button_Restart();
    void Button_MainMenu();

protected:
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
    void ShowResult(std::string_view title);
    static void Fill(const Row& row, const Kelt_Player& car, bool hasFinished);
    void HideHud();
    void Flash(ShiftQuality grade, bool isLaunch);

    bool listeningPlayerEvent = false;
    float scaleTurn = 0; // degrees
    float flashLeft = 0; // seconds
};
