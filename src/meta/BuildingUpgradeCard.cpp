#include "meta/BuildingUpgradeCard.h"

#include "economy/ProgressionV2.h"
#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "meta/XpV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/BuildingGains.h"
#include "state/EconomyService.h"
#include "state/Till.h"

#include <fmt/format.h>

#include <utility>

KIND(BuildingUpgradeCard, Component)
{
    FIELD(upgradeLevel);
    FIELD(upgradePrice);
    FIELD(Background);
    FIELD(edge);
    FIELD(view);
    FIELD(Badge);
    FIELD(TitleText);
    FIELD(BadgeText);
    FIELD(StatusNextUpgrade);
    FIELD(BadgeLockIcon);
    FIELD(BadgeTickIcon);
    FIELD(gains);
    FIELD(gain);
    FIELD(viewFrom);
    FIELD(viewAt);
    FIELD(UnlockedBadgeColor);
    FIELD(LockedBadgeColor);
}

static constexpr float NextScale = 1.08f; // it stands out
static constexpr Color Plain{0.071f, 0.114f, 0.259f, 1}, Chosen{0.129f, 0.188f, 0.431f, 1};
static constexpr Color PlainEdge{0.145f, 0.204f, 0.373f, 1}, ChosenEdge{1, 0.8f, 0.27f, 1};
static constexpr Color Faded{0.45f, 0.45f, 0.5f, 1};
static constexpr Color More{0.33f, 0.80f, 0.45f, 1}, Dim{0.62f, 0.70f, 0.84f, 1};

int32_t BuildingUpgradeCard::Price() const
{
    const int32_t price = EconomyService::IsV2() ? PriceV2() : -1;
    return price >= 0 ? price : upgradePrice;
}

bool BuildingUpgradeCard::Buy(std::string_view building, std::string_view models,
                              const Stored<int32_t>& level) const
{
    if (!IsNext() || !Content::Template(fmt::format("{}{}", models, upgradeLevel)))
        return false;
    const int32_t price = Price();
    const EconReason reason{"building", fmt::format("{}_l{}", building, upgradeLevel)};
    return Hearthforge::Till::Sell(Hearthforge::Coins(price), reason, [&] {
        level.Set(upgradeLevel);
        Telemetry::BuildingUpgrade(building, upgradeLevel, price);
        XpV2::Grant(Economy::ProgressionV2::UpgradeXp(EconomyService::Profile()));
    });
}

void BuildingUpgradeCard::OnEnabled()
{
    Refresh();
}

// What comes every night stands below the rest.
void BuildingUpgradeCard::ListGains() const
{
    gains->ForEachChild([](SceneObject& old) { old.Destroy(); });
    const auto add = [&](const char* icon, const std::string& text, const Color& textColor) {
        const SceneObject& row = *gain->Instantiate(gains.Get());
        row.FindChild("Icon")->SetActive(icon);
        if (icon) {
            Picture& picture = *row.FindChild("Icon")->Get<Picture>();
            picture.SetSprite(Sprites::Named(icon));
            picture.SetColor(textColor == More ? More : Dim);
        }
        Label& label = *row.FindChild("Text")->Get<Label>();
        label.SetText(text);
        label.SetColor(textColor);
    };
    bool isNight = false;
    for (const auto& [icon, amount, what, isNightly, isCost] : Gains()) {
        if (isNightly && !std::exchange(isNight, true))
            add(nullptr, Texts::GetOrTerm("Every night:"), Dim);
        add(icon, amount.empty() ? what : amount + " " + what, IsNext() && !isCost ? More : Color());
    }
}

void BuildingUpgradeCard::Refresh()
{
    ListGains();
    const int32_t current = CurrentLevel();
    const bool isNext = IsNext(), isLocked = upgradeLevel > current + 1;
    HudPart::Write(TitleText, fmt::format("{} {}", Texts::GetOrTerm("Level"), upgradeLevel + 1));
    Object().SetLocalScale(Vec3(isNext ? NextScale : 1));
    Background->SetColor(isNext ? Chosen : Plain);
    edge->SetColor(isNext ? ChosenEdge : PlainEdge);
    view->SetColor(isLocked ? Faded : Color());
    HudPart::Show(StatusNextUpgrade, isNext);
    Badge->Object().SetActive(!isNext);
    Badge->SetColor(isLocked ? LockedBadgeColor : UnlockedBadgeColor);
    HudPart::Show(BadgeLockIcon, isLocked);
    HudPart::Show(BadgeTickIcon, !isLocked);
    HudPart::Write(BadgeText, Texts::GetOrTerm(isLocked                  ? "Locked"
                                               : upgradeLevel == current ? "Current"
                                                                         : "Completed"));
}
