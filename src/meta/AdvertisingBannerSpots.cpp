#include "meta/AdvertisingBannerSpots.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"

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

static const Hearthforge::ItemUse
    billboards(Hearthforge::ItemType::AdvertisingBanner, [](Hearthforge::ItemScript& item) {
        item.Object().Parent()->Get<AdvertisingBannerParent>()->CheckIfCanUpgradeBanner();
    });

void AdvertisingBannerParent::CheckIfCanUpgradeBanner() {}

void AdvertisingBannerParent::UpgradeAdvertBanner() {}
