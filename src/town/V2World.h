// Sets the town up for the second economy.
#pragma once

class Scene;

namespace V2World {

void Init();
void Apply(const Scene& scene); // only the town itself, and only in the second economy

}
