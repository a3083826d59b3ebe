#include "services/StationTool.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "state/AudioManager.h"

namespace Hearthforge {

void StationTool::NotePlace(const SceneObject& tool)
{
    initialParent = tool.Parent();
    initialPose = tool.LocalPose();
}

bool StationTool::Take(SceneObject& tool, const Pose& inHand)
{
    bool& areHandsFull = HeroPlayerScript::Instance->isHoldingBox;
    if (areHandsFull)
        return false;
    areHandsFull = isHolding = true;
    takenAt = Clock::GameTime();
    tool.SetParent(&CameraScript::Instance->Object(), KeepPose::Local);
    tool.SetLocalPose(inHand);
    hand->SetActive(true);
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    AudioManager::Instance->Play_Item_Grab();
    return true;
}

bool StationTool::WasTakenWithin(double seconds) const
{
    return isHolding && Clock::GameTime() < takenAt + seconds;
}

void StationTool::HangUp(SceneObject& tool)
{
    if (std::exchange(isHolding, false) && HeroPlayerScript::Instance) {
        HeroPlayerScript::Instance->isHoldingBox = false;
        if (AudioManager::Instance) // none where the town ends
            AudioManager::Instance->Play_Item_Grab();
    }
    hand->SetActive(false);
    tool.SetParent(initialParent.Get(), KeepPose::Local);
    tool.SetLocalPose(initialPose);
}

bool StationTool::IsOutOfReach(const SceneObject& tool, float reach) const
{
    const FPSHandRotator* hands = FPSHandRotator::Instance.Get();
    return (hands && hands->Current_HandType != Hand_Type::Free) ||
           glm::distance(tool.Position(), initialParent->Position()) > reach;
}

bool StationTool::DoesPlayerFaceItsPlace() const
{
    const SceneObject& eyes = CameraScript::Instance->Object();
    const Vec3 way = initialParent->Position() - eyes.Position();
    return glm::length(way) < 2.5f && Space::AngleBetween(eyes.Forward(), way) < 30;
}

}
