// One level of a building of the player's: whether he has it, what it brings and what it costs. He buys one
// after the other.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/prefs/Stored.h"

#include <string_view>
#include <vector>

class Label;
class Picture;

namespace BuildingGains {
struct Gain;
}

class BuildingUpgradeCard : public Component {
    MEMBERS_BY_NAME

public:
    int32_t upgradeLevel = 0; // from 0; the title counts from 1
    int32_t upgradePrice = 0; // coins; the second economy has a table
    Ref<Picture> Background, edge, view, Badge;
    Ref<Label> TitleText, BadgeText;
    Ref<SceneObject> StatusNextUpgrade, BadgeLockIcon, BadgeTickIcon;
    Ref<SceneObject> gains, gain; // where they are listed, and the template of one
    Vec3 viewFrom{0}, viewAt{0};  // from where it looks best; in metres from the building
    Color UnlockedBadgeColor{0.082f, 0.553f, 0.208f, 1}, LockedBadgeColor{0.35f, 0.38f, 0.42f, 1};

    virtual int32_t CurrentLevel() const = 0;
    virtual bool Upgrade() = 0; // true: it is bought

    virtual std::vector<BuildingGains::Gain> Gains() const = 0;
    virtual const SceneObject& Building() const = 0; // that stands there now
    virtual const char* News() const = 0;            // when this level has been built

    int32_t Price() const;
    bool IsNext() const { return upgradeLevel == CurrentLevel() + 1; }
    void Refresh();

protected:
    void OnEnabled() override;

    virtual int32_t PriceV2() const = 0; // -1: not in the table
    // The models are templates, named so and by their level: what isn't built isn't sold.
    bool Buy(std::string_view building, std::string_view models, const Stored<int32_t>& level) const;

private:
    void ListGains() const;
};
