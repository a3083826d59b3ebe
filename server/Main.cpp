// The room server: ./serve [port]. It keeps nothing when it ends, and tells its players why they are alone.
#include "RoomServer.h"

#include <enet/enet.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>

static volatile std::sig_atomic_t isAsked = 0; // to end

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
    RoomServer server{uint16_t(port)};
    if (!server.IsListening()) {
        std::fprintf(stderr, "Port %d can't be had.\n", port);
        return 1;
    }
    std::printf("Rooms are open on port %d.\n", port);
    std::fflush(stdout);
    server.Run([] { return isAsked != 0; });
}
