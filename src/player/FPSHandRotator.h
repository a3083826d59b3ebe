// The hand before the player's eyes, with the tool that he works with.
#pragma once

#include "engine/core/Component.h"
#include "player/Hand_Type.h"
#include "player/items/InteractionType.h"

namespace Hearthforge {

class FPSHandRotator final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<FPSHandRotator> Instance;

    Ref<SceneObject> Hands_Parent;
    Ref<SceneObject> Wrench;
    Ref<SceneObject> Hammer;
    Ref<SceneObject> Broom;
    Ref<SceneObject> PressureWasher;
    Ref<SceneObject> PolishObj;
    Ref<SceneObject> Reach;       // there while he holds a tool: see CarDetectionCollider
    Ref<SceneObject> WasherBody;  // the pressure washer's, on its wheels
    Ref<SceneObject> WasherPlace; // where it is hung up
    Hand_Type Current_HandType = Hand_Type::Free;

    void Switch_Hand(Hand_Type hand_Type); // refused while the hands are full, except to the free hand
    Routine Switch_Hand_InTime(Hand_Type hand_Type, float second);
    void AnimateHand(InteractionType type); // one stroke of work, where the tool fits it

    void KnockWithHammer(); // two blows, from the beginning

    void Hide_HandParent();
    void Show_HandParent();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    SceneObject* ToolOf(Hand_Type hand_Type) const;
    void HideTools();

    int32_t choices = 0; // of a tool
    bool isWorking = true;
};

}
