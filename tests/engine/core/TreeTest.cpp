// Objects in their tree: poses that stay where they are, and finding one's way.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(const Vec3& value, const Vec3& expected)
{
    EXPECT_LT(glm::distance(value, expected), 1e-4f) << value.x << " " << value.y << " " << value.z;
}

}

TEST(Tree, ANewParentMovesOnlyWhatKeepsItsLocalPose)
{
    SceneObject* lift = SceneObject::Create("lift");
    lift->SetLocalPose({{10, 0, 0}, Space::Yaw(90), Vec3(2)});
    SceneObject* crate = SceneObject::Create("crate");
    crate->SetLocalPose({{10, 0, 4}, Space::Yaw(30), Vec3(1)});

    crate->SetParent(lift);
    ExpectNear(crate->Position(), {10, 0, 4});
    ExpectNear(crate->LocalPosition(), {-2, 0, 0}); // the lift's left is north
    ExpectNear(crate->Scale(), Vec3(1));
    EXPECT_NEAR(Space::YawTowards(crate->Forward()), 30, 0.01f);

    crate->SetParent(nullptr, KeepPose::Local);
    ExpectNear(crate->Position(), {-2, 0, 0});

    lift->SetLocalScale(Vec3(0)); // as a panel that pops in
    crate->SetParent(lift);
    crate->SetPosition({10, 1, 0});
    lift->SetLocalScale(Vec3(1));
    EXPECT_TRUE(Space::IsFinite(crate->Position()));
}

TEST(Tree, IsSearchedFromTopToBottom)
{
    SceneObject* yard = SceneObject::Create("yard");
    SceneObject* shed = SceneObject::Create("shed", yard);
    SceneObject* deep = SceneObject::Create("lamp", shed);
    SceneObject* high = SceneObject::Create("lamp", yard);
    for (SceneObject* lamp : {high, deep})
        lamp->SetTag("Light");

    EXPECT_EQ(yard->FindChild("lamp"), high);
    EXPECT_EQ(yard->FindBelow("lamp"), deep);
    EXPECT_EQ(yard->FindPath("shed/lamp"), deep);
    EXPECT_EQ(Find::Object("lamp"), deep);
    EXPECT_EQ(Find::Tagged("Light"), deep);

    high->SetSiblingIndex(0);
    EXPECT_EQ(Find::Object("lamp"), high);
    high->SetActive(false);
    EXPECT_EQ(Find::Object("lamp"), deep);
    EXPECT_EQ(Find::Object("lamp", true), high);
    EXPECT_EQ(yard->FindPath("lamp"), high);
}
