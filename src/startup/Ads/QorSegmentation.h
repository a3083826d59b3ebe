// Sorts players by what they do with adverts and purchases, and decides for whom an advert may come between
// two things, and how often.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace QorSegmentation {

enum class Status : int32_t { Bronze, Silver, Gold }; // who pays is never disturbed
enum class UserAction : int32_t { Purchase, ViewRewardedAd };
enum class SgmAction : int32_t {
    InterstitialAd,
    NativeAd,
    Offer,
    CoinMultiplier,
    ShowBannerAd,
    CanRequestIntrusiveAd
};

std::string_view Key(Status status); // as it is stored
std::optional<Status> SegmentationStatus(std::string_view key);

void Init();
Status CurrentStatus();
void SetStatus(Status status); // and stores it

using Callback = std::function<void(bool)>; // may be empty

void HoldInterstitialsV2(double seconds); // none comes meanwhile

// Always answers: after the advert, or at once when there is none.
void ShowInterstitialAdIfNeeded(const Callback& onComplete, std::string placement = {});

void ApplyIfNeeded(SgmAction action, std::optional<double> forcedCooldown, const Callback& onComplete);
void LogAction(UserAction action);
void RemoveAds(); // for good, from now on: the player has paid for it

void StartAnew(); // for tests, as a new launch

}
