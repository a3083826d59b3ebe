#include "meta/BuildingUpgradePanel.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/HudPart.h"
#include "meta/BuildingUpgradeCard.h"
#include "meta/NewBuilding.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(BuildingUpgradePanel, Component)
{
    FIELD(cards);
    FIELD(UpgradeButton);
    FIELD(UpgradeButtonText);
    FIELD(UpgradePriceText);
    OPERATION(Upgrade);
}

BuildingUpgradeCard* BuildingUpgradePanel::GetNextCard() const
{
    const auto next = std::ranges::find_if(
        cards, [](const Ref<BuildingUpgradeCard>& card) { return card && card->IsNext(); });
    return next != cards.end() ? next->Get() : nullptr;
}

void BuildingUpgradePanel::Refresh() const
{
    for (const Ref<BuildingUpgradeCard>& card : cards)
        if (card)
            card->Refresh();
    const BuildingUpgradeCard* next = GetNextCard();
    HudPart::Show(UpgradeButton, next);
    if (!next)
        return;
    HudPart::Write(UpgradeButtonText,
                   fmt::format("{} {}", Texts::GetOrTerm("Upgrade to level"), next->upgradeLevel + 1));
    HudPart::Write(UpgradePriceText, Utils::FormatPrice(next->Price(), false) + " $");
}

void BuildingUpgradePanel::Upgrade() const
{
    BuildingUpgradeCard* next = GetNextCard();
    if (!next || !next->Upgrade())
        return;
    Refresh();
    NewBuilding::Present(*next);
}
