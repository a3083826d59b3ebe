// After a purchase: the seller walks up to the player and puts the car's key into his hand.
//
// It is only played: car and money have changed hands before. One runs at a time. A seller who is done stays
// where he is until nobody sees him, and then goes home.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class Animator;
class Collider;

namespace Hearthforge {
class CarSellerScript;
class FPSArms;
}

class KeyHandover final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr const char* PrefabPath = "payment/KeyHandover";

    static void Give(Hearthforge::CarSellerScript* seller);
    static bool HoldsPlayer() { return instance && instance->playerLocked; }
    static bool Busy();                            // one is running
    static bool IsAway(const SceneObject& person); // handing over a key, or not back yet
    static bool Ignores(const Collider& collider); // of a seller who has no more to say
    static KeyHandover* Instance();                // made on first use; none without its template

    Ref<SceneObject> key;

    // Metres and degrees. What lies in the player's hand is told as the camera sees it.
    Vec3 keyInHandPos{0, 0, 0.005f}; // between the seller's fingers
    Vec3 keyInSellerEuler{25, 0, 0}; // from his own heading
    Vec3 thumbFallback{0.13f, 0.94f, 0.31f};
    Vec3 palmUpFingerDir{-0.1f, 0.1f, 1}, palmUpPalmDir{0.15f, 1, 0};
    float palmDepth = 0.075f; // from the wrist to the middle of the palm
    float palmGap = 0.02f;    // between key and palm
    float reachMax = 0.62f;
    Vec3 keyInPalmPos{0, 0.02f, 0.07f}, keyInPalmEuler{0, -55, 0};
    float palmCurl = 0.25f;
    Vec3 lookHandPos{0.02f, -0.15f, 0.27f}, lookFingerDir{-0.25f, 0.45f, 1}, lookPalmDir{0.1f, 1, -0.55f};
    float lookTime = 0.7f;
    std::string giveState = "GiveKey";
    std::string idleState = "Idle Walk Run Blend";
    float pullBackTime = 0.4f;
    float handOverDistance = 1.05f; // where the seller stops before the player
    float maxWalk = 7;
    float walkSpeed = 1.1f, walkAnimSpeed = 1.17f;
    float reachTime = 0.7f;
    float leaveDistance = 25;
    float lookBelowChest = 0.15f; // where the player looks meanwhile

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    // A seller who is done, and how he stood before.
    struct Leaving {
        Ref<Hearthforge::CarSellerScript> seller;
        Vec3 position{0};
        bool rootMotion = false;
    };

    // The scene, step by step.
    Routine Run(Ref<Hearthforge::CarSellerScript> who);
    Routine WalkUp();
    Routine Walk(float distance);
    Routine TurnToPlayer(float seconds);
    Routine GiveRoutine();
    Routine GiveWithoutHand();
    Routine TakeKey(Ref<SceneObject> camera);
    Routine PullBack();
    Routine Grow(float duration);
    Routine Shrink(float duration);
    void Finish();

    bool SellerOk() const;
    void FacePlayer(float speed);
    void SetSpeed(float v);
    bool PathBlocked(const Vec3& direction, float distance) const;
    void LockPlayer(bool on);
    Vec3 LookPoint() const;

    Vec3 PalmUnder(const SceneObject& camera,
                   float lift) const; // where the wrist goes, as the camera sees it
    ::Pose PalmPose() const;          // of the key that lies in the hand
    SceneObject* CameraTransform() const;
    void HideKey();

    static bool PlayerInCar();
    bool OutOfSight(const Hearthforge::CarSellerScript& who) const;
    static void Leave(const Leaving& record);

    static Ref<KeyHandover> instance;

    bool running = false;
    RoutineHandle steps;
    bool reached = false; // the seller has come up to the player
    Ref<Hearthforge::CarSellerScript> seller;
    Ref<Animator> sellerAnim;
    Leaving current;
    std::vector<Leaving> leaving; // until nobody sees them
    bool keyInSellerHand = false, keyOnPalm = false;
    Ref<Hearthforge::FPSArms> arms; // while they are borrowed
    bool playerLocked = false;
    Vec3 keyScale{1};
};
