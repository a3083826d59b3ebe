#include "player/furniture/PanelInventoryTabsSelector.h"

#include "engine/core/Members.h"
#include "ui/QorCustomizationBottomItem.h"

KIND(Hearthforge::PanelInventoryTabsSelector, Component)
{
    FIELD(Tabs);
    FIELD(TabContents);
    OPERATION(Select);
}

void Hearthforge::PanelInventoryTabsSelector::Select(int32_t index)
{
    using State = QorCustomizationBottomItem::State;
    for (size_t i = 0; i < Tabs.size(); ++i) {
        const bool isSelected = int32_t(i) == index;
        Tabs[i]->ChangeState(isSelected ? State::selected : State::unselected);
        TabContents[i]->SetActive(isSelected);
    }
}
