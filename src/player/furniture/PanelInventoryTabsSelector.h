// The tabs of the furniture panel: those that stand and those that hang.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class QorCustomizationBottomItem;

namespace Hearthforge {

class PanelInventoryTabsSelector final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<QorCustomizationBottomItem>> Tabs;
    std::vector<Ref<SceneObject>> TabContents; // one for each tab

    void Select(int32_t index);

protected:
    void OnStarted() override { Select(0); }
};

}
