#include "hud/ScrapOffer.h"

#include "economy/CarValueV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/EconomyService.h"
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
    FIELD(mended);
}

static int32_t WorthWhenMended(const CarInfoRandomizer& car)
{
    Economy::CarStateV2 state = car.v2State;
    state.SetDamage(0);
    state.dirt = 0;
    return int32_t(Economy::CarValueV2::Value(EconomyService::Profile(), car.v2Max, state));
}

void ScrapOffer::OnEnabled()
{
    const CarInfoRandomizer* car =
        GameCanvas::Instance ? ServicePrices::Info(GameCanvas::Instance->CurrentSelectedCar.Get()) : nullptr;
    if (!car || !car->hasV2State)
        return;
    HudPart::Write(title, Texts::Fill(Texts::GetOrTerm("Scrap the {0}?"),
                                      NamesV2::Car(car->Get<CarCustomization>()->CarId)));
    HudPart::Write(paid, Utils::FormatPrice(car->SavedInitialBuyPrice(), false));
    HudPart::Write(refund, "+" + Utils::FormatPrice(CarTrade::ScrapRefund(*car), false));
    HudPart::Write(mended, Utils::FormatPrice(WorthWhenMended(*car), false));
}
