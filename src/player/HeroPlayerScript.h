// The player on foot: how he is, what he carries, and the switch that freezes him.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CharacterMover;
class Collider;

namespace Hearthforge {

class FirstPersonController;
class ItemScript;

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
    double LastInteractedTime = 0;
    Ref<ItemScript> InteractableObject; // what he aims at

    static bool isToolColliding; // the tool in his hand touches a car
    bool isToolCollidingWithCar() const { return isToolColliding; }

    void Eat(float amount);
    void Drink(float amount);
    void Heal();
    void Rest();
    void GetDamage(int32_t Damage);

    void StandAt(const Vec3& feet, float yaw); // at once, and looks there
    void StandAt(const SceneObject& place);
    void DeactivatePlayer();
    void ActivatePlayer();
    void ActivatePlayerInputs();
    void ChangeTag(bool hide); // from all who look for the player by his tag

    void Grab_Key(int32_t ID);
    int32_t GetCurrentKey() const { return currentKeyIdinHands; }
    void SetHeroBusy(bool isBusy) { isHeroBusy = isBusy; }
    bool GetHeroBusy() const { return isHeroBusy; }
    void RemovingBox(); // lets what he carried fall free of him

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void IncreaseStamina();
    void CheckHungrinessAndThirst();
    void GrowHungry();
    void GrowThirsty();
    Routine RemovingBoxNow();
    void SetCollides(bool collides);

    bool isHeroBusy = false;
};

}
