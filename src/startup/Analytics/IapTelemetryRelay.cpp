#include "startup/Analytics/IapTelemetryRelay.h"

#include "engine/core/SceneObject.h"
#include "packages/store/StoreButton.h"

std::string IapTelemetryRelay::OfferIdOf(const SceneObject* panel)
{
    if (panel)
        for (const StoreButton* button : panel->GetAllBelow<StoreButton>(true)) {
            std::string offer = OfferIdOfProduct(button->productId);
            if (!offer.empty())
                return offer;
        }
    return {};
}

std::string IapTelemetryRelay::OfferIdOfProduct(std::string_view productId)
{
    for (const std::string_view offer : {"starterpack", "specialoffer", "propack", "exoticpack"})
        if (productId.ends_with(offer))
            return std::string(offer);
    return {};
}
