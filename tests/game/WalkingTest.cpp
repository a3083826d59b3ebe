// Walking and looking, as the player's own hands do it.
#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavObstacle.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "hud/KeyCap.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <vector>

using namespace Hearthforge;

namespace {

SceneObject& Player()
{
    return HeroPlayerScript::Instance->Object();
}

SceneObject& Picture()
{
    return Camera::Main()->Object();
}

float YawOf(const SceneObject& object)
{
    return Space::ToEuler(object.Rotation()).y;
}

void PutPlayer(Play& play, const Vec3& position, float yaw)
{
    Player().SetPosition(position);
    CameraScript::Instance->SetYawPitch(yaw, 0);
    play.RunFor(0.5f);
}

void PutBox(const Vec3& center, const Vec3& size)
{
    SceneObject* box = SceneObject::Create("Box");
    box->SetPosition(center);
    auto* collider = box->Add<BoxCollider>();
    collider->size = size;
    collider->Refresh();
}

// The greatest change of the eyes' rise within a frame: what is felt as a jolt.
float JoltFor(Play& play, float seconds)
{
    float jolt = 0, height = Picture().Position().y, rise = 0;
    for (float time = 0; time < seconds; time += Play::Frame) {
        play.RunFor(Play::Frame);
        const float newRise = Picture().Position().y - height;
        jolt = std::max(jolt, std::abs(newRise - rise));
        height += newRise;
        rise = newRise;
    }
    return jolt;
}

}

TEST(Walking, GoesOverKerbsStairsAndSlopesWithoutAJolt)
{
    const Log::Capture log;
    Play play("TestGround");
    constexpr float Kerb = 0.015f, Stairs = 0.022f; // metres a frame, at 30 frames a second
    struct Case {
        const char* what;
        Vec3 from;
        float yaw;
        Vec3 end;
        float jolt;
    };
    const Case cases[] = {
        {"along the flat", {0, 0.12f, -6}, 0, {0, 0.12f, 1.9f}, 0.001f},
        {"off a kerb and onto the next", {-9, 0.12f, -12}, -90, {-16.9f, 0, -12}, Kerb},
        {"up a kerb", {-15, 0, -12}, 90, {-7.1f, 0.12f, -12}, Kerb},
        {"up the steps", {16, 0.12f, 1}, 0, {16, 1.14f, 8.8f}, Stairs},
        {"down the steps", {16, 1.14f, 8}, 180, {16, 0.12f, 0.1f}, Stairs},
        {"up a ramp", {6, 0.12f, 8}, 90, {13.8f, 1.14f, 8}, Kerb},
        {"against a wall", {10, 0.12f, 5.6f}, 90, {12.7f, 0.12f, 5.6f}, 0.001f},
        {"against a parked car", {7.4f, 0.12f, -3}, 180, {7.4f, 0.12f, -6.4f}, 0.002f},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        PutPlayer(play, each.from, each.yaw);
        play.HoldStick({0, 1});
        EXPECT_LT(JoltFor(play, 2), each.jolt);
        play.HoldStick({0, 0});
        EXPECT_LT(glm::distance(Player().Position(), each.end), 0.3f)
            << Player().Position().x << " " << Player().Position().y << " " << Player().Position().z;
    }
    for (const Log::Line& line : log.Lines())
        EXPECT_LE(line.type, Log::Type::Info) << line.message;
}

TEST(Walking, JumpsRidesTheLiftAndPushesCrates)
{
    Play play("TestGround");
    PutPlayer(play, {0, 0.12f, -6}, 0);
    Input::FeedKey(Key::Space, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::Space, false);
    float top = 0;
    for (float time = 0; time < 1.5f; time += Play::Frame) {
        play.RunFor(Play::Frame);
        top = std::max(top, Player().Position().y - 0.12f);
    }
    EXPECT_NEAR(top, 1.2f, 0.02f);
    EXPECT_NEAR(Player().Position().y, 0.12f, 0.03f);

    PutPlayer(play, {0, 20, -6}, 0); // he can jump once a second, also in the air
    play.RunFor(0.4f);
    Input::FeedKey(Key::Space, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::Space, false);
    const float falling = Player().Position().y;
    play.RunFor(0.2f);
    EXPECT_GT(Player().Position().y, falling);
    play.RunFor(3);

    const SceneObject* crate = Find::Object("Crate");
    PutPlayer(play, crate->Position() + Vec3(0, -0.4f, -2), 0);
    const float before = crate->Position().z;
    play.HoldStick({0, 1});
    play.RunFor(2);
    play.HoldStick({0, 0});
    EXPECT_GT(crate->Position().z, before + 0.5f);

    const SceneObject* platform = Find::Object("Platform");
    ASSERT_TRUE(play.WaitUntil([&] { return platform->Position().y < 0.15f; }, 20));
    PutPlayer(play, {22.3f, 0.2f, 3.6f}, 0);
    EXPECT_LT(JoltFor(play, 16), 0.004f); // up and down again
    EXPECT_NEAR(Player().Position().x, 22.3f, 0.01f);
    ASSERT_TRUE(play.WaitUntil([&] { return platform->Position().y > 2.17f; }, 20));
    EXPECT_NEAR(Player().Position().y, platform->Position().y, 0.05f);

    PutPlayer(play, {22.3f, 0.14f, 3.6f}, 0); // below it, where he hits his head
    Input::FeedKey(Key::Space, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::Space, false);
    play.RunFor(0.25f);
    EXPECT_NEAR(Player().Position().y, 0.12f, 0.03f) << "he hangs at the ceiling";
}

TEST(Walking, FramesMakeNoDifference)
{
    Play play("TestGround");
    struct Feel {
        float way, jump, inTheAir, turned;
    };
    std::vector<Feel> feels;
    for (const float rate : {30.0f, 60.0f, 120.0f}) {
        play.SetFrame(1 / rate);
        PutPlayer(play, {0, 0.12f, -9}, 0);
        Feel& feel = feels.emplace_back();
        play.HoldStick({0, 1});
        play.RunFor(1);
        play.HoldStick({0, 0});
        play.RunFor(0.5f); // slows down
        feel.way = Player().Position().z + 9;
        Input::FeedKey(Key::Space, true);
        for (int i = 0; i < int(rate * 1.5f); ++i) {
            play.RunFor(0.5f / rate);
            Input::FeedKey(Key::Space, false);
            const float height = Player().Position().y - 0.12f;
            feel.jump = std::max(feel.jump, height);
            feel.inTheAir += height > 0.1f ? 1 / rate : 0;
        }
        for (int i = 0; i < int(rate / 5); ++i) { // a hand that moves as fast at any rate
            Input::FeedMouse({0, 0}, {600 / rate, 0});
            play.RunFor(0.5f / rate);
        }
        feel.turned = YawOf(Picture());
    }
    for (const Feel& feel : feels) {
        EXPECT_NEAR(feel.way, feels[0].way, 0.15f);
        EXPECT_NEAR(feel.jump, feels[0].jump, 0.03f);
        EXPECT_NEAR(feel.inTheAir, feels[0].inTheAir, 0.05f);
        EXPECT_NEAR(feel.turned, feels[0].turned, 0.5f);
    }
}

TEST(Walking, CarsAreSolidAndLeaveHimRoom)
{
    Play play("TestGround");
    const Vec3 yard(100, 10, 0);
    const auto put = [&yard](const Vec3& middle, const Vec3& size, bool isCar) {
        SceneObject* box = SceneObject::CreateTemplate("box");
        box->Add<BoxCollider>()->size = size;
        if (isCar)
            box->Add<Body>()->SetKinematic(true);
        SceneObject* made = box->Instantiate(yard + middle, Quat(1, 0, 0, 0));
        box->Destroy();
        return made;
    };
    const Vec3 carSize(1.8f, 1.4f, 4);
    put({0, -0.5f, 0}, {60, 1, 60}, false);

    put({10, 1.5f, 4}, {12, 3, 0.1f}, false);
    SceneObject* backingUp = put({10, 0.7f, -1.5f}, carSize, true);
    PutPlayer(play, yard + Vec3(10.2f, 0.05f, 2.5f), 0);
    for (int i = 0; i < 120; ++i) {
        if (backingUp->Position().z < 1.8f)
            backingUp->SetPosition(backingUp->Position() + Vec3(0, 0, Play::Frame));
        play.RunFor(Play::Frame);
    }
    EXPECT_LT(Player().Position().z, 3.95f) << "pressed through the wall";

    put({-20 - 1.25f, 0.7f, 0}, carSize, true);
    put({-20 + 1.25f, 0.7f, 0}, carSize, true);
    PutPlayer(play, yard + Vec3(-20, 0.05f, -4), 0);
    play.HoldStick({0, 1});
    play.RunFor(2);
    EXPECT_GT(Player().Position().z, 2.5f) << "stuck between cars 0.7 m apart";

    play.HoldStick({0, 0});
    PutPlayer(play, yard + Vec3(-21.25f, 0.05f, -6), 0);
    play.HoldStick({0, 1});
    Input::FeedKey(Key::LeftShift, true);
    play.RunFor(0.5f);
    Input::FeedKey(Key::Space, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::Space, false);
    play.RunFor(1.5f);
    Input::FeedKey(Key::LeftShift, false);
    EXPECT_LT(Player().Position().z, -2) << "jumped over a car";
}

TEST(Walking, RunningCostsStaminaAndNeedsAFreeHand)
{
    Play play("TestGround");
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    const auto speed = [&](Hand_Type hand) {
        FPSHandRotator::Instance->Switch_Hand(hand);
        PutPlayer(play, {-12.5f, 0, -45}, 0); // where nobody walks
        Input::FeedKey(Key::LeftShift, true);
        play.HoldStick({0, 1});
        play.RunFor(1);
        const float start = Player().Position().z;
        play.RunFor(2);
        Input::FeedKey(Key::LeftShift, false);
        play.HoldStick({0, 0});
        play.RunFor(0.1f);
        return (Player().Position().z - start) / 2;
    };
    EXPECT_NEAR(speed(Hand_Type::Free), 6, 0.3f);
    EXPECT_NEAR(hero.Stamina, 1000 - 30, 8);
    EXPECT_NEAR(speed(Hand_Type::Clean), 4, 0.2f);
    hero.Stamina = 4;
    EXPECT_NEAR(speed(Hand_Type::Free), 4, 0.2f);
}

TEST(Walking, APixelOfMouseOrFingerTurnsByTheSameAngle)
{
    Play play("TestGround");
    CameraScript& eyes = *CameraScript::Instance;
    for (const bool isTouch : {false, true}) {
        SCOPED_TRACE(isTouch ? "finger" : "mouse");
        AdvancedGameManager::Instance->controllerType =
            isTouch ? AdvancedGameManager::ControllerType::Mobile : AdvancedGameManager::ControllerType::PC;
        PutPlayer(play, {0, 0.12f, -6}, 20);
        const float pixel = isTouch ? 0.15f * 1080 / Canvas::ScreenSize().y : 0.15f;
        Vec2 place = Canvas::ScreenSize() * Vec2(0.6f, 0.5f);
        Input::FeedMouse(place, {0, 0});
        Input::FeedKey(Key::MouseLeft, isTouch);
        play.RunFor(Play::Frame);
        for (int i = 0; i < 40; ++i) {
            place += Vec2(5, -1);
            Input::FeedMouse(place, {5, -1});
            play.RunFor(Play::Frame);
        }
        EXPECT_NEAR(eyes.h, 20 + 200 * pixel, 0.05f);
        EXPECT_NEAR(eyes.v, 40 * pixel, 0.05f);
        // The picture is a tenth of the last movement behind, and there two frames later.
        EXPECT_NEAR(YawOf(Picture()), eyes.h, 0.12f * 5 * pixel);
        play.RunFor(3 * Play::Frame);
        EXPECT_NEAR(YawOf(Picture()), eyes.h, 0.01f);
        EXPECT_NEAR(YawOf(Player()), eyes.h, 0.01f);
        Input::FeedKey(Key::MouseLeft, false);
        play.RunFor(Play::Frame);
    }
}

TEST(Walking, OneLongFrameMovesNoEyesButASlowMachineDoes)
{
    Play play("TestGround");
    PutPlayer(play, {0, 0.12f, -6}, 20);
    constexpr float Long = 0.6f; // s
    play.SetFrame(Long);
    for (const float yaw : {20.0f, 26.0f, 32.0f}) {
        Input::FeedMouse({0, 0}, {40, 0});
        play.RunFor(Long);
        EXPECT_NEAR(CameraScript::Instance->h, yaw, 0.05f);
    }
}

TEST(Walking, FingersWalkAndJumpWhereverHeLooks)
{
    Play play("TestGround");
    AdvancedGameManager::Instance->controllerType = AdvancedGameManager::ControllerType::Mobile;
    PutPlayer(play, {0, 0.12f, -6}, -90);
    const Vec2 start = Canvas::ScreenSize() * Vec2(0.15f, 0.3f);
    Input::FeedMouse(start, {0, 0}); // as a finger on the stick
    Input::FeedKey(Key::MouseLeft, true);
    play.RunFor(Play::Frame);
    Input::FeedMouse(start + Vec2(0, Canvas::ScreenSize().y * 0.05f), {0, 0});
    play.RunFor(1);
    EXPECT_LT(Player().Position().x, -3);
    Input::FeedKey(Key::MouseLeft, false);
    play.RunFor(0.5f);
    const float stopped = Player().Position().x;
    play.RunFor(0.5f);
    EXPECT_NEAR(Player().Position().x, stopped, 0.01f);

    ASSERT_TRUE(play.Press("Jump"));
    play.RunFor(0.3f);
    EXPECT_GT(Player().Position().y, 1);

    FirstPersonController::Instance->SetEnabled(false); // as panels do
    play.RunFor(2 * Play::Frame);
    EXPECT_FALSE(play.Press("Jump")) << "it would show behind the panel";
}

TEST(Walking, NoThingsKeepHimIn)
{
    Play play("TestGround");
    const Vec3 pen(0, 0.12f, -6);
    PutPlayer(play, pen, 0);
    PutBox(pen + Vec3(0, 3, 0), {6, 0.2f, 6}); // under a roof he doesn't jump over them
    const std::array<Vec2, 4> ways{{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
    for (const Vec2& way : ways)
        PutBox(pen + Vec3(way.x, 0.35f, way.y) * Vec3(0.8f, 1, 0.8f),
               {way.x != 0 ? 0.4f : 2, 0.7f, way.x != 0 ? 2 : 0.4f});
    const auto push = [&](const Vec2& way) {
        play.HoldStick(way);
        play.RunFor(1);
    };
    push(ways[0]);
    push(ways[1]);
    push(ways[2]);
    EXPECT_LT(glm::distance(Player().Position(), pen), 0.5f) << "there may be a way yet";
    push(ways[3]);
    EXPECT_GT(glm::distance(Player().Position(), pen), 1);
}

TEST(Walking, GetsOverAHedgeButNotIntoWhatLiesBehind)
{
    Play play("TestGround");
    const Vec3 start(0, 0.12f, -6);
    PutBox(start + Vec3(0, 0.575f, 1.5f), {6, 1.15f, 0.9f});
    const auto push = [&] {
        PutPlayer(play, start, 0);
        play.HoldStick({0, 1});
        play.RunFor(3);
        play.HoldStick({0, 0});
        return Player().Position().z - start.z;
    };
    EXPECT_GT(push(), 3);
    PutBox(start + Vec3(0, 1.5f, 2.3f), {6, 3, 0.2f});
    EXPECT_LT(push(), 1) << "through a wall";
}

TEST(Walking, TheSeaGivesHimBack)
{
    Play play("Gameplay");
    play.RunFor(1);
    const Vec3 shore(283, 7.6f, -206);
    HeroPlayerScript::Instance->StandAt(shore, 140);
    FirstPersonController::Instance->MoveSpeed = 10; // he hurries
    play.HoldStick({0, 1});
    for (int i = 0; i < 6; ++i) {
        play.RunFor(1);
        ASSERT_GT(Player().Position().y, 5);
    }
    EXPECT_LT(glm::distance(Player().Position(), shore), 40);
    play.HoldStick({0, -1});
    play.RunFor(2);
    EXPECT_TRUE(FirstPersonController::Instance->Grounded);
}

TEST(Walking, LeadsOutOfADeckChair)
{
    Play play("Gameplay");
    play.RunFor(2);
    const SceneObject& home = *Find::Object("House_level0");
    const SceneObject& player = HeroPlayerScript::Instance->Object();
    for (const Vec3& seat : {Vec3(0.9f, 0.25f, 1.7f), Vec3(2.2f, 0.25f, 1.4f)}) {
        float farthest = 0;
        for (const Vec2& way : {Vec2(0, 1), Vec2(0, -1), Vec2(1, 0), Vec2(-1, 0)}) {
            HeroPlayerScript::Instance->StandAt(home.PointToWorld(seat), 0);
            play.HoldStick(way);
            play.RunFor(1);
            farthest = std::max(farthest, glm::distance(player.Position(), home.PointToWorld(seat)));
        }
        EXPECT_GT(farthest, 1) << seat.x;
        play.HoldStick({0, 0});
    }
}

TEST(Walking, WhoeverWalksStraightOnGetsPastTheDeckChairs)
{
    Play play("Gameplay");
    play.RunFor(2);
    const SceneObject& home = *Find::Object("House_level0");
    const SceneObject& player = HeroPlayerScript::Instance->Object();
    struct Case {
        Vec3 from, towards;
    };
    for (const Case& each :
         {Case{{1.4f, 0.1f, 0.6f}, {0, 0, 1}}, Case{{1.4f, 0.1f, 0.6f}, {0.5f, 0, 1}},
          Case{{1.2f, 0.1f, 3.2f}, {0.2f, 0, -1}}, Case{{2.3f, 0.1f, 3}, {-0.2f, 0, -1}}}) {
        const Vec3 from = home.PointToWorld(each.from);
        HeroPlayerScript::Instance->StandAt(
            from, Space::YawTowards(home.PointToWorld(each.from + each.towards) - from));
        play.HoldStick({0, 1});
        play.RunFor(5);
        EXPECT_GT(glm::distance(player.Position(), from), 2) << each.from.x << " " << each.towards.x;
        play.HoldStick({0, 0});
    }
}

TEST(Walking, EscapePausesTheGameAndGoesOnWithIt)
{
    Play play("Gameplay");
    play.RunFor(1);
    const auto isPaused = [] { return Clock::Scale() < 0.5f; };
    play.PressKey(Key::Escape);
    EXPECT_TRUE(play.WaitUntil(isPaused, 3));
    EXPECT_EQ(Input::Cursor(), CursorMode::Free);
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    EXPECT_FALSE(isPaused());
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);

    play.PressKey(Key::Escape);
    play.RunFor(0.3f);
    play.PressKey(Key::Escape); // before there is a way back
    play.RunFor(1.5f);
    EXPECT_FALSE(isPaused());
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);
}

TEST(Walking, EscapeFreesTheMouse)
{
    Play play("TestGround");
    play.RunFor(0.1f);
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);
    Input::FeedKey(Key::Escape, true);
    play.RunFor(Play::Frame);
    EXPECT_EQ(Input::Cursor(), CursorMode::Free);
    const float before = CameraScript::Instance->h;
    Input::FeedMouse({50, 50}, {30, 0});
    play.RunFor(Play::Frame);
    EXPECT_EQ(CameraScript::Instance->h, before);
    play.Click({50, 50});
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);
}

TEST(Looking, ScriptedTurnsEndWhereTheyShould)
{
    Play play("TestGround");
    PutPlayer(play, {0, 0.12f, -6}, 170);
    CameraScript& eyes = *CameraScript::Instance;
    const Vec3 eye = Player().Position() + Vec3(0, eyes.height, 0);
    const auto at = [&](float yaw, float distance, float above) {
        return eye + Space::Yaw(yaw) * Vec3(0, above, distance);
    };

    eyes.LookAt(at(90, 10, 10));
    EXPECT_NEAR(eyes.h, 90, 0.01f);
    EXPECT_NEAR(eyes.v, -10, 0.01f);
    eyes.LookAt(at(90, 10, -10));
    EXPECT_NEAR(eyes.v, 15, 0.01f);
    eyes.LookAt(eye + Vec3(0, 5, 0)); // right above: nothing to turn to
    EXPECT_NEAR(eyes.h, 90, 0.01f);

    eyes.SetYawPitch(170, 0);
    eyes.TurnTowards(at(-170, 10, 0), 1);
    play.RunFor(0.5f);
    EXPECT_NEAR(eyes.h, 180, 1.5f); // the short way round
    play.RunFor(0.6f);
    EXPECT_NEAR(Space::DeltaAngle(eyes.h, -170), 0, 0.01f);

    const Vec3 sign = at(30, 8, 2);
    eyes.TurnToShow(sign, 0.75f, 0.4f);
    play.RunFor(0.8f);
    const Vec3 shown = Camera::Main()->WorldToViewport(sign);
    EXPECT_NEAR(shown.x, 0.5f, 0.01f);
    EXPECT_NEAR(shown.y, 0.75f, 0.01f);

    // Held, he can't look away, and a turn that was under way is over.
    eyes.TurnTowards(at(-90, 5, 0), 5);
    eyes.HoldLook(at(60, 5, -2));
    for (int i = 0; i < 60; ++i) {
        Input::FeedMouse({0, 0}, {40, 0});
        play.RunFor(Play::Frame);
    }
    EXPECT_NEAR(eyes.h, 60, 0.1f);
    EXPECT_NEAR(eyes.v, glm::degrees(std::atan2(2.0f, 5.0f)), 0.1f);
    eyes.ReleaseLook();
    Input::FeedMouse({0, 0}, {40, 0});
    play.RunFor(Play::Frame);
    EXPECT_NEAR(eyes.h, 66, 0.1f);
}

TEST(Hand, ShowsTheToolThatItHolds)
{
    Play play("TestGround");
    play.RunFor(0.1f);
    FPSHandRotator& hand = *FPSHandRotator::Instance;
    const std::pair<Hand_Type, SceneObject*> tools[] = {
        {Hand_Type::Repair, hand.Wrench.Get()},      {Hand_Type::Build, hand.Hammer.Get()},
        {Hand_Type::Clean, hand.Broom.Get()},        {Hand_Type::PressureWasher, hand.PressureWasher.Get()},
        {Hand_Type::Polisher, hand.PolishObj.Get()}, {Hand_Type::Free, nullptr}};
    for (const auto& [type, shown] : tools) {
        hand.Switch_Hand(type);
        for (const auto& [other, tool] : tools)
            if (tool)
                EXPECT_EQ(tool->IsActive(), tool == shown);
    }

    hand.Switch_Hand(Hand_Type::Repair);
    EXPECT_TRUE(FPSArms::Instance->Borrow());
    hand.Switch_Hand(Hand_Type::Clean);
    EXPECT_EQ(hand.Current_HandType, Hand_Type::Repair);
    play.RunFor(1);
    EXPECT_TRUE(std::ranges::any_of(Find::All<Label>(), [](const Label* label) {
        return label->Text() == "Bin the bag first"; // as the band words it
    }));
    hand.Switch_Hand(Hand_Type::Free);
    EXPECT_EQ(hand.Current_HandType, Hand_Type::Free);
}

TEST(People, WaitBesideACarThatTheyWereSentTo)
{
    Play play("TestGround");
    const SceneObject* car = Find::Object("hatchback");
    const SceneObject* buyer = Find::Object("gina");
    const auto agent = buyer->Get<NavAgent>();
    ASSERT_TRUE(play.WaitUntil([&] { return agent->HasArrived(); }, 40));
    play.RunFor(2);
    const Vec3 place = car->PointToLocal(buyer->Position());
    EXPECT_LT(glm::length(place), 3.2f);
    EXPECT_TRUE(std::abs(place.x) > 1.1f || std::abs(place.z) > 2.1f) << "inside the car";
    const Vec3 towardsCar = car->Position() - buyer->Position();
    EXPECT_LT(Space::AngleBetween(buyer->Forward(), Vec3(towardsCar.x, 0, towardsCar.z)), 5);
}

// Both ends of the way lie on the very edge that the car cuts into the ground.
TEST(People, GetPastTheCornerOfAParkedCar)
{
    Play play("Gameplay");
    PutPlayer(play, {-90, 10.3f, 168}, 0);
    SceneObject* car = SceneObject::Create("Parked");
    car->SetPosition({-98, 10.77f, 175});
    NavObstacle* obstacle = car->Add<NavObstacle>();
    for (const float width : {2.05f, 2.25f}) {
        obstacle->size = {width, 1.5f, 4.35f};
        obstacle->Refresh();
        Navigation::FinishChanges();
        SceneObject* person = SceneObject::Create("Somebody");
        person->SetPosition({-99.36f, 10.3f, 172});
        NavAgent* agent = person->Add<NavAgent>();
        agent->speed = 8;
        agent->acceleration = 30;
        agent->SetDestination(Navigation::NearestPoint({-98.8f, 10.3f, 176.2f}, 2).value());
        EXPECT_TRUE(play.WaitUntil([&] { return agent->HasArrived(); }, 5)) << "past a width of " << width;
        person->Destroy();
    }
}

TEST(People, WalkAroundThePlayer)
{
    Play play("TestGround");
    const Vec3 inTheWay(-9.2f, 0.12f, -12);
    PutPlayer(play, inTheWay, 180);
    const SceneObject* walker = Find::Object("ines");
    float nearest = 9;
    EXPECT_TRUE(play.WaitUntil(
        [&] {
            nearest = std::min(nearest, glm::distance(walker->Position(), Player().Position()));
            return walker->Position().z > -9;
        },
        20));
    EXPECT_GT(nearest, 0.55f);
    EXPECT_LT(glm::distance(Player().Position(), inTheWay), 0.05f);
}

TEST(People, PutTheirFeetDownWithoutSliding)
{
    Play play("Street");
    play.RunFor(3);
    for (const char* name : {"dan", "nora", "kofi"}) {
        const SceneObject* person = Find::Object(name);
        const std::array<SceneObject*, 2> feet{person->Get<Animator>()->Bone(BodyPart::LeftFoot),
                                               person->Get<Animator>()->Bone(BodyPart::RightFoot)};
        std::vector<float> speeds; // of the slower foot, which carries him
        for (int i = 0; i < 90; ++i) {
            const std::array before{feet[0]->Position(), feet[1]->Position()};
            play.RunFor(Play::Frame);
            const auto speedOf = [&](size_t foot) {
                const Vec3 way = feet[foot]->Position() - before[foot];
                return glm::length(Vec2(way.x, way.z)) / Play::Frame;
            };
            speeds.push_back(std::min(speedOf(0), speedOf(1)));
        }
        std::ranges::nth_element(speeds, speeds.begin() + 45);
        EXPECT_LT(speeds[45], 0.25f) << name; // the ankle rolls over the foot, by where in his step he is met
        EXPECT_GT(glm::length(person->Get<NavAgent>()->Velocity()), 1.3f) << name;
    }
}

TEST(People, ADogWalksAtAnnasSide)
{
    Play play("Street");
    const SceneObject* anna = Find::Object("anna");
    const SceneObject* dog = Find::Object("dog");
    const Vec3 inTheirWay = Player().Position();
    float nearest = 9, farthest = 0;
    for (int i = 0; i < 40 * 30; ++i) { // to where she turns round, and a good way back
        play.RunFor(Play::Frame);
        const Vec3 apart = dog->Position() - anna->Position();
        nearest = std::min(nearest, glm::length(Vec2(apart.x, apart.z)));
        farthest = std::max(farthest, glm::length(apart));
    }
    EXPECT_GT(nearest, 0.4f) << "it ran through her legs";
    EXPECT_LT(farthest, 0.8f);
    EXPECT_LT(glm::distance(Player().Position(), inTheirWay), 0.05f) << "they shoved the player aside";
    EXPECT_LT(Space::AngleBetween(dog->Forward(), anna->Forward()), 5);
}

TEST(Walking, KeysAreNamedAsOnTheKeyboardOfTheMoment)
{
    Input::FeedCap("W", "W");
    Play play("Gameplay");
    play.RunFor(2);
    const auto shown = [&play](std::string_view cap) {
        Input::FeedCap("W", cap);
        play.RunFor(0.1f);
        return std::ranges::any_of(Find::All<KeyCap>(), [cap](const KeyCap* one) {
            return one->Object().GetBelow<Label>()->Text() == cap;
        });
    };
    EXPECT_TRUE(shown("Z"));
    EXPECT_TRUE(shown("W")) << "he has changed it again";
}
