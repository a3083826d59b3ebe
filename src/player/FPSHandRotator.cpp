#include "player/FPSHandRotator.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/FPSArms.h"

KIND(Hearthforge::FPSHandRotator, Component)
{
    FIELD(Hands_Parent);
    FIELD(Wrench);
    FIELD(Hammer);
    FIELD(Broom);
    FIELD(PressureWasher);
    FIELD(PolishObj);
    FIELD(Karcher);
    FIELD(KarcherPosition);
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
    if (hand_Type == Current_HandType)
        return;
    HideTools();
    Current_HandType = hand_Type;
    if (SceneObject* tool = ToolOf(hand_Type))
        tool->SetActive(true);
}

Routine FPSHandRotator::Switch_Hand_InTime(Hand_Type hand_Type, float second)
{
    co_await Wait::Seconds{second};
    Switch_Hand(hand_Type);
}

void FPSHandRotator::AnimateHand(InteractionType type)
{
    const bool isAnyWork = type == InteractionType::None;
    const bool fits =
        (Current_HandType == Hand_Type::Repair && (isAnyWork || type == InteractionType::Repair)) ||
        (Current_HandType == Hand_Type::Build && (isAnyWork || type == InteractionType::Build)) ||
        (Current_HandType == Hand_Type::Clean && type == InteractionType::Clean);
    SceneObject* tool = fits ? ToolOf(Current_HandType) : nullptr;
    ClipPlayer* stroke = tool ? tool->Get<ClipPlayer>() : nullptr;
    if (stroke && !stroke->IsPlaying())
        stroke->Play();
}

void FPSHandRotator::Hide_HandParent()
{
    Switch_Hand(Hand_Type::Free);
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
