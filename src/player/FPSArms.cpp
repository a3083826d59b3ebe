/*
 * Poses the player's right arm by calculation, from one Pose held in the camera's space. OnCreated
 * keeps the bones' rest rotations, on which every later bend is built. SetPose and the MoveTo
 * routine only change the pose; OnLateFrame then turns upper arm, forearm, hand and fingers to
 * match it. A scene takes the arm with Borrow, moves it, and must call Release, since until then
 * the arm counts as busy.
 */
#include "player/FPSArms.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "player/yard/TrashBag.h"

#include <algorithm>
#include <cmath>
#include <iterator>

KIND(Hearthforge::FPSArms, Component)
{
    ORDER(1); // the eyes have turned by then
    FIELD(cameraTransform);
    FIELD(model);
    FIELD(upperArm);
    FIELD(forearm);
    FIELD(forearmEnd);
    FIELD(handRoot);
    FIELD(hand);
    FIELD(fingerTip);
    FIELD(indexBase);
    FIELD(pinkyBase);
    FIELD(grip);
    FIELD(fingerBones);
    FIELD(thumbBones);
    FIELD(hiddenBones);
    FIELD(shoulderPos);
    FIELD(elbowPole);
    FIELD(hiddenHandPos);
    FIELD(reachHandPos);
    FIELD(carryHandPos);
    FIELD(windupHandPos);
    FIELD(releaseHandPos);
    FIELD(reachFingerDir);
    FIELD(reachPalmDir);
    FIELD(carryFingerDir);
    FIELD(carryPalmDir);
    FIELD(releaseFingerDir);
    FIELD(releasePalmDir);
    FIELD(holdHandPos);
    FIELD(holdFingerDir);
    FIELD(holdPalmDir);
    FIELD(holdCurl);
    FIELD(fingerCurlAxis);
    FIELD(thumbCurlAxis);
    FIELD(fingerCurlAngle);
    FIELD(thumbCurlAngle);
    FIELD(carriedBagScale);
    FIELD(bagSway);
    FIELD(turnToBinDuration);
}

namespace Hearthforge {

Ref<FPSArms> FPSArms::Instance;

static constexpr float ShownSize = 0.35f;

// A vector too short to have a direction gives zero instead of a division by nearly nothing.
static Vec3 DirectionOf(const Vec3& vector)
{
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vec3(0);
}

// A missing bone counts as unturned, so a list of rests stays as long as its list of bones and the
// indices match.
static Quat RestOf(const Ref<SceneObject>& bone)
{
    return bone ? bone->LocalRotation() : Quat(1, 0, 0, 0);
}

static std::vector<Quat> RestsOf(const std::vector<Ref<SceneObject>>& bones)
{
    std::vector<Quat> rests;
    std::ranges::transform(bones, std::back_inserter(rests), RestOf);
    return rests;
}

void FPSArms::OnCreated()
{
    Instance = this;
    if (!cameraTransform)
        if (const Camera* camera = Object().GetAbove<Camera>(true))
            cameraTransform = &camera->Object();
    // Must come before anything is posed or scaled: the rests and the hand's directions are read
    // from the bones as they lie now.
    Remember();
    for (const Ref<SceneObject>& bone : hiddenBones)
        bone->SetLocalScale(Vec3(0));
    if (model)
        for (Drawable* part : model->GetAllBelow<Drawable>(true)) {
            part->shadowMode = ShadowMode::Off;
            part->receivesShadows = false;
        }
    pose = Hidden();
    ShowModel(false);
}

void FPSArms::OnDestroyed()
{
    if (Instance == this)
        Instance = {};
}

// How the bones lie in the model, and where its hand points by itself.
void FPSArms::Remember()
{
    upperArmRest = RestOf(upperArm);
    forearmRest = RestOf(forearm);
    handRootRest = RestOf(handRoot);
    fingerRest = RestsOf(fingerBones);
    thumbRest = RestsOf(thumbBones);
    // Without these bones both local directions stay zero; the rests above are kept all the same.
    if (!handRoot || !hand || !fingerTip || !indexBase || !pinkyBase)
        return;
    fingerLocal = DirectionOf(handRoot->DirectionToLocal(fingerTip->Position() - hand->Position()));
    const Vec3 across =
        DirectionOf(handRoot->DirectionToLocal(pinkyBase->Position() - indexBase->Position()));
    // The sign suits a right hand: with the fingers along +Z and index to pinky along +X, the
    // cross product is +Y, and the palm faces -Y, downwards.
    palmLocal = -DirectionOf(glm::cross(fingerLocal, across));
}

void FPSArms::OnEnabled()
{
    if (IsCarrying() || borrowed)
        ShowModel(true);
}

void FPSArms::OnDisabled()
{
    StopWork();
}

void FPSArms::StopWork()
{
    // Routines stop first, so that none of them runs on over what FinishHalfDoneWork puts in
    // order. An arm that still carries or is lent out keeps its pose.
    StopAllRoutines();
    FinishHalfDoneWork();
    if (!IsCarrying() && !borrowed) {
        pose = Hidden();
        ShowModel(false);
    }
}

void FPSArms::ShowModel(bool isShown)
{
    if (model)
        model->SetActive(isShown);
}

// --- lent to a scene of the hand ---------------------------------------------------------------------------

Vec3 FPSArms::FingerDirection() const
{
    return handRoot->DirectionToWorld(fingerLocal);
}

Vec3 FPSArms::PalmDirection() const
{
    return handRoot->DirectionToWorld(palmLocal);
}

bool FPSArms::Borrow()
{
    // Refused while the arm works, carries, is already lent or is disabled. A loan starts from the
    // hidden pose, so the scene has to bring the hand into view itself.
    if (BusyOrCarrying() || !IsActiveAndEnabled())
        return false;
    borrowed = true;
    pose = Hidden();
    ShowModel(true);
    return true;
}

void FPSArms::Release()
{
    // A second Release, or one without a loan, must not disturb the pose of a carried bag.
    if (!borrowed)
        return;
    borrowed = false;
    pose = Hidden();
    if (!IsCarrying())
        ShowModel(false);
}

void FPSArms::SetPose(const Vec3& handCam, const Vec3& fingerCam, const Vec3& palmCam, float fingerCurl)
{
    pose = {handCam, fingerCam, palmCam, fingerCurl};
}

Routine FPSArms::MoveHand(Vec3 toPos, Vec3 toFinger, Vec3 toPalm, float toCurl, float duration)
{
    return MoveTo({toPos, toFinger, toPalm, toCurl}, duration);
}

Routine FPSArms::MoveTo(Pose target, float duration)
{
    // Starts from wherever the hand is now, so a move that follows a broken-off one doesn't jump.
    // A duration of zero skips the loop and takes the target at once.
    const Pose start = pose;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Clock::GameFrame();
        const float part = Space::SmoothStep(elapsed / duration);
        pose = {.hand = glm::mix(start.hand, target.hand, part),
                .fingers = Space::SlerpDirection(start.fingers, target.fingers, part),
                .palm = Space::SlerpDirection(start.palm, target.palm, part),
                .curl = glm::mix(start.curl, target.curl, part)};
        co_await Wait::Frame();
    }
    // The last frame seldom ends just on the duration, so the target is set exactly.
    pose = target;
}

// --- how the arm follows its pose --------------------------------------------------------------------------

void FPSArms::OnLateFrame()
{
    // The last frame may have left the arm at 0.35 of its size; PoseArm has to measure bones and
    // place the hand at full size.
    Object().SetLocalScale(Vec3(1));
    if (!model || !model->IsActive() || !cameraTransform)
        return;
    PoseArm();
    FollowHand();
    // Small and near, so that no wall comes between: from the eyes it looks the same. Whoever borrows the arm
    // lets it meet other things.
    if (!borrowed)
        Object().SetLocalScale(Vec3(ShownSize));
}

static void TurnTo(SceneObject& bone, const Vec3& from, const Vec3& to)
{
    bone.SetRotation(Space::Between(from, to) * bone.Rotation());
}

// The rotation whose forward axis is the fingers' direction and whose up axis is the palm's.
static Quat HandRotation(const Vec3& fingers, const Vec3& palm)
{
    return Space::LookAlong(fingers, palm);
}

void FPSArms::PoseArm()
{
    const SceneObject& eyes = *cameraTransform;
    // Back to rest first: the turns below are added to the present rotation and would otherwise
    // pile up from frame to frame.
    upperArm->SetLocalRotation(upperArmRest);
    forearm->SetLocalRotation(forearmRest);
    handRoot->SetLocalRotation(handRootRest);
    const Vec3 shoulder = eyes.PointToWorld(shoulderPos);
    model->SetRotation(eyes.Rotation());
    // Shifts the whole model by the gap between the wanted shoulder and the bone. The rotation has
    // to be set before, because it moves that bone.
    model->SetPosition(model->Position() + shoulder - upperArm->Position());

    const float upperLength = glm::distance(shoulder, forearm->Position());
    const float lowerLength = glm::distance(forearm->Position(), forearmEnd->Position());
    const Vec3 toHand = eyes.PointToWorld(pose.hand) - shoulder;
    const Vec3 way = DirectionOf(toHand);
    // The lower bound keeps the division below from zero; the upper one keeps the elbow slightly
    // bent. Bones of 0.3 and 0.2 reach at most 0.4995, and a hand posed farther away is only
    // pointed at.
    const float reach = std::clamp(glm::length(toHand), 0.01f, 0.999f * (upperLength + lowerLength));
    const Vec3 pole = eyes.DirectionToWorld(elbowPole);
    // What is left of the pole at right angles to the line from shoulder to hand: the side to
    // which the elbow bends.
    const Vec3 side = DirectionOf(pole - glm::dot(pole, way) * way);
    // Law of cosines for the angle at the shoulder. With both bones and the reach at 0.3 it gives
    // 0.5, or 60 degrees: the elbow lies 0.15 along the line and about 0.26 to its side.
    const float along = std::clamp((upperLength * upperLength + reach * reach - lowerLength * lowerLength) /
                                       (2 * upperLength * reach),
                                   -1.0f, 1.0f);
    const Vec3 elbow = way * upperLength * along + side * upperLength * std::sqrt(1 - along * along);
    // The upper arm turns first and takes the forearm along; the next call therefore reads the
    // forearm's position anew.
    TurnTo(*upperArm, forearm->Position() - shoulder, elbow);
    TurnTo(*forearm, forearmEnd->Position() - forearm->Position(),
           shoulder + way * reach - forearm->Position());

    const Quat wanted = HandRotation(DirectionOf(eyes.DirectionToWorld(pose.fingers)),
                                     DirectionOf(eyes.DirectionToWorld(pose.palm)));
    // The inverse takes away how the hand points within its root, so that its own fingers and
    // palm, not the root's axes, end up in the wanted directions.
    handRoot->SetPositionAndRotation(forearmEnd->Position(),
                                     wanted * glm::inverse(HandRotation(fingerLocal, palmLocal)));
    Bend(fingerBones, fingerRest, fingerCurlAxis, fingerCurlAngle);
    Bend(thumbBones, thumbRest, thumbCurlAxis, thumbCurlAngle);
}

void FPSArms::Bend(const std::vector<Ref<SceneObject>>& bones, const std::vector<Quat>& rest,
                   const Vec3& axis, float angle) const
{
    // A curl of 0.85 with an angle of 70 bends each bone by 59.5 degrees from its rest, about an
    // axis in the bone's own space. The axis must not be zero.
    const Quat bent = glm::angleAxis(glm::radians(pose.curl * angle), glm::normalize(axis));
    for (size_t i = 0; i < bones.size(); ++i)
        bones[i]->SetLocalRotation(rest[i] * bent);
}

}
