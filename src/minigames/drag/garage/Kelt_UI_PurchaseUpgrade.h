// A button that makes the car on show better by a level, for more each time.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

#include <vector>

class Kelt_Upgrades;
class Label;

class Kelt_UI_PurchaseUpgrade final : public Component {
    MEMBERS_BY_NAME

public:
    Kelt_CartItem item; // with the price of the level that is for sale
    int32_t defaultPrice = 0;
    int32_t maximumLevel = 5;
    Ref<SceneObject> pricePanel;
    Ref<Label> priceText;
    std::vector<Ref<SceneObject>> levelMarks; // one for each that the car has
    Ref<SceneObject> upgradedMark;
    bool isUpgraded = false; // as far as it goes

    int32_t UpgradeLevel() const;
    int32_t UpgradePrice() const;
    bool CheckPurchase();

protected:
    void OnCreated() override;
    void OnEnabled() override { CheckPurchase(); }

private:
    void Purchase();
    Kelt_Upgrades* CarOnShow() const;
};
