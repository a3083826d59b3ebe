#include "trading/ConditionDial.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

#include <fmt/format.h>

KIND(ConditionDial, Component)
{
    FIELD(fill);
    FIELD(text);
    FIELD(isFuel);
}

static constexpr Color Good{0.33f, 0.80f, 0.45f, 1}, Middling{1, 0.80f, 0.27f, 1},
    Bad{0.90f, 0.24f, 0.35f, 1};

void ConditionDial::Show(double part)
{
    const double badness = isFuel ? 1 - part : part;
    fill->SetFillAmount(float(part));
    fill->SetColor(badness < 0.3 ? Good : badness < 0.7 ? Middling : Bad);
    text->SetText(fmt::format("{}%", RoundHalfToEven(part * 100)));
}

void ConditionDial::ShowUnknown()
{
    fill->SetFillAmount(0);
    text->SetText("?");
}
