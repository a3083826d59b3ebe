#include "hud/ScrapOffer.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/NamesV2.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarTrade.h"
#include "ui/Utils.h"

using namespace Hearthforge;

KIND(ScrapOffer, Component)
{
    FIELD(title);
    FIELD(paid);
    FIELD(refund);
    FIELD(mending);
    FIELD(mended);
}

void ScrapOffer::OnEnabled()
{
    const CarInfoRandomizer* car =
        GameCanvas::Instance ? ServicePrices::Info(GameCanvas::Instance->CurrentSelectedCar.Get()) : nullptr;
    if (!car || !car->hasV2State)
        return;
    HudPart::Write(title, Texts::Fill(Texts::GetOrTerm("Scrap the {0}?"),
                                      NamesV2::Car(car->Get<CarCustomization>()->CarId)));
    HudPart::Write(paid, Utils::FormatPrice(car->CoinsPaid(), false));
    HudPart::Write(refund, "+" + Utils::FormatPrice(CarTrade::ScrapRefund(*car), false));
    using Service = CarInfoRandomizer::Service;
    HudPart::Write(mended, Utils::FormatPrice(car->V2ValueAfter({Service::Repair, Service::Respray}), false));
    HudPart::Write(mending, Utils::FormatPrice(ServicePrices::Repair(&car->Object()) +
                                                   ServicePrices::Repaint(&car->Object()),
                                               false));
}
