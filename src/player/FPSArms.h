// The player's right arm before his eyes. It carries bags, and is lent to scenes of the hand.
//
// No clip moves it: a pose says where the hand is, where its fingers and its palm point and how far it is
// closed, all as the camera sees it, and the arm follows.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <vector>

class TrashBag;
class TrashBin;

namespace Hearthforge {

class FPSArms final : public Component {
    MEMBERS_BY_NAME

public:
    struct Pose {
        Vec3 hand{0};
        Vec3 fingers{0, 0, 1};
        Vec3 palm{0, -1, 0};
        float curl = 0; // 0 open, 1 a fist
    };

    static Ref<FPSArms> Instance;

    Ref<SceneObject> cameraTransform;
    Ref<SceneObject> model;
    Ref<SceneObject> upperArm, forearm, forearmEnd;
    Ref<SceneObject> handRoot;             // turns the hand about its wrist
    Ref<SceneObject> hand, fingerTip;      // the fingers point from one to the other
    Ref<SceneObject> indexBase, pinkyBase; // knuckles
    Ref<SceneObject> grip;                 // where the knot of a bag hangs
    std::vector<Ref<SceneObject>> fingerBones, thumbBones;
    std::vector<Ref<SceneObject>> hiddenBones;

    Vec3 shoulderPos{0.2f, -0.3f, 0};
    Vec3 elbowPole{1, -1, -0.4f}; // the elbow's side
    Vec3 hiddenHandPos{0.3f, -0.6f, 0.2f};
    Vec3 reachHandPos{0.06f, -0.08f, 0.5f};
    Vec3 carryHandPos{0.24f, -0.05f, 0.45f};
    Vec3 windupHandPos{0.23f, -0.01f, 0.38f};
    Vec3 releaseHandPos{0.06f, 0.02f, 0.55f};
    Vec3 reachFingerDir{-0.15f, -0.6f, 1}, reachPalmDir{0, -1, -0.3f};
    Vec3 carryFingerDir{-0.2f, -0.35f, 1}, carryPalmDir{-1, -0.3f, 0};
    Vec3 releaseFingerDir{-0.1f, 0.2f, 1}, releasePalmDir{-0.3f, -1, 0};
    Vec3 holdHandPos{0.21f, -0.1f, 0.4f}, holdFingerDir{-0.35f, 0.05f, 1}, holdPalmDir{-1, 0, 0.45f};
    float holdCurl = 0.85f;
    Vec3 fingerCurlAxis{1, 0, 0}, thumbCurlAxis{1, 0, 0};
    float fingerCurlAngle = 70, thumbCurlAngle = 35; // degrees, of a fist
    float carriedBagScale = 0.75f;
    float bagSway = 0.06f;
    float turnToBinDuration = 0.7f;

    // Directions in the world.
    Vec3 FingerDirection() const;
    Vec3 PalmDirection() const;

    bool IsCarrying() const { return bool(carried); }
    bool Busy() const { return work.IsRunning() || borrowed; }
    bool BusyOrCarrying() const { return Busy() || IsCarrying(); }
    int32_t PickupPress() const { return pickupPress; } // that of the button which picked the bag up
    static bool IsHandsFull() { return Instance && Instance->BusyOrCarrying(); }

    // For a scene of the hand: it borrows the arm, moves it, and gives it back.
    bool Borrow(); // false: the hand is needed elsewhere
    void SetPose(const Vec3& handCam, const Vec3& fingerCam, const Vec3& palmCam, float fingerCurl);
    Routine MoveHand(Vec3 toPos, Vec3 toFinger, Vec3 toPalm, float toCurl, float duration);
    void Release();

    bool PickUp(TrashBag& bag);
    bool ThrowInto(TrashBin& bin);
    void Lose(const TrashBag& bag); // it is about to be gone

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    // The arm (FPSArms.cpp)
    Pose Hidden() const { return {hiddenHandPos, reachFingerDir, reachPalmDir, 0}; }
    Pose Carrying() const;
    Routine MoveTo(Pose target, float duration);
    void ShowModel(bool isShown);
    void StopWork();
    void Remember();
    void PoseArm();
    void Bend(const std::vector<Ref<SceneObject>>& bones, const std::vector<Quat>& rest, const Vec3& axis,
              float angle) const;

    // What it carries (BagCarrying.cpp)
    Quat CarriedRotation(const Vec3& hangDirection) const;
    void PutKnotAt(const Vec3& point);
    void FollowHand();
    Routine PickUpNow();
    Routine ThrowNow(Ref<TrashBin> bin);
    Routine FlyIntoBin();
    void FinishFlight();
    void FinishHalfDoneWork();

    Pose pose;
    Quat upperArmRest{1, 0, 0, 0}, forearmRest{1, 0, 0, 0}, handRootRest{1, 0, 0, 0};
    std::vector<Quat> fingerRest, thumbRest;
    Vec3 fingerLocal{0}, palmLocal{0}; // of the hand, in the space of its root

    RoutineHandle work;    // while it picks something up or throws it
    bool borrowed = false; // a scene moves it

    Ref<TrashBag> carried;
    bool bagAttached = false;
    Vec3 bagScale{1}; // before it was picked up
    float bagScaleFactor = 1, carryScale = 1;
    Vec3 lastGrip{0}, swayTilt{0};
    int32_t pickupPress = -1;
    Ref<TrashBin> throwingInto; // until the bag has left the hand
    Ref<TrashBag> flyingBag;
    Ref<TrashBin> flyingBin;
};

}
