#include "store/FreePassBadge.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "store/FreePassIcons.h"
#include "store/FreeRewards.h"

#include <fmt/format.h>

KIND(FreePassBadge, Component)
{
    FIELD(kind);
    FIELD(icon);
    FIELD(countText);
    FIELD(countBubble);
    FIELD(showOwnedCount);
    OPERATION(Refresh);
}

void FreePassBadge::SetKind(FreeKind newKind)
{
    kind = newKind;
    Refresh();
}

void FreePassBadge::Refresh()
{
    if (const FreePassIcons* icons = icon ? FreePassIcons::Instance() : nullptr)
        if (SpritePtr picture = icons->Icon(kind))
            icon->SetSprite(std::move(picture));
    const int32_t count = FreeRewards::Count(kind);
    if (countBubble)
        countBubble->SetActive(showOwnedCount && count > 0);
    if (countText && showOwnedCount)
        countText->SetText(fmt::format("x{}", count));
}
