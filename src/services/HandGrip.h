// Closes a right hand around the handle of a tool: clips of work leave it open.
//
// For OnLateFrame, in each frame anew.
#pragma once

#include "engine/core/Math.h"

class Animator;

namespace HandGrip {

void CurlAround(Animator& body, const Vec3& handle, const Vec3& knuckleAxis); // in the world

}
