#include "engine/anim/Animator.h"

#include "engine/anim/BonePosing.h"
#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinnedRenderer.h"

#include <algorithm>
#include <iterator>
#include <limits>

KIND(Animator, Component)
{
    FIELD(states);
    FIELD(firstState);
    FIELD(firstMoment);
    FIELD(speed);
    FIELD(appliesRootMotion);
    FIELD(rest);
    OPERATION(SetTrigger);
    ORDER(-1000); // the others pose bones after it
}

StateMachinePlayer* Animator::Player()
{
    if (tree && madeFor == states)
        return player.get();
    madeFor = states;
    player.reset();
    skins.clear();
    std::vector<Ref<SceneObject>> details;
    for (SkinnedRenderer* skin : Object().GetAllBelow<SkinnedRenderer>(true)) {
        skins.push_back(skin);
        std::ranges::copy(skin->DetailBones(), std::back_inserter(details));
    }
    tree = std::make_unique<PosedTree>(Object(), rest, details);
    for (size_t part = 0; part < BodyPartCount; ++part)
        bones[part] = tree->Nodes().Find(BoneName(BodyPart(part)));
    if (states) {
        std::vector<const Clip*> clips;
        for (const std::shared_ptr<ClipSet>& set : states->clips)
            for (const Clip& clip : set->clips)
                clips.push_back(&clip);
        player = std::make_unique<StateMachinePlayer>(*states, tree->Nodes(), clips);
        if (!firstState.empty())
            player->Layer(0)->Enter(firstState, 0, firstMoment);
        moves.assign(player->Moves().begin(), player->Moves().end());
        for (const int bone : bones) // whoever turns one finds it as it was in the next frame
            if (bone != -1)
                moves[size_t(bone)].rotation = true;
    }
    return player.get();
}

LayerPlayer* Animator::Layer(int number)
{
    return Player() ? player->Layer(number) : nullptr;
}

// --- parameters and states ---------------------------------------------------------------------------------

void Animator::SetFloat(std::string_view name, float value, float damping)
{
    if (Player())
        player->GlideFloat(name, value, damping, Clock::GameFrame());
}

void Animator::SetBool(std::string_view name, bool isOn)
{
    SetFloat(name, isOn);
}

void Animator::SetTrigger(std::string_view name)
{
    SetFloat(name, 1);
}

float Animator::GetFloat(std::string_view name)
{
    return Player() ? player->GetFloat(name) : 0;
}

bool Animator::HasState(std::string_view state, int layer)
{
    const LayerPlayer* playing = Layer(layer);
    return playing && playing->HasState(state);
}

void Animator::Play(std::string_view state, int layer, float from)
{
    CrossFade(state, 0, layer, from);
}

void Animator::CrossFade(std::string_view state, float seconds, int layer, float from)
{
    if (LayerPlayer* playing = Layer(layer))
        playing->Enter(state, seconds, from);
}

std::string_view Animator::CurrentState(int layer)
{
    const LayerPlayer* playing = Layer(layer);
    return playing ? playing->CurrentState() : "";
}

std::string_view Animator::NextState(int layer)
{
    const LayerPlayer* playing = Layer(layer);
    return playing ? playing->NextState() : "";
}

float Animator::NormalizedTime(int layer)
{
    const LayerPlayer* playing = Layer(layer);
    return playing ? float(playing->TimeOfCurrent()) : 0;
}

// --- posing ------------------------------------------------------------------------------------------------

void Animator::OnEnabled()
{
    if (Player())
        Advance(0, tree->Nodes().nodes.size()); // it may be drawn before its first frame
}

void Animator::OnDisabled()
{
    KeepShape(false);
}

void Animator::OnLateFrame()
{
    if (Player())
        Advance(Clock::GameFrame() * speed, NodesDue());
}

void Animator::Rewind()
{
    if (Player()) {
        player->Rewind();
        Advance(0, tree->Nodes().nodes.size());
    }
}

// Far off nobody sees a leg that is a little late, and out of sight nobody sees a leg.
size_t Animator::NodesDue()
{
    constexpr float Unseen = 0.001f; // seconds for each metre: a walker's foot is off by about a pixel
    poseAge += Clock::GameFrame();
    const size_t all = tree->Nodes().nodes.size();
    if (skins.empty() || !Renderer::DrewLatestFrame())
        return all;
    SkinnedRenderer::Sight sight;
    for (const Ref<SkinnedRenderer>& skin : skins)
        if (skin) {
            const SkinnedRenderer::Sight more = skin->LatestSight();
            sight.distance = std::min(sight.distance, more.distance);
            sight.hasDetails |= more.hasDetails;
        }
    if (poseAge < sight.distance * Unseen)
        return 0;
    return sight.hasDetails ? all : tree->CountFromAfar();
}

void Animator::Advance(float seconds, size_t posedNodes)
{
    player->Advance(seconds);
    isPosed = posedNodes > 0;
    if (isPosed) {
        tree->Apply(player->CurrentPose(posedNodes), moves);
        poseAge = 0;
    }
    KeepShape(!isPosed);
    const LayerPlayer::Outcome& outcome = player->Outcome();
    if (appliesRootMotion && outcome.movement != Pose()) {
        const Pose& now = Object().LocalPose();
        Object().SetLocalPose({now.position + now.rotation * (now.scale * outcome.movement.position),
                               glm::normalize(now.rotation * outcome.movement.rotation), now.scale});
    }
    if (outcome.events.empty())
        return;
    // What is called may rewind the body or give it other states.
    const std::shared_ptr<StateMachine> named = madeFor;
    Borrowed<std::string_view> events;
    events->assign(outcome.events.begin(), outcome.events.end());
    for (const std::string_view operation : events)
        Call(operation);
}

void Animator::KeepShape(bool keeps)
{
    for (const Ref<SkinnedRenderer>& skin : skins)
        if (skin)
            skin->KeepShape(keeps);
}

void Animator::Call(std::string_view operation)
{
    for (Component* component : Object().AllComponents())
        if (const Operation* found = component->GetKind().FindOperation(operation, {}))
            return found->Call(*component, {});
    Log::Warning("\"{}\": no component has the operation \"{}\" that its animation calls", Object().Path(),
                 operation);
}

std::span<const BoundClip> Animator::Clips()
{
    return Player() ? player->Clips() : std::span<const BoundClip>();
}

void Animator::ExpectTurnedBones()
{
    KeepShape(false);
    poseAge = std::numeric_limits<float>::infinity();
}

SceneObject* Animator::Bone(BodyPart part)
{
    Player();
    return tree->At(bones[size_t(part)]);
}

void Animator::LookAt(const Vec3& point, const LookWeights& weights)
{
    using enum BodyPart;
    const float widest = 180 * (1 - weights.clamp);
    TurnTowards(point, widest, Head, {Spine, Chest, UpperChest}, weights.total * weights.body);
    TurnTowards(point, widest, Head, {Neck, Head}, weights.total * weights.head);
    TurnTowards(point, widest, LeftEye, {LeftEye}, weights.total * weights.eyes);
    TurnTowards(point, widest, RightEye, {RightEye}, weights.total * weights.eyes);
}

// Turns some bones so that one of them looks at a point, by `weight` of the way there.
void Animator::TurnTowards(const Vec3& point, float widest, BodyPart seeing,
                           std::initializer_list<BodyPart> turned, float weight)
{
    const SceneObject* eye = Bone(seeing);
    if (!eye || weight <= 0 || !isPosed)
        return;
    const Vec3 ahead = Object().Forward();
    Vec3 wanted = point - eye->Position();
    if (const float angle = Space::AngleBetween(ahead, wanted); angle > widest)
        wanted = Space::SlerpDirection(ahead, wanted, widest / angle);

    Borrowed<SceneObject*> found;
    for (const BodyPart part : turned)
        if (SceneObject* bone = Bone(part))
            found->push_back(bone);
    const Quat atRest = tree->Nodes().RestRotation(bones[size_t(seeing)]);
    BonePosing::TurnTowards(*found, eye->Rotation() * glm::inverse(atRest) * Space::Forward, wanted, weight);
}

void Animator::ReachFor(BodyPart hand, const Vec3& point, float weight)
{
    const bool isLeft = hand == BodyPart::LeftHand;
    SceneObject* upper = Bone(isLeft ? BodyPart::LeftUpperArm : BodyPart::RightUpperArm);
    SceneObject* lower = Bone(isLeft ? BodyPart::LeftForearm : BodyPart::RightForearm);
    SceneObject* end = Bone(hand);
    if (!upper || !lower || !end || !isPosed)
        return;
    const Vec3 elbowSide = Object().Right() * (isLeft ? -0.6f : 0.6f) - Object().Up() * 0.8f;
    BonePosing::Reach(*upper, *lower, *end, point, elbowSide, weight);
}
