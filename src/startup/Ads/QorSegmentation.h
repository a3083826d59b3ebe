// Decides for whom an advert may come between two things, and how often.
#pragma once

#include <functional>
#include <string>

namespace QorSegmentation {

void HoldInterstitialsV2(float seconds); // none comes meanwhile

// Always answers: after the advert, or at once when there is none.
void ShowInterstitialAdIfNeeded(const std::function<void(bool)>& onComplete, std::string placement = {});

}
