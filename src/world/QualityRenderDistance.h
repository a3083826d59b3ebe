// Lower quality sees less far: the haze hides where the view ends.
#pragma once

#include "engine/core/Ref.h"

class Camera;

namespace QualityRenderDistance {

inline constexpr float FarByQuality[] = {250, 500}; // metres; better levels see as far as the camera says
extern float Override;                              // for every level; 0: off

void Hook(); // every camera from now on; once, however often it is called
void OnBeginCamera(const Ref<Camera>& camera);

}
