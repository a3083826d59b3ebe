// The card of a destination on the map: what is there, and the ways to get there.
#pragma once

#include "engine/core/Component.h"
#include "town/Destination.h"

#include <string>

class Label;
class Picture;

class MinimapOptions final : public Component {
    MEMBERS_BY_NAME

public:
    Destination::Id currentOption = Destination::Id::Dealership; // which it shows
    Ref<SceneObject> currentBusStop;                             // where one arrives

    Ref<Label> Title, Subtitle, BusStopPrice, AvailableTickets, LockedTxt;
    Ref<Picture> BgImage;
    Ref<SceneObject> LockedObj, UnlockBtn, paymentsV1, ticketButton;

    void UpdateUi();
    void ShowLock();
    std::string DestinationKey() const;

    void PurchaseBusStop(); // with a ticket, else with coins
    void PayBusStop();
    void UseFreeBusTicket();
    void UnlockBusStopRewarded();
    bool TravelV2(); // false: not at this hour
    void BuildRoute();
    void OpenUnlockPopup(); // of a place that is still locked

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Trip {
        Ref<SceneObject> busStop;
        Ref<SceneObject> pin; // which of the places there he means; none: the stop's own
        std::string title;
    };
    Trip Chosen() const;
    bool MayRide() const;
    bool TellIfNoNearer() const;
    void RidePaid();
    void GoToBusStop(const Trip& trip);
    static void CoverMap(float units);
};
