// Services that a pass pays for.
#pragma once

#include <cstdint>

enum class FreeKind : int32_t {
    Inspection,
    CarWash,
    Negotiation,
    Repair,
    Towing,
    Refuelling,
    CarDetailing,
    BusTicket
};
