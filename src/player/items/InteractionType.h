// What the player does with a thing that he uses.
#pragma once

#include <cstdint>

namespace Hearthforge {

enum class InteractionType : int32_t {
    Grab,
    Sleep,
    Carry,
    Read,
    Open,
    Clean,
    Talk,
    Design,
    Sit,
    Repair,
    None,
    Follow,
    Remove,
    Interact,
    Build,
    CarSell,
    Parking,
    CarBuying,
    CarDrive,
    Fuelling,
    GasSelling,
    CarRepairing,
    PressureWashing,
    CarWashing,
    ComputerBrowsing,
    DealershipOpening,
    TowTruckDrive,
    JunkyardTowTruckSell,
    CarPainting,
    Trashing,
    Removal,
    AutomaticWashing,
    CarDetailing,
    AdvertisingBannerInteraction
};

}
