/*
 * Fills one line of a talk in one of two forms and fades it as it scrolls out of the list. Both
 * the plain and the price setters end in ShowForm, which writes the speaker and leaves one form
 * visible, so a bubble can be filled again in the other form. The fading runs by itself each late
 * frame and needs a Mask above the bubble and a CanvasGroup on or below it.
 */
#include "trading/MessageBubble.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/HudPart.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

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
    // A bubble with a plain label puts the price in its text, with the sprite named by
    // moneyIconName; the icon passed in is then unused.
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

// What leaves the list above fades before half of it is cut off.
void MessageBubble::OnLateFrame()
{
    const Mask* list = Object().GetAbove<Mask>();
    CanvasGroup* group = Object().GetBelow<CanvasGroup>();
    if (!list || !group)
        return;
    const auto corners = Get<Rectangle>()->WorldCorners(), seen = list->Get<Rectangle>()->WorldCorners();
    // The share of the bubble above the list's top edge: from 90 to 110 with the edge at 105 it is
    // 5 / 20 = 0.25, which gives an alpha of 0.5.
    const float hidden = (corners[1].y - seen[1].y) / (corners[1].y - corners[0].y);
    if (hidden <= 0 && !isFaded)
        return; // it may still be appearing
    // Cleared on the first frame back in full view, so alpha returns to 1 once and is then left
    // alone.
    isFaded = hidden > 0;
    group->SetAlpha(std::clamp(1 - 2 * hidden, 0.0f, 1.0f));
}
