// The grass around whoever looks about, wherever he has just been.
#include "engine/render/Quality.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Renderer.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"

#include <gtest/gtest.h>

TEST(Grass, IsThereAgainForWhoeverComesRightBack)
{
    Play play("Gameplay", Experienced("v2"));
    play.SetFrame(0.1f);
    Quality::SetLevel(2);
    Renderer::SetOutput(RenderTarget({.width = 16, .height = 16, .hasDepth = false}));
    const auto seenFrom = [&play](const Vec3& place, float seconds) {
        Hearthforge::HeroPlayerScript::Instance->StandAt(place, 0);
        play.RunFor(seconds);
        return double(Renderer::Stats().gpu.triangles);
    };
    constexpr Vec3 Meadow(-200, 12, 150), Afar(232, 12, 286);
    const double before = seenFrom(Meadow, 3);
    seenFrom(Afar, 0.2f);
    EXPECT_NEAR(seenFrom(Meadow, 3), before, 0.03 * before);
}
