// Reports what happens at a purchase button: the tap, and how the purchase ends. It changes nothing.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <string_view>

class StoreButton;

class IapTelemetryRelay final : public Component {
    MEMBERS_BY_NAME

public:
    static void AttachAll(SceneObject* root); // to all purchase buttons below it, once each

    // Which offer a popup sells, by the products of its buttons; empty: it sells none.
    static std::string OfferIdOf(const SceneObject* panel);
    static std::string OfferIdOfProduct(std::string_view productId);

    void Bind(StoreButton* newButton);

    // "-2" of "... BillingResponseCode = -2 ..."; empty: it says none.
    static std::string BillingResponseCode(const std::string& message);
    static const char* FailReason(int32_t reason);

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnBuyTapped();
    void OnPurchaseComplete(const std::string& productId);
    void OnPurchaseFailed(const std::string& productId, int32_t reason, const std::string& message);

    Ref<StoreButton> button;
    bool bound = false;
};
