// The market at the town's eastern edge.
#pragma once

struct MarketSiteV2;

namespace TownMarketV2 {

MarketSiteV2& Site();

}
