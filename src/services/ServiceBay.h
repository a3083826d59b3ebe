// A place where one car at a time is served: the base of them all. Who deals with every bay, such as the HUD,
// needs to know no more than this.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string_view>
#include <vector>

namespace Hearthforge {

class CarInfoRandomizer;
class TimedJob;

class ServiceBay : public Component {
    MEMBERS_BY_NAME

public:
    static std::vector<ServiceBay*> All(); // closed ones too

    // What is being done with the car, as a term that tells the player so, or null. As long as that lasts he
    // doesn't drive, list, sell, move, tow or scrap it.
    static const char* Holding(const SceneObject* car);
    static bool TellIfHeld(const SceneObject* car); // false: nothing holds it

    Ref<SceneObject> currentCar; // the one that stands here
    Ref<SceneObject> TowingCar;  // a tow truck in the same building
    bool IsFree() const { return !currentCar; }
    bool isClosed = false; // for the night

    // Who works here, where car, owner and tow truck are set down, and from where the owner sees the work
    // best.
    struct Plan {
        Ref<SceneObject> car, owner, truck, worker, watch;
        Vec3 besideTruckPlace{0};
    };
    virtual Plan GetPlan() const { return {}; }
    void TakeIn();              // sets its car in place and the truck aside
    void LetOwnerWatch() const; // who has just paid
    virtual TimedJob* Job();    // the worker's
    void HideCountdown();

    // Where one pays for that deed to the car that stands here, or does it once it is paid. Null: it needs
    // none.
    virtual SceneObject* PaidAt(std::string_view /*deed*/) const { return nullptr; }

    // What is begun here and only the player can end, while he is near.
    struct Step {
        SceneObject* place = nullptr;
        const char* term = "";
    };
    virtual Step LeftToDo() const { return {}; }
    static Step Begun(); // anywhere: neither his list nor the tutorial goes on without it

    virtual void CheckStatus() {} // after a new level

    static bool IsWithPlayer(const CarInfoRandomizer& car); // else it stands there since the game was left

    // What keeps a car here that no job holds, such as fuel to be paid: a term, or null.
    virtual const char* WhyItStays(const CarInfoRandomizer& /*car*/) const { return nullptr; }

protected:
    ServiceBay() = default;

    // A bay where somebody works takes the player's car that drives in while it is free, and keeps it until
    // that car leaves.
    virtual bool IsOpen() const { return false; }
    virtual bool ShowsMark() const { return IsFree(); } // that a car may stand here
    virtual void OnCarCame(CarInfoRandomizer& /*car*/) {}
    virtual void OnCarLeft(CarInfoRandomizer& /*car*/) {}

    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnLateFrame() override;

private:
    std::vector<Ref<Collider>> waiting; // cars that came while another one stood here
    bool isMarked = true;
};

// The car in that bay of a kind with which the panels deal.
template <class Bay>
SceneObject* CarAt()
{
    return Bay::instance ? Bay::instance->currentCar.Get() : nullptr;
}

}
