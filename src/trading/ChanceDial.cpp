#include "trading/ChanceDial.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

#include <fmt/format.h>

KIND(ChanceDial, Component)
{
    FIELD(fill);
    FIELD(needle);
    FIELD(text);
}

static constexpr float Sweep = 270; // degrees, half of them on each side of the top

static constexpr Color Likely{87 / 255.0f, 207 / 255.0f, 0, 1}, Unlikely{1, 0, 0, 128 / 255.0f};

void ChanceDial::Show(float chance)
{
    fill->SetFillAmount(chance);
    fill->SetColor(chance >= 0.5f ? Likely : Unlikely);
    if (needle)
        needle->SetLocalRotation(Space::FromEuler({0, 0, Sweep * (0.5f - chance)}));
}

void ChanceDial::Show(float chance, int32_t percent)
{
    Show(chance);
    text->SetText(fmt::format("{}%", percent));
}
