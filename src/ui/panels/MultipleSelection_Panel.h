// Pages with a row of tabs, of which one is shown at a time.
#pragma once

#include "ui/panels/Qor_BasePanel.h"

#include <optional>
#include <vector>

class QorCustomizationBottomItem;

namespace QorMenu {

class MultipleSelection_Panel : public Qor_BasePanel {
    MEMBERS_BY_NAME

public:
    struct ItemPanel {
        Ref<Qor_BasePanel> panel;
        Ref<QorCustomizationBottomItem> bottomItem; // its tab
    };

    std::function<void(int)> OnChangedPanel;
    std::vector<ItemPanel> itemPanels;
    bool animated = true;
    int32_t defaultPanelIndex = 0;
    std::vector<int32_t> bottomItemIndicesToHideOnStart;

    int CurrentPanelIndex() const { return currentPanel; } // -1: none; it lags behind while pages change
    void SetPendingPanelIndex(int index) { pendingPanelIndex = index; } // for the next time it is shown
    void SelectPanel(int index);                                        // now, or when it is shown
    void RefreshCurrentPanel();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SelectDefaultItem(int index);
    void Tap(int index);
    void UnselectAll() const;
    void HideAndShowPanel(int index);
    void ShowWanted();
    Routine Refresh();

    int currentPanel = -1;
    int wantedPanel = -1;
    bool isBusy = false;
    std::optional<int> pendingPanelIndex;
};

}
