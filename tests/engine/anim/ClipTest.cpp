#include "engine/anim/BoundClip.h"
#include "engine/anim/PoseBlend.h"
#include "engine/content/GltfReader.h"

#include <gmock/gmock.h>

namespace {

testing::AssertionResult IsNear(const Vec3& left, const Vec3& right)
{
    if (glm::length(left - right) < 1e-4f)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << left.x << ", " << left.y << ", " << left.z;
}

Skeleton DoorSkeleton()
{
    Skeleton skeleton;
    skeleton.nodes = {{"Door", -1, {Vec3(5, 0, 0), Space::Yaw(90)}}, {"Handle", 0, {Vec3(1, 1, 0)}}};
    return skeleton;
}

Skeleton SkeletonOf(const ModelData& model)
{
    Skeleton skeleton;
    for (const ModelNode& node : model.nodes)
        skeleton.nodes.push_back({node.name, node.parent, node.pose});
    return skeleton;
}

}

// The whole way from a file made in Blender to where a vertex stands in the middle of a movement.
TEST(Clip, PosesASkinnedModel)
{
    const ModelData model = ReadGltf(BM_SOURCE_DIR "/tests/engine/content/pointer.glb");
    const Skeleton skeleton = SkeletonOf(model);
    const BoundClip turn(model.clips.at(0), skeleton);
    std::vector<Pose> pose(skeleton.nodes.size());

    const auto frontAt = [&](float seconds) {
        skeleton.Rest(pose);
        turn.Sample(seconds, pose);
        const SkinData& skin = model.skins[0];
        Vec4 corner = skin.inverseBindPoses[0] * Vec4(0, 1, 2, 1);
        for (int node = skin.joints[0]; node != -1; node = skeleton.nodes[size_t(node)].parent)
            corner = Space::ToMatrix(pose[size_t(node)]) * corner;
        return Vec3(corner);
    };
    EXPECT_TRUE(IsNear(frontAt(0), {0, 1, 2}));
    EXPECT_TRUE(IsNear(frontAt(1), {-2, 1, 0}));
    EXPECT_TRUE(IsNear(frontAt(7), {-2, 1, 0})); // the end holds
    EXPECT_GT(frontAt(0.51f).x, frontAt(0.52f).x);
}

TEST(Clip, MovesCountFromWhereThingsRest)
{
    // Made for a door at the origin that looks along +z; ours was built in elsewhere and turned.
    Clip clip{"Open", 2, {}};
    ClipTrack door;
    door.path = "AnyDoor";
    door.rotation = {{0, 2}, {Quat(1, 0, 0, 0), Space::Yaw(90)}, false, true};
    door.position = {{0, 2}, {Vec3(0), Vec3(0, 0, 1)}, true, true};
    ClipTrack handle;
    handle.path = "AnyDoor/Frame/Handle"; // not at that place, but the only one of its name
    handle.position.isSet = true;         // stays at rest
    clip.tracks = {door, handle};

    const Skeleton skeleton = DoorSkeleton();
    const BoundClip bound(clip, skeleton);
    std::vector<Pose> pose(2);
    bound.Sample(1, pose);
    EXPECT_TRUE(IsNear(pose[0].rotation * Space::Forward, Space::Yaw(135) * Space::Forward));
    EXPECT_TRUE(IsNear(pose[0].position, {5, 0, 0})); // jumps at its next key only
    EXPECT_TRUE(IsNear(pose[1].position, {1, 1, 0}));
    bound.Sample(2, pose);
    EXPECT_TRUE(IsNear(pose[0].position, {6, 0, 0}));
}

TEST(Clip, ATrackPrefersItsOwnPlaceAmongEqualNames)
{
    Skeleton skeleton;
    skeleton.nodes = {{"Car", -1, {}}, {"Left", 0, {}}, {"Wheel", 1, {}}, {"Right", 0, {}}, {"Wheel", 3, {}}};
    Clip clip{"Roll", 1, {}};
    clip.tracks.resize(2);
    clip.tracks[0].path = "Van/Right/Wheel";
    clip.tracks[0].position = {{0}, {Vec3(1)}, false, true};
    clip.tracks[1].path = "Van/Left/Door"; // this car has none
    std::vector<Pose> pose(5);
    BoundClip(clip, skeleton).Sample(0, pose);
    EXPECT_EQ(pose[4].position, Vec3(1));
    EXPECT_EQ(pose[2].position, Vec3(0));
}

TEST(PoseBlend, TakesTheShortWayAndRespectsTheMask)
{
    std::vector<Pose> pose(2), other(2);
    other[0] = other[1] = {Vec3(2, 0, 0), -Space::Yaw(60), Vec3(3)};
    const std::vector<bool> mask{true, false};
    BlendPose(pose, other, 0.5f, &mask);
    EXPECT_TRUE(IsNear(pose[0].rotation * Space::Forward, Space::Yaw(30) * Space::Forward));
    EXPECT_TRUE(IsNear(pose[0].position, {1, 0, 0}));
    EXPECT_TRUE(IsNear(pose[0].scale, Vec3(2)));
    EXPECT_EQ(pose[1], Pose());
}
