/*
 * Runs the animation on real models and checks where bones and objects end up. A test sets
 * parameters or a state machine on an Animator, or starts a clip on a ClipPlayer, and then
 * advances the shared Loop, which updates the components. Poser hooks into the late part of the
 * frame, where bones already have their animated pose, to measure them or to ask for looking and
 * reaching. BonePosing is tested directly on bones, without running frames. Distances are in world
 * space and angles in degrees.
 */
#include "engine/anim/Animator.h"

#include "ModelObjects.h"
#include "engine/anim/BonePosing.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/content/Content.h"
#include "engine/content/GltfReader.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <gmock/gmock.h>

namespace {

// An absolute path, whereas the person's model is found relative to the working directory.
const std::string Models = BM_SOURCE_DIR "/tests/engine/content/";

std::shared_ptr<ClipSet> CartClips()
{
    return std::make_shared<ClipSet>(ReadGltf(Models + "cart.glb").clips);
}

float AngleAtElbow(Animator& animator)
{
    const Vec3 elbow = animator.Bone(BodyPart::RightForearm)->Position();
    // Both directions start at the elbow, so a straight arm gives 180.
    return Space::AngleBetween(animator.Bone(BodyPart::RightUpperArm)->Position() - elbow,
                               animator.Bone(BodyPart::RightHand)->Position() - elbow);
}

// What a game component does to bones after the animation.
class Poser : public Component {
    MEMBERS_BY_NAME

public:
    std::function<void()> pose;
    // Counts the animation events that have called Deliver.
    int deliveries = 0;
    std::function<void()> delivered;
    void Deliver()
    {
        ++deliveries;
        if (delivered)
            delivered();
    }

protected:
    void OnLateFrame() override
    {
        if (pose)
            pose();
    }
};

class AnimatedPerson : public testing::Test {
protected:
    AnimatedPerson()
    {
        person = MakeObjects(ReadGltf("assets/models/people/anna.glb"));
        // Away from the origin and turned to look along x, so that mixing up local and world space
        // would show. The tests measure steps along x because of this.
        person->SetPositionAndRotation({10, 0, 5}, Space::Yaw(90));
        poser = person->Add<Poser>();
        animator = person->Add<Animator>();
        animator->states = Content::Load<StateMachine>("person");
    }
    ~AnimatedPerson() override { person->Destroy(); }
    void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i)
            Loop::RunFrame(1 / 60.0);
    }

    SceneObject* person;
    Poser* poser;
    Animator* animator;
};

}

KIND(Poser, Component)
{
    // Makes Deliver available under its name, by which the events of a state call it.
    OPERATION(Deliver);
}

TEST_F(AnimatedPerson, HasEveryBoneAndWalks)
{
    for (size_t part = 0; part < BodyPartCount; ++part)
        EXPECT_TRUE(animator->Bone(BodyPart(part))) << BoneName(BodyPart(part));
    EXPECT_TRUE(animator->HasState("Idle Walk Run Blend"));
    EXPECT_FALSE(animator->HasState("Dance"));

    float farthest = 0;
    poser->pose = [&] {
        const Vec3 left = animator->Bone(BodyPart::LeftFoot)->Position();
        // The greatest lead of the left foot over the right one, along the direction in which she
        // looks.
        farthest = std::max(farthest, left.x - animator->Bone(BodyPart::RightFoot)->Position().x);
    };
    RunFrames(60);
    EXPECT_LT(farthest, 0.1f);
    for (int i = 0; i < 90; ++i) {
        // The third argument damps the change, so the call is repeated in each frame to let the
        // speed approach 1.4.
        animator->SetFloat("Speed", 1.4f, 0.1f);
        RunFrames(1);
    }
    EXPECT_GT(farthest, 0.4f); // a step ahead, in the direction that she looks
    // Walking moves the bones but not the object, as root motion is off unless a test turns it on.
    EXPECT_EQ(person->Position(), Vec3(10, 0, 5));
}

TEST_F(AnimatedPerson, KeepsAFootWhereItStands)
{
    std::array<Vec3, 2> before{};
    float slid = 0, gone = 0;
    poser->pose = [&] {
        const std::array now{animator->Bone(BodyPart::LeftToes)->Position(),
                             animator->Bone(BodyPart::RightToes)->Position()};
        // The lower foot is taken as the one that stands. Its movement along x is slipping, and
        // gone is how far the body travels in the same frames. A foot that is simply dragged along
        // would give a ratio of 1, one that holds still 0.
        const size_t lower = now[0].y < now[1].y ? 0 : 1;
        if (now[lower].y < 0.05f) { // a runner flies between his steps
            slid += std::abs(now[lower].x - before[lower].x);
            gone += animator->GetFloat("Speed") / 60;
        }
        before = now;
    };
    for (const float speed : {0.9f, 1.1f, 1.4f, 1.75f, 2.5f, 3.5f}) { // from a stroll to a run
        animator->SetFloat("Speed", speed);
        // Fills before with a pose at this speed. The sums are cleared afterwards, as the very
        // first frame measures from zero and would add about 10.
        RunFrames(2);
        slid = gone = 0;
        for (int i = 0; i < 120; ++i) {
            // The test carries her itself, by 1.4 / 60 in a frame at a speed of 1.4.
            person->SetPosition(person->Position() + Vec3(speed / 60, 0, 0)); // she looks along x
            RunFrames(1);
        }
        EXPECT_LT(slid / gone, 0.2f) << speed;
    }
}

TEST_F(AnimatedPerson, LooksAndReachesAfreshEveryFrame)
{
    const Vec3 point(12, 1.2f, 4.5f); // ahead and to the right
    poser->pose = [&] {
        // Set again in each late frame, as a game component would do. The pose must not build up
        // from frame to frame, so the elbow may hardly change after one more frame.
        animator->LookAt(point, {.total = 1, .body = 0.1f, .head = 0.8f, .eyes = 1, .clamp = 0.6f});
        animator->ReachFor(BodyPart::RightHand, {10.35f, 1.1f, 4.85f}, 1);
    };
    RunFrames(100);
    const SceneObject* eye = animator->Bone(BodyPart::LeftEye);
    EXPECT_LT(Space::AngleBetween(eye->Forward(), point - eye->Position()), 0.5f);
    EXPECT_LT(glm::distance(animator->Bone(BodyPart::RightHand)->Position(), Vec3(10.35f, 1.1f, 4.85f)),
              0.002f);
    EXPECT_LT(animator->Bone(BodyPart::RightForearm)->Position().y, 1.2f); // the elbow hangs
    const float bent = AngleAtElbow(*animator);
    RunFrames(1);
    EXPECT_NEAR(AngleAtElbow(*animator), bent, 1);

    // Behind her she turns no farther than the clamp lets her.
    poser->pose = [&] { animator->LookAt({5, 1.5f, 5.1f}, {.head = 1, .clamp = 0.6f}); };
    RunFrames(1);
    // A clamp of 0.6 leaves 0.4 of the half circle: 0.4 * 180 = 72. The point lies slightly to one
    // side, since one exactly behind her would leave the direction of the turn open.
    EXPECT_NEAR(Space::AngleBetween(animator->Bone(BodyPart::Head)->Forward(), person->Forward()), 72, 1);
}

TEST_F(AnimatedPerson, ClosesAFingerAroundAHandle)
{
    const std::array joints{animator->Bone(BodyPart::RightIndexProximal),
                            animator->Bone(BodyPart::RightIndexIntermediate),
                            animator->Bone(BodyPart::RightIndexDistal)};
    const Vec3 knuckles = joints[0]->Position() - animator->Bone(BodyPart::RightLittleProximal)->Position();
    const Vec3 palm = joints[0]->Forward(); // fingers rest with z out of the palm
    // The handle lies 0.03 in front of the palm and runs along the row of knuckles, from the
    // little finger to the index finger.
    const Vec3 handle = joints[0]->Position() + palm * 0.03f;
    const float before = glm::distance(joints[2]->Position(), handle);
    BonePosing::Curl(joints, handle, glm::normalize(knuckles), {65, 75, 45});
    EXPECT_LT(glm::distance(joints[2]->Position(), handle), before * 0.7f);
    // Curling must take the tip to the palm's side, not over the back of the hand.
    EXPECT_GT(glm::dot(joints[2]->Position() - joints[0]->Position(), palm), 0);
}

TEST(BonePosing, ReachBendsTowardsThePoleAndGoesPartOfTheWay)
{
    SceneObject* upper = SceneObject::Create("upper");
    SceneObject* lower = SceneObject::Create("lower", upper);
    SceneObject* end = SceneObject::Create("end", lower);
    lower->SetLocalPosition({0, 0, 1});
    end->SetLocalPosition({0, 0, 1}); // a straight limb

    BonePosing::Reach(*upper, *lower, *end, {1, 0, 0}, {0, 1, 0}, 1);
    EXPECT_LT(glm::distance(end->Position(), Vec3(1, 0, 0)), 1e-4f);
    // Both bones and the distance to the target are 1 long, an equilateral triangle. The middle
    // joint therefore stands sqrt(1 - 0.25) away from the line, on the side of the pole.
    EXPECT_NEAR(lower->Position().y, std::sqrt(0.75f), 1e-3f);

    BonePosing::Reach(*upper, *lower, *end, {5, 0, 0}, {0, 1, 0}, 1); // out of reach: stretched
    // Slightly less than the full length of 2, so the limb does not become quite straight.
    EXPECT_NEAR(end->Position().x, 1.998f, 1e-3f);

    BonePosing::Reach(*upper, *lower, *end, {0, 0, 5}, {0, 1, 0}, 0.5f);
    // Half the weight gives half the turn: from x towards z that is 45 degrees.
    EXPECT_NEAR(Space::AngleBetween(end->Position(), Vec3(1, 0, 1)), 0, 0.5f);
}

TEST(Animator, CarriesTheObjectWhereRootMotionIsOnAndCallsForEvents)
{
    const auto machine = std::make_shared<StateMachine>();
    machine->clips = {CartClips()};
    machine->layers.resize(1);
    machine->layers[0].states.resize(1);
    machine->layers[0].states[0].motions = {{"Roll"}};
    // NoSuch has no matching operation on the cart, which must end in a log entry and not stop the
    // animation.
    machine->layers[0].states[0].events = {{1, "Deliver"}, {0.1f, "NoSuch"}};
    SceneObject* cart = MakeObjects(ReadGltf(Models + "cart.glb"));
    cart->SetPositionAndRotation({1, 0, 0}, Space::Yaw(90));
    Animator* animator = cart->Add<Animator>();
    Poser* poser = cart->Add<Poser>();
    animator->states = machine;
    Log::Capture log;
    for (int i = 0; i < 20; ++i)
        Loop::RunFrame(0.1);
    EXPECT_EQ(cart->Position(), Vec3(1, 0, 0));
    EXPECT_GE(poser->deliveries, 1);
    EXPECT_TRUE(log.Contains("NoSuch"));

    animator->appliesRootMotion = true;
    for (int i = 0; i < 20; ++i)
        Loop::RunFrame(0.1);
    // Roll moves 2 units a second along the cart's own z, which the yaw turns into x: 20 frames of
    // 0.1 s add 4 to the starting 1.
    EXPECT_LT(glm::distance(cart->Position(), Vec3(5, 0, 0)), 1e-3f);

    const int before = poser->deliveries;
    poser->delivered = [&] {
        // Replaces the states while the animator is delivering one of their events. It must cope
        // with that, and nothing more may be delivered in the remaining frames.
        animator->states = std::make_shared<StateMachine>();
        animator->Rewind(); // with the new states, in which nothing happens
    };
    for (int i = 0; i < 30; ++i)
        Loop::RunFrame(0.1);
    EXPECT_EQ(poser->deliveries, before + 1);
}

TEST(ClipPlayer, PlaysBothWaysHoldsTheEndsAndSamples)
{
    SceneObject* cart = MakeObjects(ReadGltf(Models + "cart.glb"));
    ClipPlayer* player = cart->Add<ClipPlayer>();
    player->clips = CartClips();
    const SceneObject* lid = cart->FindChild("Lid");
    const auto opened = [lid] { return Space::AngleBetween(lid->LocalRotation(), Quat(1, 0, 0, 0)); };
    const auto runFrames = [](int count) {
        // 0.125 is exact in binary, so the times add up without error.
        for (int i = 0; i < count; ++i)
            Loop::RunFrame(0.125);
    };
    runFrames(1);

    player->Play("Close");
    EXPECT_FALSE(player->IsPlaying());
    player->Play("Open");
    runFrames(4);
    // The lid turns 90 degrees in one second, so after four frames it is halfway. The next eight
    // run past the end, where it is held.
    EXPECT_NEAR(opened(), 45, 0.1f);
    runFrames(8);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_NEAR(opened(), 90, 0.1f);
    // Backwards from the end at double speed, one frame covers 0.25 s: 90 - 22.5 = 67.5.
    player->Play("Open", player->Length("Open"), -2);
    runFrames(1);
    EXPECT_NEAR(opened(), 67.5f, 0.1f);

    // A copy made half way opens and closes like the original.
    SceneObject* copy = cart->Instantiate();
    copy->Get<ClipPlayer>()->Sample("Roll", 0.5f);
    // Sample poses the object at once, without a frame, and on the copy alone: the original's lid
    // goes on closing.
    EXPECT_NEAR(copy->Position().z, 1, 1e-4f);
    copy->Get<ClipPlayer>()->Sample("Roll", 0);
    EXPECT_NEAR(copy->Position().z, 0, 1e-4f);
    runFrames(8);
    EXPECT_NEAR(opened(), 0, 0.1f);
    // Playing backwards stops exactly at the start and does not go below zero.
    EXPECT_EQ(player->Time(), 0);
}
