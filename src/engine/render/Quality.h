// The graphics quality that the player chose: 0 low, 1 medium, 2 high.
#pragma once

#include "engine/core/Event.h"

namespace Quality {

inline constexpr int Levels = 3;

int Level();
void SetLevel(int level); // held to the range
Event<>& Changed();

float LodBias();        // larger: detail stays farther out
float DetailReach();    // the same for the smallest parts of big things
float ShadowDistance(); // metres
float LeastShadow();    // the radius from which on things throw one

}
