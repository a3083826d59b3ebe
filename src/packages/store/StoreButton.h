// Sells one product of the app store: a click on the button of its object asks for it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <string>

class Button;

class StoreButton final : public Component {
    MEMBERS_BY_NAME

public:
    std::string productId; // with the store's prefix or without
    Ref<Button> button;    // on the screen; may be none, where code starts the purchase

    Event<std::string> onProductFetched;   // the store knows its price now
    Event<> onOrderConfirmed;              // the moment to hand the goods over
    Event<std::string> onPurchaseComplete; // the product
    Event<std::string, int32_t, std::string>
        onPurchaseFailed; // the product, a FailureReason, what the store says

    bool Sells(std::string_view id) const;
    bool HandsOver() const; // whether anybody listens to confirmed orders

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    uint32_t click = 0;
};
