/*
 * Bends the four fingers of the right hand, joint by joint, around a line through the handle along
 * the knuckle axis; the thumb stays as it was.
 */
#include "services/HandGrip.h"

#include "engine/anim/Animator.h"
#include "engine/anim/BonePosing.h"

static constexpr Vec3 CurlAngles{65, 75, 45}; // degrees of the joints, from the knuckle on

void HandGrip::CurlAround(Animator& body, const Vec3& handle, const Vec3& knuckleAxis)
{
    using enum BodyPart;
    static constexpr std::array<std::array<BodyPart, 3>, 4> RightFingers{{
        {RightIndexProximal, RightIndexIntermediate, RightIndexDistal},
        {RightMiddleProximal, RightMiddleIntermediate, RightMiddleDistal},
        {RightRingProximal, RightRingIntermediate, RightRingDistal},
        {RightLittleProximal, RightLittleIntermediate, RightLittleDistal},
    }};
    body.ExpectTurnedBones();
    // A finger that lacks one of its three bones is passed over whole, and the others still close.
    for (const auto& [root, middle, end] : RightFingers) {
        const std::array joints{body.Bone(root), body.Bone(middle), body.Bone(end)};
        if (joints[0] && joints[1] && joints[2])
            BonePosing::Curl(joints, handle, knuckleAxis, CurlAngles);
    }
}
