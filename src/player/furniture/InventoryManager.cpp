#include "player/furniture/InventoryManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/render/Camera.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "player/FPSHandRotator.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/ObjectPlacing.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskManager.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Ground.h"
#include "state/Till.h"
#include "trading/SpawnBuyers.h"
#include "ui/QorCustomizationBottomItem.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::InventoryManager, Component)
{
    FIELD(Equipments);
    FIELD(EquipmentUITemplate);
    FIELD(Container_Decoration);
    FIELD(Container_Poster);
    FIELD(wayToOwn);
    FIELD(wayToShop);
    FIELD(Panel_LocatingInfo);
    FIELD(buttonsForLocating);
    FIELD(keysForLocating);
    FIELD(shop);
    FIELD(buildParticle);
    FIELD(FoodAndDrinks);
    OPERATION(LoadAllObjects);
    OPERATION(LoadMyInventory);
    OPERATION(Click_Button_Locate);
    OPERATION(Click_Button_Rotate);
    OPERATION(CancelLocating);
}

namespace Hearthforge {

using Mode = AdvancedGameManager::Mode;

Ref<InventoryManager> InventoryManager::Instance;

static constexpr float Reach = 6; // metres
static constexpr float DegreesPerWheelUnit = 100;
static constexpr float DegreesPerPress = 10;
static constexpr double TimeToNotice = 0.4; // seconds
static constexpr float HammerTime = 1.5f;
static constexpr float DustTime = 2;

void InventoryManager::OnStarted()
{
    if (Inventories.empty())
        LoadAllObjects();
}

// --- the panel ---------------------------------------------------------------------------------------------

void InventoryManager::LoadAllObjects()
{
    inventoryMode = InventoryMode::SellerShopIsOpen;
    wayToOwn->ChangeState(QorCustomizationBottomItem::State::unselected);
    HudPart::Show(wayToShop, false);
    for (const Ref<EquipmentScript>& row : Inventories)
        if (row)
            row->Object().Destroy();
    Inventories.clear();
    for (const Ref<PhysicalEquipmentDetails>& details : Equipments) {
        const bool isPoster = details->equipmentType == EquipmentType::Poster;
        SceneObject* object =
            EquipmentUITemplate->Instantiate((isPoster ? Container_Poster : Container_Decoration).Get());
        EquipmentScript& row = *object->Get<EquipmentScript>();
        row.AssignDetails(*details);
        Inventories.emplace_back(&row);
    }
    ShowWhatIsEmpty();
}

void InventoryManager::LoadMyInventory()
{
    inventoryMode = InventoryMode::PlayerInventoryIsOpen;
    wayToOwn->ChangeState(QorCustomizationBottomItem::State::selected);
    HudPart::Show(wayToShop, true); // beside the other, or a second tap there would lead back
    for (const Ref<EquipmentScript>& row : Inventories)
        row->Refresh();
    ShowWhatIsEmpty();
}

void InventoryManager::ShowWhatIsEmpty()
{
    for (const Ref<SceneObject>& goods : {Container_Decoration, Container_Poster}) {
        bool isEmpty = true;
        goods->ForEachChild([&](const SceneObject& row) { isEmpty = isEmpty && !row.IsActiveItself(); });
        goods->Parent()->FindChild("Nothing")->SetActive(isEmpty);
    }
}

EquipmentScript* InventoryManager::RowOf(const std::string& name) const
{
    for (const Ref<EquipmentScript>& row : Inventories)
        if (row && row->EquipmentDetail->Name == name)
            return row.Get();
    return nullptr;
}

int32_t InventoryManager::ExperienceFor(const PhysicalEquipmentDetails& details)
{
    // In the second economy furniture teaches nothing.
    return EconomyService::IsV2() ? 0 : details.Price / int32_t(GlobalFunctions::FurnitureXpMultiplier);
}

void InventoryManager::Buy(EquipmentScript& row)
{
    GameCanvas& hud = *GameCanvas::Instance;
    const PhysicalEquipmentDetails& details = *row.EquipmentDetail;
    hud.Hide_Warning();
    const int32_t experience = ExperienceFor(details);
    if (!Till::Sell(Coins(details.Price), {"furniture", details.Name}, [&] {
            if (experience > 0)
                AdvancedGameManager::Instance->Get(CollactableType::Experience, experience);
            row.Store(row.CurrentInStorage + 1);
            Deeds::Count(Deeds::FurnitureBought);
        }))
        return;
    if (experience > 0)
        hud.Show_SpendGetExperience(experience);
    hud.Show_Warning_Not("Added to Inventory!", true);
}

// --- placing -----------------------------------------------------------------------------------------------

void InventoryManager::Use(EquipmentScript& row)
{
    if (row.CurrentInStorage <= 0)
        return;
    PutHologramAway();
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Build);
    CreatedObject = row.EquipmentDetail->Object().Instantiate();
    CreatedObject->SetLayerOfTree(Layers::Named("Hologram"));
    currentPlacingScript = CreatedObject->Add<ObjectPlacing>();
    currentEquipment = &row;
    HudPart::Show(buttonsForLocating, AdvancedGameManager::IsTouchPlay());
    HudPart::Show(keysForLocating, !AdvancedGameManager::IsTouchPlay());
    HudPart::Show(Panel_LocatingInfo, true);
    GameCanvas::Instance->Hide_Panel_SellerShop();
    GameCanvas::Instance->LaptopPopup.SetActive(false); // it has a way to the furniture, too
    GameCanvas::Instance->Hide_BuyerSpawnInstantBtns(); // it lies under the bar with the keys, and costs gems
    AdvancedGameManager::Instance->CurrentMode = Mode::InInventoryLocating;
    takenOutAt = Clock::UnscaledTime();
    AimHologram();
}

void InventoryManager::OnFrame()
{
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    if (!game || !CreatedObject)
        return;
    if (game->CurrentMode != Mode::InInventoryLocating)
        return PutHologramAway(); // something else has begun
    AimHologram();
    if (Input::Cursor() != CursorMode::Locked)
        return; // he plays by touch, or clicks at something before the picture
    if (const float wheel = Input::Axis("Mouse ScrollWheel"); wheel != 0)
        currentPlacingScript->Turn(wheel * DegreesPerWheelUnit);
    // Whoever has clicked twice to be sure doesn't mean the place where he happens to look.
    if (Input::WentDown(Key::MouseLeft) && Clock::UnscaledTime() > takenOutAt + TimeToNotice)
        Click_Button_Locate();
    else if (Input::WentDown(Key::MouseRight))
        CancelLocating();
}

// Not from above his reach, nor from behind a sign. And a door would open and leave it in the air.
static bool CanTakeDownFrom(const Vec3& wall, const Vec3& eyes)
{
    constexpr float Highest = 2, Touch = 0.05f; // metres
    std::array<Collider*, 16> found;
    const size_t count = Physics::OverlapSphere(wall, Touch, found, {.triggers = Triggers::Only});
    return wall.y < eyes.y + Highest &&
           std::none_of(found.begin(), found.begin() + count, [](const Collider* collider) {
               const SceneObject& object = collider->Object();
               const ItemScript* thing = object.Get<ItemScript>();
               return object.HasTag("Item") && thing && thing->IsEnabled() &&
                      !object.Get<PhysicalEquipmentDetails>();
           });
}

void InventoryManager::AimHologram()
{
    const Camera* eyes = Camera::Main();
    RayHit hit;
    const bool isSeen =
        eyes && Physics::Ray(eyes->Object().Position(), eyes->Object().Forward(), Reach, hit, {Layers::All});
    CreatedObject->SetActive(isSeen);
    if (!isSeen)
        return;
    // Cars and people would walk away from under it. What one sees from below is a roof, not a floor.
    const Vec3 from = eyes->Object().Position();
    const bool isPoster = currentEquipment->EquipmentDetail->equipmentType == EquipmentType::Poster;
    const bool staysThere = Ground::Carries(*hit.collider) &&
                            (isPoster ? CanTakeDownFrom(hit.point, from) : hit.point.y < from.y);
    currentPlacingScript->HoldAt(hit.point, hit.normal, staysThere);
}

void InventoryManager::Click_Button_Rotate()
{
    if (currentPlacingScript)
        currentPlacingScript->Turn(DegreesPerPress);
}

void InventoryManager::Click_Button_Locate()
{
    if (!CreatedObject)
        return;
    if (!currentPlacingScript->CanLocate)
        return GameCanvas::Instance->Show_Warning_Not("It can't go there.", false);
    const Ref<EquipmentScript> row = currentEquipment;
    const Pose pose = Space::ToPose(CreatedObject->ToWorld());
    const PhysicalEquipmentDetails& details = *row->EquipmentDetail;

    AllOrNothing move;
    const int32_t slot = SavetoSystem(details.Name, pose);
    row->DecreaseItFromInventory();
    move.Keep();
    CancelLocating(); // its picture has done its work
    Place(details, slot, pose);
    ShowWork(pose.position);

    if (TaskManager::Instance) {
        TaskManager::Instance->CheckTask(details.TypeName());
        TaskManager::Instance->CheckTask("Build");
    }
    if (FPSHandRotator* hand = FPSHandRotator::Instance.Get()) {
        hand->AnimateHand(InteractionType::None);
        hand->StartRoutine(hand->Switch_Hand_InTime(Hand_Type::Free, HammerTime));
    }
}

void InventoryManager::CancelLocating()
{
    if (AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
        game && game->CurrentMode == Mode::InInventoryLocating)
        game->CurrentMode = Mode::Free;
    PutHologramAway();
}

void InventoryManager::PutHologramAway()
{
    HudPart::Show(Panel_LocatingInfo, false);
    if (!CreatedObject)
        return;
    CreatedObject->Destroy();
    CreatedObject = {};
    if (SpawnBuyers::instance)
        SpawnBuyers::instance->HasCarsNeedingBuyers();
}

void InventoryManager::ShowWork(const Vec3& position)
{
    if (buildParticle)
        StartRoutine(RaiseDust(position));
}

Routine InventoryManager::RaiseDust(Vec3 position)
{
    const Ref<SceneObject> dust = buildParticle->Instantiate(position, Quat(1, 0, 0, 0));
    co_await Wait::Seconds{DustTime};
    if (dust)
        dust->Destroy();
}

void InventoryManager::WearNext()
{
    if (CurrentEquipmentList.empty())
        return;
    nextToWear = (nextToWear + 1) % CurrentEquipmentList.size();
    CurrentEquipmentList[nextToWear]->Get<PhysicalEquipmentDetails>()->UseTheEquipment();
}

}
