// What driving does to a car of the second economy: it burns fuel, gathers dirt and kilometres, and takes
// damage where it runs into something. With an empty tank the engine stops pulling.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CarController;

namespace Hearthforge {
class CarInfoRandomizer;
}

class DrivingV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Ensure(SceneObject* car); // only in the second economy

    bool Active() const; // the player drives it
    bool IsTankEmpty() const;
    int32_t PartHit(const Collision& collision) const; // one of PartsV2

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnAppPaused() override { SaveDrive(); }
    void OnAppQuitting() override { SaveDrive(); }

private:
    void BeginDrive();
    void EndDrive();
    void Move();
    void CheckTank();
    void TellOfEmptyTank();
    void SaveDrive(); // what was driven since the last save
    void Save();
    void OnPlayerCollision(const CarController& car, const Collision& collision);

    Ref<Hearthforge::CarInfoRandomizer> info;
    Ref<CarController> rcc;
    Vec3 lastPos{0};
    bool wasDriving = false;
    bool wasEmpty = false;
    bool warnedEmpty = false; // in this drive
    double toldOfTank = 0;
    double kmSinceSave = 0;
    double roadSinceMinute = 0; // the game minute up to which the road's dirt is on it
    float saveTimer = 0;
    double lastHitTime = -10;
};
