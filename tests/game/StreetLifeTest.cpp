// The town's people, wherever the player is: by day about a dozen, by night a few, and nobody out of thin
// air.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "world/CityPointsManager.h"
#include "world/CivilianController.h"
#include "world/DayNightManager.h"
#include "world/NPCManager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr std::array<Vec3, 4> Places{
    {{60, 10.5f, 150}, {80, 10.5f, -84}, {-410, 10.5f, -330}, {-87, 10.5f, 170}}};

bool IsInSight(const Vec3& feet)
{
    const Camera& camera = *Camera::Main();
    const Vec3 eye = camera.Object().Position(), head = feet + Vec3(0, 1.6f, 0);
    const Vec3 seen = camera.WorldToViewport(head);
    const float away = glm::distance(eye, head);
    RayHit hit;
    return seen.z > 0 && seen.x > 0 && seen.x < 1 &&
           !Physics::Ray(eye, (head - eye) / away, away - 0.5f, hit);
}

int CountNear(const std::vector<CivilianController*>& people)
{
    return int(std::ranges::count_if(people, [](const CivilianController* person) {
        return person->Object().IsActive() &&
               glm::distance(person->Object().Position(), Camera::Main()->Object().Position()) < 80;
    }));
}

void Visit(float hour, int fewest, int most)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"DayTime", hour * 3600}});
    DayNightManager::Instance->canStartDayNight = false;
    const std::vector<CivilianController*> people = Find::All<CivilianController>(true);
    for (const Vec3& place : Places) {
        Hearthforge::HeroPlayerScript::Instance->StandAt(place, 0);
        play.RunFor(10);
        std::vector<Vec3> before(people.size());
        int near = 0;
        for (int turn = 0; turn < 720; ++turn) {
            Hearthforge::HeroPlayerScript::Instance->StandAt(place, float(turn));
            std::ranges::transform(people, before.begin(),
                                   [](const auto* each) { return each->Object().Position(); });
            play.RunFor(Play::Frame);
            for (size_t i = 0; i < people.size(); ++i)
                if (const Vec3 now = people[i]->Object().Position(); glm::distance(now, before[i]) > 2)
                    EXPECT_FALSE(IsInSight(now) || IsInSight(before[i])) << people[i]->Name;
            near += CountNear(people);
        }
        EXPECT_GE(near / 720, fewest) << place.x;
        EXPECT_LE(near / 720, most) << place.x;
    }
}

}

TEST(StreetLife, IsAboutThePlayerByDay)
{
    Visit(13, 8, 12);
}

TEST(StreetLife, IsScarceAtNight)
{
    Visit(3, 1, 4);
}

TEST(StreetLife, GoesHomeAlsoWhenTheGameBeginsJustBeforeMidnight)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"DayTime", 23.95f * 3600}});
    play.RunFor(11);
    EXPECT_LT(DayNightManager::Instance->time, 8 * 3600);
    EXPECT_TRUE(NPCManager::Instance->SendEveryoneToHome);
}

TEST(StreetLife, GoesInsideOnceNobodyWatches)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(1);
    const SceneObject& door = *CityPointsManager::Instance->Doors.front();
    const Vec3 ahead = door.Forward();
    CivilianController& person = *Find::All<CivilianController>().front();
    const auto look = [&](const Vec3& way) {
        Hearthforge::HeroPlayerScript::Instance->StandAt(door.Position() + ahead * 6.0f,
                                                         Space::YawTowards(way));
    };
    look(-ahead);
    play.RunFor(0.5f);
    person.WalkOn(door.Position() + ahead * 2.0f, door);
    person.GoToHome(door);
    play.RunFor(5);
    EXPECT_TRUE(person.Object().IsActive());
    EXPECT_LT(glm::distance(person.Object().Position(), door.Position()), 1);
    look(ahead);
    play.RunFor(1);
    EXPECT_FALSE(person.Object().IsActive());
}
