// The market on the dockyard's quay, where the best cars are.
#pragma once

struct MarketSiteV2;

namespace DockyardMarketV2 {

MarketSiteV2& Site();

}
