#include "town/TaxiCardV2.h"

#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "meta/TutorialGlowV2.h"
#include "meta/TutorialV2.h"
#include "state/AudioManager.h"
#include "town/MinimapOptions.h"
#include "town/TransportV2.h"

static void Ride(const TaxiCardV2& card)
{
    HudPart::Show(card.leaveQuestion, false);
    card.Get<MinimapOptions>()->PayBusStop();
}

// The button lies where a driver looks for the route. To bed he leaves his car on purpose.
static void Go(const TaxiCardV2& card)
{
    Hearthforge::AudioManager::Click();
    if (TransportV2::DrivenCar() && card.Get<MinimapOptions>()->currentOption != Destination::Id::Home)
        HudPart::Show(card.leaveQuestion, TransportV2::RunsNow(false));
    else
        Ride(card);
}

KIND(TaxiCardV2, Component)
{
    FIELD(button);
    FIELD(busButton);
    FIELD(header);
    FIELD(headerText);
    FIELD(headerIcon);
    FIELD(leaveQuestion);
    HANDLER(Go, ::Go(self));
    HANDLER(LeaveCarAndGo, Ride(self));
}

void TaxiCardV2::Show(bool taxi, bool hasRoute) const
{
    constexpr float Lower = 84, ButtonAboveRoute = 258, ButtonBelow = 150; // units
    HudPart::Show(header, true);
    header->Get<Rectangle>()->SetPosition({0, hasRoute ? 0 : -Lower});
    HudPart::Show(button, taxi);
    HudPart::Show(busButton, !taxi);
    busButton->Get<Rectangle>()->SetPosition({0, hasRoute ? ButtonAboveRoute : ButtonBelow});
    headerIcon->SetSprite(Sprites::Named(taxi ? "taxi" : "bus"));
    HudPart::Write(headerText,
                   taxi ? Texts::Get("V2_TaxiHeader", "BY TAXI") : Texts::Get("V2_BusHeader", "BY BUS"));
}

void TaxiCardV2::OnDisabled()
{
    HudPart::Show(leaveQuestion, false);
}

void TaxiCardV2::OnFrame()
{
    const bool isMeant = TutorialV2::WantsTravelTo(Get<MinimapOptions>()->currentOption);
    for (const Ref<SceneObject>& each : {button, busButton})
        TutorialGlowV2::Set(each.Get(), isMeant && each && each->IsActive());
}

SceneObject* TaxiCardV2::TripButton() const
{
    for (const Ref<SceneObject>& each : {button, busButton})
        if (each && each->IsActive())
            return each.Get();
    return nullptr;
}
