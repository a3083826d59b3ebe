// Shows the first economy's newcomer the way home whenever he gets into one of his first cars elsewhere, or
// tows it, with a route on the map and the green arrow: to his yard, and at night, when that is closed, to
// his bed. If his task wants the car somewhere else, it leads there, also out of the yard.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {
struct TaskItem;
}

class FirstWayHome final : public Component {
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
