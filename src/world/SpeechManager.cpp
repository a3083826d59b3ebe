/*
 * Shows one spoken line at a time in a shared panel. Show_Speach starts the line and its clock,
 * and the routine Write fills the label as game time passes. OnFrame hides the panel when the time
 * is up or the player is busy elsewhere, and twice a second has LookAfterSpeaker see whether he
 * has walked away.
 */
#include "world/SpeechManager.h"

#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "world/CivilianController.h"

KIND(SpeechManager, Component)
{
    FIELD(Panel_Speech);
    FIELD(Text_Speaker);
    FIELD(Text_SpeechText);
}

using Hearthforge::AdvancedGameManager;
using Hearthforge::FirstPersonController;
using Hearthforge::HeroPlayerScript;

Ref<SpeechManager> SpeechManager::instance;

static constexpr double ShownFor = 8, LetterTime = 0.02, SpeakerCheck = 0.5; // seconds
static constexpr float EarshotDistance = 6;                                  // metres

void SpeechManager::Show_Speach(const std::string& speech, const std::string& speaker,
                                SceneObject* speakerObject)
{
    LastSpeakerObject = speakerObject;
    lastTimePressE = Clock::GameTime();
    Text_Speaker->SetText(speaker);
    Text_SpeechText->SetText("");
    Panel_Speech->SetActive(true);
    // The former line must stop first, or two routines would write into the same label.
    lastRoutine.Stop();
    lastRoutine = StartRoutine(Write(Texts::GetOrTerm(speech)));
}

Routine SpeechManager::Write(std::string speech)
{
    const double start = Clock::GameTime();
    // This view points into the routine's own copy of the text, which lives across the waits; with
    // a reference as parameter it could outlive the text.
    std::string_view left = speech;
    for (double letters = 1; !left.empty();) {
        co_await Wait::Frame();
        // Catches up after a slow frame: 0.05 s after the start two letters are due, at 0.02 and
        // 0.04 s.
        for (; !left.empty() && Clock::GameTime() - start >= letters * LetterTime; ++letters)
            TakeCharacter(left);
        Text_SpeechText->SetText(speech.substr(0, speech.size() - left.size()));
    }
}

void SpeechManager::OnFrame()
{
    const double now = Clock::GameTime();
    if (!Panel_Speech || !Panel_Speech->IsActive())
        return;
    const FirstPersonController* walker = FirstPersonController::Instance.Get();
    const bool isPlacing =
        AdvancedGameManager::Instance->CurrentMode == AdvancedGameManager::Mode::InInventoryLocating;
    // Hints and panels need the room, and whoever sits in a car hears no more.
    if (now - lastTimePressE > ShownFor || isPlacing || (walker && !walker->IsActiveAndEnabled()))
        return Hide();
    if (now - lastTimeCheckSpeaker < SpeakerCheck)
        return;
    lastTimeCheckSpeaker = now;
    LookAfterSpeaker();
}

void SpeechManager::Hide()
{
    // Otherwise the routine would go on filling a hidden label.
    lastRoutine.Stop();
    Panel_Speech->SetActive(false);
}

// Whoever is left standing goes on his way.
void SpeechManager::LookAfterSpeaker()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    // Without a speaker or a hero there is no distance to measure, and the line stays until its
    // time is up.
    if (!LastSpeakerObject || !hero ||
        glm::distance(LastSpeakerObject->Position(), hero->Object().Position()) <= EarshotDistance)
        return;
    Hide();
    if (CivilianController* civilian = LastSpeakerObject->Get<CivilianController>())
        civilian->GoSomewhere();
    LastSpeakerObject = {};
}
