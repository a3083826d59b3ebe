// The first task of all: to clean the yard.
#pragma once

namespace YardCleanupObjective {

void Refresh();

}
