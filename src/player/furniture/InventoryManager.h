// The player's furniture: what he can buy and has bought, how he places it, and where it stands.
//
// A piece counts in the inventory or has a slot in the save with its pose; placing and taking back move it
// from one to the other.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class QorCustomizationBottomItem;
struct Bounds;

namespace Hearthforge {

class EquipmentScript;
class ItemScript;
class ObjectPlacing;
class PhysicalEquipmentDetails;

class InventoryManager final : public Component {
    MEMBERS_BY_NAME

public:
    enum class InventoryMode : int32_t { SellerShopIsOpen, PlayerInventoryIsOpen };

    static Ref<InventoryManager> Instance;

    std::vector<Ref<PhysicalEquipmentDetails>> Equipments; // the catalogue
    std::vector<Ref<EquipmentScript>> Inventories;         // its rows in the panel
    Ref<SceneObject> EquipmentUITemplate;
    Ref<SceneObject> Container_Decoration, Container_Poster;
    Ref<QorCustomizationBottomItem> wayToOwn;             // from the shop to what he has
    Ref<SceneObject> wayToShop;                           // and back
    Ref<SceneObject> Panel_LocatingInfo;                  // while something is being placed
    Ref<SceneObject> buttonsForLocating, keysForLocating; // in it, for fingers and for mice
    Ref<SceneObject> shop;                                // holds all that is placed; it stands at the origin
    Ref<SceneObject> buildParticle;
    std::vector<Ref<ItemScript>> FoodAndDrinks; // what the tool wheel lists
    InventoryMode inventoryMode = InventoryMode::SellerShopIsOpen;

    Ref<SceneObject> CreatedObject; // follows the player's gaze
    Ref<ObjectPlacing> currentPlacingScript;
    Ref<EquipmentScript> currentEquipment;
    std::vector<Ref<SceneObject>> CurrentEquipmentList; // what is placed

    static int32_t ExperienceFor(const PhysicalEquipmentDetails& details);

    void LoadAllObjects();  // the shop
    void LoadMyInventory(); // the player's own
    void Buy(EquipmentScript& row);
    void Use(EquipmentScript& row);

    void Click_Button_Locate();
    void Click_Button_Rotate();
    void CancelLocating();

    void LoadBuiltObjects();
    void OnBuildingLoaded(bool isUpgrade); // over, under or behind what is placed
    void TakeBack(SceneObject& piece);     // into the inventory
    void WearNext();                       // somebody has used a piece
    void ShowWork(const Vec3& position);   // somebody has put up or mended something there

protected:
    void OnCreated() override { Instance = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    EquipmentScript* RowOf(const std::string& name) const;
    void ShowWhatIsEmpty();
    Routine RaiseDust(Vec3 position);
    void AimHologram();
    void PutHologramAway();

    // --- what is placed (PlacedFurniture.cpp) --------------------------------------------------------------

    void Place(const PhysicalEquipmentDetails& details, int32_t slot, const Pose& pose);
    static void TakeLightOfPlace(const SceneObject& piece);
    static bool Settle(SceneObject& piece); // false: nothing carries it any more
    void LetDown(const Bounds& gone);
    void Recover(const std::string& name);
    static void RemovefromSystem(const SceneObject& placed, const std::string& name);
    static void SavePose(const std::string& name, int32_t slot, const Pose& pose);
    static int32_t SavetoSystem(const std::string& name, const Pose& pose);

    double takenOutAt = 0;
    size_t nextToWear = 0;
};

}
