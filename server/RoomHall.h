// All players and rooms of the server, without a network: what comes in is checked here, and what goes out is
// handed to whoever sends it.
//
// Rooms keep who is in them, their properties, the scene that they play, its objects, and calls for later
// comers. A room ends with its last player.
#pragma once

#include "packages/rooms/RoomWire.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>

class RoomHall {
public:
    using PeerId = uint32_t;
    struct Network {
        std::function<void(PeerId, RoomWire::Channel, const RoomWire::Bytes&)> send;
        std::function<void(PeerId)> hangUp;
    };
    explicit RoomHall(Network itsNetwork);
    ~RoomHall();

    // Times in seconds, from any beginning.
    void Came(PeerId peer, uint32_t address, double now);
    void Went(PeerId peer);
    void Received(PeerId peer, std::span<const uint8_t> message, double now);
    void Tick(double now); // as often as it likes

    void SayFarewell(); // before the server ends

    size_t RoomCount() const { return rooms.size(); }
    size_t PlayerCount() const { return guests.size(); }

    static constexpr size_t MostRooms = 2000;
    static constexpr double PosesEach = 1.0 / 15;

private:
    struct Room;
    struct Guest; // a connection, and whoever plays there

    // So many messages a second, and a few more at once.
    struct Allowance {
        double left, perSecond, most, since = 0;
        bool Take(double now);
    };

    struct Object {
        RoomWire::Object its;
        uint16_t sequence = 0;
        bool hasMoved = false;
    };

    using Handler = void (RoomHall::*)(Guest& guest, RoomWire::Reader& message);
    void Hello(Guest& guest, RoomWire::Reader& message);
    void JoinLobby(Guest& guest, RoomWire::Reader& message);
    void CreateRoom(Guest& guest, RoomWire::Reader& message);
    void JoinRoom(Guest& guest, RoomWire::Reader& message);
    void JoinRandomRoom(Guest& guest, RoomWire::Reader& message);
    void JoinOrCreateRoom(Guest& guest, RoomWire::Reader& message);
    void LeaveRoom(Guest& guest, RoomWire::Reader& message);
    void SetProperties(Guest& guest, RoomWire::Reader& message);
    void LoadScene(Guest& guest, RoomWire::Reader& message);
    void MakeObject(Guest& guest, RoomWire::Reader& message);
    void DropObject(Guest& guest, RoomWire::Reader& message);
    void Call(Guest& guest, RoomWire::Reader& message);
    void MoveObject(Guest& guest, RoomWire::Reader& message);

    void Offend(Guest& guest);
    void Refuse(Guest& guest, RoomWire::ToServer what, RoomWire::Failure why);
    Room* FindCompany(const Guest& guest) const;
    bool IsTaken(const std::string& name, const std::string& region) const;
    void Open(Guest& guest, RoomWire::CreateRoom wish);
    void Enter(Guest& guest, Room& room, bool isCreated);
    void Leave(Guest& guest);
    void MakeMaster(Room& room, const Guest& guest);
    void ChangeScene(Room& room, double now);
    void KeepGoing(Room& room, double now);
    void DropObjectsOf(Room& room, std::optional<uint16_t> owner); // none: all
    RoomWire::Bytes RoomList(const std::string& region, const std::string& lobby) const;
    void NoteChange(const Room& room);
    void SendRoomLists(double now);
    void SendPoses();
    void Send(const Guest& guest, const RoomWire::Bytes& message,
              RoomWire::Channel channel = RoomWire::Channel::Reliable);
    void SendAll(const Room& room, const RoomWire::Bytes& message, const Guest* but = nullptr);

    Network network;
    std::map<PeerId, std::unique_ptr<Guest>> guests;
    std::vector<std::unique_ptr<Room>> rooms;                        // by the time of creation
    std::vector<std::pair<std::string, std::string>> changedLobbies; // region and name
    uint32_t lastObject = 0;
    uint16_t lastPlayer = 0;
    uint32_t lastRoom = 0;
    double time = 0; // the latest that it was told
    double nextPoses = 0, nextLists = 0;
};
