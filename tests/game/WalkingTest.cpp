// Walking and looking, as the player's own hands do it.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/CharacterMover.h"
#include "engine/render/Camera.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

namespace {

float YawOfPicture()
{
    return Space::ToEuler(Camera::Main()->Object().Rotation()).y;
}

}

TEST(Walking, APixelOfTheMouseTurnsByTheSameAngle)
{
    Play play("Street");
    play.RunFor(0.5f);
    CameraScript& eyes = *CameraScript::Instance;
    const float before = eyes.h, pitchBefore = eyes.v;
    for (int i = 0; i < 40; ++i) {
        Input::FeedMouse({0, 0}, {10, -2});
        play.RunFor(Play::Frame / 2);
    }
    EXPECT_NEAR(eyes.h - before, 400 * 0.15f, 0.01f);
    EXPECT_NEAR(eyes.v - pitchBefore, 80 * 0.15f, 0.01f);
    // The picture trails by a tenth of the last movement and is there two frames later.
    EXPECT_NEAR(Space::DeltaAngle(YawOfPicture(), eyes.h), 0.15f, 0.1f);
    play.RunFor(2 * Play::Frame);
    EXPECT_NEAR(Space::DeltaAngle(YawOfPicture(), eyes.h), 0, 0.01f);
    EXPECT_NEAR(Space::DeltaAngle(Space::YawTowards(HeroPlayerScript::Instance->Object().Forward()), eyes.h),
                0, 0.01f);
}
