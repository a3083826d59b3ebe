#include "startup/Ads/QorAdsSettingsSO.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"
#include "packages/device/Device.h"

#include <algorithm>

RECORD(QorAdUnit::NativeAd)
{
    FIELD(adPlacement);
    FIELD(adUnitID);
}

RECORD(QorAdUnit)
{
    FIELD(InterstitialID);
    FIELD(BannerID);
    FIELD(RewardedID);
    FIELD(NativeAds);
    FIELD(AppOpenID);
}

RECORD(QorAdsSettingsSO::PlatformOption::Floor)
{
    FIELD(floorType);
    FIELD(adUnit);
    FIELD(sdkType);
}

RECORD(QorAdsSettingsSO::PlatformOption)
{
    FIELD(floors);
    FIELD(useInterstitialsAds);
    FIELD(useBannerAds);
    FIELD(useRewardedAds);
    FIELD(useNativeAds);
    FIELD(useAppOpenAds);
}

RECORD(QorAdsSettingsSO)
{
    FIELD(iOSAdSetting);
    FIELD(androidAdSetting);
    FIELD(nativeAdFloor);
}

static const RecordAsset<QorAdUnit> unitAsset("QorAdUnit");
static const RecordAsset<QorAdsSettingsSO> asset("QorAdsSettings");

std::shared_ptr<const QorAdsSettingsSO> QorAdsSettingsSO::Load()
{
    const auto settings = Content::Load<QorAdsSettingsSO>("Ads/QorAdsSettings");
    return settings ? settings : std::make_shared<QorAdsSettingsSO>();
}

const QorAdsSettingsSO::PlatformOption& QorAdsSettingsSO::Option() const
{
    return Device::Known().platform == Device::Platform::IPhone ? iOSAdSetting : androidAdSetting;
}

const QorAdUnit& QorAdsSettingsSO::UnitOf(FloorType floor, SDKType network) const
{
    static const QorAdUnit none;
    for (const Floor& each : Option().floors)
        if (each.sdkType == network && each.floorType == floor)
            return each.adUnit ? *each.adUnit : none;
    return none;
}

std::string QorAdsSettingsSO::GetInterstitialAdUnitId(FloorType floor, SDKType network) const
{
    return UnitOf(floor, network).InterstitialID;
}

std::string QorAdsSettingsSO::GetBannerAdUnitId(FloorType floor, SDKType network) const
{
    return UnitOf(floor, network).BannerID;
}

std::string QorAdsSettingsSO::GetRewardedAdUnitId(FloorType floor, SDKType network) const
{
    return UnitOf(floor, network).RewardedID;
}

std::string QorAdsSettingsSO::GetAppOpenAdUnitId(FloorType floor, SDKType network) const
{
    return UnitOf(floor, network).AppOpenID;
}

std::string QorAdsSettingsSO::GetNativeAdUnitId(IIGAdPlacement placement, FloorType floor,
                                                SDKType network) const
{
    for (const QorAdUnit::NativeAd& each : UnitOf(floor, network).NativeAds)
        if (each.adPlacement == placement)
            return each.adUnitID;
    return {};
}

std::vector<QorAdsSettingsSO::Floor> QorAdsSettingsSO::GetAvailableFloors(SDKType network) const
{
    std::vector<Floor> found;
    std::ranges::copy_if(Option().floors, std::back_inserter(found),
                         [network](const Floor& each) { return each.sdkType == network; });
    std::ranges::stable_sort(found, {}, &Floor::floorType);
    return found;
}

const QorAdsSettingsSO::Floor* QorAdsSettingsSO::NativeAdsFloor() const
{
    for (const Floor& each : Option().floors)
        if (each.sdkType == SDKType::googleAdMob && each.floorType == nativeAdFloor)
            return &each;
    return nullptr;
}
