#include "meta/AdvertisingBannerSpots.h"

#include "engine/core/Members.h"

KIND(AdvertisingBannerParent, Component)
{
    FIELD(AdvertBannerName);
}

KIND(AdvertisingBannerSpots, Component)
{
    FIELD(advertisingBannerParents);
}

Ref<AdvertisingBannerSpots> AdvertisingBannerSpots::instance;

void AdvertisingBannerParent::UpgradeAdvertBanner() {}
