// Writes what the store says of a product: its price, name and description.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;

class IAPPriceLabel final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> priceText, titleText, descriptionText; // each may be none
    std::string fallback = "0.99 usd";                // where the store doesn't know it

    void SetFromProduct(const std::string& product);
    void Clear();
};
