// Mixing the poses of a whole skeleton.
#pragma once

#include "engine/core/Math.h"

#include <span>
#include <vector>

// A weight of 0 leaves `pose` as it is, 1 makes it the other one, which may have more nodes; those that the
// mask leaves out stay.
void BlendPose(std::span<Pose> pose, std::span<const Pose> other, float weight,
               const std::vector<bool>* mask = nullptr);
