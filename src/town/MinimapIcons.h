// Opens the card of a destination when its pin on the large map is pressed, and knows where one arrives.
#pragma once

#include "engine/core/Component.h"
#include "town/Destination.h"

class MinimapIcons final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> MinimapOptionsPopup;
    Ref<SceneObject> DealershipBusStop, HomeBusStop, GasStationBusStop, NeighbourhoodBusStop, CarWashBusStop,
        CarRepairBusStop, CarTuningGarageBusStop, CarMarketBusStop, SpeedTestBusStop, AuctionBusStop,
        JunkYardBusStop, DragRaceBusStop, DriftingBusStop;

    void Open(Destination::Id place, const Ref<SceneObject>& busStop) const;
};
