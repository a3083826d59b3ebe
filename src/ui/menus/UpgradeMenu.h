// The menu of the player's cars, buildings, bills and skills. When bills keep the dealership closed, it opens
// with them.
#pragma once

#include "engine/core/Component.h"

class BillsPanel;

class UpgradeMenu final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int MyCarsPageIndex = 0;
    static constexpr int BuildingsPageIndex = 1;
    static constexpr int BillsPageIndex = 2;
    static constexpr int SkillsPageIndex = 3;

    static void Open(int page);

    Ref<BillsPanel> billsPanel;

protected:
    void OnCreated() override;
    void OnEnabled() override;
};
