#include "trading/MessageBubble.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(MessageBubble, Component)
{
    FIELD(speakerLabel);
    FIELD(simpleTextGO);
    FIELD(simpleText);
    FIELD(richGO);
    FIELD(prefixText);
    FIELD(priceText);
    FIELD(moneyIcon);
    FIELD(moneyIconName);
}

void MessageBubble::ShowForm(std::string_view speaker, bool isRich) const
{
    HudPart::Write(speakerLabel, Texts::GetOrTerm(speaker));
    HudPart::Show(simpleTextGO, !isRich);
    HudPart::Show(richGO, isRich);
}

void MessageBubble::SetPlain(std::string_view speaker, std::string_view message)
{
    ShowForm(speaker, false);
    HudPart::Write(simpleText, message);
}

void MessageBubble::SetPriceLine(std::string_view speaker, const std::string& prefix, int32_t price)
{
    SetPlain(speaker,
             fmt::format("{} <sprite name={}> {}", prefix, moneyIconName, Utils::FormatPrice(price, false)));
}

void MessageBubble::SetPriceLine(std::string_view speaker, const std::string& prefix, const SpritePtr& icon,
                                 int32_t price)
{
    if (simpleText) {
        SetPriceLine(speaker, prefix, price);
        return;
    }
    ShowForm(speaker, true);
    HudPart::Write(prefixText, prefix);
    HudPart::Write(priceText, Utils::FormatPrice(price, false));
    if (moneyIcon) {
        moneyIcon->SetSprite(icon);
        moneyIcon->SetEnabled(icon != nullptr);
    }
}
