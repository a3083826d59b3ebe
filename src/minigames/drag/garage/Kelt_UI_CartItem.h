// A row of the drag garage's cart.
#pragma once

#include "engine/core/Component.h"

class Kelt_UI_RemoveItem;
class Label;
struct Kelt_CartItem;

class Kelt_UI_CartItem final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> itemNameText, priceText;
    Ref<Kelt_UI_RemoveItem> remove;

    void SetItem(const Kelt_CartItem& item);
};
