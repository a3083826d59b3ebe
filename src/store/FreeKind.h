// Services that a pass pays for.
#pragma once

#include "engine/core/ValueTypes.h"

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
ENUM_NAMES(FreeKind, {"Inspection", FreeKind::Inspection}, {"CarWash", FreeKind::CarWash},
           {"Negotiation", FreeKind::Negotiation}, {"Repair", FreeKind::Repair}, {"Towing", FreeKind::Towing},
           {"Refuelling", FreeKind::Refuelling}, {"CarDetailing", FreeKind::CarDetailing},
           {"BusTicket", FreeKind::BusTicket});
