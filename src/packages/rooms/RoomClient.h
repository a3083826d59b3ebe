// A player's line to the room server: who else plays, in which rooms, and what moves there.
//
// It is pumped once a frame, also in a pause and while scenes load. Calls only ask: what becomes of them is
// told by the next pump at the earliest, through `events`. Nothing that comes in is trusted more than a
// stranger.
#pragma once

#include "engine/core/Event.h"
#include "packages/rooms/RoomWire.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class RoomClient {
public:
    static RoomClient& Instance(); // the player's; tests make others
    RoomClient();
    ~RoomClient();

    enum class Loss : int32_t { Asked, ServerEnded, ServerFull, OutOfReach, OtherVersion };
    struct Events {
        Event<> connected;           // the server has answered
        Event<> connectedToMaster;   // he can join: at first, and after each room
        Event<int32_t> failed;       // a RoomWire::Failure
        Event<int32_t> disconnected; // a Loss
        Event<std::string> joinedLobby;
        Event<> roomListChanged;
        Event<> createdRoom;
        Event<> joinedRoom;
        Event<> leftRoom;
        Event<> playersChanged;
        Event<> masterChanged;
        Event<> propertiesChanged;
        Event<std::string> sceneLoading;              // for all in the room
        Event<int32_t> objectMade, objectGone, moved; // their numbers
        Event<int32_t, int32_t, std::string> called;  // object, RoomWire::Procedure, text
    };
    Events events;

    // Without a region: the one of the settings.
    void Connect(std::string_view name, std::string_view region);
    void Disconnect();
    void JoinLobby(std::string_view name);
    void CreateRoom(std::string_view name, uint8_t limit, const RoomWire::Properties& properties);
    void JoinRoom(std::string_view name);
    void JoinRandomRoom();
    // Any that has a place left, or this new one: who ask at the same moment meet.
    void JoinOrCreateRoom(std::string_view name, uint8_t limit, const RoomWire::Properties& properties);
    void LeaveRoom(); // also one that he has asked for and isn't in yet
    void SetProperties(const RoomWire::Properties& properties);
    void LoadScene(std::string_view scene);
    void MakeObject(RoomWire::ObjectKind kind, uint8_t number, const RoomWire::Pose& pose);
    void DropObject(uint32_t object);
    void Call(uint32_t object, RoomWire::Procedure procedure, std::string_view text = {});
    void Move(uint32_t object, const RoomWire::Pose& pose); // as often as one likes; the last one counts

    Loss latestFarewell = Loss::Asked; // why the server has sent him away, until it welcomes him again
    bool IsConnected() const { return state != State::Off; } // from the call on
    bool IsReady() const { return state == State::OnMaster || state == State::InRoom; }
    bool IsInLobby(std::string_view which) const { return state == State::OnMaster && lobby == which; }
    bool IsInRoom() const { return state == State::InRoom; }
    bool IsMaster() const { return IsInRoom() && room.master == me.id; }
    const RoomWire::Player& Me() const { return me; }
    const std::string& Region() const { return region; }
    const std::vector<RoomWire::RoomLine>& Rooms() const { return rooms; }
    const RoomWire::JoinedRoom& Room() const { return room; } // while he is in one
    const RoomWire::Object* Find(uint32_t object) const;
    bool Owns(uint32_t object) const;

    // Holds back what a room tells, while its scene isn't there yet.
    bool isQueuePaused = false;

    void Pump();
    void StartAnew(); // as in a new launch

    // For tests: what comes late or never, and a server of their own.
    static inline uint32_t lostPercent = 0, delayMilliseconds = 0;
    static inline uint16_t port = 0;

private:
    enum class State { Off, Connecting, Greeting, OnMaster, InRoom };
    struct Line; // the connection itself

    void Ask(RoomWire::ToServer kind);
    template <class T>
    void Ask(RoomWire::ToServer kind, const T& value);
    void Send(const RoomWire::Bytes& message, RoomWire::Channel channel = RoomWire::Channel::Reliable);
    void Take(const RoomWire::Bytes& message);
    bool TakeOfRoom(RoomWire::ToClient kind, RoomWire::Reader& reader);
    void TakePoses(RoomWire::Reader& reader);
    void SendMoves();
    void End(Loss why);

    State state = State::Off;
    std::unique_ptr<Line> line;
    std::string name, region;
    std::optional<std::string> lobby;
    RoomWire::Player me;
    std::vector<RoomWire::RoomLine> rooms;
    RoomWire::JoinedRoom room;
    std::vector<RoomWire::PoseOf> moves; // own ones that are to be told
    std::vector<RoomWire::Bytes> heldBack;
    int32_t leaves = 0; // that the server hasn't heard of yet
    uint16_t lastMove = 0;
    double nextMoves = 0, connectBy = 0;
};
