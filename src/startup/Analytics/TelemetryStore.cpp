// The store: why it was opened, which offers were seen, and what was bought.
#include "packages/store/StoreService.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"

#include <utility>

// Holds for one opening only: the caller sets it before the store opens, and StoreOpened empties
// it.
std::string Telemetry::NextStoreSource;
std::string Telemetry::NextStoreCtxItem;

// A purchase is put down to the one that was seen last.
static std::string lastStoreSource, lastOfferId;
// Kept from PurchaseStart so that IapFailed can name the source, which it does not take from its
// failure object.
static std::string purchaseSource;

void Telemetry::StoreOpened(std::string_view tab)
{
    // Taking the value also empties it, so an opening for which nobody set a source is reported as
    // "other" and does not repeat the last one.
    const std::string source = std::exchange(NextStoreSource, {});
    const std::string item = std::exchange(NextStoreCtxItem, {});
    StoreOpen(source.empty() ? "other" : source, tab, item);
}

void Telemetry::StoreOpen(const std::string& storeSource, std::string_view tab, std::string_view ctxItem)
{
    lastStoreSource = storeSource;
    // OfferShown clears the other one in the same way. At most one of the two is filled, so
    // iap_purchase never names both a store source and an offer.
    lastOfferId.clear();
    TelemetryCore::Event("store_open")
        .Add("store_source", storeSource)
        .Add("tab", tab)
        .Add("ctx_item", ctxItem)
        .Send();
}

const std::string& Telemetry::LastStoreSource()
{
    // This refers to the variable itself, whose text changes with the next StoreOpen or
    // OfferShown. Copy it to keep it.
    return lastStoreSource;
}

// --- offers ------------------------------------------------------------------------------------------------

void Telemetry::OfferShown(const std::string& offerId, const std::string& trigger)
{
    lastOfferId = offerId;
    lastStoreSource.clear();
    // The count includes this showing, and both events below carry the same number.
    const int32_t views = TelemetryState::IncrementOfferSeen(offerId);
    TelemetryCore::Event("offer_shown")
        .Add("offer_id", offerId)
        .Add("trigger", trigger)
        .Add("times_seen", views)
        .Send();
    OfferImpression(offerId, trigger, views);
}

void Telemetry::OfferImpression(const std::string& offerId, std::string_view trigger, int32_t timesSeen)
{
    // The offer id is the tail of a product id, so a changed id also asks for the price of another
    // product.
    const StoreService::Price price = StoreService::PriceOf(StoreService::ProductPrefix + offerId);
    TelemetryCore::Event("offer_impression")
        .Add("offer_id", offerId)
        .Add("trigger", trigger)
        .Add("price", price.amount)
        .Add("currency", price.currency)
        .Add("times_seen", timesSeen)
        .Send();
}

void Telemetry::OfferClosed(std::string_view offerId, float viewSeconds)
{
    // The cast drops the fraction: 7.9 seconds are sent as 7.
    TelemetryCore::Event("offer_closed").Add("offer_id", offerId).Add("view_s", int32_t(viewSeconds)).Send();
}

const std::string& Telemetry::LastOfferId()
{
    return lastOfferId;
}

// --- purchases ---------------------------------------------------------------------------------------------

void Telemetry::PurchaseStart(const std::string& productId, const std::string& source)
{
    purchaseSource = source;
    const StoreService::Price price = StoreService::PriceOf(productId);
    TelemetryCore::Event("purchase_start")
        .Add("product_id", productId)
        .Add("price", price.amount)
        .Add("currency", price.currency)
        .Add("source", source)
        .Send();
}

void Telemetry::IapPurchase(const Purchase& purchase)
{
    // This comes before any counting, so a transaction that is delivered twice is counted and
    // reported once.
    if (!TelemetryState::RememberTransaction(purchase.transactionId))
        return;
    // Read before the new count is written, since first_purchase needs the old one. A first
    // purchase finds 0, stores 1 and sends true. A restore leaves the count at 0 and sends false,
    // so a later real purchase is still the first.
    const int32_t earlier = TelemetryState::PurchaseCount();
    if (!purchase.isRestore)
        TelemetryState::SetPurchaseCount(earlier + 1);
    TelemetryCore::Event("iap_purchase")
        .Add("product_id", purchase.productId)
        .Add("product_type", purchase.productType)
        .Add("price", purchase.price)
        .Add("currency_code", purchase.currencyCode)
        .Add("transaction_id", purchase.transactionId)
        .Add("first_purchase", earlier == 0 && !purchase.isRestore)
        .Add("store_source", lastStoreSource)
        .Add("offer_id", lastOfferId)
        .Add("is_restore", purchase.isRestore)
        .Send();
    // Has to follow SetPurchaseCount, because the tier is worked out from the stored count.
    RefreshPayerTier();
}

void Telemetry::IapFailed(const PurchaseFailure& failure)
{
    TelemetryCore::Event("iap_failed")
        .Add("product_id", failure.productId)
        .Add("reason", failure.reason)
        .Add("failure_reason", failure.failureReason)
        .Add("billing_response_code", failure.billingCode)
        .Add("error_message", failure.errorMessage)
        .Add("store_initialized", failure.storeInitialized)
        .Add("source", purchaseSource)
        .Send();
}

void Telemetry::RefreshPayerTier()
{
    const int32_t count = TelemetryState::PurchaseCount();
    // 0 gives "none", 1 gives "payer", 2 and more give "repeat". A player who has only restored
    // stays at "none".
    TelemetryCore::SetUserProperty("payer_tier", count == 0 ? "none" : count == 1 ? "payer" : "repeat");
}
