#include "RoomServer.h"

#include <enet/enet.h>

#include <chrono>

static constexpr size_t LongestQueue = 64 * 1024; // bytes that wait for a player who doesn't take them

static constexpr uint32_t LongestSilenceInCrowd = 1500; // milliseconds, of who hasn't got in yet

static constexpr size_t MostSilent = 100; // newcomers at a time, until it gets wary

static double Now()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

RoomServer::RoomServer(uint16_t port)
    : hall({[this](uint32_t id, RoomWire::Channel channel, const RoomWire::Bytes& message) {
                Send(id, channel, message);
            },
            [this](uint32_t id) { HangUp(id); }})
{
    const ENetAddress address{ENET_HOST_ANY, port};
    host = enet_host_create(&address, MostConnections, 2, 0, 0);
    if (!host)
        return;
    host->checksum = enet_crc32;
    host->maximumPacketSize = 16 * 1024;
    host->maximumWaitingData = 64 * 1024;
    host->duplicatePeers = 200; // a whole school has one address
    host->peers->data = this;
    host->intercept = [](ENetHost* its, ENetEvent*) {
        return int(static_cast<RoomServer*>(its->peers->data)->IsToAskAgain(*its));
    };
}

RoomServer::~RoomServer()
{
    if (host)
        enet_host_destroy(host);
}

void RoomServer::Run(const std::function<bool()>& isAskedToEnd)
{
    constexpr uint32_t Milliseconds = 5;
    while (!isAskedToEnd()) {
        ENetEvent event;
        const double next = Now() + RoomHall::PosesEach; // also while a flood comes in without a pause
        for (uint32_t wait = Milliseconds; Now() < next && enet_host_service(host, &event, wait) > 0;
             wait = 0)
            Take(event);
        WatchNewcomers();
        hall.Tick(Now());
    }
    hall.SayFarewell();
    for (size_t i = 0; i < host->peerCount; ++i)
        enet_peer_disconnect_later(&host->peers[i], 0);
    const double end = Now() + 1;
    for (ENetEvent event; Now() < end && host->connectedPeers > 0;)
        if (enet_host_service(host, &event, Milliseconds) > 0 && event.type == ENET_EVENT_TYPE_RECEIVE)
            enet_packet_destroy(event.packet);
}

void RoomServer::Take(const ENetEvent& event)
{
    const auto id = uint32_t(event.peer - host->peers);
    switch (event.type) {
    case ENET_EVENT_TYPE_CONNECT:
        lines[id] = {};
        if (event.data != RoomWire::Version)
            return TurnAway(*event.peer, RoomWire::Version);
        if (hall.PlayerCount() >= MostPlayers)
            return TurnAway(*event.peer, RoomWire::IsFull);
        enet_peer_timeout(event.peer, 0, RoomWire::Patience, RoomWire::LongestPatience);
        // Never fewer poses for a line that has become slower, as any does while its game loads the map.
        enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                     ENET_PEER_PACKET_THROTTLE_SCALE, 0);
        hall.Came(id, event.peer->address.host, Now());
        break;
    case ENET_EVENT_TYPE_RECEIVE:
        hall.Received(id, {event.packet->data, event.packet->dataLength}, Now());
        enet_packet_destroy(event.packet);
        break;
    case ENET_EVENT_TYPE_DISCONNECT:
        hall.Went(id);
        break;
    case ENET_EVENT_TYPE_NONE:
        break;
    }
}

void RoomServer::TurnAway(ENetPeer& peer, uint32_t why)
{
    enet_peer_timeout(&peer, 0, 0, LongestSilenceInCrowd);
    enet_peer_disconnect(&peer, why);
}

void RoomServer::WatchNewcomers()
{
    constexpr double LookEach = 0.25;
    if (Now() < nextLook)
        return;
    nextLook = Now() + LookEach;
    size_t silent = 0;
    for (ENetPeer& peer : std::span(host->peers, host->peerCount))
        if (peer.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) {
            ++silent;
            if (isCrowded)
                enet_peer_timeout(&peer, 0, 0, LongestSilenceInCrowd);
        }
    isCrowded = silent > MostSilent;
}

// A flood of made-up senders would take every seat. While there are many who don't answer, only whoever asks
// twice gets one: a game does that by itself half a second later.
bool RoomServer::IsToAskAgain(const ENetHost& its)
{
    constexpr double Remembered = 5; // seconds
    constexpr uint16_t Nobody = ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (!isCrowded || its.receivedDataLength < sizeof(uint16_t))
        return false;
    const bool hasSeat = ((its.receivedData[0] << 8 | its.receivedData[1]) & Nobody) != Nobody;
    if (hasSeat)
        return false;
    if (Now() > forgetAt) {
        asked.reset();
        forgetAt = Now() + Remembered;
    }
    const uint64_t sender = uint64_t(its.receivedAddress.host) << 16 | its.receivedAddress.port;
    auto mark = asked[sender * 0x9E3779B97F4A7C15 >> 44];
    if (mark)
        return false;
    mark = true;
    return true;
}

void RoomServer::Send(uint32_t id, RoomWire::Channel channel, const RoomWire::Bytes& message)
{
    Line& line = lines[id];
    if (line.waiting + message.size() > LongestQueue)
        return HangUp(id);
    const bool isReliable = channel == RoomWire::Channel::Reliable;
    ENetPacket* packet =
        enet_packet_create(message.data(), message.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
    packet->userData = &line;
    packet->freeCallback = &OnFreed;
    line.waiting += message.size();
    if (enet_peer_send(&host->peers[id], uint8_t(channel), packet) != 0)
        enet_packet_destroy(packet);
}

// A packet frees its bytes when it has arrived, or with its connection.
void RoomServer::OnFreed(ENetPacket* packet)
{
    static_cast<Line*>(packet->userData)->waiting -= packet->dataLength;
}

void RoomServer::HangUp(uint32_t id)
{
    enet_peer_disconnect(&host->peers[id], 0);
}
