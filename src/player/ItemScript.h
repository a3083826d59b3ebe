// What the player can use on foot, and what kind of thing it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"
#include "player/InteractionType.h"

#include <string>

namespace Hearthforge {

enum class ItemType : int32_t {
    Door,
    Key,
    Note,
    Cabinet,
    None,
    Drawer,
    Box,
    MedKit,
    Bed,
    ItemToMaintain,
    NPC,
    Shop,
    MoneyBag,
    Seller,
    Bin,
    Equipment,
    OldPaper,
    Flower,
    Food,
    Drink,
    CarSeller,
    ParkingSpot,
    CarBuyer,
    Car,
    FuelPump,
    GasStationLady,
    CarRepair,
    PressureWasher,
    CarWash,
    Computer,
    DealershipOpen,
    TowingCar,
    JunkyardOwner,
    CarPaint,
    Trash,
    RemoveItem,
    AutomaticWasher,
    CarDetail,
    AdvertisingBanner,
    TrashBag,
    TrashBin,
    Homeless
};

class ItemScript final : public Component {
    MEMBERS_BY_NAME

public:
    ItemType itemType = ItemType::None;
    InteractionType interactionType = InteractionType::None;
};

}

ENUM_NAMES(Hearthforge::ItemType, {"Car", Hearthforge::ItemType::Car},
           {"CarSeller", Hearthforge::ItemType::CarSeller}, {"TowingCar", Hearthforge::ItemType::TowingCar},
           {"AdvertisingBanner", Hearthforge::ItemType::AdvertisingBanner});
ENUM_NAMES(Hearthforge::InteractionType, {"CarDrive", Hearthforge::InteractionType::CarDrive},
           {"CarBuying", Hearthforge::InteractionType::CarBuying},
           {"TowTruckDrive", Hearthforge::InteractionType::TowTruckDrive},
           {"AdvertisingBannerInteraction", Hearthforge::InteractionType::AdvertisingBannerInteraction});
