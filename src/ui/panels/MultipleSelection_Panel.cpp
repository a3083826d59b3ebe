/*
 * Turns a tap on a tab, or a call from outside, into one change of page: the tabs are marked at
 * once, the old page is hidden, and the new one is shown when that has finished. The current index
 * moves on only after the new page has appeared, and taps are ignored until then. A choice made
 * while the object is inactive waits for the next time it is enabled.
 */
#include "ui/panels/MultipleSelection_Panel.h"

#include "engine/core/Members.h"
#include "ui/QorCustomizationBottomItem.h"

#include <algorithm>

RECORD(QorMenu::MultipleSelection_Panel::ItemPanel)
{
    FIELD(panel);
    FIELD(bottomItem);
}
KIND(QorMenu::MultipleSelection_Panel, QorMenu::Qor_BasePanel)
{
    FIELD(itemPanels);
    FIELD(animated);
    FIELD(defaultPanelIndex);
    FIELD(bottomItemIndicesToHideOnStart);
    OPERATION(SelectPanel);
}

namespace QorMenu {

void MultipleSelection_Panel::OnEnabled()
{
    if (itemPanels.empty())
        return;
    for (size_t i = 0; i < itemPanels.size(); ++i) {
        itemPanels[i].panel->Object().SetActive(false);
        itemPanels[i].bottomItem->onTap = [this, i](QorCustomizationBottomItem&) { Tap(int(i)); };
    }
    for (const int32_t hidden : bottomItemIndicesToHideOnStart)
        if (hidden >= 0 && size_t(hidden) < itemPanels.size())
            itemPanels[size_t(hidden)].bottomItem->Object().SetActive(false);
    // The waiting choice is used up here, so the time after that starts with the default again.
    SelectDefaultItem(std::exchange(pendingPanelIndex, std::nullopt).value_or(defaultPanelIndex));
}

void MultipleSelection_Panel::OnDisabled()
{
    // Enabling switches every page off, so there will be no old page to fade out. A change cut
    // short must not leave the tabs locked either.
    currentPanel = -1;
    isBusy = false;
}

void MultipleSelection_Panel::SelectPanel(int index)
{
    if (Object().IsActive())
        SelectDefaultItem(index);
    else
        pendingPanelIndex = index;
}

void MultipleSelection_Panel::SelectDefaultItem(int index)
{
    UnselectAll();
    if (index < 0 || size_t(index) >= itemPanels.size())
        return;
    itemPanels[size_t(index)].bottomItem->ChangeState(QorCustomizationBottomItem::State::selected);
    HideAndShowPanel(index);
    if (OnChangedPanel)
        OnChangedPanel(index);
}

void MultipleSelection_Panel::Tap(int index)
{
    if (!isBusy && index != currentPanel)
        SelectDefaultItem(index);
}

void MultipleSelection_Panel::UnselectAll() const
{
    for (const ItemPanel& item : itemPanels)
        item.bottomItem->ChangeState(QorCustomizationBottomItem::State::unselected);
}

// The current page is left on so that it can play its exit. With page 0 open and 2 wanted, page 1
// is switched off, 0 hides, and its callback shows 2.
void MultipleSelection_Panel::HideAndShowPanel(int index)
{
    isBusy = true;
    wantedPanel = index;
    for (size_t i = 0; i < itemPanels.size(); ++i)
        if (int(i) != index && int(i) != currentPanel)
            itemPanels[i].panel->Object().SetActive(false);
    if (currentPanel < 0 || currentPanel == index)
        return ShowWanted();
    itemPanels[size_t(currentPanel)].panel->Hide(animated, [self = Ref(this)] {
        if (self)
            self->ShowWanted();
    });
}

// Whoever asked last while a page was fading out gets his page.
void MultipleSelection_Panel::ShowWanted()
{
    // The index is captured because another page may be wanted before this one has appeared.
    itemPanels[size_t(wantedPanel)].panel->Show(animated, [self = Ref(this), index = wantedPanel] {
        if (!self)
            return;
        self->isBusy = false;
        self->currentPanel = index;
    });
}

void MultipleSelection_Panel::RefreshCurrentPanel()
{
    if (currentPanel >= 0)
        StartRoutine(Refresh());
}

// Switches the page's component off and on again a frame later. The page is kept by reference,
// since the index may change and the page may vanish during that frame.
Routine MultipleSelection_Panel::Refresh()
{
    const Ref<Qor_BasePanel> page = itemPanels[size_t(currentPanel)].panel;
    page->SetEnabled(false);
    co_await Wait::Frame();
    if (page)
        page->SetEnabled(true);
}

}
