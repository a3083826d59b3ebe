// Gathers the player's consent to adverts, with the service's form where one is needed.
#pragma once

#include <functional>
#include <optional>
#include <string>

namespace AdConsentManager {

// Answers with an error's message, on whatever thread the service answers.
void GatherContent(std::function<void(const std::optional<std::string>& error)> onComplete);
bool CanRequestAds();

}
