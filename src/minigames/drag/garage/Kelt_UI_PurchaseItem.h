// A button that puts an item of the drag garage into the cart, or one like it out.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

class Label;

class Kelt_UI_PurchaseItem final : public Component {
    MEMBERS_BY_NAME

public:
    Kelt_CartItem item;
    Ref<SceneObject> pricePanel;
    Ref<Label> priceText;
    Ref<SceneObject> boughtMark, chosenMark; // it is his, or in the cart
    bool isPurchased = false;

    bool CheckPurchase(); // whether he has it

protected:
    void OnCreated() override;
    void OnEnabled() override { CheckPurchase(); }
};
