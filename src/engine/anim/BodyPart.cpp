#include "engine/anim/BodyPart.h"

#include <array>

std::string_view BoneName(BodyPart part)
{
    static constexpr std::array<std::string_view, BodyPartCount> names{
        "Hips",          "Spine",         "Chest",        "UpperChest",  "Neck",         "Head",
        "Jaw",           "LeftEye",       "RightEye",     "LeftLid",     "RightLid",     "LeftShoulder",
        "LeftUpperArm",  "LeftForearm",   "LeftHand",     "LeftThumb1",  "LeftThumb2",   "LeftThumb3",
        "LeftIndex1",    "LeftIndex2",    "LeftIndex3",   "LeftMiddle1", "LeftMiddle2",  "LeftMiddle3",
        "LeftRing1",     "LeftRing2",     "LeftRing3",    "LeftLittle1", "LeftLittle2",  "LeftLittle3",
        "RightShoulder", "RightUpperArm", "RightForearm", "RightHand",   "RightThumb1",  "RightThumb2",
        "RightThumb3",   "RightIndex1",   "RightIndex2",  "RightIndex3", "RightMiddle1", "RightMiddle2",
        "RightMiddle3",  "RightRing1",    "RightRing2",   "RightRing3",  "RightLittle1", "RightLittle2",
        "RightLittle3",  "LeftThigh",     "LeftShin",     "LeftFoot",    "LeftToes",     "RightThigh",
        "RightShin",     "RightFoot",     "RightToes"};
    return names[size_t(part)];
}
