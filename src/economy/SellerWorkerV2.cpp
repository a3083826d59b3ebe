/*
 * Tries the profile's margins in order, each with its own odds in percent, and returns the first
 * that succeeds or 0.
 */
#include "economy/SellerWorkerV2.h"

#include "economy/EconomyProfileV2.h"

#include <algorithm>

namespace Economy {

double SellerWorkerV2::Margin(const EconomyProfileV2& p, bool premium, const std::function<double()>& roll01)
{
    const SellerWorkerValues& seller = p.worker.seller;
    const std::vector<double>& margins = premium ? seller.premiumMargins : seller.margins;
    const size_t tries = std::min(seller.marginOdds.size(), margins.size());
    for (size_t i = 0; i < tries; i++) {
        // With odds of 10 and 30 the second margin is reached 90 times in 100, so it comes up in
        // 27.
        if (roll01() * 100 < seller.marginOdds[i])
            return margins[i] / 100;
    }
    return 0;
}

}
