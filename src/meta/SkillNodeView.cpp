#include "meta/SkillNodeView.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"

KIND(SkillNodeView, Component)
{
    FIELD(background);
    FIELD(border);
    FIELD(glow);
    FIELD(icon);
    FIELD(extraIcon);
    FIELD(lockBadge);
    FIELD(ownedBadge);
    FIELD(ownedBackground);
    FIELD(ownedBorder);
    FIELD(availableBackground);
    FIELD(availableBorder);
    FIELD(lockedBackground);
    FIELD(lockedBorder);
    FIELD(selectedBorder);
    FIELD(glowOwnedAlpha);
    FIELD(glowAvailableAlpha);
}

static void Paint(const Ref<Picture>& picture, const Color& color)
{
    if (picture)
        picture->SetColor(color);
}

void SkillNodeView::SetState(bool owned, bool available, bool selected) const
{
    constexpr float LockedAlpha = 0.35f;
    const bool isLocked = !owned && !available;
    const Color& edge = owned ? ownedBorder : available ? availableBorder : lockedBorder;
    Paint(background, owned ? ownedBackground : available ? availableBackground : lockedBackground);
    Paint(border, selected ? selectedBorder : edge);
    if (glow) {
        glow->SetColor(edge);
        glow->SetAlpha(owned ? glowOwnedAlpha : glowAvailableAlpha);
        glow->Object().SetActive(!isLocked && !selected);
    }
    for (const Ref<Picture>& each : {icon, extraIcon})
        if (each)
            each->SetAlpha(isLocked ? LockedAlpha : 1);
    HudPart::Show(lockBadge, isLocked);
    HudPart::Show(ownedBadge, owned);
}
