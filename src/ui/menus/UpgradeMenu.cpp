#include "ui/menus/UpgradeMenu.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "meta/BillsPanel.h"
#include "state/Bills.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "world/DayNightManager.h"

KIND(UpgradeMenu, Component)
{
    ORDER(-1); // before the pages look which of them is wanted
    FIELD(billsPanel);
}

void UpgradeMenu::Open(int page)
{
    const PanelHandle& menu = Hearthforge::GameCanvas::Instance->UpgradeMenuObj;
    if (auto* pages = menu.GetComponent<QorMenu::MultipleSelection_Panel>())
        pages->SelectPanel(page);
    menu.SetActive(true);
}

void UpgradeMenu::OnCreated()
{
    if (QorMenu::MultipleSelection_Panel* pages = Get<QorMenu::MultipleSelection_Panel>())
        pages->OnChangedPanel = [this](int page) {
            if (page == BillsPageIndex && billsPanel)
                billsPanel->Refresh();
        };
}

void UpgradeMenu::OnEnabled()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    const DayNightManager* clock = DayNightManager::Instance.Get();
    QorMenu::MultipleSelection_Panel* pages = Get<QorMenu::MultipleSelection_Panel>();
    if (pages && showroom && clock && !showroom->DealershipOpen && !clock->isDark && Bills::KeepOfficeShut())
        pages->SetPendingPanelIndex(BillsPageIndex);
}
