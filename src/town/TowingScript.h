// The hook of the player's tow truck: a car of his that it touches can be hooked on and pulled away.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class RccTowedCar;

class TowingScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TowingScript> instance;

    Ref<SceneObject> TowingCar;                                                       // the truck
    Ref<SceneObject> towPoint;                                                        // where cars hang
    float hookHeightFromBottom = 0.45f, hookInsetFromFront = 0.15f, frontLift = 0.3f; // metres

    bool IsTowing() const { return isTowing; }
    void StartTowing(); // the car behind it
    void DetachCar();
    static void DetachIfTowing(const SceneObject& car);   // before the truck or its load is put elsewhere
    static SceneObject* LoadOf(const SceneObject& truck); // none when nothing hangs on its hook
    static SceneObject* BroughtCar(); // of his, that the player drives or pulls; none in an empty truck
    void BringLoad();                 // behind the truck, which was put elsewhere

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    bool IsDriven() const;
    void Offer();
    void MoveCrane(const char* state) const;
    void CountTow() const;

    Ref<SceneObject> currentCar; // behind it, or on the hook
    Ref<RccTowedCar> rig;
    Vec3 hookedAt{0};
    bool carDetected = false;
    bool isTowing = false;
    bool wasReleased = false; // the car behind it: it isn't offered again at once
    double nextSave = 0;
};

}
