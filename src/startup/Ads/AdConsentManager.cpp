#include "startup/Ads/AdConsentManager.h"

#include "engine/core/Dispatcher.h"
#include "packages/adverts/ConsentService.h"

static std::optional<std::string> MessageOf(const Service::Failure* failure)
{
    return failure ? std::optional(failure->message) : std::nullopt;
}

void AdConsentManager::GatherContent(std::function<void(const std::optional<std::string>&)> onComplete)
{
    ConsentService::Update([onComplete = std::move(onComplete)](const Service::Failure* failure) {
        if (failure || ConsentService::CanRequestAds()) {
            onComplete(MessageOf(failure));
            return;
        }
        Dispatcher::RunOnMainThread([onComplete] {
            ConsentService::ShowFormIfRequired(
                [onComplete](const Service::Failure* formFailure) { onComplete(MessageOf(formFailure)); });
        });
    });
}

bool AdConsentManager::CanRequestAds()
{
    return ConsentService::CanRequestAds();
}
