// What has to be there before the player can do an errand, besides level, day and money.
#pragma once

#include <string_view>

class SceneObject;

namespace Hearthforge {

struct TaskItem;

// What he has done already isn't asked for any more. To be offered, it takes half as much money again as it
// costs: so he isn't asked to spend his last coin, and the next purchase doesn't take the errand away.
// Without a car his last coin is for one.
bool CanBeDone(const TaskItem& errand, bool isOffered);

bool IsNeed(std::string_view word); // of those that errands can have

bool IsMeant(const SceneObject& car, const TaskItem& errand); // of his cars: such as a dirty one to wash

}
