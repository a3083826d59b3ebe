// Which adverts are asked for, from assets/records/Ads. A floor is a tier of prices: the dearest is asked
// first.
#pragma once

#include "engine/core/ValueTypes.h"

#include <memory>
#include <string>
#include <vector>

enum class IIGAdPlacement : int32_t { Garage, ClothesShop, CarShop1, CarShop2 };
ENUM_NAMES(IIGAdPlacement, {"Garage", IIGAdPlacement::Garage}, {"ClothesShop", IIGAdPlacement::ClothesShop},
           {"CarShop1", IIGAdPlacement::CarShop1}, {"CarShop2", IIGAdPlacement::CarShop2});

enum class AdFloorType : int32_t { high, medium, low, automatic };
ENUM_NAMES(AdFloorType, {"high", AdFloorType::high}, {"medium", AdFloorType::medium},
           {"low", AdFloorType::low}, {"automatic", AdFloorType::automatic});

enum class AdSDKType : int32_t { googleAdMob, appLovinMax }; // the primary network, and the mediation one
ENUM_NAMES(AdSDKType, {"googleAdMob", AdSDKType::googleAdMob}, {"appLovinMax", AdSDKType::appLovinMax});

template <class T>
std::string_view NameOf(T value)
{
    for (const auto& [name, named] : EnumNames<T>::list)
        if (named == value)
            return name;
    return {};
}

// The names under which a network sells the places for adverts.
struct QorAdUnit {
    struct NativeAd {
        IIGAdPlacement adPlacement{};
        std::string adUnitID;
    };
    std::string InterstitialID, BannerID, RewardedID;
    std::vector<NativeAd> NativeAds;
    std::string AppOpenID;
};

struct QorAdsSettingsSO {
    using FloorType = AdFloorType;
    using SDKType = AdSDKType;

    struct PlatformOption {
        struct Floor {
            FloorType floorType = FloorType::automatic;
            std::shared_ptr<const QorAdUnit> adUnit;
            SDKType sdkType = SDKType::googleAdMob;
        };
        std::vector<Floor> floors; // of both networks, in any order
        bool useInterstitialsAds = false, useBannerAds = false, useRewardedAds = false, useNativeAds = false,
             useAppOpenAds = false;
    };
    using Floor = PlatformOption::Floor;

    PlatformOption iOSAdSetting, androidAdSetting;
    FloorType nativeAdFloor = FloorType::automatic;

    static std::shared_ptr<const QorAdsSettingsSO> Load(); // with nothing in it where there is none

    const PlatformOption& Option() const; // of the platform that the game runs on
    bool UseInterstitialsAds() const { return Option().useInterstitialsAds; }
    bool UseBannerAds() const { return Option().useBannerAds; }
    bool UseRewardedAds() const { return Option().useRewardedAds; }
    bool UseNativeAds() const { return Option().useNativeAds; }
    bool UseAppOpenAds() const { return Option().useAppOpenAds; }

    // Empty where there is none.
    std::string GetInterstitialAdUnitId(FloorType floor, SDKType network) const;
    std::string GetBannerAdUnitId(FloorType floor, SDKType network) const;
    std::string GetRewardedAdUnitId(FloorType floor, SDKType network) const;
    std::string GetAppOpenAdUnitId(FloorType floor, SDKType network) const;
    std::string GetNativeAdUnitId(IIGAdPlacement placement, FloorType floor, SDKType network) const;

    std::vector<Floor> GetAvailableFloors(SDKType network) const; // the best first
    const Floor* NativeAdsFloor() const;
    const QorAdUnit& UnitOf(FloorType floor, SDKType network) const;
};
