/*
 * Fills up to three labels from the store's entry for a product, or puts the fallback price and
 * empty texts there when the product isn't available.
 */
#include "store/IAPPriceLabel.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "packages/store/StoreService.h"

KIND(IAPPriceLabel, Component)
{
    FIELD(priceText);
    FIELD(titleText);
    FIELD(descriptionText);
    FIELD(fallback);
    OPERATION(SetFromProduct);
    OPERATION(Clear);
}

void IAPPriceLabel::SetFromProduct(const std::string& product)
{
    // Asked first, because the result of Find is used below without a test of its own.
    if (!StoreService::IsAvailable(product))
        return Clear();
    HudPart::Write(priceText, StoreService::PriceText(product));
    HudPart::Write(titleText, StoreService::Find(product)->title);
    HudPart::Write(descriptionText, StoreService::Find(product)->description);
}

void IAPPriceLabel::Clear()
{
    HudPart::Write(priceText, fallback);
    HudPart::Write(titleText, "");
    HudPart::Write(descriptionText, "");
}
