// The store: pages of what one can buy, and of what is free for watching an advert.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>

namespace QorMenu {
class MultipleSelection_Panel;
}

class IapsPopup final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int32_t CoinsPageIndex = 0, GemsPageIndex = 1, PacksPageIndex = 2,
                             FreeItemsPageIndex = 3, FreeGemItemsPageIndex = 4, FreeServicesPageIndex = 5;

    Ref<SceneObject> IapPopup, PacksPopup, GemsPopup, FreeItemsPopup, FreeItemsGemsPopup, FreeServicesPopup;

    void ShowPage(int32_t index, const SceneObject* page);
    void ShowIapPopup();
    void ShowGemsPopup();

    std::string CurrentTelemetryTab() const; // the page on show, in reports

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    QorMenu::MultipleSelection_Panel* Selection();

    Ref<QorMenu::MultipleSelection_Panel> selectionPanel;
    bool storeOpenPending = false;
};
