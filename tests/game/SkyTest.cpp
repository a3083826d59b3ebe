// Where sun and moon stand, and when it is dark.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "packages/sky/DaySky.h"
#include "play/Play.h"
#include "world/DayNightManager.h"
#include "world/DayNightVisuals.h"

#include <gtest/gtest.h>

TEST(Sky, TheSunKeepsItsPathAndTheMoonLightsTheNight)
{
    Play play("TestGround");
    DaySky& sky = *Find::First<DaySky>();
    sky.hoursPerMinute = 0;
    struct Case {
        float hour, elevation, darkness;
    };
    const Case cases[] = {{7.33f, 17.2f, 0}, {12, 60, 0},       {17.23f, 10, 0},
                          {18, 0, 0.8f},     {18.5f, -6.5f, 1}, {0, -60, 1}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.hour);
        sky.SetHour(each.hour);
        EXPECT_NEAR(sky.SunElevation(), each.elevation, 0.05f);
        EXPECT_NEAR(sky.Darkness(), each.darkness, 0.01f);
        const Vec3 light = sky.sun->Object().Forward();
        EXPECT_NEAR(glm::degrees(std::asin(-light.y)), each.elevation, 0.05f);
        ASSERT_TRUE(Light::Sun());
        EXPECT_EQ(Light::Sun() == sky.sun.Get(), each.hour < 18 && each.hour > 6);
        EXPECT_LT(Light::Sun()->Object().Forward().y, 0) << "it shines from below";
    }
    sky.SetHour(9);
    EXPECT_LT(sky.sun->Object().Forward().x, 0) << "mornings have the sun in the east";
}

TEST(Sky, TakesAScenesOwnColoursOfTheHours)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(0.1f);
    const Color dark{0.2f, 0.2f, 0.2f, 1}, light{0.8f, 0.6f, 0.4f, 1};
    DayNightVisuals::Instance->ambientColor = {{{0, dark}, {0.4f, light}, {0.65f, light}, {0.8f, dark}}};
    const auto redAt = [&](float hour) {
        DayNightManager::Instance->time = hour * 3600;
        play.RunFor(0.05f);
        return Environment::Current().ambientAbove.r;
    };
    EXPECT_NEAR(redAt(13), 0.8f, 0.001f);
    EXPECT_NEAR(redAt(23), 0.214f, 0.001f) << "nights are a little brighter";
}
