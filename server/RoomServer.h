// The rooms on the network: connections come and go, and nobody's queue grows without end.
#pragma once

#include "RoomHall.h"

#include <array>
#include <bitset>
#include <functional>

struct _ENetEvent;
struct _ENetHost;
struct _ENetPacket;
struct _ENetPeer;

class RoomServer {
public:
    explicit RoomServer(uint16_t port);
    ~RoomServer();
    RoomServer(const RoomServer&) = delete;
    RoomServer& operator=(const RoomServer&) = delete;

    bool IsListening() const { return host; }
    void Run(const std::function<bool()>& isAskedToEnd); // then it says farewell

private:
    static constexpr size_t MostPlayers = 2000;
    static constexpr size_t MostConnections = MostPlayers + 50; // the last ones only hear that it's full

    // A connection as ENet has it, with what is on its way to it.
    struct Line {
        size_t waiting = 0; // bytes
    };

    void Take(const _ENetEvent& event);
    void TurnAway(_ENetPeer& peer, uint32_t why);
    void WatchNewcomers();
    bool IsToAskAgain(const _ENetHost& its);
    void Send(uint32_t id, RoomWire::Channel channel, const RoomWire::Bytes& message);
    void HangUp(uint32_t id);
    static void OnFreed(_ENetPacket* packet);

    std::array<Line, MostConnections> lines;
    _ENetHost* host = nullptr;
    double nextLook = 0;        // for silent newcomers
    bool isCrowded = false;     // by those who haven't answered yet
    std::bitset<1 << 20> asked; // by address and port, while it is crowded
    double forgetAt = 0;
    RoomHall hall;
};
