// The town's shaders are made while the loading screen is up.
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "play/Play.h"
#include "ui/loading/DPLoadScreen.h"
#include "world/DayNightManager.h"
#include "world/WeatherManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

static void ExpectNoneIsNew(Play& play)
{
    play.RunFor(4);
    Renderer::TakePicture(64, 36);
    const size_t used = Shader::UsedProgramCount();
    for (const bool rains : {false, true}) {
        Find::First<WeatherManager>()->SetRain(rains);
        DayNightManager::Instance->time = 22 * 3600;
        play.RunFor(4);
        for (int i = 0; i < 4; ++i) {
            play.LookAt(Find::Tagged("Player")->Position() + Space::Yaw(float(i) * 90) * Vec3(0, 1, 9));
            play.RunFor(0.3f);
            Renderer::TakePicture(64, 36);
        }
    }
    EXPECT_EQ(Shader::UsedProgramCount(), used);
}

static void PlayAtQuality(int level)
{
    Play play(
        "Boot",
        {{"CarsSold", 1}, {"PostProcessing", 1}, {"TrafficEnabled", 1}, {"graphicsQuality", level + 1}});
    std::vector<std::string> steps;
    DPLoadScreen::Trace = [&](const std::string& step) { steps.push_back(step); };
    DPLoadScreen::Instance().LoadLevel("Gameplay", "LoadScreen");
    ASSERT_TRUE(play.WaitUntil(
        [] {
            return Scene::Active()->Name() == "Gameplay" && DPLoadScreen::Holds() == 0 &&
                   !DPLoadScreen::IsBeforeScene();
        },
        600));
    DPLoadScreen::Trace = nullptr;
    EXPECT_EQ(
        std::ranges::count_if(steps, [](const auto& step) { return step.starts_with("ShaderPrewarm"); }), 2);
    EXPECT_FALSE(ShaderGlobals::Keywords() & Keyword("PLOVAN_NIGHT_LIGHT")) << "the rehearsed night stayed";
    ASSERT_EQ(Quality::Level(), level);
    ExpectNoneIsNew(play);
    if (level == 0) {
        Quality::SetLevel(2); // in the menu
        ExpectNoneIsNew(play);
    }
}

TEST(ShaderPrewarm, LeavesNothingToMakeForTheFirstNightAndRain)
{
    // Mesa's software driver compiles twice as fast without, and there is little to draw here.
    setenv("GALLIVM_PERF", "nopt", 1);
    for (const int level : {0, 2}) // medium has the same ones as low
        EXPECT_TRUE(Play::InOwnProcess([level] { PlayAtQuality(level); })) << "quality " << level;
}
