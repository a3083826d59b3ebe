#include "RoomHall.h"

#include <algorithm>
#include <array>
#include <utility>

using namespace RoomWire;

// An honest master's game starts the ride by itself, at once when he takes over, and nobody wants to see a
// loading screen after the other.
static constexpr double LongestIdle = 30, NextIdle = 5, SceneEach = 10; // seconds
static constexpr double LeftFor = 120; // while a search leads somebody to others first
static constexpr const char* Ride = "GameSceneMap";
static constexpr std::array Scenes{Ride, "Menu"};
static constexpr std::array Maps{"Miami City"}; // that have a scene: others' rooms would wait for ever

struct RoomHall::Guest {
    PeerId peer;
    uint32_t address;
    double cameAt;
    uint16_t id = 0; // 0: hasn't said hello
    std::string name, region;
    std::optional<std::string> lobby;
    Room* room = nullptr;
    Allowance control{40, 20, 40}, poses{30, 30, 30};
    int32_t offences = 0;
};

// Whom one knows again in his next connection. Most players never change the name that the game gives to all.
using Caller = std::pair<uint32_t, std::string>; // address and name

struct RoomHall::Room {
    std::string name, region, lobby;
    uint8_t limit;
    Properties properties;
    const Guest* master;
    std::string scene = {}, wantedScene = {}; // by its master, who may have to wait for it
    double nextScene = 0;                     // not before
    std::optional<double> idleUntil = {};     // two or more are there, and don't ride
    std::vector<Guest*> guests = {};          // by the time of joining
    std::map<Caller, double> left = {};       // who, and when; their connections don't last
    std::vector<Object> objects = {};
    std::vector<RoomWire::Call> kept = {};

    bool IsMaster(const Guest& guest) const { return master == &guest; }
    bool IsIdle() const { return guests.size() > 1 && scene != Ride && wantedScene != Ride; }
    Object* Find(uint32_t id)
    {
        const auto found =
            std::ranges::find_if(objects, [id](const Object& each) { return each.its.id == id; });
        return found == objects.end() ? nullptr : &*found;
    }
};

static constexpr double GreetingSeconds = 5;
static constexpr int32_t MostOffences = 20;

RoomHall::RoomHall(Network itsNetwork) : network(std::move(itsNetwork)) {}

RoomHall::~RoomHall() = default;

bool RoomHall::Allowance::Take(double now)
{
    left = std::min(most, left + (now - since) * perSecond);
    since = now;
    if (left < 1)
        return false;
    left -= 1;
    return true;
}

// --- connections -------------------------------------------------------------------------------------------

void RoomHall::Came(PeerId peer, uint32_t address, double now)
{
    auto guest = std::make_unique<Guest>();
    guest->peer = peer;
    guest->address = address;
    guest->cameAt = guest->control.since = guest->poses.since = now;
    guests[peer] = std::move(guest);
}

void RoomHall::Went(PeerId peer)
{
    const auto found = guests.find(peer);
    if (found == guests.end())
        return;
    Leave(*found->second);
    guests.erase(found);
}

void RoomHall::Offend(Guest& guest)
{
    if (++guest.offences == MostOffences)
        network.hangUp(guest.peer);
}

void RoomHall::Received(PeerId peer, std::span<const uint8_t> message, double now)
{
    static constexpr Handler Handlers[]{
        &RoomHall::Hello,      &RoomHall::JoinLobby,      &RoomHall::CreateRoom,
        &RoomHall::JoinRoom,   &RoomHall::JoinRandomRoom, &RoomHall::JoinOrCreateRoom,
        &RoomHall::LeaveRoom,  &RoomHall::SetProperties,  &RoomHall::LoadScene,
        &RoomHall::MakeObject, &RoomHall::DropObject,     &RoomHall::Call,
        &RoomHall::MoveObject};
    static_assert(std::size(Handlers) == size_t(ToServer::Count));

    time = now;
    const auto found = guests.find(peer);
    if (found == guests.end() || found->second->offences >= MostOffences)
        return;
    Guest& guest = *found->second;
    Reader reader(message);
    ToServer kind = ToServer::Count;
    reader.Value(kind);
    if (!reader.IsSound() || kind >= ToServer::Count || (guest.id == 0) != (kind == ToServer::Hello))
        return Offend(guest);
    Allowance& allowance = kind == ToServer::Pose ? guest.poses : guest.control;
    if (!allowance.Take(now))
        return kind == ToServer::Pose ? void() : Offend(guest);
    const Handler handle = Handlers[size_t(kind)];
    (this->*handle)(guest, reader);
}

void RoomHall::Hello(Guest& guest, Reader& message)
{
    RoomWire::Hello hello;
    if (!Read(message, hello))
        return Offend(guest);
    // Numbers come round again, and what he owns goes by his.
    const auto isTaken = [this](uint16_t id) {
        return std::ranges::any_of(guests, [id](const auto& each) { return each.second->id == id; });
    };
    while (isTaken(++lastPlayer)) // those who haven't greeted have 0
        ;
    guest.id = lastPlayer;
    guest.region = CleanName(hello.region, LongestRoomName);
    guest.name = CleanName(hello.name, LongestPlayerName);
    if (guest.name.empty())
        guest.name = "Player " + std::to_string(guest.id);
    Send(guest, Make(ToClient::Welcome, Player{guest.id, guest.name}));
}

void RoomHall::SayFarewell()
{
    for (const auto& [peer, guest] : guests)
        Send(*guest, Make(ToClient::Farewell));
}

void RoomHall::Send(const Guest& guest, const Bytes& message, Channel channel)
{
    network.send(guest.peer, channel, message);
}

void RoomHall::SendAll(const Room& room, const Bytes& message, const Guest* but)
{
    for (const Guest* guest : room.guests)
        if (guest != but)
            Send(*guest, message);
}

void RoomHall::Refuse(Guest& guest, ToServer what, Failure why)
{
    Send(guest, Make(ToClient::Failed, Failed{what, why}));
}

// --- lobbies -----------------------------------------------------------------------------------------------

void RoomHall::JoinLobby(Guest& guest, Reader& message)
{
    std::string name;
    if (!Read(message, name))
        return Offend(guest);
    guest.lobby = CleanName(name, LongestRoomName);
    Send(guest, Make(ToClient::JoinedLobby, *guest.lobby));
    Send(guest, RoomList(guest.region, *guest.lobby));
}

Bytes RoomHall::RoomList(const std::string& region, const std::string& lobby) const
{
    std::vector<RoomLine> lines;
    for (const auto& room : rooms)
        if (room->region == region && room->lobby == lobby)
            lines.push_back({room->name, uint8_t(room->guests.size()), room->limit, room->properties});
    return MakeList(ToClient::RoomList, lines, MostRoomsListed);
}

void RoomHall::NoteChange(const Room& room)
{
    const std::pair lobby(room.region, room.lobby);
    if (std::ranges::count(changedLobbies, lobby) == 0)
        changedLobbies.push_back(lobby);
}

// At most once a second: each lobby's list is put together once for all who are there.
void RoomHall::SendRoomLists(double now)
{
    if (now < nextLists || changedLobbies.empty())
        return;
    nextLists = now + 1;
    for (const auto& [region, lobby] : std::exchange(changedLobbies, {})) {
        const Bytes list = RoomList(region, lobby);
        for (const auto& [peer, guest] : guests)
            if (!guest->room && guest->region == region && guest->lobby == lobby)
                Send(*guest, list);
    }
}

// --- rooms -------------------------------------------------------------------------------------------------

static bool IsAllowed(const Properties& properties)
{
    return (properties.roomState == "InLobby" || properties.roomState == "InGame") &&
           properties.gameMapImage >= 0 && properties.gameMapImage < 100 &&
           std::ranges::count(Maps, properties.gameMap) > 0;
}

static bool IsAllowed(const RoomWire::CreateRoom& wish)
{
    return wish.limit >= 1 && wish.limit <= MostPlayers && IsAllowed(wish.properties);
}

void RoomHall::CreateRoom(Guest& guest, Reader& message)
{
    RoomWire::CreateRoom wish;
    if (!Read(message, wish) || !IsAllowed(wish))
        return Offend(guest), Refuse(guest, ToServer::CreateRoom, Failure::NotAllowed);
    if (guest.room)
        return Refuse(guest, ToServer::CreateRoom, Failure::NotAllowed);
    if (IsTaken(CleanName(wish.name, LongestRoomName), guest.region))
        return Refuse(guest, ToServer::CreateRoom, Failure::NameIsTaken);
    Open(guest, std::move(wish));
}

bool RoomHall::IsTaken(const std::string& name, const std::string& region) const
{
    return std::ranges::any_of(
        rooms, [&](const auto& room) { return room->region == region && room->name == name; });
}

// Under a name of its own where his is taken, or none.
void RoomHall::Open(Guest& guest, RoomWire::CreateRoom wish)
{
    if (rooms.size() >= MostRooms)
        return Refuse(guest, ToServer::CreateRoom, Failure::NoRoomLeft);
    std::string name = CleanName(wish.name, LongestRoomName);
    while (name.empty() || IsTaken(name, guest.region))
        name = "Room " + std::to_string(++lastRoom);
    rooms.push_back(std::make_unique<Room>(Room{.name = name,
                                                .region = guest.region,
                                                .lobby = guest.lobby.value_or(""),
                                                .limit = wish.limit,
                                                .properties = wish.properties,
                                                .master = &guest}));
    Enter(guest, *rooms.back(), true);
}

void RoomHall::JoinRoom(Guest& guest, Reader& message)
{
    std::string name;
    if (!Read(message, name))
        return Offend(guest);
    const auto found = std::ranges::find_if(
        rooms, [&](const auto& room) { return room->region == guest.region && room->name == name; });
    if (guest.room)
        Refuse(guest, ToServer::JoinRoom, Failure::NotAllowed);
    else if (found == rooms.end())
        Refuse(guest, ToServer::JoinRoom, Failure::NoSuchRoom);
    else if ((*found)->guests.size() >= (*found)->limit)
        Refuse(guest, ToServer::JoinRoom, Failure::RoomIsFull);
    else
        Enter(guest, **found, false);
}

// The fullest one that has a place left: people look for company. Whoever has just left one is led to others
// first, and back if there are none: they may be his friends.
RoomHall::Room* RoomHall::FindCompany(const Guest& guest) const
{
    const auto appeal = [&](const Room& room) {
        return std::pair(!room.left.contains(Caller(guest.address, guest.name)), room.guests.size());
    };
    Room* best = nullptr;
    for (const auto& room : rooms)
        if (room->region == guest.region && room->lobby == guest.lobby && room->guests.size() < room->limit &&
            (!best || appeal(*room) > appeal(*best)))
            best = room.get();
    return best;
}

void RoomHall::JoinRandomRoom(Guest& guest, Reader& message)
{
    if (!message.IsWhole())
        return Offend(guest);
    if (guest.room)
        return Refuse(guest, ToServer::JoinRandomRoom, Failure::NotAllowed);
    if (Room* room = FindCompany(guest))
        Enter(guest, *room, false);
    else
        Refuse(guest, ToServer::JoinRandomRoom, Failure::NobodyThere);
}

// Who search at the same moment find each other: the first one opens the room, the next ones join it.
void RoomHall::JoinOrCreateRoom(Guest& guest, Reader& message)
{
    RoomWire::CreateRoom wish;
    if (!Read(message, wish) || !IsAllowed(wish))
        return Offend(guest), Refuse(guest, ToServer::JoinOrCreateRoom, Failure::NotAllowed);
    if (guest.room)
        return Refuse(guest, ToServer::JoinOrCreateRoom, Failure::NotAllowed);
    if (Room* room = FindCompany(guest))
        Enter(guest, *room, false);
    else
        Open(guest, std::move(wish));
}

void RoomHall::Enter(Guest& guest, Room& room, bool isCreated)
{
    room.guests.push_back(&guest);
    guest.room = &room;
    SendAll(room, Make(ToClient::PlayerCame, Player{guest.id, guest.name}), &guest);
    JoinedRoom joined{.name = room.name,
                      .limit = room.limit,
                      .master = room.master->id,
                      .properties = room.properties,
                      .players = {},
                      .scene = room.scene,
                      .objects = {},
                      .kept = room.kept,
                      .isCreated = isCreated};
    for (const Guest* each : room.guests)
        joined.players.push_back({each->id, each->name});
    for (const Object& object : room.objects)
        joined.objects.push_back(object.its);
    Send(guest, Make(ToClient::JoinedRoom, joined));
    NoteChange(room);
}

void RoomHall::LeaveRoom(Guest& guest, Reader& message)
{
    if (!message.IsWhole())
        return Offend(guest);
    if (guest.room)
        guest.room->left[Caller(guest.address, guest.name)] = time;
    Leave(guest);
    Send(guest, Make(ToClient::LeftRoom));
}

void RoomHall::Leave(Guest& guest)
{
    Room* room = std::exchange(guest.room, nullptr);
    if (!room)
        return;
    const bool wasMaster = room->IsMaster(guest);
    std::erase(room->guests, &guest);
    NoteChange(*room);
    if (room->guests.empty()) {
        std::erase_if(rooms, [room](const auto& each) { return each.get() == room; });
        return;
    }
    DropObjectsOf(*room, guest.id);
    SendAll(*room, Make(ToClient::PlayerWent, guest.id));
    if (wasMaster)
        MakeMaster(*room, *room->guests.front());
}

void RoomHall::MakeMaster(Room& room, const Guest& guest)
{
    room.master = &guest;
    room.wantedScene.clear(); // it was the last one's wish
    room.idleUntil.reset();
    SendAll(room, Make(ToClient::MasterIs, guest.id));
}

void RoomHall::SetProperties(Guest& guest, Reader& message)
{
    Properties properties;
    if (!Read(message, properties) || !IsAllowed(properties))
        return Offend(guest);
    if (!guest.room || !guest.room->IsMaster(guest))
        return Refuse(guest, ToServer::SetProperties, Failure::NotAllowed);
    guest.room->properties = properties;
    SendAll(*guest.room, Make(ToClient::PropertiesAre, properties));
    NoteChange(*guest.room);
}

// --- what is played in them --------------------------------------------------------------------------------

void RoomHall::LoadScene(Guest& guest, Reader& message)
{
    std::string scene;
    if (!Read(message, scene) || std::ranges::count(Scenes, scene) == 0)
        return Offend(guest);
    if (!guest.room || !guest.room->IsMaster(guest))
        return Refuse(guest, ToServer::LoadScene, Failure::NotAllowed);
    guest.room->wantedScene = scene;
}

void RoomHall::ChangeScene(Room& room, double now)
{
    const std::string wanted = std::exchange(room.wantedScene, {});
    if (wanted == room.scene)
        return;
    DropObjectsOf(room, {});
    room.scene = wanted;
    room.nextScene = now + SceneEach;
    SendAll(room, Make(ToClient::SceneIs, wanted));
}

// Nobody waits for ever for a master who never starts the ride: the next one's game does.
void RoomHall::KeepGoing(Room& room, double now)
{
    std::erase_if(room.left, [now](const auto& each) { return now - each.second > LeftFor; });
    if (!room.wantedScene.empty() && now >= room.nextScene)
        ChangeScene(room, now);
    if (!room.IsIdle())
        room.idleUntil.reset();
    else if (!room.idleUntil)
        room.idleUntil = now + LongestIdle;
    else if (now > *room.idleUntil) {
        const auto next = std::ranges::find(room.guests, room.master) + 1;
        MakeMaster(room, next == room.guests.end() ? *room.guests.front() : **next);
        room.idleUntil = now + NextIdle;
    }
}

void RoomHall::MakeObject(Guest& guest, Reader& message)
{
    RoomWire::Object wish;
    if (!Read(message, wish) || !IsPossible(wish))
        return Offend(guest);
    if (!guest.room || std::ranges::any_of(guest.room->objects, [&](const Object& each) {
            return each.its.owner == guest.id && each.its.kind == wish.kind;
        }))
        return Refuse(guest, ToServer::MakeObject, Failure::NotAllowed);
    wish.id = ++lastObject;
    wish.owner = guest.id;
    guest.room->objects.push_back({wish});
    SendAll(*guest.room, Make(ToClient::ObjectMade, wish));
}

void RoomHall::DropObject(Guest& guest, Reader& message)
{
    uint32_t id = 0;
    if (!Read(message, id))
        return Offend(guest);
    const Object* object = guest.room ? guest.room->Find(id) : nullptr;
    if (!object)
        return; // it went with its scene
    if (object->its.owner != guest.id)
        return Offend(guest);
    std::erase_if(guest.room->objects, [id](const Object& each) { return each.its.id == id; });
    std::erase_if(guest.room->kept, [id](const RoomWire::Call& each) { return each.object == id; });
    SendAll(*guest.room, Make(ToClient::ObjectGone, id));
}

void RoomHall::DropObjectsOf(Room& room, std::optional<uint16_t> owner)
{
    for (const Object& object : std::vector(room.objects)) {
        if (owner && object.its.owner != *owner)
            continue;
        const uint32_t id = object.its.id;
        std::erase_if(room.objects, [id](const Object& each) { return each.its.id == id; });
        std::erase_if(room.kept, [id](const RoomWire::Call& each) { return each.object == id; });
        SendAll(room, Make(ToClient::ObjectGone, id));
    }
}

void RoomHall::Call(Guest& guest, Reader& message)
{
    RoomWire::Call call;
    if (!Read(message, call) || call.procedure > Procedure::ListLobbyPlayers || !guest.room)
        return Offend(guest);
    if (call.procedure == Procedure::ListLobbyPlayers) {
        call = {}; // it has nothing to say
        return SendAll(*guest.room, Make(ToClient::Called, call), &guest);
    }
    const Object* object = guest.room->Find(call.object);
    if (!object || object->its.owner != guest.id)
        return Offend(guest);
    call.text = guest.name; // whatever he says that he's called
    std::erase_if(guest.room->kept, [&](const RoomWire::Call& each) { return each.object == call.object; });
    guest.room->kept.push_back(call);
    SendAll(*guest.room, Make(ToClient::Called, call), &guest);
}

void RoomHall::MoveObject(Guest& guest, Reader& message)
{
    PoseOf move;
    if (!Read(message, move) || !IsPossible(move.pose))
        return Offend(guest);
    Object* object = guest.room ? guest.room->Find(move.object) : nullptr;
    if (!object)
        return; // it went while this was on its way
    if (object->its.owner != guest.id)
        return Offend(guest);
    if (int16_t(move.sequence - object->sequence) <= 0 && object->sequence != 0)
        return;
    object->sequence = move.sequence;
    object->its.pose = move.pose;
    object->hasMoved = true;
}

// One message a player and tick holds all that moves in his room.
void RoomHall::SendPoses()
{
    for (const auto& room : rooms) {
        std::vector<PoseOf> moves;
        for (Object& object : room->objects)
            if (std::exchange(object.hasMoved, false))
                moves.push_back({object.its.id, object.sequence, object.its.pose});
        if (moves.empty())
            continue;
        const Bytes message = MakeList(ToClient::Poses, moves, 2 * MostPlayers);
        for (const Guest* guest : room->guests)
            Send(*guest, message, Channel::Poses);
    }
}

void RoomHall::Tick(double now)
{
    time = now;
    if (now >= nextPoses) {
        nextPoses = std::max(nextPoses + PosesEach, now);
        for (const auto& room : rooms)
            KeepGoing(*room, now);
        SendPoses();
    }
    SendRoomLists(now);
    for (const auto& [peer, guest] : guests)
        if (guest->id == 0 && now - guest->cameAt > GreetingSeconds && guest->offences < MostOffences) {
            guest->offences = MostOffences;
            network.hangUp(peer);
        }
}
