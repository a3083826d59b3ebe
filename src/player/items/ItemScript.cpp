#include "player/items/ItemScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "meta/FirstUseHint.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/items/ItemRefusal.h"
#include "player/items/ItemTypeExtensions.h"
#include "player/items/ItemUse.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"
#include "trading/SellerCarSpawn.h"

KIND(Hearthforge::ItemScript, Component)
{
    FIELD(itemType);
    FIELD(itemName);
    FIELD(interactionType);
    FIELD(eventToInvokeWhenInteract);
    FIELD(NeededHandType);
    FIELD(isInteracted);
    FIELD(imageToFill);
    FIELD(sprite);
    OPERATION(Interact);
    OPERATION(ActivateCollidersAndRigidbody);
    OPERATION(DeactivateCollidersAndRigidbody);
}

namespace Hearthforge {

static constexpr double PauseBetweenUses = 0.5; // seconds

void ItemScript::OnStarted()
{
    FirstUseHint::Attach(*this);
    const ItemToMaintainScript* chore = Get<ItemToMaintainScript>();
    const bool isLitter = itemType == ItemType::Trash || itemType == ItemType::TrashBag;
    if (isLitter && chore && !chore->PlayerPrefKey.empty() && Prefs::Has(chore->PlayerPrefKey))
        Object().SetActive(false);
}

void ItemScript::OnDestroyed()
{
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (hero && hero->InteractableObject == this)
        hero->InteractableObject = {};
}

std::string ItemScript::Name() const
{
    const bool isCar = itemType == ItemType::Car || itemType == ItemType::TowingCar;
    const CarCustomization* car = isCar ? Get<CarCustomization>().Get() : nullptr;
    if (car && !car->isTowingCar && CarsInfo::Row(car->CarId))
        return NamesV2::Car(car->CarId);
    return itemName.empty() ? ItemTypeExtensions::StringName(itemType) : itemName;
}

// --- using it ----------------------------------------------------------------------------------------------

bool ItemScript::IsTooSoon()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    return hero && Clock::GameTime() - hero->LastInteractedTime < PauseBetweenUses;
}

void ItemScript::LetNextFollow()
{
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->LastInteractedTime = -1;
}

void ItemScript::Interact()
{
    if (IsTooSoon())
        return;
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->LastInteractedTime = Clock::GameTime();
    const Ref<GameCanvas> hud = GameCanvas::Instance;
    if (const std::optional<ItemRefusal> refusal = ItemRefusal::Of(*this)) {
        if (hud && !refusal->message.empty())
            hud->Show_Warning_Not(refusal->message, false);
        if (refusal->keepsPrompt)
            return;
    } else if (const ItemUse::Action use = ItemUse::Of(itemType)) {
        use(*this); // which may destroy it
    }
    if (hud)
        hud->Hide_Warning();
}

SceneObject* ItemScript::FirstOf(ItemType type)
{
    for (const ItemScript* item : Find::All<ItemScript>())
        if (item->itemType == type)
            return &item->Object();
    return nullptr;
}

ItemScript* ItemScript::SellerOf(const SceneObject& car)
{
    for (const SellerCarSpawn* spot : Find::All<SellerCarSpawn>())
        if (spot->car_container == &car && spot->HasCarForSale() && &spot->Object() != &car)
            return spot->Get<ItemScript>();
    return nullptr;
}

bool ItemScript::TalkToSellerOf(const SceneObject& car)
{
    ItemScript* seller = SellerOf(car);
    if (!seller)
        return false;
    LetNextFollow();
    seller->Interact();
    return true;
}

// --- what lies loose ---------------------------------------------------------------------------------------

void ItemScript::ActivateCollidersAndRigidbody()
{
    Object().SetLocalScale(Vec3(1));
    for (Collider* collider : Object().GetAllBelow<Collider>(true)) {
        collider->SetEnabled(true);
        Object().SetTag("Item");
    }
    if (Body* body = Get<Body>()) {
        body->SetKinematic(false);
        body->SetUsesGravity(true);
    }
}

void ItemScript::DeactivateCollidersAndRigidbody()
{
    for (Collider* collider : Object().GetAllBelow<Collider>(true)) {
        collider->SetEnabled(false);
        Object().SetTag("Untagged");
    }
    if (Body* body = Get<Body>()) {
        body->SetKinematic(true);
        body->SetUsesGravity(false);
    }
}

}
