#include "market/TownMarketV2.h"

#include "market/MarketSiteV2.h"

MarketSiteV2& TownMarketV2::Site()
{
    static MarketSiteV2 site{.RootName = "TownMarketV2",
                             .Prefix = "TownMarket",
                             .Location = Economy::MarketLocation::City,
                             .CardOption = Destination::Id::TownMarket,
                             .GroupAt = {465, 10.2f, 12},
                             .Slots = {{448.92f, 83.5f, 22.6f},
                                       {449.38f, 83.5f, 15.9f},
                                       {449.85f, 83.5f, 9.2f},
                                       {450.32f, 83.5f, 2.4f},
                                       {450.79f, 83.5f, -4.3f},
                                       {451.27f, 83.5f, -11.1f},
                                       {455.6f, 173.7f, 33.6f},
                                       {465.68f, 173.7f, 34.4f},
                                       {472.43f, 173.7f, 34.87f},
                                       {479.17f, 173.7f, 35.35f},
                                       {470.5f, 83.5f, -11}},
                             .SlotNames = {"W1", "W2", "W3", "W4", "W5", "W6", "N1", "N2", "N3", "N4", "T"},
                             .Entrance = {497, -5},
                             .StopTrigger = {535.6f, 10.5f, 11.5f},
                             .StopYaw = 270,
                             .StopExit = {534.8f, 10.5f, 4.5f},
                             .ExitYaw = 270,
                             .IconAt = {467, 10.2f, 12},
                             .ExitPathName = "ViaEastEntrance",
                             .ExitPath = {{487, 10.2f, -4.5f},
                                          {494, 10.2f, -5},
                                          {501, 10.3f, -5},
                                          {508, 10.4f, -3},
                                          {514, 10.4f, 2},
                                          {516, 10.4f, 12}}};
    return site;
}
