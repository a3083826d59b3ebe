// The room server, mostly without a network: who may do what, what strangers can't break, and what it keeps.
#include "RoomServer.h"

#include <enet/enet.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <random>
#include <thread>

using namespace RoomWire;

namespace {

class Rooms : public testing::Test {
protected:
    struct Heard {
        ToClient kind;
        Bytes rest;
    };

    uint32_t Come(const std::string& name, const std::string& region = "eu", uint32_t address = 1)
    {
        const uint32_t peer = ++last;
        hall.Came(peer, address, now);
        Say(peer, Make(ToServer::Hello, Hello{name, region}));
        Say(peer, Make(ToServer::JoinLobby, std::string("FreeRide")));
        return peer;
    }
    void Say(uint32_t peer, const Bytes& message) { hall.Received(peer, message, now); }
    void Open(uint32_t peer, const std::string& name, uint8_t limit = 8)
    {
        Say(peer, Make(ToServer::CreateRoom, CreateRoom{name, limit, {"Miami City", 0, "InLobby"}}));
    }
    void Pass(double seconds) { hall.Tick(now += seconds); }
    // The last message of a kind that a player got; it is forgotten then.
    template <class T>
    std::optional<T> Last(uint32_t peer, ToClient kind)
    {
        auto& all = heard[peer];
        for (auto i = all.rbegin(); i != all.rend(); ++i)
            if (i->kind == kind) {
                T value{};
                Reader reader(i->rest);
                EXPECT_TRUE(Read(reader, value));
                all.erase(std::next(i).base());
                return value;
            }
        return {};
    }
    Failure Refusal(uint32_t peer)
    {
        const auto failed = Last<Failed>(peer, ToClient::Failed);
        return failed ? failed->failure : Failure::None;
    }

    double now = 0;
    uint32_t last = 0;
    std::map<uint32_t, std::vector<Heard>> heard;
    std::vector<uint32_t> hungUp;
    RoomHall hall{
        {[this](uint32_t peer, Channel, const Bytes& message) {
             heard[peer].push_back({ToClient(message[0]), Bytes(message.begin() + 1, message.end())});
         },
         [this](uint32_t peer) { hungUp.push_back(peer); }}};
};

}

TEST_F(Rooms, AreJoinedWhileThereIsRoom)
{
    const uint32_t ann = Come("Ann"), bob = Come(" Bob\u202E "), cat = Come(""), far = Come("Far", "us");
    EXPECT_EQ(Last<Player>(bob, ToClient::Welcome).value().name, "Bob");
    EXPECT_EQ(Last<Player>(cat, ToClient::Welcome).value().name, "Player 3");
    std::string endless = "x";
    while (endless.size() < 2 * LongestText)
        endless += "\u00FC";
    EXPECT_EQ(Last<Player>(Come(endless), ToClient::Welcome).value().name, endless.substr(0, 47))
        << "24 characters";
    Open(ann, "Garage", 2);
    EXPECT_TRUE(Last<JoinedRoom>(ann, ToClient::JoinedRoom).value().isCreated);
    Open(bob, "Garage");
    EXPECT_EQ(Refusal(bob), Failure::NameIsTaken);
    Say(far, Make(ToServer::JoinRoom, std::string("Garage")));
    EXPECT_EQ(Refusal(far), Failure::NoSuchRoom) << "it is in another region";
    Say(bob, Make(ToServer::JoinRandomRoom));
    EXPECT_EQ(Last<JoinedRoom>(bob, ToClient::JoinedRoom).value().players.size(), 2u);
    Say(cat, Make(ToServer::JoinRoom, std::string("Garage")));
    EXPECT_EQ(Refusal(cat), Failure::RoomIsFull);

    hall.Went(ann);
    EXPECT_EQ(Last<uint16_t>(bob, ToClient::MasterIs), 2) << "he has been there longest now";
    Say(bob, Make(ToServer::LeaveRoom));
    EXPECT_EQ(hall.RoomCount(), 0u);
}

TEST_F(Rooms, BringThoseTogetherWhoSearchAtTheSameMoment)
{
    const uint32_t ann = Come("Ann"), bob = Come("Bob");
    for (const uint32_t each : {ann, bob})
        Say(each, Make(ToServer::JoinOrCreateRoom, CreateRoom{"Room 7", 2, {"Miami City", 0, "InLobby"}}));
    EXPECT_EQ(Last<JoinedRoom>(bob, ToClient::JoinedRoom).value().players.size(), 2u);
    const uint32_t cat = Come("Cat");
    Say(cat, Make(ToServer::JoinOrCreateRoom, CreateRoom{"Room 7", 2, {"Miami City", 0, "InLobby"}}));
    EXPECT_EQ(Last<JoinedRoom>(cat, ToClient::JoinedRoom).value().name, "Room 1")
        << "the first is full, its name taken";
}

TEST_F(Rooms, NeverGiveAPlayersNumberAway)
{
    const uint32_t ann = Come("Ann");
    const uint16_t number = Last<Player>(ann, ToClient::Welcome).value().id;
    for (int i = 0; i < 0x10000; ++i) {
        const uint32_t eve = ++last;
        hall.Came(eve, 1, now);
        Say(eve, Make(ToServer::Hello, Hello{"Eve", "eu"}));
        ASSERT_NE(Last<Player>(eve, ToClient::Welcome).value().id, number) << "what is Ann's would be hers";
        hall.Went(eve);
    }
}

TEST_F(Rooms, ObeyTheirMasterAlone)
{
    const uint32_t ann = Come("Ann"), bob = Come("Bob");
    Open(ann, "Garage");
    Say(bob, Make(ToServer::JoinRoom, std::string("Garage")));
    Say(bob, Make(ToServer::SetProperties, Properties{"Miami City", 0, "InGame"}));
    EXPECT_EQ(Refusal(bob), Failure::NotAllowed);
    Say(bob, Make(ToServer::LoadScene, std::string("GameSceneMap")));
    EXPECT_EQ(Refusal(bob), Failure::NotAllowed);
    Say(ann, Make(ToServer::LoadScene, std::string("GameSceneMap")));
    Pass(0.1);
    EXPECT_EQ(Last<std::string>(bob, ToClient::SceneIs), "GameSceneMap");

    Say(ann, Make(ToServer::MakeObject, Object{}));
    const uint32_t avatar = Last<Object>(bob, ToClient::ObjectMade).value().id;
    Say(ann, Make(ToServer::MakeObject, Object{}));
    EXPECT_EQ(Refusal(ann), Failure::NotAllowed) << "he has one";
    Say(ann, Make(ToServer::Call, Call{avatar, Procedure::SetupPlayerName, "<b>Bob</b>"}));
    EXPECT_EQ(Last<Call>(bob, ToClient::Called).value().text, "Ann") << "he isn't whom he says he is";
    Say(bob, Make(ToServer::DropObject, avatar));
    EXPECT_FALSE(Last<uint32_t>(ann, ToClient::ObjectGone)) << "it isn't his";

    const uint32_t cat = Come("Cat");
    Say(cat, Make(ToServer::JoinRoom, std::string("Garage")));
    const auto joined = Last<JoinedRoom>(cat, ToClient::JoinedRoom);
    EXPECT_EQ(joined->objects.size(), 1u);
    EXPECT_EQ(joined->kept.size(), 1u) << "who comes later learns the names, too";
    EXPECT_EQ(joined->scene, "GameSceneMap");
}

TEST_F(Rooms, DontWaitForAMasterWhoNeverStarts)
{
    const uint32_t eve = Come("Eve"), mute = Come("Eve"), bob = Come("Bob");
    Open(eve, "Trap");
    const auto search = [this](uint32_t peer) { Say(peer, Make(ToServer::JoinRandomRoom)); };
    search(mute);
    search(bob);

    const auto waitFor = [this](double seconds) {
        for (double passed = 0; passed < seconds; ++passed)
            Pass(1);
    };
    waitFor(29);
    EXPECT_FALSE(Last<uint16_t>(bob, ToClient::MasterIs));
    waitFor(4);
    EXPECT_EQ(Last<uint16_t>(bob, ToClient::MasterIs), 2);
    waitFor(5);
    EXPECT_EQ(Last<uint16_t>(bob, ToClient::MasterIs), 3) << "the second one doesn't start it either";
    Say(bob, Make(ToServer::LoadScene, std::string("GameSceneMap")));
    waitFor(100);
    EXPECT_EQ(Last<std::string>(eve, ToClient::SceneIs), "GameSceneMap");
    EXPECT_FALSE(Last<uint16_t>(bob, ToClient::MasterIs)) << "they ride";
}

TEST_F(Rooms, LeadBackToFriendsUnlessThereAreOthers)
{
    const uint32_t ann = Come("Ann"), bob = Come("Bob"), eve = Come("Eve");
    Open(ann, "Friends");
    Say(bob, Make(ToServer::JoinRoom, std::string("Friends")));
    const auto searchAnew = [&](uint32_t peer) {
        Say(peer, Make(ToServer::LeaveRoom));
        hall.Went(peer);
        const uint32_t again = Come("Bob");
        Say(again, Make(ToServer::JoinRandomRoom));
        return std::pair(again, Last<JoinedRoom>(again, ToClient::JoinedRoom).value_or(JoinedRoom{}).name);
    };
    const auto [again, back] = searchAnew(bob);
    EXPECT_EQ(back, "Friends");
    Say(Come("Cat"), Make(ToServer::JoinRoom, std::string("Friends")));
    Open(eve, "Others");
    EXPECT_EQ(searchAnew(again).second, "Others") << "though there are fewer";

    Say(Come("Dan"), Make(ToServer::JoinRoom, std::string("Friends")));
    const uint32_t namesake = Come("Bob", "eu", 2);
    Say(namesake, Make(ToServer::JoinRandomRoom));
    EXPECT_EQ(Last<JoinedRoom>(namesake, ToClient::JoinedRoom).value().name, "Friends");
}

TEST_F(Rooms, ChangeTheirSceneSeldom)
{
    const uint32_t eve = Come("Eve"), bob = Come("Bob");
    Open(eve, "Trap");
    Say(bob, Make(ToServer::JoinRandomRoom));
    const auto flicker = [&](int times) {
        for (int i = 0; i < times; ++i) {
            Say(eve, Make(ToServer::LoadScene, std::string(i % 2 ? "GameSceneMap" : "Menu")));
            Pass(0.07);
        }
    };
    flicker(400); // 28 s
    EXPECT_EQ(std::ranges::count(heard[bob], ToClient::SceneIs, &Heard::kind), 3);
    Say(eve, Make(ToServer::LeaveRoom));
    heard[bob].clear();
    Pass(20);
    EXPECT_FALSE(Last<std::string>(bob, ToClient::SceneIs)) << "what she wished last went with her";
}

TEST_F(Rooms, TellMovesTogetherAndInOrder)
{
    const uint32_t ann = Come("Ann"), bob = Come("Bob");
    Open(ann, "Garage");
    Say(bob, Make(ToServer::JoinRoom, std::string("Garage")));
    Say(ann, Make(ToServer::MakeObject, Object{}));
    const uint32_t avatar = Last<Object>(ann, ToClient::ObjectMade).value().id;
    for (const uint16_t sequence : {2, 3, 1}) {
        PoseOf move{avatar, sequence, {}};
        move.pose.position[0] = sequence;
        Say(ann, Make(ToServer::Pose, move));
    }
    PoseOf impossible{avatar, 9, {}};
    impossible.pose.velocity[0] = 1e30f; // finite, but no picture comes of it
    Say(ann, Make(ToServer::Pose, impossible));
    Pass(0.1);
    const auto told = std::ranges::find(heard[bob], ToClient::Poses, &Heard::kind);
    ASSERT_NE(told, heard[bob].end());
    std::vector<PoseOf> moves;
    Reader reader(told->rest);
    ExchangeList(reader, moves, 32);
    ASSERT_EQ(moves.size(), 1u);
    EXPECT_EQ(moves[0].pose.position[0], 3) << "the last one, whatever came after it";
    heard[bob].clear();
    Pass(0.1);
    EXPECT_TRUE(heard[bob].empty()) << "nothing has moved";
}

TEST_F(Rooms, OutliveWhateverStrangersSend)
{
    std::mt19937 luck(7);
    const auto below = [&luck](uint32_t end) { return luck() % end; };
    const uint32_t good = Come("Ann");
    Open(good, "Garage");
    Say(good, Make(ToServer::LoadScene, std::string("GameSceneMap"))); // or she wouldn't stay its master
    std::vector<Bytes> sound{Make(ToServer::JoinRoom, std::string("Garage")),
                             Make(ToServer::MakeObject, Object{}),
                             Make(ToServer::Call, Call{1, Procedure::SetupPlayerName, "x"}),
                             Make(ToServer::Pose, PoseOf{1, 1, {}}),
                             Make(ToServer::CreateRoom, CreateRoom{"x", 4, {"Miami City", 0, "InGame"}}),
                             Make(ToServer::LeaveRoom)};
    for (int stranger = 0; stranger < 400; ++stranger) {
        const uint32_t bad = below(8) ? Come("Eve") : (hall.Came(++last, 1, now), last);
        for (int sent = 0; sent < 60; ++sent) {
            Bytes message = sound[below(uint32_t(sound.size()))];
            for (uint32_t changes = below(4); changes > 0; --changes)
                message[below(uint32_t(message.size()))] = uint8_t(luck());
            message.resize(below(4) ? message.size() : below(uint32_t(message.size()) + 1));
            Say(bad, message);
        }
        Pass(0.3);
        if (below(2))
            hall.Went(bad);
    }
    EXPECT_GT(hungUp.size(), 100u);
    Say(good, Make(ToServer::SetProperties, Properties{"Miami City", 0, "InGame"}));
    EXPECT_EQ(Last<Properties>(good, ToClient::PropertiesAre).value().roomState, "InGame") << "he plays on";
}

TEST(RoomServers, LetPlayersInWhileStrangersKnockAndNeverAnswer)
{
    const auto port = uint16_t(20000 + getpid() % 30000);
    std::atomic<bool> isOver = false;
    const auto knock = [port](uint32_t address) {
        const ENetAddress from{ENET_HOST_TO_NET_32(address), 0};
        ENetHost* host = enet_host_create(&from, 1, 2, 0, 0);
        host->checksum = enet_crc32;
        const ENetAddress to{ENET_HOST_TO_NET_32(0x7F000001), port};
        enet_host_connect(host, &to, 2, Version);
        enet_host_flush(host);
        return host;
    };
    std::thread serving([&] { RoomServer(port).Run([&] { return isOver.load(); }); });
    std::thread strangers([&] {
        for (uint32_t count = 0; !isOver; ++count) {
            enet_host_destroy(knock(0x7F010000 + count % 0xFFFF));
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        }
    });
    std::this_thread::sleep_for(std::chrono::seconds(1)); // the seats are taken by then

    std::vector<ENetHost*> players;
    for (uint32_t i = 2; i < 22; ++i)
        players.push_back(knock(0x7F000000 + i));
    size_t inside = 0;
    for (int tries = 0; tries < 600 && inside < players.size(); ++tries) {
        ENetEvent event;
        for (ENetHost* player : players)
            inside += enet_host_service(player, &event, 0) > 0 && event.type == ENET_EVENT_TYPE_CONNECT;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(inside, players.size());
    isOver = true;
    strangers.join();
    serving.join();
    for (ENetHost* player : players)
        enet_host_destroy(player);
}
