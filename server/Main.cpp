// The room server: ./serve [port]. It keeps nothing when it ends, and tells its players why they are alone.
#include "RoomHall.h"

#include <enet/enet.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr size_t MostConnections = 2000;
constexpr size_t LongestQueue = 64 * 1024; // bytes that wait for a player who doesn't take them

volatile std::sig_atomic_t isAsked = 0; // to end

double Now()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// A connection as ENet has it, with what is on its way to it.
struct Line {
    uint32_t id = 0;
    size_t waiting = 0;
};
std::array<Line, MostConnections> lines;

// A packet frees its bytes when it has arrived, or with its connection.
void OnFreed(ENetPacket* packet)
{
    static_cast<Line*>(packet->userData)->waiting -= packet->dataLength;
}

class Server {
public:
    explicit Server(uint16_t port)
    {
        const ENetAddress address{ENET_HOST_ANY, port};
        host = enet_host_create(&address, MostConnections, 2, 0, 0);
        if (!host)
            return;
        host->checksum = enet_crc32;
        host->maximumPacketSize = 16 * 1024;
        host->maximumWaitingData = 64 * 1024;
        host->duplicatePeers = 16;
    }
    ~Server()
    {
        if (host)
            enet_host_destroy(host);
    }
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    bool IsListening() const { return host; }

    void Run()
    {
        constexpr uint32_t Milliseconds = 5;
        while (!isAsked) {
            ENetEvent event;
            for (int wait = Milliseconds; enet_host_service(host, &event, uint32_t(wait)) > 0; wait = 0)
                Take(event);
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

private:
    void Take(const ENetEvent& event)
    {
        const auto id = uint32_t(event.peer - host->peers);
        switch (event.type) {
        case ENET_EVENT_TYPE_CONNECT:
            lines[id] = {id, 0};
            if (event.data == RoomWire::Version)
                hall.Came(id, Now());
            else
                enet_peer_disconnect(event.peer, RoomWire::Version);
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
    void Send(uint32_t id, RoomWire::Channel channel, const RoomWire::Bytes& message)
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
    void HangUp(uint32_t id) { enet_peer_disconnect(&host->peers[id], 0); }

    ENetHost* host = nullptr;
    RoomHall hall{{[this](uint32_t id, RoomWire::Channel channel, const RoomWire::Bytes& message) {
                       Send(id, channel, message);
                   },
                   [this](uint32_t id) { HangUp(id); }}};
};

}

int main(int count, char** arguments)
{
    const int port = count > 1 ? std::atoi(arguments[1]) : RoomWire::Port;
    if (count > 2 || port < 1 || port > 65535) {
        std::fprintf(stderr, "Usage: %s [port]\n", arguments[0]);
        return 2;
    }
    if (enet_initialize() != 0)
        return 1;
    std::atexit(enet_deinitialize);
    std::signal(SIGTERM, [](int) { isAsked = 1; });
    std::signal(SIGINT, [](int) { isAsked = 1; });
    Server server{uint16_t(port)};
    if (!server.IsListening()) {
        std::fprintf(stderr, "Port %d can't be had.\n", port);
        return 1;
    }
    std::printf("Rooms are open on port %d.\n", port);
    std::fflush(stdout);
    server.Run();
}
