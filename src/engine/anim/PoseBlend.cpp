/*
 * Moves each node that the mask allows towards the other pose in place, by the given share.
 */
#include "engine/anim/PoseBlend.h"

void BlendPose(std::span<Pose> pose, std::span<const Pose> other, float weight, const std::vector<bool>* mask)
{
    for (size_t i = 0; i < pose.size(); ++i) {
        if (mask && !(*mask)[i])
            continue;
        Pose& to = pose[i];
        const Pose& from = other[i];
        const float side = glm::dot(to.rotation, from.rotation) < 0 ? -weight : weight; // the short way round
        to.position += (from.position - to.position) * weight;
        // A weighted sum of two rotations is usually shorter than 1 and must be normalized to
        // remain a rotation.
        to.rotation = glm::normalize(to.rotation * (1 - weight) + from.rotation * side);
        to.scale += (from.scale - to.scale) * weight;
    }
}
