// A second network, which asks others for their adverts. Here they are the same test ones; but it tells of
// everything through events that are registered once, and knows adverts only by their units.
#pragma once

#include "packages/services/Service.h"

enum class AdvertFormat : uint8_t;

namespace MediationNetwork {

struct AdInfo {
    std::string unit;
    std::string format;    // "INTER"
    std::string network;   // that had the advert
    double revenue = 0;    // dollars
    int64_t latencyMs = 0; // 0: it doesn't know
};

// All on the main thread. What isn't set isn't told.
struct Events {
    std::function<void(const AdInfo&)> onLoaded, onRevenuePaid;
    std::function<void(const Service::Failure*)> onLoadFailed; // none: it doesn't say why
    std::function<void()> onDisplayed, onRewardReceived, onHidden;
    std::function<void(const Service::Failure&)> onDisplayFailed;
};
void Listen(AdvertFormat format, Events events);

void Start(std::function<void()> ready); // which may never come
void Load(AdvertFormat format, const std::string& unit);
bool IsReady(const std::string& unit);
void Show(AdvertFormat format, const std::string& unit);

void CreateBanner(const std::string& unit); // at the top; it shows itself when it has loaded
void DestroyBanner(const std::string& unit);

}
