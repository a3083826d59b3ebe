// The model of the player's arm, as whoever poses it relies on it.
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"

#include <gtest/gtest.h>

namespace {

Vec3 PlaceOf(const SceneObject& arm, const char* bone)
{
    return arm.FindBelow(bone)->Position();
}

}

TEST(PlayerArm, IsLongEnoughAndClosesItsHand)
{
    const OffscreenContext context; // for its material
    const SceneObject* arm = Content::Template("player/arm");
    ASSERT_TRUE(arm);
    SceneObject* copy = arm->Instantiate();
    const Vec3 elbow = PlaceOf(*copy, "Forearm"), wrist = PlaceOf(*copy, "ForearmEnd");
    EXPECT_GE(glm::distance(PlaceOf(*copy, "UpperArm"), elbow) + glm::distance(elbow, wrist), 0.66f);
    EXPECT_LT(glm::distance(PlaceOf(*copy, "Hand"), wrist), 1e-4f);

    for (const std::string finger : {"Index", "Middle", "Ring", "Little"}) {
        const std::string last = finger + "3";
        const Vec3 open = PlaceOf(*copy, last.c_str());
        for (const char* joint : {"1", "2"}) {
            SceneObject* bone = copy->FindBelow(finger + joint);
            bone->SetLocalRotation(bone->LocalRotation() * Space::FromEuler({70, 0, 0}));
        }
        const Vec3 closed = PlaceOf(*copy, last.c_str());
        EXPECT_LT(closed.x, open.x - 0.02f) << finger; // towards the palm, which looks to the left
        EXPECT_LT(closed.z, open.z - 0.03f) << finger;
    }
}
