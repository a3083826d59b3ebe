#include "packages/rooms/RoomClient.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "packages/services/Service.h"

#include <enet/enet.h>

#include <algorithm>
#include <deque>

using namespace RoomWire;

// Where the server of a region is.
struct RoomHost {
    std::string region, address;
    int32_t port = RoomWire::Port;
};
struct RoomSettings {
    std::vector<RoomHost> hosts; // the first one unless he has chosen another
};
RECORD(RoomHost)
{
    FIELD(region);
    FIELD(address);
    FIELD(port);
}
RECORD(RoomSettings)
{
    FIELD(hosts);
}
static const RecordAsset<RoomSettings> asset("RoomSettings");

static constexpr double ConnectSeconds = 8;
static constexpr double MovesEach = 1.0 / 15;
static constexpr size_t MostHeldBack = 1000; // messages; no room has so much to tell

struct RoomClient::Line {
    ENetHost* host = nullptr;
    ENetPeer* peer = nullptr;
    struct Late {
        double due;
        Bytes message;
    };
    std::deque<Late> late; // for tests

    Line() : host(enet_host_create(nullptr, 1, 2, 0, 0))
    {
        if (!host)
            return;
        host->checksum = enet_crc32;
        host->maximumPacketSize = 16 * 1024;
        host->maximumWaitingData = 256 * 1024;
    }
    ~Line()
    {
        if (peer)
            enet_peer_disconnect_now(peer, 0);
        if (host)
            enet_host_destroy(host);
    }
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;
};

RoomClient& RoomClient::Instance()
{
    static RoomClient client;
    return client;
}

RoomClient::RoomClient()
{
    enet_initialize();
}

RoomClient::~RoomClient() = default;

void RoomClient::StartAnew()
{
    End(Loss::Asked);
    events = {};
}

// --- connecting --------------------------------------------------------------------------------------------

void RoomClient::Connect(std::string_view itsName, std::string_view itsRegion)
{
    line = std::make_unique<Line>();
    name = itsName;
    lobby.reset();
    rooms.clear();
    room = {};
    leaves = 0;
    state = State::Connecting;
    connectBy = Clock::RealTime() + ConnectSeconds;
    const auto settings = Content::Load<RoomSettings>("RoomSettings");
    if (!settings || settings->hosts.empty() || !line->host)
        return; // it won't answer
    const auto found = std::ranges::find(settings->hosts, itsRegion, &RoomHost::region);
    const RoomHost& chosen = found != settings->hosts.end() ? *found : settings->hosts.front();
    region = chosen.region;
    Service::Request("rooms.connect", region, 0, [this, chosen](const Service::Failure* failure) {
        ENetAddress address{ENET_HOST_ANY, port ? port : uint16_t(chosen.port)};
        if (!failure && line && state == State::Connecting &&
            enet_address_set_host(&address, chosen.address.c_str()) == 0)
            line->peer = enet_host_connect(line->host, &address, 2, Version);
        if (line && line->peer)
            enet_peer_timeout(line->peer, 0, RoomWire::Patience, RoomWire::LongestPatience);
    });
}

void RoomClient::Disconnect()
{
    End(Loss::Asked);
}

void RoomClient::End(Loss why)
{
    const bool wasOn = std::exchange(state, State::Off) != State::Off;
    line.reset();
    heldBack.clear();
    moves.clear();
    room = {};
    if (why == Loss::ServerEnded || why == Loss::ServerFull)
        latestFarewell = why;
    if (wasOn && why != Loss::Asked)
        events.disconnected.Raise(int32_t(why));
}

void RoomClient::Pump()
{
    if (!line)
        return;
    const Line* const its = line.get(); // whatever is heard may end it, or begin another
    if (!isQueuePaused)
        for (const Bytes& message : std::exchange(heldBack, {}))
            Take(message); // before whatever is news
    ENetEvent event;
    while (line.get() == its && line->host && enet_host_service(line->host, &event, 0) > 0) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            state = State::Greeting;
            connectBy = Clock::RealTime() + ConnectSeconds;
            Ask(ToServer::Hello, Hello{name, region});
            events.connected.Raise();
        } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
            line->peer = nullptr;
            for (const Line::Late& last : std::exchange(line->late, {})) // such as why it ends
                if (line.get() == its)
                    Take(last.message);
            if (line.get() == its)
                End(event.data == IsFull ? Loss::ServerFull
                    : event.data != 0    ? Loss::OtherVersion
                                         : Loss::OutOfReach);
            return;
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            const bool isLost =
                event.channelID == uint8_t(Channel::Poses) && uint32_t(std::rand()) % 100 < lostPercent;
            if (!isLost)
                line->late.push_back(
                    {Clock::RealTime() + delayMilliseconds / 1000.0,
                     Bytes(event.packet->data, event.packet->data + event.packet->dataLength)});
            enet_packet_destroy(event.packet);
        }
    }
    while (line.get() == its && !line->late.empty() && line->late.front().due <= Clock::RealTime()) {
        const Bytes message = std::move(line->late.front().message);
        line->late.pop_front();
        Take(message);
    }
    if (line.get() != its)
        return;
    if (!IsReady() && Clock::RealTime() > connectBy)
        return End(Loss::OutOfReach);
    if (heldBack.size() > MostHeldBack)
        return End(Loss::OutOfReach);
    SendMoves();
}

// --- asking ------------------------------------------------------------------------------------------------

void RoomClient::Send(const Bytes& message, Channel channel)
{
    if (!line || !line->peer)
        return;
    const uint32_t flags = channel == Channel::Reliable ? ENET_PACKET_FLAG_RELIABLE : 0;
    ENetPacket* packet = enet_packet_create(message.data(), message.size(), flags);
    if (enet_peer_send(line->peer, uint8_t(channel), packet) != 0)
        enet_packet_destroy(packet);
}

void RoomClient::Ask(ToServer kind)
{
    Send(Make(kind));
}

template <class T>
void RoomClient::Ask(ToServer kind, const T& value)
{
    Send(Make(kind, value));
}

void RoomClient::JoinLobby(std::string_view itsName)
{
    Ask(ToServer::JoinLobby, std::string(itsName));
}

void RoomClient::CreateRoom(std::string_view itsName, uint8_t limit, const Properties& properties)
{
    Ask(ToServer::CreateRoom, RoomWire::CreateRoom{std::string(itsName), limit, properties});
}

void RoomClient::JoinRoom(std::string_view itsName)
{
    Ask(ToServer::JoinRoom, std::string(itsName));
}

void RoomClient::JoinRandomRoom()
{
    Ask(ToServer::JoinRandomRoom);
}

void RoomClient::JoinOrCreateRoom(std::string_view itsName, uint8_t limit, const Properties& properties)
{
    Ask(ToServer::JoinOrCreateRoom, RoomWire::CreateRoom{std::string(itsName), limit, properties});
}

void RoomClient::LeaveRoom()
{
    if (!IsReady())
        return;
    ++leaves;
    Ask(ToServer::LeaveRoom);
    heldBack.clear();
    moves.clear();
    room = {};
    state = State::OnMaster; // at once: a dead line would keep him where he wants to go from
}

void RoomClient::SetProperties(const Properties& properties)
{
    Ask(ToServer::SetProperties, properties);
}

void RoomClient::LoadScene(std::string_view scene)
{
    Ask(ToServer::LoadScene, std::string(scene));
}

void RoomClient::MakeObject(ObjectKind kind, uint8_t number, const RoomWire::Pose& pose)
{
    Ask(ToServer::MakeObject, Object{0, me.id, kind, number, pose});
}

void RoomClient::DropObject(uint32_t object)
{
    Ask(ToServer::DropObject, object);
}

void RoomClient::Call(uint32_t object, Procedure procedure, std::string_view text)
{
    const RoomWire::Call call{object, procedure, std::string(text)};
    Ask(ToServer::Call, call);
    events.called.Raise(int32_t(object), int32_t(procedure), call.text); // his own runs at once
}

void RoomClient::Move(uint32_t object, const RoomWire::Pose& pose)
{
    const auto found = std::ranges::find(moves, object, &PoseOf::object);
    if (found != moves.end())
        found->pose = pose;
    else
        moves.push_back({object, 0, pose});
}

void RoomClient::SendMoves()
{
    if (Clock::RealTime() < nextMoves)
        return;
    nextMoves = Clock::RealTime() + MovesEach;
    for (PoseOf& move : moves) {
        if (++lastMove == 0)
            ++lastMove;
        move.sequence = lastMove;
        move.pose.sentAt = uint16_t(uint64_t(Clock::RealTime() * 1000));
        Send(Make(ToServer::Pose, move), Channel::Poses);
    }
    moves.clear();
}

const Object* RoomClient::Find(uint32_t object) const
{
    const auto found = std::ranges::find(room.objects, object, &Object::id);
    return found == room.objects.end() ? nullptr : &*found;
}

bool RoomClient::Owns(uint32_t object) const
{
    const Object* found = Find(object);
    return found && found->owner == me.id;
}

// --- hearing -----------------------------------------------------------------------------------------------

void RoomClient::Take(const Bytes& message)
{
    Reader reader(message);
    ToClient kind = ToClient::Count;
    reader.Value(kind);
    if (isQueuePaused && kind >= ToClient::SceneIs && kind <= ToClient::Called) {
        if (kind == ToClient::SceneIs) // where the others are now, not each place where they have been
            std::erase_if(heldBack, [&](const Bytes& each) { return each.front() == message.front(); });
        heldBack.push_back(message);
        return;
    }
    if (leaves > 0 && (kind == ToClient::JoinedRoom || kind == ToClient::Failed))
        return; // he has changed his mind since
    switch (kind) {
    case ToClient::Welcome:
        if (!Read(reader, me))
            break;
        state = State::OnMaster;
        latestFarewell = Loss::Asked;
        return events.connectedToMaster.Raise();
    case ToClient::Failed: {
        Failed what;
        if (!Read(reader, what))
            break;
        return events.failed.Raise(int32_t(what.failure));
    }
    case ToClient::JoinedLobby:
        if (!Read(reader, lobby.emplace()))
            break;
        return events.joinedLobby.Raise(*lobby);
    case ToClient::RoomList:
        rooms.clear();
        ExchangeList(reader, rooms, MostRoomsListed);
        if (!reader.IsWhole())
            break;
        return events.roomListChanged.Raise();
    case ToClient::JoinedRoom:
        room = {};
        if (!Read(reader, room) || room.players.empty())
            break;
        std::erase_if(room.objects, [](const Object& object) { return !IsPossible(object); });
        state = State::InRoom;
        if (room.isCreated)
            events.createdRoom.Raise();
        return events.joinedRoom.Raise();
    case ToClient::LeftRoom:
        leaves = std::max(leaves - 1, 0);
        heldBack.clear();
        room = {};
        state = State::OnMaster;
        events.leftRoom.Raise();
        return events.connectedToMaster.Raise();
    case ToClient::Farewell:
        return End(Loss::ServerEnded);
    case ToClient::PlayerCame:
    case ToClient::PlayerWent:
    case ToClient::MasterIs:
    case ToClient::PropertiesAre:
    case ToClient::SceneIs:
    case ToClient::ObjectMade:
    case ToClient::ObjectGone:
    case ToClient::Called:
    case ToClient::Poses:
        if (IsInRoom() && TakeOfRoom(kind, reader))
            return;
        break;
    case ToClient::Count:
        break;
    }
    if (!reader.IsSound() || kind >= ToClient::Count)
        Log::Warning("The room server says something unheard of: {}", int(kind));
}

bool RoomClient::TakeOfRoom(ToClient kind, Reader& reader)
{
    const auto refresh = [](Event<>& event) {
        event.Raise();
        return true;
    };
    switch (kind) {
    case ToClient::PlayerCame: {
        Player player;
        if (!Read(reader, player) || room.players.size() >= MostPlayers)
            return false;
        room.players.push_back(player);
        return refresh(events.playersChanged);
    }
    case ToClient::PlayerWent: {
        uint16_t id = 0;
        if (!Read(reader, id))
            return false;
        std::erase_if(room.players, [id](const Player& player) { return player.id == id; });
        return refresh(events.playersChanged);
    }
    case ToClient::MasterIs:
        return Read(reader, room.master) && refresh(events.masterChanged);
    case ToClient::PropertiesAre:
        return Read(reader, room.properties) && refresh(events.propertiesChanged);
    case ToClient::SceneIs:
        if (!Read(reader, room.scene))
            return false;
        events.sceneLoading.Raise(room.scene);
        return true;
    case ToClient::ObjectMade: {
        Object object;
        if (!Read(reader, object) || !IsPossible(object) || room.objects.size() >= 2 * MostPlayers)
            return false;
        room.objects.push_back(object);
        events.objectMade.Raise(int32_t(object.id));
        return true;
    }
    case ToClient::ObjectGone: {
        uint32_t id = 0;
        if (!Read(reader, id))
            return false;
        events.objectGone.Raise(int32_t(id));
        std::erase_if(room.objects, [id](const Object& object) { return object.id == id; });
        return true;
    }
    case ToClient::Called: {
        RoomWire::Call call;
        if (!Read(reader, call) || call.procedure > Procedure::ListLobbyPlayers)
            return false;
        events.called.Raise(int32_t(call.object), int32_t(call.procedure), call.text);
        return true;
    }
    case ToClient::Poses:
        TakePoses(reader);
        return reader.IsWhole();
    case ToClient::Welcome:
    case ToClient::Failed:
    case ToClient::JoinedLobby:
    case ToClient::RoomList:
    case ToClient::JoinedRoom:
    case ToClient::LeftRoom:
    case ToClient::Farewell:
    case ToClient::Count:
        break;
    }
    return false;
}

void RoomClient::TakePoses(Reader& reader)
{
    std::vector<PoseOf> told;
    ExchangeList(reader, told, 2 * MostPlayers);
    if (!reader.IsWhole())
        return;
    for (const PoseOf& move : told) {
        const auto object = std::ranges::find(room.objects, move.object, &Object::id);
        if (object == room.objects.end() || object->owner == me.id || !IsPossible(move.pose))
            continue;
        object->pose = move.pose;
        events.moved.Raise(int32_t(move.object));
    }
}
