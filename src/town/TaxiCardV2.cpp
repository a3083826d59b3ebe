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

static void Go(const TaxiCardV2& card)
{
    Hearthforge::AudioManager::Click();
    card.Get<MinimapOptions>()->PayBusStop();
}

KIND(TaxiCardV2, Component)
{
    FIELD(button);
    FIELD(busButton);
    FIELD(header);
    FIELD(headerText);
    FIELD(headerIcon);
    HANDLER(Go, ::Go(self));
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
