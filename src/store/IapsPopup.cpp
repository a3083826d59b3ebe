/*
 * Opens the store at one of its pages and names the page on show for reports. The page handlers
 * and both Show methods go through ShowPage, which hands an index to the selection panel; the page
 * objects themselves are only asked whether they are active. The free-pass handlers sell for an
 * advert instead and add the pass in the callback. Enabling merely sets a flag, which a later
 * OnFrame turns into one report.
 */
#include "store/IapsPopup.h"

#include "engine/core/Handlers.h"
#include "engine/core/Log.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Till.h"
#include "store/FreeRewards.h"
#include "store/StoreNotice.h"
#include "ui/panels/MultipleSelection_Panel.h"

#include <fmt/format.h>

#include <utility>

using Hearthforge::GameCanvas;

// Each advert gives one pass.
static void WatchForPass(FreeKind kind, const char* name)
{
    // The callback keeps name as a bare pointer, so the text must outlive it; the handlers below
    // pass literals.
    Hearthforge::Till::SellForAdvert("shop_free_pass", [kind, name] {
        FreeRewards::Add(kind, 1);
        StoreNotice::Tell(fmt::format("+1 Free Car {} Added!", name), true);
    });
}

static void CloseStore()
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->HideIapPopup();
    else
        PanelHandle(PanelId::IapPopup).SetActive(false);
}

KIND(IapsPopup, Component)
{
    FIELD(IapPopup);
    FIELD(PacksPopup);
    FIELD(GemsPopup);
    FIELD(FreeItemsPopup);
    FIELD(FreeItemsGemsPopup);
    FIELD(FreeServicesPopup);
    HANDLER(Close, CloseStore());
    OPERATION(ShowIapPopup);
    OPERATION(ShowGemsPopup);
    HANDLER(ShowPacksPoup, self.ShowPage(IapsPopup::PacksPageIndex, self.PacksPopup.Get()));
    HANDLER(ShowFreeItemsPopup, self.ShowPage(IapsPopup::FreeItemsPageIndex, self.FreeItemsPopup.Get()));
    HANDLER(ShowFreeGemsItemsPopup,
            self.ShowPage(IapsPopup::FreeGemItemsPageIndex, self.FreeItemsGemsPopup.Get()));
    HANDLER(ShowFreeServicesPopup,
            self.ShowPage(IapsPopup::FreeServicesPageIndex, self.FreeServicesPopup.Get()));
    HANDLER(FreeCarWash, WatchForPass(FreeKind::CarWash, "Wash"));
    HANDLER(FreeCarRepair, WatchForPass(FreeKind::Repair, "Repair"));
    HANDLER(FreeInspections, WatchForPass(FreeKind::Inspection, "Inspection"));
    HANDLER(FreeNegociations, WatchForPass(FreeKind::Negotiation, "Negotiation"));
    HANDLER(FreeRefuelling, WatchForPass(FreeKind::Refuelling, "Refuelling"));
    HANDLER(FreeTowing, WatchForPass(FreeKind::Towing, "Towing"));
}

QorMenu::MultipleSelection_Panel* IapsPopup::Selection()
{
    // Looked up on first use and kept; ShowPage relies on this having filled selectionPanel.
    if (!selectionPanel)
        selectionPanel = Get<QorMenu::MultipleSelection_Panel>();
    return selectionPanel.Get();
}

void IapsPopup::ShowPage(int32_t index, const SceneObject* page)
{
    if (!Selection())
        return;
    // The second economy has no page of free things for gems, so a request for index 4 opens the
    // coins, index 0. The page is swapped too, or the test below would ask about the wrong one.
    if (index == FreeGemItemsPageIndex && EconomyService::IsV2()) {
        index = CoinsPageIndex;
        page = IapPopup.Get();
    }
    // Skips the selection only when the store is open and the page is already on show. A page can
    // stay active itself while the store around it is closed, so both are asked.
    if (!Object().IsActive() || !page || !page->IsActiveItself())
        selectionPanel->SelectPanel(index);
}

void IapsPopup::ShowIapPopup()
{
    ShowPage(CoinsPageIndex, IapPopup.Get());
}

void IapsPopup::ShowGemsPopup()
{
    ShowPage(GemsPageIndex, GemsPopup.Get());
}

// --- reports -----------------------------------------------------------------------------------------------

std::string IapsPopup::CurrentTelemetryTab() const
{
    const auto isShown = [](const Ref<SceneObject>& page) { return page && page->IsActiveItself(); };
    if (isShown(GemsPopup))
        return "gems";
    // Outside the second economy these three pages have no names of their own: packs are reported
    // as coins, the other two as free.
    if (EconomyService::IsV2()) {
        if (isShown(PacksPopup))
            return "bundles";
        if (isShown(FreeItemsPopup))
            return "vouchers";
        if (isShown(FreeServicesPopup))
            return "perks";
    }
    return isShown(FreeItemsPopup) || isShown(FreeItemsGemsPopup) || isShown(FreeServicesPopup) ? "free"
                                                                                                : "coins";
}

void IapsPopup::OnEnabled()
{
    storeOpenPending = true;
}

// A frame later: whoever has opened it chooses the page in the same one.
void IapsPopup::OnFrame()
{
    if (!std::exchange(storeOpenPending, false))
        return;
    // The flag is already cleared, so a report that fails is logged once and not tried again each
    // frame.
    try {
        Telemetry::StoreOpened(CurrentTelemetryTab());
    } catch (const std::exception& failure) {
        Log::Warning("IapsPopup store telemetry: {}", failure.what());
    }
}
