// A game in which adverts come when they are asked for.
#pragma once

#include "packages/cloud/RemoteConfig.h"
#include "packages/device/Device.h"
#include "play/Play.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/TelemetryCore.h"

class AdvertPlay : public Play {
public:
    explicit AdvertPlay(const Save& save = {}, const std::filesystem::path& keptIn = {})
        : Play((Prepare(), "Gameplay"), save, false, keptIn)
    {
        TelemetryCore::FirebaseReady();
        AdsManager::Instance().InitAds();
        RunFor(3); // until the player's eyes are open
    }

private:
    static void Prepare()
    {
        Device::Pretend({.country = "US"});
        QorSegmentation::StartAnew();
        RemoteConfig::ForgetAll();
    }
};
