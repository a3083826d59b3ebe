// What the player on foot aims at, and what comes of it when he presses the key or the button to use it.
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialDoorV2.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/HammerKnock.h"
#include "player/furniture/ObjectPlacing.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/items/BoxScript.h"
#include "player/items/DoorScript.h"
#include "player/items/ItemHint.h"
#include "player/items/ItemScript.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/BuyerController.h"
#include "trading/KeyHandover.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>
#include <cmath>

MEMBERS(Hearthforge::HeroPlayerScript)
{
    FIELD(LayersToCheck);
    FIELD(InteractionRaycastRange);
    OPERATION(PointerDown);
    OPERATION(PointerUp);
    OPERATION(Repair);
    OPERATION(GrabBack);
}

namespace Hearthforge {

// --- what he aims at ---------------------------------------------------------------------------------------

namespace {

// Who has nothing to say, or isn't for sale yet, hides nothing behind him.
bool IsOn(const SceneObject& object)
{
    const ItemScript* item = object.Get<ItemScript>();
    return (item && item->IsEnabled()) || object.Get<PhysicalEquipmentDetails>();
}

bool IsPerson(const SceneObject& object, bool areHandsFull)
{
    return !areHandsFull && object.HasTag("Character") && IsOn(object);
}

bool IsThing(const SceneObject& object, bool areHandsFull)
{
    return object.HasTag("Item") && IsOn(object) && (!areHandsFull || object.Get<TrashBin>());
}

bool IsCar(const SceneObject& object, bool areHandsFull)
{
    if (areHandsFull || !IsOn(object) || !(object.HasTag("MainCar") || object.HasTag("TowingTruck")))
        return false;
    const CarInfoRandomizer* car = object.Get<CarInfoRandomizer>();
    return !car || !car->isRefuelling;
}

// What lies behind it can be reached.
bool IsOpenDoor(const SceneObject& object)
{
    const DoorScript* door = object.Get<DoorScript>();
    const ItemScript* item = object.Get<ItemScript>();
    const bool isOffice = item && item->itemType == ItemType::DealershipOpen;
    return (door && door->isOpened) ||
           (isOffice && ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen);
}

// To the next wall of a building.
float MetresOfSight(const Vec3& eyes, const Vec3& way, float range)
{
    std::array<RayHit, 16> found;
    const size_t count = Physics::RayAll(eyes, way, range, found);
    for (const RayHit& hit : std::span(found.data(), count))
        if (dynamic_cast<const MeshCollider*>(hit.collider.Get()) && !hit.collider->AttachedBody())
            range = std::min(range, hit.distance);
    return range;
}

constexpr float ThroughDoor = 4; // m

bool IsWork(const ItemScript& item)
{
    return item.interactionType == InteractionType::Clean || item.interactionType == InteractionType::Build;
}

std::string NameOf(Hand_Type hand)
{
    for (const auto& [name, named] : EnumNames<Hand_Type>::list)
        if (named == hand)
            return std::string(name);
    return {};
}

}

struct HeroPlayerScript::Aim {
    Collider* hit = nullptr;
    ItemScript* offered = nullptr; // without being looked at
};

bool HeroPlayerScript::IsLockedComputer(const Collider& collider)
{
    const ItemScript* item = collider.Get<ItemScript>();
    return item && item->itemType == ItemType::Computer && ShowroomParkingSpots::instance &&
           !ShowroomParkingSpots::instance->DealershipOpen;
}

// People first, wherever they stand on the line of sight; cars last, since they are big. Whoever looks
// through an open door at something doesn't mean the door, though he may have to come nearer.
Collider* HeroPlayerScript::LookAlong(const Vec3& eyes, const Vec3& way) const
{
    const bool areHandsFull = FPSArms::IsHandsFull();
    const float range = std::max(InteractionRaycastRange, ThroughDoor);
    std::array<RayHit, 32> found;
    const std::span<RayHit> hits(
        found.data(), Physics::RayAll(eyes, way, range, found,
                                      {.layers = uint32_t(LayersToCheck), .triggers = Triggers::Only}));
    Physics::SortByDistance(hits);
    const float sight = MetresOfSight(eyes, way, range);
    Collider* openDoor = nullptr;
    bool isAnyBeyond = false;
    for (const auto& isMeant : {IsPerson, IsThing, IsCar})
        for (const RayHit& hit : hits) {
            const SceneObject& object = hit.collider->Object();
            const bool isBeyond = hit.distance > InteractionRaycastRange;
            if (!isMeant(object, areHandsFull) || IsLockedComputer(*hit.collider) ||
                KeyHandover::Ignores(*hit.collider) ||
                ((isBeyond || isMeant == IsThing) && hit.distance > sight))
                continue;
            const bool isOpenDoor = IsOpenDoor(object);
            if (isBeyond)
                isAnyBeyond = isAnyBeyond || !isOpenDoor;
            else if (!isOpenDoor)
                return hit.collider.Get();
            else if (!openDoor)
                openDoor = hit.collider.Get();
        }
    return isAnyBeyond ? nullptr : openDoor;
}

// Whoever stands before a bed, a bonnet or a bin looks over it, and a thumb turns a little past it or too
// low: what is nearest to where he looks is meant.
Collider* HeroPlayerScript::LookAround(const SceneObject& eyes) const
{
    constexpr float Step = 8, Lowest = 64, MostAside = 16; // degrees
    const Vec3 place = eyes.Position(), ahead = eyes.Forward();
    if (!IsAnythingNear(place))
        return nullptr;
    const float yaw = Space::YawTowards(ahead);
    const float pitch = -glm::degrees(std::asin(std::clamp(ahead.y, -1.0f, 1.0f)));
    for (float away = Step; away <= MostAside || pitch + away <= Lowest; away += Step)
        for (const float down : {away, 0.0f, -away}) {
            if (down > 0 ? pitch + down > Lowest : away > MostAside)
                continue;
            for (const float side : {0, -1, 1}) {
                const Quat turn = Space::FromEuler({pitch + down, yaw + side * std::min(away, MostAside), 0});
                Collider* hit = LookAlong(place, turn * Space::Forward);
                if (hit && !IsOpenDoor(hit->Object()))
                    return hit;
            }
        }
    return nullptr;
}

// Most of the time there is nothing, and no need to look about.
bool HeroPlayerScript::IsAnythingNear(const Vec3& eyes) const
{
    std::array<Collider*, 32> found;
    const size_t count =
        Physics::OverlapSphere(eyes, InteractionRaycastRange, found,
                               {.layers = uint32_t(LayersToCheck), .triggers = Triggers::Only});
    const bool areHandsFull = FPSArms::IsHandsFull();
    return std::any_of(found.begin(), found.begin() + count, [areHandsFull](const Collider* collider) {
        const SceneObject& object = collider->Object();
        return IsPerson(object, areHandsFull) || IsThing(object, areHandsFull) || IsCar(object, areHandsFull);
    });
}

Collider* HeroPlayerScript::LookAhead(const SceneObject& eyes) const
{
    Collider* ahead = LookAlong(eyes.Position(), eyes.Forward());
    if (ahead && !IsOpenDoor(ahead->Object()))
        return ahead;
    Collider* near = LookAround(eyes);
    return near ? near : ahead;
}

HeroPlayerScript::Aim HeroPlayerScript::LookForTarget() const
{
    if (KeyHandover::HoldsPlayer())
        return {};
    const SceneObject& eyes = Camera::Main()->Object();
    if (Collider* hit = isHoldingBox ? nullptr : LookAhead(eyes))
        return {.hit = hit};
    if (FPSArms::IsHandsFull() && TrashBin::InRange)
        return {.offered = TrashBin::InRange->Item()};
    return {.offered = isHoldingBox ? nullptr : TutorialDoorV2::Assist(eyes)};
}

bool HeroPlayerScript::TakeAim()
{
    const Aim aim = LookForTarget();
    const bool isPlaced = aim.hit && !aim.hit->Get<ObjectPlacing>();
    LookAtFurniture(isPlaced ? aim.hit->Get<PhysicalEquipmentDetails>().Get() : nullptr);
    ItemScript* item = aim.hit ? aim.hit->Get<ItemScript>().Get() : aim.offered;
    if (!item) {
        if (InteractableObject && !isHoldingBox) {
            if (lastAimedAt != InteractableObject)
                lostAimAt = Clock::GameTime();
            lastAimedAt = InteractableObject;
            if (AdvancedGameManager::IsTouchPlay() && JustAimedAt())
                return true; // a thumb may be on its way to the button
        }
        if (InteractableObject && BoxScript::IsCarried(*InteractableObject))
            GameCanvas::Instance->Show_Warning(*InteractableObject, HintFor(*InteractableObject));
        LoseAim();
        return true;
    }
    // Whoever waits at a car is meant with it.
    if (item->itemType == ItemType::Car)
        if (const BuyerController* buyer = BuyerController::WaitingAt(item->Object()))
            if (ItemScript* buyerItem = buyer->Get<ItemScript>())
                item = buyerItem;
    if (item->isInteracted) {
        if (InteractableObject != item)
            LoseAim();
        return false;
    }
    const bool isNew = InteractableObject != item;
    if (isNew)
        LoseAim();
    if (isNew || item->itemType == ItemType::Bed) // bedtime may come while he looks at it
        hint = HintFor(*item);
    InteractableObject = item;
    lastAimedAt = {};
    if (!isHoldingBox)
        GameCanvas::Instance->Show_Warning(*item, hint);
    return true;
}

void HeroPlayerScript::LoseAim()
{
    if (isHoldingBox)
        return;
    if (ItemScript* item = InteractableObject.Get(); item && IsWork(*item))
        item->ResetWork();
    PutToolAway();
    InteractableObject = {};
    GameCanvas::Instance->Hide_Warning();
}

void HeroPlayerScript::ForgetAim()
{
    if (!isHoldingBox)
        InteractableObject = {};
}

// --- what he does with it ----------------------------------------------------------------------------------

void HeroPlayerScript::OnFrame()
{
    if (!GameCanvas::Instance)
        return;
    // Behind a panel, asleep or in a scene of his own he uses nothing.
    if (!firstPersonController->IsEnabled() || FootControls::IsScreenTaken()) {
        isUseKeyHis = !Input::IsHeld(AdvancedGameManager::Instance->InteractingKey);
        if (InteractableObject)
            LoseAim();
        return;
    }
    if (!Camera::Main() || TakeAim())
        ReadKeys();
    isUseKeyHis |= !Input::IsHeld(AdvancedGameManager::Instance->InteractingKey);
}

// Who walks or turns while he presses has passed it by the time he lets go of the key.
ItemScript* HeroPlayerScript::JustAimedAt() const
{
    constexpr double Moment = 0.3; // s
    const bool isLately = lastAimedAt && Clock::GameTime() - lostAimAt < Moment;
    return isLately && lastAimedAt->IsActiveAndEnabled() && !IsWork(*lastAimedAt) &&
                   !FPSArms::IsHandsFull() && !KeyHandover::HoldsPlayer()
               ? lastAimedAt.Get()
               : nullptr;
}

void HeroPlayerScript::ReadKeys()
{
    if (ItemScript* item = InteractableObject ? InteractableObject.Get() : JustAimedAt())
        ReadUseKey(*item);
    else if (Input::WentUp(AdvancedGameManager::Instance->InteractingKey))
        TrashBag::TellIfCarried();
    if (GrableObject)
        ReadFurnitureKeys();
    if (AdvancedGameManager::IsTouchPlay() && isButtonInteractHeld)
        Interact();
}

void HeroPlayerScript::ReadUseKey(ItemScript& item)
{
    const Key key = AdvancedGameManager::Instance->InteractingKey;
    if (!IsWork(item)) {
        if (Input::WentUp(key) && isUseKeyHis)
            UseOnce(item);
    } else if (Input::IsHeld(key)) {
        // Whoever has chosen a tool keeps it.
        const FPSHandRotator* hand = FPSHandRotator::Instance.Get();
        if (hand && hand->Current_HandType == Hand_Type::Free && item.NeededHandType == Hand_Type::Any)
            TakeToolFor(item);
        WorkOn(item);
    } else if (Input::WentUp(key) || Input::WentUp(Key::MouseLeft)) {
        item.ResetWork();
    }
}

void HeroPlayerScript::Interact()
{
    ItemScript* item = InteractableObject.Get();
    if (!item)
        return;
    if (!IsWork(*item))
        return UseOnce(*item);
    TakeToolFor(*item);
    WorkOn(*item);
}

void HeroPlayerScript::TakeToolFor(const ItemScript& item)
{
    FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (!hand || item.Get<HammerKnock>())
        return;
    const Hand_Type tool = item.NeededHandType == Hand_Type::Build ? Hand_Type::Build : Hand_Type::Clean;
    if (hand->Current_HandType != tool)
        toolForWork = tool;
    hand->Switch_Hand(tool);
}

// With it in hand he can't run.
void HeroPlayerScript::PutToolAway()
{
    FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (hand && hand->Current_HandType == toolForWork)
        hand->Switch_Hand(Hand_Type::Free);
    toolForWork = Hand_Type::Free;
}

void HeroPlayerScript::PointerDown()
{
    isButtonInteractHeld = true;
    ++interactPressCount;
}

void HeroPlayerScript::PointerUp()
{
    isButtonInteractHeld = false;
    if (ItemScript* item = InteractableObject.Get(); item && IsWork(*item) && !item->isInteracted)
        item->ResetWork();
}

bool HeroPlayerScript::HasHandFor(const ItemScript& item)
{
    const Hand_Type needed = item.NeededHandType;
    const FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (needed == Hand_Type::Any || (hand && hand->Current_HandType == needed))
        return true;
    GameCanvas::Instance->Show_Warning_Not(NameOf(needed) + " Needed!", false);
    return false;
}

void HeroPlayerScript::UseOnce(ItemScript& item)
{
    if (ItemScript::IsTooSoon() || !HasHandFor(item) || (item.isInteracted && !BoxScript::IsCarried(item)))
        return;
    isButtonInteractHeld = false; // one press, one use
    const InteractionType type = item.interactionType;
    const bool wasCarried = BoxScript::IsCarried(item);
    InteractableObject = &item; // he may have turned away from it, and carries it from now on
    item.Interact();
    if (!wasCarried && FPSHandRotator::Instance)
        FPSHandRotator::Instance->AnimateHand(type);
}

void HeroPlayerScript::WorkOn(ItemScript& item)
{
    if (HammerKnock* board = item.Get<HammerKnock>())
        return board->Knock();
    if (!HasHandFor(item))
        return;
    if (!item.DoWork())
        return;
    isHeroBusy = true;
    FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (hand)
        hand->AnimateHand(item.interactionType);
    if (!item.IsWorkDone())
        return;
    item.Interact();
    if (hand && hand->Current_HandType == Hand_Type::Build)
        hand->Switch_Hand(Hand_Type::Free);
}

}
