// What comes of litter that is cleared away.
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/yard/YardCleanupObjective.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"

namespace Hearthforge {

static constexpr int32_t TrashExperience = 3, TrashGems = 1;

static const ItemUse litter(ItemType::Trash, [](ItemScript& item) {
    const Ref<SceneObject> piece = &item.Object();
    item.eventToInvokeWhenInteract.Raise();
    item.CompleteTrashCleanup("Cleaned!");
    if (piece)
        piece->SetActive(false);
});

static bool BelongsToYard(const ItemScript& item)
{
    const ItemToMaintainScript* chore = item.Get<ItemToMaintainScript>();
    return chore && chore->isTutorialCount;
}

void ItemScript::CompleteTrashCleanup(const std::string& message)
{
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Audio_PressAndHoldMaintainDone();
    const bool isOfYard = BelongsToYard(*this);
    if (isOfYard && EconomyService::IsV2() && TutorialV2::Step() == TutorialStep::OpenOffice)
        TutorialV2::YardPieceDone();
    else if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(message, true);
    GrantTrashReward("yard_trash");
    if (EconomyService::IsV2() && FPSHandRotator::Instance && !FPSArms::IsHandsFull())
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    if (isOfYard)
        YardCleanupObjective::Refresh();
}

int32_t ItemScript::CompleteTrashCleanupByWorker()
{
    GrantTrashReward("homeless_trash");
    if (BelongsToYard(*this))
        YardCleanupObjective::Refresh();
    return TrashCoins;
}

void ItemScript::GrantTrashReward(const std::string& source)
{
    const ItemToMaintainScript* chore = Get<ItemToMaintainScript>();
    if (chore && !chore->PlayerPrefKey.empty())
        Prefs::SetInt(chore->PlayerPrefKey, 1);
    if (EconomyService::IsV2())
        return Prefs::Save();
    AdvancedGameManager* wallet = AdvancedGameManager::Instance.Get();
    if (!wallet)
        return;
    const EconReason reason{"cleanup", source};
    wallet->Get(CollactableType::Experience, TrashExperience);
    wallet->Get(CollactableType::Money, TrashCoins, reason);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_SpendGetExperience(TrashExperience);
    wallet->Get(CollactableType::Gems, TrashGems, reason);
}

}
