// The game and a second player, who meet on the shared map through a server of their own.
#include "RoomServer.h"
#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/online/NameBoard.h"
#include "minigames/online/RemoteMotion.h"
#include "minigames/online/ServerPopup.h"
#include "packages/rooms/RoomClient.h"
#include "packages/vehicle/CarController.h"
#include "play/Experienced.h"
#include "town/SpawnLevel.h"
#include "ui/loading/DPLoadScreen.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <atomic>
#include <thread>

namespace {

class DrivingTogether : public testing::Test {
protected:
    DrivingTogether()
    {
        RoomClient::port = uint16_t(20000 + getpid() % 30000);
        Open();
    }
    ~DrivingTogether() override { Close(); }

    void Open()
    {
        isAskedToEnd = false;
        isOpen = false;
        server = std::thread([this] {
            RoomServer rooms(RoomClient::port);
            isOpen = rooms.IsListening();
            if (isOpen)
                rooms.Run([this] { return isAskedToEnd.load(); });
        });
        while (!isOpen)
            std::this_thread::yield();
    }
    void Close()
    {
        isAskedToEnd = true;
        if (server.joinable())
            server.join();
    }

    // In real time, as the network needs it.
    bool Until(const std::function<bool()>& isTrue, float limitSeconds)
    {
        auto next = std::chrono::steady_clock::now();
        for (float passed = 0; passed < limitSeconds && !isTrue(); passed += Play::Frame) {
            std::this_thread::sleep_until(next += std::chrono::microseconds(int(1e6f * Play::Frame)));
            play.RunFor(Play::Frame);
            other.Pump();
        }
        return isTrue();
    }
    void Press(const char* path) { play.Click(*Find::Object("Canvas")->FindPath(path)); }
    static bool IsIn(std::string_view scene) { return Scene::Active()->Name() == scene; }

    std::atomic<bool> isAskedToEnd = false, isOpen = false;
    std::thread server;
    Play play{"Menu", Experienced("v1", {{"drivername", "Greta"}})};
    RoomClient other;
};

}

TEST_F(DrivingTogether, TwoPlayersSeeEachOtherMoveOverABadLine)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    Press("Menu/Buttons/Rooms");
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    Press("Menu/Rooms/Plate/Any"); // there is none yet: she opens one
    ASSERT_TRUE(Until([] { return IsIn("GameSceneMap") && !DPLoadScreen::IsShown(); }, 30));
    Press("Choice/Drive");
    ASSERT_TRUE(Until([&] { return !client.Room().objects.empty(); }, 5));

    RoomClient::delayMilliseconds = 150;
    RoomClient::lostPercent = 5;
    other.Connect("Kofi<b>", "eu");
    ASSERT_TRUE(Until([&] { return other.IsReady(); }, 5));
    other.JoinLobby("FreeRide");
    other.JoinRandomRoom();
    ASSERT_TRUE(Until([&] { return other.IsInRoom(); }, 5));
    EXPECT_EQ(other.Room().scene, "GameSceneMap");
    ASSERT_EQ(other.Room().objects.size(), 1U) << "he sees the car that was there before him";

    // He drives past at 10 m/s; what she sees of it is even.
    RoomWire::Pose pose;
    pose.velocity = {10, 0, 0};
    other.MakeObject(RoomWire::ObjectKind::Car, 5, pose);
    const auto seen = [] { return Find::First<RemoteMotion>(); };
    const auto drive = [&] {
        pose.position[0] += 10 * Play::Frame;
        for (const RoomWire::Object& object : other.Room().objects)
            if (other.Owns(object.id))
                other.Move(object.id, pose);
        return false;
    };
    Until(drive, 2);
    ASSERT_TRUE(seen());
    EXPECT_TRUE(seen()->Object().GetBelow<NameBoard>(true));
    std::vector<float> places;
    Until(
        [&] {
            drive();
            places.push_back(seen()->Object().Position().x);
            return false;
        },
        3);
    float shortest = 1e9f, longest = 0;
    for (size_t i = 2; i + 1 < places.size(); ++i) { // the loop asks once more at either end
        shortest = std::min(shortest, places[i] - places[i - 1]);
        longest = std::max(longest, places[i] - places[i - 1]);
    }
    const float even = 10 * Play::Frame;
    EXPECT_GT(shortest, 0.5f * even) << "he stands still, or goes back";
    EXPECT_LT(longest, 1.6f * even) << "he leaps";

    // Her car can't be moved by him.
    const Vec3 own = CarController::ActivePlayerCar->Object().Position();
    other.Move(client.Room().objects.front().id, pose);
    Until([] { return false; }, 0.5f);
    EXPECT_LT(glm::distance(own, CarController::ActivePlayerCar->Object().Position()), 1);

    other.Disconnect();
    EXPECT_TRUE(Until([&] { return !seen(); }, 8)) << "his car goes with him";

    // The line breaks at last.
    client.events.disconnected.Raise(int32_t(RoomClient::Loss::OutOfReach));
    client.Disconnect();
    EXPECT_TRUE(Until([] { return IsIn("Menu") && !ServerPopup::instance->waiting->IsActive(); }, 20));
    EXPECT_EQ(ServerPopup::instance->title->Text(), "You lost the others");
}

TEST_F(DrivingTogether, WhoSearchesFindsTheRoomOfAFriendAndAFreePlaceBesideHisCar)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    other.Connect("Kofi", "eu");
    ASSERT_TRUE(Until([&] { return other.IsReady(); }, 5));
    other.JoinLobby("FreeRide");
    other.CreateRoom("Kofi's", 2, {"Miami City", 0, "InGame"});
    other.LoadScene("GameSceneMap");
    ASSERT_TRUE(Until([&] { return !other.Room().scene.empty(); }, 5));
    Press("Menu/Buttons/Search");
    ASSERT_TRUE(Until([] { return IsIn("GameSceneMap") && !DPLoadScreen::IsShown(); }, 30));
    ASSERT_EQ(client.Room().name, "Kofi's");

    const Vec3 hers = SpawnLevel::instance->SpawnPoints[1]->Position(); // since he was there first
    RoomWire::Pose pose;
    pose.position = {hers.x + 1, hers.y, hers.z};
    other.MakeObject(RoomWire::ObjectKind::Car, 5, pose);
    ASSERT_TRUE(Until([&] { return !client.Room().objects.empty(); }, 5));
    Press("Choice/Drive");
    EXPECT_GT(glm::distance(CarController::ActivePlayerCar->Object().Position(), hers), 5);
}

TEST_F(DrivingTogether, WhoLosesTheServerIsBackInTheLobbyWithAWayOn)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady(); }, 5));
    Press("Menu/Buttons/New room");
    Press("Menu/New room/Plate/Create");
    ASSERT_TRUE(Until([] { return IsIn("GameSceneMap"); }, 30));
    Close();
    ASSERT_TRUE(Until([] { return IsIn("Menu") && ServerPopup::instance; }, 10));
    EXPECT_TRUE(ServerPopup::instance->waiting->IsActive());
    EXPECT_TRUE(Until([] { return ServerPopup::instance->title->Text() == "The server has closed"; }, 3));
    Open();
    EXPECT_TRUE(Until([&] { return client.IsReady(); }, 10)) << "it goes on by itself";
    Close();
    ASSERT_TRUE(Until([] { return ServerPopup::instance->Object().IsActive(); }, 10));
    Until([] { return false; }, 0.5f); // it pops in
    Press("Server/Plate/Menu");
    EXPECT_TRUE(Until([] { return IsIn("MainMenuScene"); }, 20));
    EXPECT_FALSE(client.IsConnected());
}

TEST_F(DrivingTogether, NobodyWaitsForAMasterWhoHasLeftNorStaysOnTheMapAlone)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    other.Connect("Kofi", "eu");
    ASSERT_TRUE(Until([&] { return other.IsReady(); }, 5));
    other.CreateRoom("Kofi's", 4, {"Miami City", 0, "InGame"}); // and he never starts the ride
    ASSERT_TRUE(Until([&] { return other.IsInRoom(); }, 5));
    client.JoinRoom("Kofi's");
    ASSERT_TRUE(Until([&] { return client.IsInRoom(); }, 5));
    other.LeaveRoom();
    ASSERT_TRUE(Until([] { return IsIn("LoadScreen"); }, 5)) << "she starts it now";

    Close();
    ASSERT_TRUE(Until([] { return IsIn("GameSceneMap"); }, 20)) << "it was being loaded";
    EXPECT_TRUE(Until([] { return IsIn("Menu") && ServerPopup::instance->Object().IsActive(); }, 10));
}

TEST_F(DrivingTogether, WhoStopsSearchingIsNotPulledIntoARide)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    client.JoinOrCreateRoom("Room 1", 8, {"Miami City", 0, "InLobby"});
    client.LeaveRoom();
    EXPECT_FALSE(Until([&] { return client.IsInRoom() || !IsIn("Menu"); }, 1));
    EXPECT_TRUE(client.IsInLobby("FreeRide"));
}

TEST_F(DrivingTogether, WhoLeavesIsOutAtOnceAlsoWhenTheLineIsDead)
{
    RoomClient& client = RoomClient::Instance();
    ASSERT_TRUE(Until([&] { return client.IsReady() && !ServerPopup::instance->Object().IsActive(); }, 5));
    Press("Menu/Buttons/Search");
    ASSERT_TRUE(Until([] { return IsIn("GameSceneMap") && !DPLoadScreen::IsShown(); }, 30));
    RoomClient::delayMilliseconds = 60'000;
    Press("Pause button");
    Until([] { return false; }, 0.5f); // it pops in
    Press("Pause/Plate/Leave");
    EXPECT_TRUE(Until([] { return IsIn("Menu"); }, 8));
}
