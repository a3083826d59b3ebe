// Where a task leads the player by itself: each kind has its own way. What comes before it: NextStep.cpp.
#pragma once

#include "player/tasks/NextStep.h"

#include <string_view>

namespace Hearthforge::TaskWay {

NextStep To(const TaskItem& task);
SceneObject* Marker(const TaskItem& task); // as it stands today; null: none

std::string_view DeedOf(const TaskItem& task);
bool IsService(const TaskItem& task);
bool IsToSell(const TaskItem& task);        // or to put a car on sale
bool IsDoneWithBuyer(const TaskItem& task); // who has come for one of his cars
bool WantsCar(const TaskItem& task);        // one of his, at its marker

SceneObject* WhereHePaysFor(std::string_view deed); // null: no car of his waits for that service
NextStep ServiceBeside();                           // one that his car can have where it stands
NextStep SellerBeside(std::string_view deed);

}
