// Faces live while somebody stands before them.
#include "world/Face.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "play/Play.h"

#include <gtest/gtest.h>

namespace {

class Faces : public testing::Test {
protected:
    // The street and its main camera are there already, since `play` is built before this body
    // runs.
    Faces()
    {
        play.RunFor(0.2f);
        Vec3 beside = Camera::Main()->Object().Position() + Vec3(0, 0, 1.3f);
        beside.y -= 1.6f;
        // At yaw 150 she is 30 degrees off from facing the camera, so her eyes have some way to
        // turn.
        mila = Content::Template("townspeople/mila")->Instantiate(beside, Space::Yaw(150));
        body = mila->Get<Animator>();
    }

    // How far a bone turns about its own x axis while time passes.
    float MostPitch(BodyPart part, float seconds)
    {
        float most = 0;
        // The condition is never met, so the wait lasts all of `seconds` and serves to sample the
        // bone.
        play.WaitUntil(
            [&] {
                const float pitch = Space::ToEuler(body->Bone(part)->LocalRotation()).x;
                // A pitch of 350 counts as 10, not as nearly a full turn.
                most = std::max(most, std::abs(Space::DeltaAngle(0, pitch)));
                return false;
            },
            seconds);
        return most;
    }
    float AngleToCamera() const
    {
        const SceneObject* eye = body->Bone(BodyPart::LeftEye);
        return Space::AngleBetween(eye->Forward(), Camera::Main()->Object().Position() - eye->Position());
    }

    Play play{"Street"};
    SceneObject* mila;
    Animator* body;
};

}

TEST_F(Faces, LookAtThePlayerButNotAtSomebodyBehind)
{
    play.RunFor(1.5f);
    EXPECT_LT(AngleToCamera(), 6);
    // Now the camera, towards minus z, is behind her.
    mila->SetRotation(Space::Yaw(0));
    play.RunFor(1.5f);
    EXPECT_GT(AngleToCamera(), 60);
}

TEST_F(Faces, BlinkAndSpeak)
{
    EXPECT_GT(MostPitch(BodyPart::LeftLid, 7), 35);
    // The jaw has to be still first, or its later movement would not prove that Talk0 caused it.
    EXPECT_LT(MostPitch(BodyPart::Jaw, 0.5f), 2);
    body->SetTrigger("Talk0");
    EXPECT_GT(MostPitch(BodyPart::Jaw, 2), 5);
}
