#include "meta/AdvertisingBannerSpots.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(AdvertisingBannerParent, Component)
{
    FIELD(AdvertBannerName);
    FIELD(AdvertBannerObject);
    FIELD(UnlockTxt);
    FIELD(EarnTxt);
    FIELD(GemsTxt);
}

KIND(AdvertisingBannerSpots, Component)
{
    FIELD(advertisingBannerParents);
}

Ref<AdvertisingBannerSpots> AdvertisingBannerSpots::instance;

void AdvertisingBannerParent::UpgradeAdvertBanner() {}
