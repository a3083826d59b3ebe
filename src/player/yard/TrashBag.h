// A bag of rubbish that belongs into a bin. Thrown away, it waits hidden at its spot until the yard is dirty
// again.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class Collider;
namespace Hearthforge {
class ItemScript;
}

class TrashBag final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> knot;  // where it hangs from the hand
    Vec3 gripPoint{0};      // the same, without a knot of its own
    float carryYaw = 30;    // degrees about the way it hangs
    float carryScale = 0;   // in the hand; 0: as the arm has it
    bool holdStill = false; // it is held and doesn't hang
    Vec3 carryEuler{0};

    bool IsWaiting() const;
    Vec3 KnotPosition() const;
    Quat CarryRotation() const { return Space::FromEuler(carryEuler); }
    void SetRestPosition(const Vec3& worldPosition);

    static bool TellIfCarried(); // that the player can use nothing else with one in his hand
    void PickUp();               // by the player
    bool TakeByWorker();         // false: it isn't there
    void OnThrownIntoBin();
    int32_t OnThrownIntoBinByWorker(); // what it is worth
    void DropBackAtSpot();             // by the worker

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void MarkTaken();
    void MakeUsable();
    void BackToSpot(bool lying);
    void SetGlows(bool glows);

    Ref<Hearthforge::ItemScript> item;
    Ref<SceneObject> home; // its spot
    Pose rest;             // there
    std::string restTag;
    bool picked = false; // by the player or the worker
    std::vector<Ref<Collider>> disabledColliders;
};
