// What the player's graphics settings change, and the line around things that he aims at.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/Renderer.h"
#include "engine/render/StandardEffects.h"
#include "packages/sky/DaySky.h"
#include "play/Play.h"
#include "startup/QorPlayerPref.h"
#include "ui/menus/PauseMenu.h"
#include "world/AtmosphericFog.h"
#include "world/DayNightManager.h"
#include "world/DistanceCuller.h"
#include "world/FullScreen.h"
#include "world/GameFrameRate.h"
#include "world/LowQualityResolution.h"
#include "world/ObjectOutline.h"
#include "world/QualityRenderDistance.h"
#include "world/SceneReflections.h"
#include "world/WaterScript.h"

#include <gtest/gtest.h>

static void SetScreen(int width, int height, std::initializer_list<uint32_t> rates, uint32_t now)
{
    Screen::Display display{{width, height, {now, 1}}, {}};
    for (const uint32_t rate : rates)
        display.modes.push_back({width, height, {rate, 1}});
    Screen::SetDisplay(display);
}

TEST(Graphics, LowQualityDrawsAtMost720Lines)
{
    struct Case {
        int quality, width, height, drawnWide, drawnHigh;
    };
    const Case cases[] = {{0, 2400, 1080, 1600, 720},
                          {0, 2408, 1080, 1604, 720},
                          {0, 1080, 2400, 1600, 720},
                          {0, 1280, 720, 1280, 720},
                          {1, 2400, 1080, 2400, 1080}};
    for (const Case& each : cases) {
        SetScreen(each.width, each.height, {}, 60);
        Quality::SetLevel(each.quality);
        LowQualityResolution::Apply();
        EXPECT_EQ(Screen::Current().width, each.drawnWide);
        EXPECT_EQ(Screen::Current().height, each.drawnHigh);
    }
}

TEST(Graphics, AsksTheDisplayForARateThatFits)
{
    struct Case {
        int32_t fps;
        uint32_t now;
        std::initializer_list<uint32_t> offered;
        uint32_t wanted;
        bool isFullScreen = true;
    };
    const Case cases[] = {{30, 60, {60, 120}, 60},    {60, 90, {90, 120, 60}, 60}, {120, 60, {60, 90}, 90},
                          {120, 60, {144, 120}, 120}, {45, 90, {60}, 90},          {60, 90, {60}, 90, false}};
    for (const Case& each : cases) {
        SetScreen(1920, 1080, each.offered, each.now);
        Screen::SetResolution(Screen::Current(), each.isFullScreen);
        QorPlayerPref::GameFps.Set(each.fps);
        GameFrameRate::Apply();
        EXPECT_EQ(Screen::Current().rate.numerator, each.wanted) << each.fps << " at " << each.now;
        EXPECT_EQ(Screen::TargetFrameRate(), each.fps == 45 ? 30 : each.fps);
    }
}

TEST(Graphics, FillTheScreenAgainIfTheyWereLeftSo)
{
    for (const bool wasFull : {true, false}) {
        SetScreen(1920, 1080, {60}, 60);
        Screen::SetResolution(Screen::Current(), !wasFull);
        FullScreen::Toggle();
        Screen::SetResolution(Screen::Current(), false); // as each start begins
        FullScreen::Restore();
        EXPECT_EQ(Screen::IsFullScreen(), wasFull);
    }
}

TEST(Graphics, EachSwitchOfThePauseMenuActsAtOnce)
{
    Play play("Gameplay", {{"PostProcessing", 1}});
    PauseMenu& menu = *Find::First<PauseMenu>(true);
    Camera& eyes = *Camera::Main();
    struct Case {
        const char* operation;
        float far, bloomThreshold;
        bool blooms, hasVignette;
    };
    const float own = eyes.farClip;
    const Case cases[] = {{"GraphicsHigh", own, 1, true, true},
                          {"GraphicsLow", 250, 1, false, false},
                          {"GraphicsMedium", 500, 0.85f, true, false},
                          {"GraphicsHigh", own, 1, true, true}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.operation);
        Play::Call(menu, each.operation);
        play.RunFor(0.1f);
        Renderer::TakePicture(64, 36);
        EXPECT_EQ(eyes.GetView().far, each.far);
        EXPECT_EQ(EffectVolume::Blended<Bloom>().intensity > 0, each.blooms);
        EXPECT_FLOAT_EQ(EffectVolume::Blended<Bloom>().threshold, each.bloomThreshold);
        EXPECT_EQ(EffectVolume::HasAny<Tonemapping>(), each.hasVignette);
        EXPECT_NEAR(EffectVolume::Blended<ColorAdjustments>().postExposure, each.hasVignette ? 0.67f : 0,
                    0.001f);
        EXPECT_EQ(EffectVolume::Blended<Vignette>().intensity > 0, each.hasVignette);
    }
    EXPECT_EQ(Prefs::GetInt("graphicsQuality"), 3) << "for the next start";
    const auto press = [&](const char* operation) {
        Play::Call(menu, operation);
        play.RunFor(0.1f);
        Renderer::TakePicture(64, 36);
    };
    press("SetPostProcessing");
    EXPECT_EQ(EffectVolume::Blended<Bloom>().intensity, 0);
    EXPECT_FALSE(eyes.postProcessing);
    EXPECT_GT(Environment::Current().fog.density, 0) << "the view ends in plain sight";
    press("SetAntialising");
    EXPECT_TRUE(eyes.postProcessing && eyes.antialiasing);
    const int32_t before = Screen::TargetFrameRate();
    press("SetFps");
    EXPECT_EQ(Screen::TargetFrameRate(), 2 * before);
    press("SetFullScreen");
    EXPECT_TRUE(Screen::IsFullScreen());
    play.PressKey(Key::F11);
    EXPECT_FALSE(Screen::IsFullScreen());
}

TEST(Graphics, TheHazeFollowsTheClock)
{
    Play play("Gameplay");
    const auto densityAt = [&](float hour) {
        DayNightManager::Instance->time = hour * 3600;
        play.RunFor(0.1f);
        Renderer::TakePicture(16, 9);
        return Environment::Current().fog.density;
    };
    const float morning = densityAt(8.1f), noon = densityAt(13);
    EXPECT_NEAR(morning, 0.0069f, 0.0003f);
    EXPECT_GT(morning, 2.5f * noon);
}

TEST(Graphics, DrawsTheMirroredSkyAnewOnlyWhenItHasChanged)
{
    Play play("Town");
    Quality::SetLevel(2);
    DaySky& sky = *Find::First<DaySky>();
    sky.hoursPerMinute = 0;
    const ReflectionProbe& probe = *Find::First<SceneReflections>()->skyProbe;
    const auto runAndDraw = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            play.RunFor(0.4f);
            Renderer::TakePicture(16, 9);
        }
    };
    runAndDraw(20);
    EXPECT_TRUE(probe.IsFinished(1));
    EXPECT_FALSE(probe.IsFinished(2));
    sky.SetHour(17);
    runAndDraw(20);
    EXPECT_TRUE(probe.IsFinished(2));
    EXPECT_FALSE(probe.IsFinished(3));
}

TEST(Graphics, HidesGroupsFarAwayAndShowsOnlyTheseAgain)
{
    Play play("TestGround");
    SceneObject& culled = *SceneObject::Create("Group");
    culled.SetActive(false);
    DistanceCuller& culler = *culled.Add<DistanceCuller>();
    const auto put = [&](float away) {
        SceneObject* thing = SceneObject::Create("Thing");
        thing->SetPosition(Camera::Main()->Object().Position() + Vec3(away, 0, 0));
        return thing->Add<MeshRenderer>();
    };
    MeshRenderer &near = *put(99), &far = *put(101), &off = *put(101);
    off.SetEnabled(false);
    culler.groups = {{100, {&near, &far, &off}, {}}};
    culled.SetActive(true);
    play.RunFor(0.6f);
    EXPECT_TRUE(near.IsEnabled());
    EXPECT_FALSE(far.IsEnabled());
    culled.SetActive(false);
    EXPECT_TRUE(far.IsEnabled());
    EXPECT_FALSE(off.IsEnabled());
}

// The line runs around the thing at every quality, and the thing itself keeps its colours.
TEST(Outline, RunsAroundWhatIsAimedAt)
{
    Play play("TestGround");
    SceneObject& box = *SceneObject::Create("Box");
    MeshRenderer& mesh = *box.Add<MeshRenderer>();
    ValueFromText(mesh.mesh, "Box");
    mesh.materials = MaterialSlots({Material::Find("Rim")});
    const Camera& eyes = *Camera::Main();
    box.SetPosition(eyes.Object().Position() + eyes.Object().Forward() * 4.0f);
    ObjectOutline& outline = *box.Add<ObjectOutline>();
    outline.color = {1, 0, 1, 1};
    play.RunFor(0.1f);
    for (int level = 0; level < Quality::Levels; ++level) {
        SCOPED_TRACE(level);
        Quality::SetLevel(level);
        outline.SetHighlighted(false);
        Renderer::TakePicture(640, 360);
        const Image without = Renderer::TakePicture(640, 360);
        outline.SetHighlighted(true);
        const Image with = Renderer::TakePicture(640, 360);
        const size_t middle = 4 * (180 * 640 + 320);
        EXPECT_EQ(with.pixels[middle], without.pixels[middle]);
        int changed = 0;
        for (size_t i = 0; i < with.pixels.size(); i += 4)
            changed += std::abs(int(with.pixels[i + 1]) - int(without.pixels[i + 1])) > 20;
        EXPECT_GT(changed, 200);
        EXPECT_LT(changed, 2500);
    }
    box.SetPosition(eyes.Object().Position() - eyes.Object().Forward() * 4.0f);
    EXPECT_EQ(outline.ScreenRect(eyes, Vec2(0.01f)), Vec4(0, 0, 1, 1)) << "behind the eyes";
    box.SetPosition(eyes.Object().Position() + eyes.Object().Forward() * 4.0f + eyes.Object().Right() * 9.0f);
    EXPECT_FALSE(outline.ScreenRect(eyes, Vec2(0.01f)));
    box.SetActive(false);
    EXPECT_TRUE(ObjectOutline::Shown.empty());
}

TEST(Water, DriftsWithGameTime)
{
    Play play("TestGround");
    SceneObject& sea = *SceneObject::Create("Sea");
    MeshRenderer& surface = *sea.Add<MeshRenderer>();
    surface.materials = MaterialSlots({Material::Find("Water")});
    sea.Add<WaterScript>();
    const PropertyId place("_MainTex_ST");
    play.RunFor(2);
    const Vec4 drifted = surface.materials.At(0)->GetVector(place);
    EXPECT_NEAR(drifted.z, 1, 0.05f);
    EXPECT_EQ(drifted.w, 0);
    EXPECT_EQ(Material::Find("Water")->GetVector(place).z, 0) << "all water drifts with it";
    Clock::SetScale(0.000001f);
    play.RunFor(2);
    EXPECT_NEAR(surface.materials.At(0)->GetVector(place).z, drifted.z, 0.001f);
    Clock::SetScale(1);
}
