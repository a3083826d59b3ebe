// A lift of the repair garage, which carries the car that stands on it. There are several; the panels act on
// the one whose mechanic the player spoke to.
#pragma once

#include "services/ServiceBay.h"

#include <memory>
#include <vector>

class Animator;
struct GameSound;

namespace Hearthforge {

class MechanicController;

class LiftStationSpot final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<LiftStationSpot> instance;
    static std::vector<Ref<LiftStationSpot>> all;

    Ref<Animator> LiftAnimation;
    int32_t UnlockLevel = 1;
    Ref<SceneObject> CarMechanic;
    Ref<SceneObject> LockedCanvas; // says so as long as it is locked
    Ref<SceneObject> GarageDoor;   // shut until then
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;
    Ref<SceneObject> TowTruckSpot;
    float liftSeconds = 3.5f; // for the way up, or down
    std::shared_ptr<GameSound> upSound, downSound;

    static LiftStationSpot* FirstFree();
    static LiftStationSpot* HudLift(); // whose job the display shows
    static LiftStationSpot* ForMechanic(const SceneObject* mechanic);
    MechanicController* Mechanic() const;
    void LiftUp();
    void LiftDown();
    float SecondsToTop() const; // while it rises
    void Pause();
    void Resume();
    bool IsDown() const;
    void SetStraight(SceneObject& car) const; // it would be stuck between the posts
    void CheckStatus() override;
    Plan GetPlan() const override;
    SceneObject* PaidAt(std::string_view deed) const override;

protected:
    void OnCreated() override;
    void OnStarted() override { CheckStatus(); }
    void OnDestroyed() override;
    void OnFrame() override;

    bool IsOpen() const override { return true; }
    void OnCarCame(CarInfoRandomizer& car) override;

private:
    bool HasRoomBeneath() const;
    bool IsSomebodyBeneath() const;
    bool IsPlayerNear() const;
    void Move(const char* state, const std::shared_ptr<GameSound>& sound);

    double warnsAt = 0; // whoever keeps it from coming down; game time
};

}
