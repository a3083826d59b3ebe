#include "packages/store/StoreButton.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "packages/store/StoreService.h"

KIND(StoreButton, Component)
{
    FIELD(productId);
    FIELD(button);
    FIELD(onProductFetched);
    FIELD(onOrderConfirmed);
    FIELD(onPurchaseComplete);
    FIELD(onPurchaseFailed);
}

void StoreButton::OnCreated()
{
    if (!button)
        button = Get<Button>();
    if (button)
        click = button->onClick.Add(this, [this] { StoreService::Purchase(productId, this); });
    StoreService::Register(*this);
}

void StoreButton::OnDestroyed()
{
    if (button)
        button->onClick.Remove(click);
}

bool StoreButton::Sells(std::string_view id) const
{
    const auto bare = [](std::string_view text) {
        return text.starts_with(StoreService::ProductPrefix) ? text.substr(StoreService::ProductPrefix.size())
                                                             : text;
    };
    return bare(productId) == bare(id);
}

bool StoreButton::HandsOver() const
{
    return !onOrderConfirmed.authored.empty() || onOrderConfirmed.RuntimeCount() > 0;
}
