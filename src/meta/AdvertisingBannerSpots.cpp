#include "meta/AdvertisingBannerSpots.h"

#include "engine/core/Members.h"
#include "meta/AdvertisingBannerParent.h"

KIND(AdvertisingBannerSpots, Component)
{
    FIELD(advertisingBannerParents);
}

Ref<AdvertisingBannerSpots> AdvertisingBannerSpots::instance;
