// One level of a building of the player's: whether he has it, and what it costs. He buys one after the other.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/prefs/Stored.h"

#include <string_view>

class Label;
class Picture;

class BuildingUpgradeCard : public Component {
    MEMBERS_BY_NAME

public:
    int32_t upgradeLevel = 0; // from 0; the title counts from 1
    int32_t upgradePrice = 0; // coins; the second economy has a table
    Ref<Picture> Background, edge, view, Badge;
    Ref<Label> TitleText, BadgeText;
    Ref<SceneObject> StatusNextUpgrade, BadgeLockIcon, BadgeTickIcon;
    Color UnlockedBadgeColor{0.082f, 0.553f, 0.208f, 1}, LockedBadgeColor{0.35f, 0.38f, 0.42f, 1};

    virtual int32_t CurrentLevel() const = 0;
    virtual bool Upgrade() = 0; // true: it is bought

    int32_t Price() const;
    bool IsNext() const { return upgradeLevel == CurrentLevel() + 1; }
    void Refresh();

protected:
    void OnEnabled() override { Refresh(); }

    virtual int32_t PriceV2() const = 0; // -1: not in the table
    // The models are templates, named so and by their level: what isn't built isn't sold.
    bool Buy(std::string_view building, std::string_view models, const Stored<int32_t>& level) const;
};
