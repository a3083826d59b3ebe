// Leads whoever gets into a car of his, or tows it, to where his task wants it, with a route on the map and
// the green arrow: at the wheel he sees no list. The first economy's newcomer is also shown the way to his
// yard with his first cars, and at night, when that is closed, to his bed.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {
struct TaskItem;
}

class WayWithCar final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> home, bed; // their pins on the map: the yard's and the caravan's

    static bool IsLeading(); // and needs the line for the objective

protected:
    void OnFrame() override;

private:
    void Lead(const Hearthforge::TaskItem* task); // null: to his yard or bed
    void Arrive();

    Ref<SceneObject> driven, goal;
    bool isLed = false;
    bool isPassing = false; // he has reached it, but not yet stopped there
};
