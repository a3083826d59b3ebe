// The menu of car bonuses, tasks and the wheel.
#pragma once

#include "engine/core/Component.h"

class MissionsTaskMenu final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int CarBonusPageIndex = 0;
    static constexpr int TasksPageIndex = 1;
    static constexpr int SpinningWheelPageIndex = 2;

    Ref<SceneObject> TasksParent, CarBonusParent, SpinningWheelParent;

    void ShowTasks();
    void ShowCarsBonus(); // in the second economy they are among the tasks
    void ShowSpinningWheel();

private:
    void ShowPage(int index, const Ref<SceneObject>& page);
};
