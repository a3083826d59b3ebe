// What has to be there before the player can do an errand, besides level, day and money.
#pragma once

namespace Hearthforge {

struct TaskItem;

// Now, or he has done it already. To be offered, it takes half as much money again as it costs: so he isn't
// asked to spend his last coin, and the next purchase doesn't take the errand away. Without a car his last
// coin is for one.
bool CanBeDone(const TaskItem& errand, bool isOffered);

}
