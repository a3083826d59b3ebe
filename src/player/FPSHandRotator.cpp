/*
 * Shows the tool that belongs to the current hand type and plays its strokes. Switch_Hand hides
 * all tools, then shows the one that ToolOf finds, but refuses a tool while FPSArms is busy or
 * carrying. Every accepted call raises a counter, by which Switch_Hand_InTime sees whether a newer
 * choice has overtaken it.
 */
#include "player/FPSHandRotator.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/FPSArms.h"
#include "player/FirstPersonController.h"
#include "state/AudioManager.h"

#include <utility>

KIND(Hearthforge::FPSHandRotator, Component)
{
    FIELD(Hands_Parent);
    FIELD(Wrench);
    FIELD(Hammer);
    FIELD(Broom);
    FIELD(PressureWasher);
    FIELD(PolishObj);
    FIELD(Reach);
    FIELD(WasherBody);
    FIELD(WasherPlace);
    OPERATION(Switch_Hand);
    OPERATION(AnimateHand);
    OPERATION(Hide_HandParent);
    OPERATION(Show_HandParent);
}

namespace Hearthforge {

Ref<FPSHandRotator> FPSHandRotator::Instance;

void FPSHandRotator::OnCreated()
{
    Instance = this;
}

// A tool would lie across the picture of a talk.
void FPSHandRotator::OnFrame()
{
    const FirstPersonController* walker = FirstPersonController::Instance.Get();
    const bool works = walker && walker->IsEnabled();
    // Acts only when the state changes, so a Hide_HandParent or Show_HandParent in between isn't
    // undone on the next frame.
    if (Hands_Parent && std::exchange(isWorking, works) != works)
        Hands_Parent->SetActive(works);
}

// Null for the free hand, for Any and for a tool that isn't set; callers have to test it.
SceneObject* FPSHandRotator::ToolOf(Hand_Type hand_Type) const
{
    switch (hand_Type) {
    case Hand_Type::Repair:
        return Wrench.Get();
    case Hand_Type::Build:
        return Hammer.Get();
    case Hand_Type::Clean:
        return Broom.Get();
    case Hand_Type::PressureWasher:
        return PressureWasher.Get();
    case Hand_Type::Polisher:
        return PolishObj.Get();
    case Hand_Type::Free:
    case Hand_Type::Any:
        break;
    }
    return nullptr;
}

void FPSHandRotator::HideTools()
{
    for (const Ref<SceneObject>& tool : {Wrench, Hammer, Broom, PressureWasher, PolishObj})
        if (tool)
            tool->SetActive(false);
}

void FPSHandRotator::Switch_Hand(Hand_Type hand_Type)
{
    if (hand_Type != Hand_Type::Free && FPSArms::IsHandsFull()) {
        if (GameCanvas::Instance)
            GameCanvas::Instance->Show_Warning_Not("Throw the trash bag in the bin first!", false);
        return;
    }
    // Counted even if the same tool is chosen again: that too is a choice, and cancels a delayed
    // switch still waiting.
    ++choices;
    if (hand_Type == Current_HandType)
        return;
    HideTools();
    Current_HandType = hand_Type;
    SceneObject* tool = ToolOf(hand_Type);
    if (tool)
        tool->SetActive(true);
    if (Reach)
        Reach->SetActive(tool);
}

Routine FPSHandRotator::Switch_Hand_InTime(Hand_Type hand_Type, float second)
{
    // If the count is 4 here and 5 after the wait, the delayed switch is dropped. Refused calls
    // don't count, so they leave it standing.
    const int32_t choice = choices;
    co_await Wait::Seconds{second};
    if (choice == choices) // he has taken nothing else since
        Switch_Hand(hand_Type);
}

void FPSHandRotator::AnimateHand(InteractionType type)
{
    struct Work {
        Hand_Type hand;
        InteractionType type;
        // Whether a call with type None also sets this tool going: wrench and hammer answer it,
        // the broom doesn't.
        bool isMeantByNone;
        void (AudioManager::*sound)();
    };
    static constexpr Work works[] = {
        {Hand_Type::Repair, InteractionType::Repair, true, &AudioManager::Play_Audio_Reparing},
        {Hand_Type::Clean, InteractionType::Clean, false, &AudioManager::Play_Audio_Cleaning},
        {Hand_Type::Build, InteractionType::Build, true, &AudioManager::Play_Audio_Building},
    };
    const bool isNone = type == InteractionType::None;
    for (const Work& work : works) {
        if (work.hand != Current_HandType || !(work.type == type || (isNone && work.isMeantByNone)))
            continue;
        const SceneObject* tool = ToolOf(work.hand);
        ClipPlayer* stroke = tool ? tool->Get<ClipPlayer>() : nullptr;
        // A stroke under way is not restarted, but the sound below is asked for at each call.
        if (stroke && !stroke->IsPlaying())
            stroke->Play();
        if (AudioManager::Instance)
            (AudioManager::Instance.Get()->*work.sound)();
    }
}

void FPSHandRotator::KnockWithHammer()
{
    // Unlike AnimateHand, this doesn't ask which tool is in hand or whether a clip is playing.
    if (ClipPlayer* stroke = Hammer ? Hammer->Get<ClipPlayer>().Get() : nullptr)
        stroke->Play("Knock");
}

void FPSHandRotator::Hide_HandParent()
{
    Switch_Hand(Hand_Type::Free);
    // Needed as well, because Switch_Hand returns before hiding anything when the hand is already
    // free.
    HideTools();
    if (Hands_Parent)
        Hands_Parent->SetActive(false);
}

void FPSHandRotator::Show_HandParent()
{
    if (Hands_Parent)
        Hands_Parent->SetActive(true);
}

}
