// Things that are used up by being used, and need nothing but themselves for it.
#include "engine/anim/ClipPlayer.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "player/items/FoodDrinkConsume.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/items/TakenThing.h"
#include "state/AudioManager.h"

namespace Hearthforge {

static void Grab(ItemScript& item)
{
    item.eventToInvokeWhenInteract.Raise();
    AudioManager::Instance->Play_Item_Grab();
}

static const ItemUse medKits(ItemType::MedKit, Grab);

static const ItemUse flowers(ItemType::Flower, [](ItemScript& item) {
    Grab(item);
    TakenThing::Show(item.Object());
    item.Object().Destroy();
});

static void Store(ItemScript& item)
{
    FoodDrinkConsume::SetStock(item.itemName, FoodDrinkConsume::Stock(item.itemName) + 1);
    Grab(item);
    TakenThing::Show(item.Object());
    item.Object().Destroy();
}

static const ItemUse food(ItemType::Food, Store);
static const ItemUse drinks(ItemType::Drink, Store);

static const ItemUse chores(ItemType::ItemToMaintain, [](ItemScript& item) {
    item.eventToInvokeWhenInteract.Raise();
    AudioManager::Instance->Play_Audio_PressAndHoldMaintainDone();
    item.Object().SetActive(false);
});

// It comes loose, falls, and is gone.
static Routine TearOff(Ref<ItemScript> paper)
{
    if (ClipPlayer* clip = paper->Object().GetBelow<ClipPlayer>())
        clip->Play();
    co_await Wait::Seconds{1.1f};
    Body& body = *paper->Get<Body>();
    body.SetKinematic(false);
    body.SetUsesGravity(true);
    body.SetLockedPosition(Vec3(0));
    body.SetLockedRotation(Vec3(0));
    if (SceneObject* nail = paper->Object().Child(1))
        nail->SetActive(false);
    co_await Wait::Seconds{2};
    paper->Object().Destroy();
}

static const ItemUse oldPapers(ItemType::OldPaper, [](ItemScript& item) {
    item.eventToInvokeWhenInteract.Raise();
    AudioManager::Instance->Play_audioClip_PaperCrease();
    item.isInteracted = true;
    item.StartRoutine(TearOff(&item));
});

}
