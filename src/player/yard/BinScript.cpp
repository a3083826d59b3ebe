#include "player/yard/BinScript.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "player/items/BoxScript.h"
#include "player/items/ItemScript.h"

KIND(Hearthforge::BinScript, Component)
{
    FIELD(trashBags);
    FIELD(Boxes);
}

namespace Hearthforge {

static void ShowNext(const std::vector<Ref<SceneObject>>& stages)
{
    for (const Ref<SceneObject>& stage : stages)
        if (!stage->IsActiveItself())
            return stage->SetActive(true);
}

void BinScript::OnTriggerEntered(Collider& visitor)
{
    ItemScript* bin = Get<ItemScript>();
    const ItemScript* thrown = visitor.Object().HasTag("Item") ? visitor.Get<ItemScript>().Get() : nullptr;
    const BoxScript* box =
        thrown && thrown->itemType == ItemType::Box ? thrown->Get<BoxScript>().Get() : nullptr;
    const bool isThrown = box && !box->isHolding && box->rigidbody && !box->rigidbody->IsKinematic();
    if (!bin || !bin->IsEnabled() || !isThrown)
        return;
    bin->eventToInvokeWhenInteract.Raise();
    if (thrown->itemName == "Box")
        ShowNext(Boxes);
    else if (thrown->itemName == "Plastic Barrel Trash")
        ShowNext(trashBags);
    visitor.Object().Destroy();
}

}
