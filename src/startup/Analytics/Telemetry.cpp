/*
 * Logs shown offers and the economy's variant, and keeps the id of the offer shown last, so that
 * LastOfferId can hand it out until the next one replaces it.
 */
#include "startup/Analytics/Telemetry.h"

#include "economy/EconomyVariants.h"
#include "engine/core/Log.h"
#include "state/EconomyService.h"

std::string Telemetry::NextStoreSource;
std::string Telemetry::NextStoreCtxItem;

static std::string lastOfferId;

void Telemetry::OfferShown(const std::string& offerId, const std::string& trigger)
{
    lastOfferId = offerId;
    Log::Info("offer_shown {} {}", offerId, trigger);
}

const std::string& Telemetry::LastOfferId()
{
    return lastOfferId;
}

void Telemetry::RefreshUserProperties()
{
    Log::Info("user_property econ_variant={}", Economy::EconomyVariants::ToKey(EconomyService::Variant()));
}
