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
    std::string Name; // as prompts show it
    ItemType itemType = ItemType::None;
    InteractionType interactionType = InteractionType::None;
};

}

ENUM_NAMES(Hearthforge::ItemType, {"Door", Hearthforge::ItemType::Door}, {"Key", Hearthforge::ItemType::Key},
           {"Note", Hearthforge::ItemType::Note}, {"Cabinet", Hearthforge::ItemType::Cabinet},
           {"None", Hearthforge::ItemType::None}, {"Drawer", Hearthforge::ItemType::Drawer},
           {"Box", Hearthforge::ItemType::Box}, {"MedKit", Hearthforge::ItemType::MedKit},
           {"Bed", Hearthforge::ItemType::Bed}, {"ItemToMaintain", Hearthforge::ItemType::ItemToMaintain},
           {"NPC", Hearthforge::ItemType::NPC}, {"Shop", Hearthforge::ItemType::Shop},
           {"MoneyBag", Hearthforge::ItemType::MoneyBag}, {"Seller", Hearthforge::ItemType::Seller},
           {"Bin", Hearthforge::ItemType::Bin}, {"Equipment", Hearthforge::ItemType::Equipment},
           {"OldPaper", Hearthforge::ItemType::OldPaper}, {"Flower", Hearthforge::ItemType::Flower},
           {"Food", Hearthforge::ItemType::Food}, {"Drink", Hearthforge::ItemType::Drink},
           {"CarSeller", Hearthforge::ItemType::CarSeller},
           {"ParkingSpot", Hearthforge::ItemType::ParkingSpot}, {"CarBuyer", Hearthforge::ItemType::CarBuyer},
           {"Car", Hearthforge::ItemType::Car}, {"FuelPump", Hearthforge::ItemType::FuelPump},
           {"GasStationLady", Hearthforge::ItemType::GasStationLady},
           {"CarRepair", Hearthforge::ItemType::CarRepair},
           {"PressureWasher", Hearthforge::ItemType::PressureWasher},
           {"CarWash", Hearthforge::ItemType::CarWash}, {"Computer", Hearthforge::ItemType::Computer},
           {"DealershipOpen", Hearthforge::ItemType::DealershipOpen},
           {"TowingCar", Hearthforge::ItemType::TowingCar},
           {"JunkyardOwner", Hearthforge::ItemType::JunkyardOwner},
           {"CarPaint", Hearthforge::ItemType::CarPaint}, {"Trash", Hearthforge::ItemType::Trash},
           {"RemoveItem", Hearthforge::ItemType::RemoveItem},
           {"AutomaticWasher", Hearthforge::ItemType::AutomaticWasher},
           {"CarDetail", Hearthforge::ItemType::CarDetail},
           {"AdvertisingBanner", Hearthforge::ItemType::AdvertisingBanner},
           {"TrashBag", Hearthforge::ItemType::TrashBag}, {"TrashBin", Hearthforge::ItemType::TrashBin},
           {"Homeless", Hearthforge::ItemType::Homeless});
ENUM_NAMES(Hearthforge::InteractionType, {"Grab", Hearthforge::InteractionType::Grab},
           {"Sleep", Hearthforge::InteractionType::Sleep}, {"Carry", Hearthforge::InteractionType::Carry},
           {"Read", Hearthforge::InteractionType::Read}, {"Open", Hearthforge::InteractionType::Open},
           {"Clean", Hearthforge::InteractionType::Clean}, {"Talk", Hearthforge::InteractionType::Talk},
           {"Design", Hearthforge::InteractionType::Design}, {"Sit", Hearthforge::InteractionType::Sit},
           {"Repair", Hearthforge::InteractionType::Repair}, {"None", Hearthforge::InteractionType::None},
           {"Follow", Hearthforge::InteractionType::Follow}, {"Remove", Hearthforge::InteractionType::Remove},
           {"Interact", Hearthforge::InteractionType::Interact},
           {"Build", Hearthforge::InteractionType::Build}, {"CarSell", Hearthforge::InteractionType::CarSell},
           {"Parking", Hearthforge::InteractionType::Parking},
           {"CarBuying", Hearthforge::InteractionType::CarBuying},
           {"CarDrive", Hearthforge::InteractionType::CarDrive},
           {"Fuelling", Hearthforge::InteractionType::Fuelling},
           {"GasSelling", Hearthforge::InteractionType::GasSelling},
           {"CarRepairing", Hearthforge::InteractionType::CarRepairing},
           {"PressureWashing", Hearthforge::InteractionType::PressureWashing},
           {"CarWashing", Hearthforge::InteractionType::CarWashing},
           {"ComputerBrowsing", Hearthforge::InteractionType::ComputerBrowsing},
           {"DealershipOpening", Hearthforge::InteractionType::DealershipOpening},
           {"TowTruckDrive", Hearthforge::InteractionType::TowTruckDrive},
           {"JunkyardTowTruckSell", Hearthforge::InteractionType::JunkyardTowTruckSell},
           {"CarPainting", Hearthforge::InteractionType::CarPainting},
           {"Trashing", Hearthforge::InteractionType::Trashing},
           {"Removal", Hearthforge::InteractionType::Removal},
           {"AutomaticWashing", Hearthforge::InteractionType::AutomaticWashing},
           {"CarDetailing", Hearthforge::InteractionType::CarDetailing},
           {"AdvertisingBannerInteraction", Hearthforge::InteractionType::AdvertisingBannerInteraction});
