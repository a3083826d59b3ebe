#include "startup/Analytics/IapTelemetryRelay.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreService.h"
#include "startup/Analytics/Telemetry.h"

#include <exception>
#include <regex>
#include <utility>

KIND(IapTelemetryRelay, Component) {}

void IapTelemetryRelay::AttachAll(SceneObject* root)
{
    if (root)
        for (StoreButton* each : root->GetAllBelow<StoreButton>(true))
            each->Object().GetOrAdd<IapTelemetryRelay>()->Bind(each);
}

std::string IapTelemetryRelay::OfferIdOf(const SceneObject* panel)
{
    if (panel)
        for (const StoreButton* each : panel->GetAllBelow<StoreButton>(true)) {
            std::string offer = OfferIdOfProduct(each->productId);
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

// --- listening ---------------------------------------------------------------------------------------------

void IapTelemetryRelay::OnCreated()
{
    if (const auto found = Object().GetBelow<StoreButton>(true))
        Bind(found);
}

void IapTelemetryRelay::Bind(StoreButton* newButton)
{
    if (bound || !newButton)
        return;
    bound = true;
    button = newButton;
    if (!button->button)
        button->button = button->Get<Button>(); // it may not have been created yet
    button->onPurchaseComplete.Add(this, [this](const std::string& id) { OnPurchaseComplete(id); });
    button->onPurchaseFailed.Add(this,
                                 [this](const std::string& id, int32_t reason, const std::string& message) {
                                     OnPurchaseFailed(id, reason, message);
                                 });
    if (button->button)
        button->button->onClick.Add(this, [this] { OnBuyTapped(); });
}

void IapTelemetryRelay::OnDestroyed()
{
    if (!button)
        return;
    button->onPurchaseComplete.RemoveAllOf(this);
    button->onPurchaseFailed.RemoveAllOf(this);
    if (button->button)
        button->button->onClick.RemoveAllOf(this);
}

// --- reporting ---------------------------------------------------------------------------------------------

// A report that fails never disturbs the purchase.
template <class Report>
static void Try(Report report)
{
    try {
        report();
    } catch (const std::exception& exception) {
        Log::Warning("IapTelemetryRelay: {}", exception.what());
    }
}

void IapTelemetryRelay::OnBuyTapped()
{
    Try([this] {
        const std::string product = StoreService::FullId(button ? button->productId : "");
        std::string source = OfferIdOfProduct(product);
        if (source.empty())
            source = Telemetry::LastStoreSource();
        Telemetry::PurchaseStart(product, source.empty() ? "other" : source);
    });
}

static const char* TypeName(ProductKind kind)
{
    switch (kind) {
    case ProductKind::Consumable:
        return "consumable";
    case ProductKind::NonConsumable:
        return "non_consumable";
    case ProductKind::Subscription:
        return "subscription";
    case ProductKind::Other:
        break;
    }
    return "unknown";
}

void IapTelemetryRelay::OnPurchaseComplete(const std::string& productId)
{
    Try([&productId] {
        const StoreProduct* product = StoreService::Find(productId);
        if (!product)
            return;
        const StoreService::Price price = StoreService::PriceOf(productId);
        Telemetry::IapPurchase({.productId = productId,
                                .productType = TypeName(product->kind),
                                .price = price.amount,
                                .currencyCode = price.currency,
                                .transactionId = product->transactionId,
                                .isRestore = product->isRestored});
    });
}

const char* IapTelemetryRelay::FailReason(int32_t reason)
{
    using Reason = StoreService::FailureReason;
    switch (Reason(reason)) {
    case Reason::PurchasingUnavailable:
    case Reason::ProductUnavailable:
    case Reason::StoreNotConnected:
        return "unavailable";
    case Reason::ExistingPurchasePending:
    case Reason::DuplicateTransaction:
        return "duplicate";
    case Reason::UserCancelled:
        return "cancelled";
    case Reason::PaymentDeclined:
        return "payment_declined";
    case Reason::SignatureInvalid:
    case Reason::Unknown:
    case Reason::OrderRefused:
        break;
    }
    return "other";
}

std::string IapTelemetryRelay::BillingResponseCode(const std::string& message)
{
    static const std::regex BillingCode(R"(BillingResponseCode\s*=\s*(-?\w+))");
    std::smatch found;
    return std::regex_search(message, found, BillingCode) ? found[1].str() : "";
}

void IapTelemetryRelay::OnPurchaseFailed(const std::string& productId, int32_t reason,
                                         const std::string& message)
{
    Try([&] {
        Telemetry::IapFailed({.productId = productId,
                              .reason = FailReason(reason),
                              .failureReason = StoreService::NameOf(StoreService::FailureReason(reason)),
                              .billingCode = BillingResponseCode(message),
                              .errorMessage = message,
                              .storeInitialized = StoreService::IsInitialized()});
    });
}
