#include "player/YardCleanupObjective.h"

namespace YardCleanupObjective {

void Refresh() {}

}
