#include "market/DockyardMarketV2.h"

#include "market/MarketSiteV2.h"

MarketSiteV2& DockyardMarketV2::Site()
{
    static MarketSiteV2 site{.RootName = "DockyardMarketV2",
                             .Prefix = "DockyardMarket",
                             .Location = Economy::MarketLocation::Highlands,
                             .CardOption = Destination::Id::DockyardMarket,
                             .GroupAt = {-410, 10.22f, -337},
                             .Slots = {{-431, 180, -323.5f},
                                       {-419, 180, -323.5f},
                                       {-407, 180, -323.5f},
                                       {-395, 180, -323.5f},
                                       {-431, 0, -350.5f},
                                       {-419, 0, -350.5f},
                                       {-407, 0, -350.5f},
                                       {-395, 0, -350.5f},
                                       {-385, 270, -337}},
                             .SlotNames = {"N1", "N2", "N3", "N4", "S1", "S2", "S3", "S4", "T"},
                             .Entrance = {-413, -316},
                             .StopTrigger = {-415, 10.4f, -303.5f},
                             .StopYaw = 90,
                             .StopExit = {-415, 10.4f, -305},
                             .ExitYaw = 180,
                             .ShelterModel = "EconomyV2/BusShelterV2",
                             .IconAt = {-410, 10.22f, -337}};
    return site;
}
