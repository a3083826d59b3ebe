#include "services/PumpFigures.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"

#include <fmt/format.h>

KIND(Hearthforge::PumpFigures, Component)
{
    FIELD(money);
    FIELD(litres);
}

void Hearthforge::PumpFigures::Show(float price, float amount) const
{
    for (const Ref<Label>& window : money)
        HudPart::Write(window, fmt::format("{:.0f}", price));
    for (const Ref<Label>& window : litres)
        HudPart::Write(window, fmt::format("{:.1f} L", amount));
}
