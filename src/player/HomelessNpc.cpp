#include "player/HomelessNpc.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "player/HomelessPopup.h"
#include "player/ItemScript.h"
#include "player/ItemUse.h"
#include "state/EconomyService.h"

#include <algorithm>

RECORD(HomelessNpc::Spot)
{
    FIELD(position);
    FIELD(yaw);
}

KIND(HomelessNpc, Component)
{
    FIELD(spots);
}

Ref<HomelessNpc> HomelessNpc::Instance;

void HomelessNpc::OnDealershipLoaded()
{
    if (EconomyService::IsV2())
        return;
    if (!Instance)
        if (const SceneObject* man = Content::Template("npc/homeless"))
            man->Instantiate(nullptr);
    if (Instance)
        Instance->PlaceOnSpot();
}

void HomelessNpc::PlaceOnSpot()
{
    if (spots.empty())
        return;
    const int32_t level = Prefs::GetInt("DealershipUpgradeLevel");
    const Spot& spot = spots[size_t(std::clamp(level, 0, int32_t(spots.size()) - 1))];
    Object().SetPositionAndRotation(spot.position, Space::Yaw(spot.yaw));
    Get<Animator>()->Play("SitIdle");
}

static const Hearthforge::ItemUse homeless(Hearthforge::ItemType::Homeless,
                                           [](Hearthforge::ItemScript& item) {
                                               item.Get<HomelessNpc>()->Interact();
                                           });

void HomelessNpc::Interact()
{
    HomelessPopup::Open();
}

static void Answer(std::string_view term, bool isPositive)
{
    if (Hearthforge::GameCanvas* hud = Hearthforge::GameCanvas::Instance.Get())
        hud->Show_Warning_Not(Texts::Get(term), isPositive);
}

void HomelessNpc::OnGiven()
{
    Answer("Homeless_ThanksGift", true);
}

void HomelessNpc::OnHired()
{
    Answer("Homeless_ThanksHire", true);
}

void HomelessNpc::OnFired()
{
    Answer("Homeless_Fired", false);
}
