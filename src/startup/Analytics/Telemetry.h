// What the game reports about itself.
#pragma once

#include <string>

namespace Telemetry {

extern std::string NextStoreSource; // why the store is about to open

void OfferShown(const std::string& offerId, const std::string& trigger);
const std::string& LastOfferId();

}
