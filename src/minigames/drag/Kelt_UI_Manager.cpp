#include "minigames/drag/Kelt_UI_Manager.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "hud/HudPart.h"
#include "minigames/DragRacePopup.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Events.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "minigames/drag/Kelt_Player.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/AdvancedGameManager.h"
#include "ui/Utils.h"
#include "ui/menus/PauseMenu.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

RECORD(Kelt_UI_Manager::Row)
{
    FIELD(name);
    FIELD(distance);
    FIELD(time);
    FIELD(to100);
    FIELD(frame);
}
KIND(Kelt_UI_Manager, Component)
{
    FIELD(gear);
    FIELD(speed);
    FIELD(scale);
    FIELD(needle);
    FIELD(perfectZone);
    FIELD(goodZone);
    FIELD(redZone);
    FIELD(rim);
    FIELD(pointer);
    FIELD(shiftUp);
    FIELD(engineHeatFill);
    FIELD(engineFail);
    FIELD(esp);
    FIELD(hudPanel);
    FIELD(countdownPanel);
    FIELD(firstTimeTutorial);
    FIELD(mobileTutorial);
    FIELD(celebration);
    FIELD(raceFinishedPanel);
    FIELD(launchHint);
    FIELD(oveheatingEnginePanel);
    FIELD(GasPedal);
    FIELD(shiftButtons);
    FIELD(RestartBtn);
    FIELD(shiftQualityText);
    FIELD(shiftQualityPanel);
    FIELD(playerProgress);
    FIELD(opponentProgress);
    FIELD(opponentProgressName);
    FIELD(titleName);
    FIELD(reward);
    FIELD(prize);
    FIELD(restartPrice);
    FIELD(player);
    FIELD(opponent);
    OPERATION(GearShiftUp);
    OPERATION(GearShiftDown);
    HANDLER(Button_Continue, Find::First<PauseMenu>()->ResumeGame());
    OPERATION(Button_Restart);
    OPERATION(Button_MainMenu);
    OPERATION(CloseTutorial);
}

using Hearthforge::AdvancedGameManager;
using HudPart::Show;
using HudPart::Write;

static constexpr Color Green{0.33f, 0.8f, 0.45f, 1}, Yellow{1, 0.8f, 0.27f, 1}, Red{0.9f, 0.24f, 0.35f, 1};
static constexpr Color Dim{0.15f, 0.2f, 0.37f, 1};
static constexpr Color Almost{0.58f, 0.5f, 0.32f, 1}; // darker than green: not everybody tells them apart

static constexpr float StaysFor = 1.5f; // seconds, what is over

using Space::Clamp01;

static void Fade(const Ref<Picture>& lamp, const Color& wanted, float part)
{
    if (lamp)
        lamp->SetColor(Mix(lamp->GetColor(), wanted, Clamp01(part)));
}

Kelt_Player* Kelt_UI_Manager::Own()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    return race ? race->spawnedPlayerVehicle.Get() : nullptr;
}

void Kelt_UI_Manager::OnEnabled()
{
    Show(GasPedal, AdvancedGameManager::IsTouchPlay());
    Kelt_Events::OnCountdownStarted.Add(this, [this](float) { Show(countdownPanel, true); });
    Kelt_Events::OnRaceStarted.Add(this, [this] {
        CallLater(&Kelt_UI_Manager::HideCountdown, StaysFor);
        Show(GasPedal, false);
        Show(launchHint, false);
        Show(shiftButtons, true);
    });
    Kelt_Events::OnPlayerFinished.Add(this, [this] { OnPlayerFinished(); });
    Kelt_Events::OnPlayerTotaled.Add(this, [this](const Ref<Kelt_Player>&) { OnPlayerTotaled(); });
    Kelt_Events::OnGamePaused.Add(this, [this](bool state) { OnGamePaused(state); });
    Kelt_Events::OnOpponentFinished.Add(
        this, [this] { Fill(opponent, *Kelt_GameplayManager::Instance()->spawnedOpponentVehicle, true); });
}

void Kelt_UI_Manager::OnDisabled()
{
    Kelt_Events::OnCountdownStarted.RemoveAllOf(this);
    Kelt_Events::OnRaceStarted.RemoveAllOf(this);
    Kelt_Events::OnPlayerFinished.RemoveAllOf(this);
    Kelt_Events::OnPlayerTotaled.RemoveAllOf(this);
    Kelt_Events::OnGamePaused.RemoveAllOf(this);
    Kelt_Events::OnOpponentFinished.RemoveAllOf(this);
}

// The first race of each kind of player waits until he has read how it is done.
void Kelt_UI_Manager::OnStarted()
{
    const bool isTouch = AdvancedGameManager::IsTouchPlay();
    const Ref<SceneObject>& tutorial = isTouch ? mobileTutorial : firstTimeTutorial;
    Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    if (!race || !tutorial ||
        (isTouch ? Kelt_API::GetFirstMobileTutorial() : Kelt_API::GetFirstGameTutorial()))
        return;
    isTouch ? Kelt_API::SetMobileTutorial() : Kelt_API::SetFirstGameTutorial();
    tutorial->SetActive(true);
    race->isHeld = true;
}

void Kelt_UI_Manager::CloseTutorial()
{
    Show(firstTimeTutorial, false);
    Show(mobileTutorial, false);
    Kelt_GameplayManager::Instance()->isHeld = false;
}

void Kelt_UI_Manager::Listen(Kelt_Player& car)
{
    listeningPlayerEvent = true;
    car.onShifted.Add(this, [this](ShiftQuality grade) { Flash(grade, false); });
    car.onLaunched.Add(this, [this](LaunchQuality grade) { Flash(grade, true); });
    if (const Kelt_Player* other = Kelt_GameplayManager::Instance()->spawnedOpponentVehicle.Get())
        Write(opponentProgressName, other->vehicleNickname);
}

void Kelt_UI_Manager::OnLateFrame()
{
    constexpr float FadesOver = 0.45f; // the last part of a grade's second
    Kelt_Player* car = Own();
    if (!car)
        return;
    if (!listeningPlayerEvent)
        Listen(*car);
    const float seconds = Clock::GameFrame();
    ShowRevs(*car, seconds);
    ShowWarnings(*car, seconds);
    playerProgress->SetValueSilently(car->progress);
    if (const Kelt_Player* other = Kelt_GameplayManager::Instance()->spawnedOpponentVehicle.Get())
        opponentProgress->SetValueSilently(other->progress);
    flashLeft = std::max(flashLeft - seconds, 0.0f);
    shiftQualityPanel->SetAlpha(Clamp01(flashLeft / FadesOver));
}

// Degrees clockwise from the top, of a scale of 270 that begins at the lower left.
static float AngleOf(float revs, float most)
{
    return most > 0 ? 270 * Clamp01(revs / most) - 135 : -135;
}

// A ring from the top clockwise, turned to where the zone begins.
static void ShowZone(const Ref<Picture>& zone, float ideal, float halfWidth, float most)
{
    const float from = AngleOf(ideal - halfWidth, most), to = AngleOf(ideal + halfWidth, most);
    zone->SetFillAmount((to - from) / 360);
    zone->Object().SetLocalRotation(Space::FromEuler({0, 0, -from}));
}

// Revs by which the needle shakes while the wheels spin.
static float Tremble(const Kelt_Player& car)
{
    constexpr float Part = 0.0175f, Quickness = 25;
    const Kelt_LaunchGripController* launch = car.Get<Kelt_LaunchGripController>();
    const bool shakes = launch && launch->burnouting && car.rpm >= car.maxrpm / 2;
    return shakes ? float(std::sin(Clock::GameTime() * Quickness)) * Part * car.maxrpm : 0;
}

void Kelt_UI_Manager::ShowRevs(const Kelt_Player& car, float seconds)
{
    constexpr float Perfect = 250, Good = 500, Limit = 125, Turning = 6;
    const float ideal = car.gearN ? car.optimalLaunchRPM : car.optimalGearRPM;
    const float wanted = AngleOf(ideal, car.maxrpm);
    scaleTurn += (wanted - scaleTurn) * (scaleTurn == 0 ? 1 : Clamp01(Turning * seconds));
    scale->SetLocalRotation(Space::FromEuler({0, 0, scaleTurn}));
    needle->SetLocalRotation(Space::FromEuler({0, 0, -AngleOf(car.rpm + Tremble(car), car.maxrpm)}));
    ShowZone(perfectZone, ideal, Perfect, car.maxrpm);
    ShowZone(goodZone, ideal, Good, car.maxrpm);
    ShowZone(redZone, car.maxrpm - Limit, Limit, car.maxrpm);
    Write(gear, car.gearN ? "N" : fmt::to_string(car.gear));
    Write(speed, fmt::format("{:.0f} {}", DriverHands::InHisUnit(car.speed), DriverHands::UnitName()));

    const float missed = std::abs(car.rpm - ideal);
    const bool isPerfect = car.gearN ? missed <= Perfect : car.perfectRPMToShift;
    const bool isGood = car.gearN ? missed <= Good : car.goodRPMToShift;
    const Color light = isPerfect ? Green : isGood ? Almost : Dim;
    Fade(rim, light, 12 * seconds);
    Fade(pointer, isPerfect || isGood ? light : Color(), 12 * seconds);
    shiftUp->colors.normal = shiftUp->colors.hovered = isPerfect ? Green : Dim;
}

void Kelt_UI_Manager::ShowWarnings(const Kelt_Player& car, float seconds)
{
    constexpr float Blinking = 25, WarnsFrom = 0.15f, Bears = 3;
    const float heat = Clamp01((Bears - car.timeToBreakEngine) / Bears);
    engineHeatFill->SetFillAmount(heat * 0.75f); // of the ring, as far as the scale goes
    Show(oveheatingEnginePanel, heat > WarnsFrom && !car.engineBlown);
    Fade(engineFail, car.engineBlown ? Red : Dim, Blinking * seconds);
    Fade(esp, car.ESPEngaged ? Yellow : Dim, Blinking * seconds);
}

void Kelt_UI_Manager::Flash(ShiftQuality grade, bool isLaunch)
{
    static constexpr const char* Shifts[]{"Bad", "Good", "Perfect!"};
    static constexpr const char* Launches[]{"Bad Launch!", "Good Launch!", "Perfect Launch!"};
    static constexpr Color Colors[]{Red, Yellow, Green};
    shiftQualityText->SetTerm((isLaunch ? Launches : Shifts)[size_t(grade)]);
    shiftQualityText->SetColor(Colors[size_t(grade)]);
    flashLeft = 1;
}

// --- the result --------------------------------------------------------------------------------------------

void Kelt_UI_Manager::HideHud()
{
    Show(hudPanel, false);
}

void Kelt_UI_Manager::HideCountdown()
{
    Show(countdownPanel, false);
}

void Kelt_UI_Manager::ShowResult(std::string_view title)
{
    CallLater(&Kelt_UI_Manager::HideHud, StaysFor);
    Show(raceFinishedPanel, true);
    titleName->SetTerm(title);
    Write(restartPrice, Utils::FormatPrice(Kelt_GameplayManager::RestartPrice(), false));
    const Kelt_Player* car = Own();
    const bool hasWon = car && Kelt_API::IsPlayerWinner(*car);
    Show(celebration, hasWon);
    Show(player.frame, hasWon);
    Show(opponent.frame, !hasWon);
}

void Kelt_UI_Manager::Fill(const Row& row, const Kelt_Player& car, bool hasFinished)
{
    const auto time = Kelt_TimeUtility::ConvertSecondsToTimeFormat;
    const Kelt_RaceStats& stats = car.raceStats;
    Write(row.name, car.vehicleNickname);
    Write(row.distance, hasFinished ? fmt::format("{:.1f} m", stats.totalDistance) : " - ");
    Write(row.time, hasFinished ? time(stats.totalTime) : " - ");
    Write(row.to100, hasFinished ? time(stats.timeFrom0to100) : " - ");
}

void Kelt_UI_Manager::OnPlayerFinished()
{
    const Kelt_Player* car = Own();
    if (!car)
        return;
    const bool hasWon = Kelt_API::IsPlayerWinner(*car);
    ShowResult(hasWon ? "You Won The Race" : "You Lost The Race");
    Fill(player, *car, true);
    if (const Kelt_Player* other = Kelt_GameplayManager::Instance()->spawnedOpponentVehicle.Get();
        other && other->controlState == ControlState::Enabled)
        Fill(opponent, *other, false); // until he comes
    Write(reward,
          hasWon ? fmt::format("{}{}", Texts::GetOrTerm("Reward: $ "), Kelt_GameplayManager::DragBetPayout())
                 : Texts::GetOrTerm("Reward: $0"));
    if (hasWon)
        Write(prize, fmt::format("{}{}", Texts::GetOrTerm("Winner's prize: $ "),
                                 Kelt_GameplayManager::Instance()->winReward));
    Show(RestartBtn, !hasWon);
}

// Once there is a result, it stays alone.
void Kelt_UI_Manager::OnGamePaused(bool state) const
{
    Show(hudPanel, !state && !raceFinishedPanel->IsActive());
}

void Kelt_UI_Manager::OnPlayerTotaled()
{
    ShowResult("Engine Blown Out!");
    Write(reward, "");
    Fill(player, *Own(), false);
    if (const Kelt_Player* other = Kelt_GameplayManager::Instance()->spawnedOpponentVehicle.Get())
        Fill(opponent, *other, false);
    Show(RestartBtn, true);
}

// --- buttons -----------------------------------------------------------------------------------------------

void Kelt_UI_Manager::GearShiftUp()
{
    constexpr double DoubleTap = 0.35; // seconds: the needle needs longer for the next gear
    if (Clock::GameTime() < lastShiftUp + DoubleTap)
        return;
    lastShiftUp = Clock::GameTime();
    if (Kelt_Player* car = Own())
        car->ShiftUp();
}

void Kelt_UI_Manager::GearShiftDown()
{
    if (Kelt_Player* car = Own())
        car->ShiftDown();
}

void Kelt_UI_Manager::Button_Restart()
{
    Kelt_GameplayManager::Instance()->Restart();
    Show(RestartBtn, Kelt_GameplayManager::CanPayRestart());
}

void Kelt_UI_Manager::Button_MainMenu()
{
    Kelt_GameplayManager::Instance()->MainMenu();
}
