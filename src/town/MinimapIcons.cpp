/*
 * Turns a press on a pin of the large map into an open destination card. Each handler pairs a
 * destination with the stop where one arrives, and Open passes both to the MinimapOptions card,
 * shows it and then moves the map if the card would hide the pin.
 */
#include "town/MinimapIcons.h"

#include "engine/core/Handlers.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Rectangle.h"
#include "packages/map/TownMap.h"
#include "town/MinimapOptions.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"

using Id = Destination::Id;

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
    HANDLER(OpenOptionDealership, self.Open(Id::Dealership, self.DealershipBusStop));
    HANDLER(OpenOptionHome, self.Open(Id::Home, self.HomeBusStop));
    HANDLER(OpenOptionGasStation, self.Open(Id::GasStation, self.GasStationBusStop));
    HANDLER(OpenOptionNeighbourhood, self.Open(Id::Neighbourhood, self.NeighbourhoodBusStop));
    HANDLER(OpenOptionCarWash, self.Open(Id::CarWash, self.CarWashBusStop));
    HANDLER(OpenOptionCarRepair, self.Open(Id::CarRepair, self.CarRepairBusStop));
    HANDLER(OpenOptionCarTuningGarage, self.Open(Id::CarTuningGarage, self.CarTuningGarageBusStop));
    HANDLER(OpenOptionCarMarket, self.Open(Id::CarMarket, self.CarMarketBusStop));
    HANDLER(OpenOptionSpeedTest, self.Open(Id::SpeedTest, self.SpeedTestBusStop));
    HANDLER(OpenOptionAuction, self.Open(Id::Auction, self.AuctionBusStop));
    // The painter has no stop of its own and shares the dealership's, as the automatic wash shares
    // the gas station's.
    HANDLER(OpenOptionCarPaint, self.Open(Id::CarPaint, self.DealershipBusStop));
    HANDLER(OpenOptionJunkyard, self.Open(Id::Junkyard, self.JunkYardBusStop));
    HANDLER(OpenOptionDragRace, self.Open(Id::DragRace, self.DragRaceBusStop));
    HANDLER(OpenOptionAutomaticCarWash, self.Open(Id::AutomaticCarWash, self.GasStationBusStop));
    HANDLER(OpenOptionDrifting, self.Open(Id::Drifting, self.DriftingBusStop));
}

// The pin that was pressed isn't hidden by its own card.
static void KeepClearOfCard()
{
    constexpr float Name = 150; // units: half of what stands over a pin
    TownMap& map = *WorldMap::instance->map;
    const WorldMapIcon* icon = WorldMap::instance->LastTappedIcon.Get();
    // On a map 1000 wide with 300 covered, 550 units stay free after the margin of 150. Positions
    // count from the middle, so a pin beyond x = 50 is shown again at 0.55 of the width.
    const float width = map.Get<Rectangle>()->Size().x, free = width - map.coveredAtRight - Name;
    if (icon && map.PositionOf(icon->Object().Position()).x > free - width * 0.5f)
        map.ShowAt(icon->Object().Position(), free / width);
}

void MinimapIcons::Open(Destination::Id place, const Ref<SceneObject>& busStop) const
{
    if (!WorldMap::instance || !WorldMap::instance->IsFullScreen || !MinimapOptionsPopup)
        return;
    MinimapOptions& card = *MinimapOptionsPopup->Get<MinimapOptions>();
    card.currentOption = place;
    card.currentBusStop = busStop;
    // Filled here as well as in the card's OnEnabled, since a card that is already open isn't
    // enabled anew when another pin is pressed.
    card.UpdateUi();
    MinimapOptionsPopup->SetActive(true);
    // Must follow SetActive: the card's OnEnabled sets coveredAtRight, from which the free width
    // is worked out.
    KeepClearOfCard();
}
