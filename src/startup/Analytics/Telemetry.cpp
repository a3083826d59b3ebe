#include "startup/Analytics/Telemetry.h"

#include "engine/core/Log.h"

std::string Telemetry::NextStoreSource;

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
