#include "store/CarInspectionPopupView.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/GlobalFunctions.h"
#include "store/FreeRewards.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(CarInspectionPopupView, Component)
{
    FIELD(freeColumn);
    FIELD(freeCountText);
    FIELD(freeAvailableText);
    FIELD(gemCostCardText);
    FIELD(gemCostButtonText);
    FIELD(infoText);
    OPERATION(Refresh);
    OPERATION(UseFreeInspection);
}

void CarInspectionPopupView::Refresh()
{
    const int32_t count = FreeRewards::Count(FreeKind::Inspection);
    const std::string price = Utils::FormatPrice(GlobalFunctions::carInspectionCost(), false);
    HudPart::Show(freeColumn, count > 0);
    HudPart::Write(freeCountText, fmt::to_string(count));
    HudPart::Write(freeAvailableText, fmt::format("{} {}", count, Texts::GetOrTerm("AVAILABLE")));
    HudPart::Write(infoText,
                   Texts::GetOrTerm(
                       count > 0
                           ? "YOU CAN USE A FREE INSPECTION NOW, WATCH A VIDEO, OR SAVE IT AND PAY WITH GEMS."
                           : "WATCH A VIDEO OR PAY WITH GEMS TO INSPECT THE CAR."));
    HudPart::Write(gemCostCardText, price);
    HudPart::Write(gemCostButtonText, price);
}

void CarInspectionPopupView::UseFreeInspection()
{
    if (Hearthforge::GameCanvas::Instance)
        Hearthforge::GameCanvas::Instance->UseFreeInspectionCar();
}
