#include "startup/Ads/QorSegmentation.h"

void QorSegmentation::HoldInterstitialsV2(float /*seconds*/) {}

void QorSegmentation::ShowInterstitialAdIfNeeded(const std::function<void(bool)>& onComplete,
                                                 std::string /*placement*/)
{
    if (onComplete)
        onComplete(false);
}
