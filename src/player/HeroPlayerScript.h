// The player on foot: how he is, what he carries, and the switch that freezes him.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Layers.h"
#include "player/Hand_Type.h"

#include <optional>
#include <vector>

class CharacterMover;
class Collider;

namespace Hearthforge {

class FirstPersonController;
class ItemScript;
class PhysicalEquipmentDetails;

class HeroPlayerScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<HeroPlayerScript> Instance;

    Ref<FirstPersonController> firstPersonController;
    Ref<CharacterMover> characterController;
    Ref<Collider> CapsuleCollider; // a second one, for things that the walking capsule doesn't meet

    // Each "Total" is what he began with.
    float Health = 100; // 0: he is down
    float TotalHealth = 100;
    float Stamina = 1000;
    float TotalStamina = 1000;
    float Fullness = 100;
    float TotalFullness = 1000;
    float Hydration = 100;
    float TotalHydration = 1000;
    static constexpr float FirstSaleHungerSpeed = 0.5f;
    static constexpr float FirstSaleFullnessFloor = 0.25f; // of the total: he can't starve before he sells

    std::vector<int32_t> Keys_Grabbed;
    int32_t currentKeyIdinHands = -1;
    bool isHoldingBox = false;

    static bool isToolColliding; // the tool in his hand touches a car
    bool isToolCollidingWithCar() const { return isToolColliding; }

    void Eat(float amount);
    void Drink(float amount);
    void Heal();
    void Rest();
    void GetDamage(int32_t Damage);

    void StandAt(const Vec3& feet, float yaw); // at once, and looks there
    void StandAt(const SceneObject& place);
    // At the driver's door, or on another side that has room.
    void StandBeside(const SceneObject& car, float looksTo);
    void StepOut();                                       // over the things that stand close around him
    static std::optional<Vec3> RoomAt(const Vec3& place); // for his feet, on the ground there
    // For zones: a panel may have stopped him, and a bus taken him away. Then no trigger sees him leave.
    static bool IsFarFrom(const Component& zone);
    Vec3 WhereHeWillStand() const;
    // While a panel holds him, and back afterwards.
    void GlideRound(const Vec3& pivot, const Vec3& feet, const Vec3& lookAt);
    void DeactivatePlayer();
    void ActivatePlayer();
    void ActivatePlayerInputs();
    void ChangeTag(bool hide); // from all who look for the player by his tag

    void Grab_Key(int32_t ID);
    int32_t GetCurrentKey() const { return currentKeyIdinHands; }
    void SetHeroBusy(bool isBusy) { isHeroBusy = isBusy; }
    bool GetHeroBusy() const { return isHeroBusy; }
    void RemovingBox(); // lets what he carried fall free of him

    // --- what he aims at and uses (Interaction.cpp) --------------------------------------------------------

    int32_t LayersToCheck = int32_t(Layers::ForRays);
    float InteractionRaycastRange = 2;  // metres
    Ref<ItemScript> InteractableObject; // what he aims at, or carries in his hands
    std::string hint;                   // what its prompt adds to its name
    double LastInteractedTime = -1;     // a moment after it nothing else can be used
    bool isButtonInteractHeld = false;  // the one on the screen
    int32_t interactPressCount = 0;     // of that button

    void Interact(); // in each frame in which the button is held
    void PointerDown();
    void PointerUp();
    Ref<PhysicalEquipmentDetails> GrableObject; // the furniture that he aims at
    void Repair();                              // and what he can do with it
    std::optional<int32_t> RepairPrice() const; // none: nobody sells such a piece
    void GrabBack();
    void GrabTheItemBackToInventory(PhysicalEquipmentDetails& furniture);

    void ForgetAim(); // but not what he carries: the same key lets go of it
    static bool IsLockedComputer(const Collider& collider);

    // --- his bed (Sleep.cpp) -------------------------------------------------------------------------------

    bool IsAsleep() const { return isAsleep; }
    bool AreEyesShut() const; // until the morning's news
    void Sleep();             // until the next morning

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Aim;
    Aim LookForTarget() const;
    Collider* LookAhead(const SceneObject& eyes) const;
    Collider* LookAlong(const Vec3& eyes, const Vec3& way) const;
    Collider* LookAround(const SceneObject& eyes) const;
    bool IsAnythingNear(const Vec3& eyes) const;
    bool TakeAim(); // false: what he looks at can't be used, and no key counts
    void LoseAim();
    ItemScript* JustAimedAt() const; // a moment ago, and at nothing else since
    void LookAtFurniture(PhysicalEquipmentDetails* furniture);
    void ReadFurnitureKeys();
    void ReadKeys();
    void ReadUseKey(ItemScript& item);
    void TakeToolFor(const ItemScript& item);
    void PutToolAway();
    void WorkOn(ItemScript& item);
    void UseOnce(ItemScript& item);
    static bool HasHandFor(const ItemScript& item);

    Routine SleepUntilMorning();
    void SetAsleep(bool asleep);

    void IncreaseStamina();
    void CheckHungrinessAndThirst();
    void ComeRound();
    void GrowHungry();
    void GrowThirsty();
    Routine RemovingBoxNow();
    Routine Glide(Vec3 pivot, Vec3 feet, Vec3 lookAt);
    void SetCollides(bool collides);

    Ref<ItemScript> lastAimedAt;
    double lostAimAt = 0;
    bool isUseKeyHis = false; // not while a press lasts that got him out of a car or closed a panel
    Hand_Type toolForWork = Hand_Type::Free; // which came into his hand by itself
    RoutineHandle glide;
    Vec3 glideFrom{0}, glideTo{0};
    Vec2 lookedFrom{0}; // his yaw and pitch before
    bool isHeroBusy = false;
    bool isAsleep = false;
};

}
