#include "town/MinimapIcons.h"

#include "engine/core/Handlers.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Rectangle.h"
#include "packages/map/TownMap.h"
#include "town/MinimapOptions.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"

KIND(MinimapIcons, Component)
{
    FIELD(MinimapOptionsPopup);
    FIELD(DealershipBusStop);
    FIELD(HomeBusStop);
    FIELD(GasStationBusStop);
    FIELD(NeighbourhoodBusStop);
    FIELD(CarWashBusStop);
    FIELD(CarRepairBusStop);
    FIELD(CarTuningGarageBusStop);
    FIELD(CarMarketBusStop);
    FIELD(SpeedTestBusStop);
    FIELD(AuctionBusStop);
    FIELD(JunkYardBusStop);
    FIELD(DragRaceBusStop);
    FIELD(DriftingBusStop);
    HANDLER(OpenOptionDealership, self.Open(0, self.DealershipBusStop));
    HANDLER(OpenOptionHome, self.Open(1, self.HomeBusStop));
    HANDLER(OpenOptionGasStation, self.Open(2, self.GasStationBusStop));
    HANDLER(OpenOptionNeighbourhood, self.Open(3, self.NeighbourhoodBusStop));
    HANDLER(OpenOptionCarWash, self.Open(4, self.CarWashBusStop));
    HANDLER(OpenOptionCarRepair, self.Open(5, self.CarRepairBusStop));
    HANDLER(OpenOptionCarTuningGarage, self.Open(6, self.CarTuningGarageBusStop));
    HANDLER(OpenOptionCarMarket, self.Open(7, self.CarMarketBusStop));
    HANDLER(OpenOptionSpeedTest, self.Open(8, self.SpeedTestBusStop));
    HANDLER(OpenOptionAuction, self.Open(9, self.AuctionBusStop));
    HANDLER(OpenOptionCarPaint, self.Open(10, self.DealershipBusStop));
    HANDLER(OpenOptionJunkyard, self.Open(11, self.JunkYardBusStop));
    HANDLER(OpenOptionDragRace, self.Open(12, self.DragRaceBusStop));
    HANDLER(OpenOptionAutomaticCarWash, self.Open(13, self.GasStationBusStop));
    HANDLER(OpenOptionDrifting, self.Open(14, self.DriftingBusStop));
}

// The pin that was pressed isn't hidden by its own card.
static void KeepClearOfCard()
{
    constexpr float FreePart = 0.68f; // of the screen's width
    TownMap& map = *WorldMap::instance->map;
    const WorldMapIcon* icon = WorldMap::instance->LastTappedIcon.Get();
    if (icon &&
        map.PositionOf(icon->Object().Position()).x > map.Get<Rectangle>()->Size().x * (FreePart - 0.5f))
        map.ShowAt(icon->Object().Position(), FreePart);
}

void MinimapIcons::Open(int32_t option, const Ref<SceneObject>& busStop) const
{
    if (!WorldMap::instance || !WorldMap::instance->IsFullScreen || !MinimapOptionsPopup)
        return;
    MinimapOptions& card = *MinimapOptionsPopup->Get<MinimapOptions>();
    card.currentOption = option;
    card.currentBusStop = busStop;
    card.UpdateUi();
    MinimapOptionsPopup->SetActive(true);
    KeepClearOfCard();
}
