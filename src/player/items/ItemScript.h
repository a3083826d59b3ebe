// What the player can use on foot, and what kind of thing it is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/ValueTypes.h"
#include "player/Hand_Type.h"
#include "player/items/InteractionType.h"

#include <string>

class Picture;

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
    static constexpr int32_t TrashCoins = 100; // for a piece of litter, in the first economy

    ItemType itemType = ItemType::None;
    std::string itemName; // as prompts show it; food and drink are counted by it too
    InteractionType interactionType = InteractionType::None; // cleaning and building take their time
    Event<> eventToInvokeWhenInteract;
    Hand_Type NeededHandType = Hand_Type::Any;
    bool isInteracted = false; // it is being used, and can't be aimed at

    std::string Name() const; // of a car, its model's

    void Interact();             // what this does is listed under its kind, with ItemUse
    static bool IsTooSoon();     // after the last use of whatever it was
    static void LetNextFollow(); // a use that is part of the one before it

    static SceneObject* FirstOf(ItemType type);          // none: there is no such thing about
    static ItemScript* SellerOf(const SceneObject& car); // none: nobody sells it
    static bool TalkToSellerOf(const SceneObject& car);  // false: nobody sells it

    // --- work that takes its time (Chore.cpp) --------------------------------------------------------------

    Ref<Picture> imageToFill; // what is left of it; without one of its own, the ring in the middle of the HUD
    Ref<Picture> sprite;      // fades with it
    double lastTime = -1;     // of the last stroke

    bool DoWork(); // one stroke; false: it isn't time for the next yet
    bool IsWorkDone() const { return workLeft <= 0; }
    void ShowWork(float left);
    void ResetWork();
    void UpdateSprite();

    // --- litter (Cleanup.cpp) ------------------------------------------------------------------------------

    void CompleteTrashCleanup(const std::string& message);
    int32_t CompleteTrashCleanupByWorker(); // what it is worth
    void GrantTrashReward(const std::string& source);

    void ActivateCollidersAndRigidbody();
    void DeactivateCollidersAndRigidbody();

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    float workLeft = 1;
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
