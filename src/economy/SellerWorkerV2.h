// The hired seller, who may get more for a car than its listing price.
#pragma once

#include <functional>

namespace Economy {

struct EconomyProfileV2;

namespace SellerWorkerV2 {

// A share of the listing price. Each margin has its own roll of 0 to below 1, until one succeeds.
double Margin(const EconomyProfileV2& p, bool premium, const std::function<double()>& roll01);

}

}
