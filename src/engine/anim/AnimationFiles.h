// State machines and clips from the assets, each read at its first need and kept; for the main thread. What
// is missing or broken is logged and reads as none.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/anim/StateMachine.h"

namespace AnimationFiles {

const StateMachine* Machine(const std::string& name);     // "person": assets/animations/person.xml
const std::vector<Clip>& Clips(const std::string& model); // "models/people/clips.glb", below assets

}
