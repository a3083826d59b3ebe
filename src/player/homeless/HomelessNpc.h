// The man who lives beside the dealership: he sits there and begs, sleeps at night, and once he is hired he
// carries the yard's bags to the bins while the player is around.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <optional>
#include <vector>

class Animator;
class AudioClip;
class AudioSource;
class Collider;
class Drawable;
class NavAgent;
class TrashBag;
class TrashBin;
namespace Hearthforge {
class ItemScript;
}

class HomelessNpc final : public Component {
    MEMBERS_BY_NAME

public:
    struct Spot {
        Vec3 position{0};
        float yaw = 0; // degrees
    };
    enum class Posture : int32_t { Standing, Sitting, Lying };

    static Ref<HomelessNpc> Instance;

    std::vector<Spot> spots;      // for each level of the dealership
    float walkSpeed = 1.25f;      // m/s
    float walkClipSpeed = 1.66f;  // at which the walking clip looks right
    float workStartDistance = 40; // m: so near the player must come before he begins to work
    float workStopDistance = 60;  // and so near stay
    Vec3 begHandOffset{0.18f, 0.4f, 0.08f};
    float begWeight = 0.85f;
    float throwHeight = 0.25f;   // above the bin's mouth
    float reachTime = 0.5f;      // seconds, down to a bag
    float carryScale = 0.46f;    // of a bag in his hand
    float pickupHopTime = 0.25f; // in which it gets there
    Ref<AudioSource> voice;
    std::vector<std::shared_ptr<AudioClip>> helpMeClips, thanksGiftClips, thanksHireClips;
    float helpMeDistance = 5;
    float helpMeCooldown = 45; // seconds
    float lookAtDistance = 6;

    static void OnDealershipLoaded(); // he finds his corner again

    void Interact();
    void OnGiven();
    void OnHired();
    void OnFired();
    bool IsAsleep() const { return posture == Posture::Lying; }
    static bool IsNight();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    // --- his day (HomelessNpc.cpp) -------------------------------------------------------------------------

    const Spot* CurrentSpot() const;
    Vec3 SpotPosition() const;
    Quat SpotRotation() const;
    bool Ready() const; // there is walkable ground at his spot
    void SetVisible(bool isVisible);
    void PlaceOnSpot(Posture newPosture);
    void Restart();
    Routine Boot();
    Routine Run();
    Routine SitOnSpot();
    Routine GoToSleep();
    Routine GetUp();
    void JumpUp();
    Routine PlayState(const char* state);
    void Say(const std::vector<std::shared_ptr<AudioClip>>& lines);
    void ShowWalk(float speed);
    void Beg(float distance);

    // --- his ways (HomelessWays.cpp) -----------------------------------------------------------------------

    Routine GoToSpot();
    Routine WalkTo(Vec3 target, float stopDistance, bool working);
    Routine Step(Vec3 to); // straight, without a look at the ground
    Routine Turn(Quat rotation);
    Routine TurnTo(Vec3 point);
    void FollowAgent();
    static std::optional<float> GroundHeight(const Vec3& point);

    // --- his work (HomelessWork.cpp) -----------------------------------------------------------------------

    static bool OnDuty();
    bool PlayerAround();
    TrashBag* FindWork() const;
    Routine Collect(Ref<TrashBag> bag);
    Routine Reach(std::optional<Vec3> goal, float weight, float duration);
    Routine Hold(Ref<TrashBag> bag);
    Routine Throw(Ref<TrashBag> bag, Ref<TrashBin> bin, Vec3 drop);
    void FinishThrow();
    void DropCarried();
    Vec3 HoldPoint() const;
    Quat Facing() const;
    void PutCarriedAt(const Vec3& center) const;

    Ref<Animator> animator;
    Ref<NavAgent> agent;
    Ref<Hearthforge::ItemScript> item;
    std::vector<Ref<Drawable>> renderers;
    std::vector<Ref<Collider>> colliders;
    Ref<SceneObject> hand, handTip, indexBase, littleBase; // bones

    Posture posture = Posture::Sitting;
    bool visible = true;
    bool begging = false;
    bool booted = false;
    bool playerAround = false;
    float stepSpeed = 0; // m/s, while the agent is off
    double nextHelpMe = 0;
    RoutineHandle brain;

    std::optional<Vec3> handGoal;
    float handWeight = 0, begHand = 0, lookWeight = 0;

    Ref<TrashBag> carried;
    bool inHand = false; // it has got there
    Quat carryRotation{1, 0, 0, 0};
    Vec3 carryCenter{0}; // the bag's middle as it sees it
    float carryHalfThickness = 0;
    Ref<TrashBag> flyingBag;
    Ref<TrashBin> flyingBin;
};
