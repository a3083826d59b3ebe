// The levels of one building, and the button that buys the next.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class BuildingUpgradeCard;
class Label;

class BuildingUpgradePanel final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<BuildingUpgradeCard>> cards;
    Ref<SceneObject> UpgradeButton;
    Ref<Label> UpgradeButtonText, UpgradePriceText;

    void Refresh() const;
    BuildingUpgradeCard* GetNextCard() const; // none: the building is as good as it gets
    void Upgrade() const;

protected:
    void OnEnabled() override { Refresh(); }
};
