#include "ui/menus/MissionsTaskMenu.h"

#include "engine/core/Members.h"
#include "state/EconomyService.h"
#include "ui/panels/MultipleSelection_Panel.h"

KIND(MissionsTaskMenu, Component)
{
    FIELD(TasksParent);
    FIELD(CarBonusParent);
    FIELD(SpinningWheelParent);
    OPERATION(ShowTasks);
    OPERATION(ShowCarsBonus);
    OPERATION(ShowSpinningWheel);
}

void MissionsTaskMenu::ShowPage(int index, const Ref<SceneObject>& page)
{
    QorMenu::MultipleSelection_Panel* pages = Get<QorMenu::MultipleSelection_Panel>();
    const bool isShown = Object().IsActive() && page && page->IsActiveItself();
    if (pages && !isShown)
        pages->SelectPanel(index);
}

void MissionsTaskMenu::ShowTasks()
{
    ShowPage(TasksPageIndex, TasksParent);
}

void MissionsTaskMenu::ShowCarsBonus()
{
    if (EconomyService::IsV2())
        ShowTasks();
    else
        ShowPage(CarBonusPageIndex, CarBonusParent);
}

void MissionsTaskMenu::ShowSpinningWheel()
{
    ShowPage(SpinningWheelPageIndex, SpinningWheelParent);
}
