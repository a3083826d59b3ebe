// The town's lamps: how far they burn, and which of them are real.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"
#include "engine/render/ShaderValues.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "world/DayNightManager.h"
#include "world/DayNightVisuals.h"
#include "world/NightLightPatch.h"
#include "world/NightStreetLights.h"
#include "world/WeatherManager.h"

#include <gtest/gtest.h>

static float ShownLevel()
{
    return ShaderGlobals::Get(PropertyId("_NightLightIntensity")).vector.x;
}

TEST(NightLights, FadeInAsNightFallsAndCanBeRehearsed)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"DayTime", 13 * 3600.0f}});
    play.RunFor(1);
    EXPECT_EQ(DayNightVisuals::NightFactor, 0);
    EXPECT_EQ(ShownLevel(), 0);
    NightStreetLights::Rehearse(1);
    EXPECT_EQ(ShownLevel(), 1);
    EXPECT_TRUE(ShaderGlobals::Keywords() & Keyword("PLOVAN_NIGHT_LIGHT"));
    NightStreetLights::Rehearse(-1);
    EXPECT_EQ(ShownLevel(), 0);
    EXPECT_FALSE(ShaderGlobals::Keywords() & Keyword("PLOVAN_NIGHT_LIGHT"));

    DayNightManager::Instance->time = 22 * 3600;
    play.RunFor(1.5f);
    EXPECT_EQ(DayNightVisuals::NightFactor, 1);
    EXPECT_NEAR(ShownLevel(), 0.5f, 0.1f);
    play.RunFor(2);
    EXPECT_EQ(ShownLevel(), 1);
}

TEST(NightLights, BurnLowWhileItRainsByDay)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"DayTime", 13 * 3600.0f}});
    play.RunFor(Play::Frame);
    Find::First<WeatherManager>()->SetRain(true);
    play.RunFor(4);
    EXPECT_GT(ShownLevel(), 0.3f);
    EXPECT_LT(ShownLevel(), 0.6f);
    Find::First<WeatherManager>()->SetRain(false);
    play.RunFor(4);
    EXPECT_EQ(ShownLevel(), 0);
}

TEST(NightLights, AtMostFourRealLampsShineNextToThePlayer)
{
    Play play("Gameplay", {{"DayTime", 13 * 3600.0f}});
    play.RunFor(0.5f);
    const Vec3 player = Hearthforge::HeroPlayerScript::Instance->Object().Position();
    SceneObject& holder = *SceneObject::Create("Lamps");
    holder.SetActive(false);
    NightStreetLights& lights = *holder.Add<NightStreetLights>();
    for (const float away : {69.0f, 71.0f, 10.0f, 20.0f, 30.0f, 40.0f}) {
        Light* lamp = SceneObject::Create("Lamp", &holder)->Add<Light>();
        lamp->Object().SetPosition(player + Vec3(away, 0, 0));
        lights.lampLights.push_back(lamp);
    }
    holder.SetActive(true);
    play.RunFor(0.1f);
    const auto shining = [&] {
        std::string which;
        for (const Ref<Light>& lamp : lights.lampLights)
            which += lamp->IsEnabled() ? '1' : '0';
        return which;
    };
    EXPECT_EQ(shining(), "000000");
    NightStreetLights::Rehearse(1);
    EXPECT_EQ(shining(), "001111");
    lights.lampLights[2]->Object().SetPosition(player + Vec3(80, 0, 0));
    play.RunFor(0.7f);
    EXPECT_EQ(shining(), "100111");
    NightStreetLights::Rehearse(-1);
    EXPECT_EQ(shining(), "000000");
}

TEST(NightLights, ShowTheNearestPatch)
{
    Play play("TestGround");
    const auto put = [](float x) {
        SceneObject* object = SceneObject::Create("Patch");
        object->SetActive(false);
        NightLightPatch* patch = object->Add<NightLightPatch>();
        patch->lightRect = {x, -5, 0.1f, 0.1f};
        object->SetActive(true);
        return patch;
    };
    const Ref<NightLightPatch> far = put(500), near = put(20);
    EXPECT_EQ(NightLightPatch::Active, near);
    near->Object().SetActive(false);
    EXPECT_EQ(NightLightPatch::Active, far);
    far->Object().SetActive(false);
    EXPECT_FALSE(NightLightPatch::Active);
    EXPECT_EQ(ShaderGlobals::Get(PropertyId("_NightLightRect2")).vector, Vec4(0));
}
