// What the player does next: what his task in hand asks for, or what has to come before that. Whoever leads
// him asks here; what comes first is the table at the end of NextStep.cpp.
#pragma once

#include <string>

class SceneObject;

namespace Hearthforge {

class TaskManager;
struct TaskItem;

struct NextStep {
    SceneObject* place = nullptr;
    std::string name = {};             // of the place; empty: as the task calls it
    const TaskItem* instead = nullptr; // comes first: its row stands in place of all others
    bool isAwaited = false;            // he can only wait for it; beside him it has no place

    static NextStep Of(const TaskManager& list, const TaskItem* task); // the one in hand; null: none
};

}
