// Plays a state machine on its object and all below it, people and machines alike.
//
// It poses before all other components get their OnLateFrame: that is the moment in which code may move
// bones. People far off are posed less often and without their fingers and faces, and out of sight not at
// all; but they live on: what they do, where it carries them and what it calls is the same near and far.
//
// Its clips never pose the object itself; they carry it along where root motion is wanted. Without a machine,
// and for states, parameters and bones that don't exist, every call does nothing.
#pragma once

#include "engine/anim/BodyPart.h"
#include "engine/anim/PosedTree.h"
#include "engine/anim/StateMachinePlayer.h"
#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

#include <array>
#include <memory>

class SkinnedRenderer;

class Animator : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<StateMachine> states;
    std::string firstState; // where it begins, if not in the first that is written
    float firstMoment = 0;  // 0..1 of that state
    float speed = 1;
    bool appliesRootMotion = false; // whether clips that walk carry the object along

    void SetFloat(std::string_view name, float value, float damping = 0); // seconds
    void SetBool(std::string_view name, bool isOn);
    void SetTrigger(std::string_view name);
    float GetFloat(std::string_view name);

    bool HasState(std::string_view state, int layer = 0);
    void Play(std::string_view state, int layer = 0, float from = 0); // 0..1 of the state
    void CrossFade(std::string_view state, float seconds, int layer = 0, float from = 0);
    void Rewind(); // to the first pose of the first states, at once

    std::string_view CurrentState(int layer = 0);
    std::string_view NextState(int layer = 0); // the one being entered, or ""
    bool IsInTransition(int layer = 0) { return !NextState(layer).empty(); }
    float NormalizedTime(int layer = 0); // of the current state: 2.5 is half way through the third time

    std::span<const BoundClip> Clips();

    SceneObject* Bone(BodyPart part);

    // For OnLateFrame. Clamp 0 looks all the way round, 1 only straight ahead.
    struct LookWeights {
        float total = 1, body = 0, head = 1, eyes = 0, clamp = 0.5f;
    };
    void LookAt(const Vec3& point, const LookWeights& weights);
    void ReachFor(BodyPart hand, const Vec3& point, float weight);
    void
    ExpectTurnedBones(); // by whoever turns some himself: the next frame poses them afresh, however far off

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    StateMachinePlayer* Player(); // made at the first need, so that neighbours can ask before OnCreated
    LayerPlayer* Layer(int number);
    void Advance(float seconds, size_t posedNodes);
    size_t NodesDue(); // that this frame has to pose
    void KeepShape(bool keeps);
    void Call(std::string_view operation);
    void TurnTowards(const Vec3& point, float widest, BodyPart seeing, std::initializer_list<BodyPart> turned,
                     float weight);

    std::shared_ptr<StateMachine> madeFor; // the `states` that the rest was made for
    std::vector<Pose> rest;
    std::unique_ptr<PosedTree> tree;
    std::unique_ptr<StateMachinePlayer> player;
    std::vector<BoundClip::Moves> moves;
    std::vector<Ref<SkinnedRenderer>> skins;
    float poseAge = 0;    // seconds
    bool isPosed = false; // in this frame; else it stands as it was, with the bones that were turned
    std::array<int, BodyPartCount> bones{}; // their numbers in the tree, or -1
};
