#include "player/yard/TrashBag.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "hud/GameCanvas.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "world/OutlineEffectBuyer.h"

KIND(TrashBag, Component)
{
    FIELD(knot);
    FIELD(gripPoint);
    FIELD(carryYaw);
    FIELD(carryScale);
    FIELD(holdStill);
    FIELD(carryEuler);
}

using namespace Hearthforge;

static const ItemUse trashBags(ItemType::TrashBag, [](ItemScript& item) { item.Get<TrashBag>()->PickUp(); });

void TrashBag::OnCreated()
{
    item = Get<ItemScript>();
    home = Object().Parent();
    rest = Object().LocalPose();
    restTag = Object().Tag();
}

void TrashBag::OnDestroyed()
{
    if (FPSArms* arms = FPSArms::Instance.Get())
        arms->Lose(*this);
}

bool TrashBag::IsWaiting() const
{
    return !picked && Object().IsActive();
}

Vec3 TrashBag::KnotPosition() const
{
    return knot ? knot->Position() : Object().PointToWorld(gripPoint);
}

void TrashBag::SetRestPosition(const Vec3& worldPosition)
{
    rest.position = home ? home->PointToLocal(worldPosition) : worldPosition;
    if (!picked)
        Object().SetLocalPosition(rest.position);
}

// --- taken -------------------------------------------------------------------------------------------------

bool TrashBag::TellIfCarried()
{
    const bool isCarried = FPSArms::Instance && FPSArms::Instance->IsCarrying();
    if (isCarried)
        GameCanvas::Instance->Show_Warning_Not("Throw the trash in the bin first!", false);
    return isCarried;
}

void TrashBag::PickUp()
{
    FPSArms* arms = FPSArms::Instance.Get();
    if (picked || !arms)
        return;
    if (TellIfCarried())
        return;
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    if (!arms->PickUp(*this))
        return;
    MarkTaken();
    GameCanvas::Instance->Hide_Warning();
}

bool TrashBag::TakeByWorker()
{
    if (!IsWaiting())
        return false;
    MarkTaken();
    return true;
}

void TrashBag::MarkTaken()
{
    picked = true;
    if (item)
        item->isInteracted = true;
    SetGlows(false);
    disabledColliders.clear();
    for (Collider* collider : Object().GetAllBelow<Collider>(true))
        if (collider->IsEnabled()) {
            collider->SetEnabled(false);
            disabledColliders.push_back(collider);
        }
    Object().SetTag("Untagged");
}

void TrashBag::SetGlows(bool glows)
{
    if (OutlineEffectBuyer* glow = Get<OutlineEffectBuyer>())
        glow->SetEnabled(glows);
}

// --- given back --------------------------------------------------------------------------------------------

void TrashBag::MakeUsable()
{
    for (const Ref<Collider>& collider : disabledColliders)
        if (collider)
            collider->SetEnabled(true);
    disabledColliders.clear();
    Object().SetTag(restTag);
    picked = false;
    if (item)
        item->isInteracted = false;
}

void TrashBag::BackToSpot(bool lying)
{
    Object().SetParent(home.Get(), KeepPose::Local);
    Object().SetLocalPose(rest);
    MakeUsable();
    SetGlows(true);
    Object().SetActive(lying);
}

void TrashBag::OnThrownIntoBin()
{
    if (home)
        BackToSpot(false);
    item->CompleteTrashCleanup("Thrown away!");
    if (!home)
        Object().Destroy();
}

int32_t TrashBag::OnThrownIntoBinByWorker()
{
    if (home)
        BackToSpot(false);
    const int32_t coins = item->CompleteTrashCleanupByWorker();
    if (!home)
        Object().Destroy();
    return coins;
}

void TrashBag::DropBackAtSpot()
{
    if (!picked)
        return;
    if (home)
        return BackToSpot(true);
    Object().SetParent(nullptr);
    MakeUsable();
}
