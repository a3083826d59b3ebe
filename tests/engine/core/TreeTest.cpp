// Objects in their tree: poses that stay where they are, and finding one's way.
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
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

TEST(Tree, KeepsItsOrderWhileOthersLeave)
{
    SceneObject* yard = SceneObject::Create("yard");
    std::vector<SceneObject*> cars;
    for (int i = 0; i < 6; ++i)
        cars.push_back(SceneObject::Create(std::to_string(i), yard));
    cars[1]->Destroy();
    cars[3]->SetParent(nullptr);
    EXPECT_TRUE(cars[2]->StandsBefore(*cars[4]));
    EXPECT_EQ(cars[4]->SiblingIndex(), 2);
    cars[5]->Destroy();
    cars[0]->Destroy();
    cars[4]->SetSiblingIndex(0);
    SceneObject::Create("6", yard);

    std::string order;
    yard->ForEachChild([&order](const SceneObject& car) { order += car.Name(); });
    EXPECT_EQ(order, "426");
    EXPECT_EQ(yard->ChildCount(), 3u);
}

TEST(Tree, WhatIsKeptAcrossScenesKeepsItsPlace)
{
    SceneObject* street = SceneObject::Create("street");
    street->SetPosition({10, 0, 0});
    SceneObject* music = SceneObject::Create("music", street);
    music->KeepAcrossScenes();
    ExpectNear(music->Position(), {10, 0, 0});
    street->Destroy();
    street->KeepAcrossScenes();
    EXPECT_EQ(Scene::Kept()->Roots(), std::vector{music});
}
