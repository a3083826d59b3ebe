// A bag in the player's hand: how it gets there, how it hangs, and how it flies into a bin.
#include "engine/core/Clock.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "state/AudioManager.h"

#include <algorithm>
#include <cfloat>
#include <numbers>

namespace Hearthforge {

static constexpr float LiftSeconds = 0.22f, LiftHeight = 0.15f;
static constexpr float FlySeconds = 0.45f, FlyHeight = 0.5f;
static constexpr float DropSeconds = 0.15f, DropHeight = 0.5f;
static constexpr float OpenCurl = -0.15f; // fingers bent back a little
static constexpr float MostSway = 0.5f;

FPSArms::Pose FPSArms::Carrying() const
{
    return carried && carried->holdStill ? Pose{holdHandPos, holdFingerDir, holdPalmDir, holdCurl}
                                         : Pose{carryHandPos, carryFingerDir, carryPalmDir, 1};
}

// --- how it hangs ------------------------------------------------------------------------------------------

Quat FPSArms::CarriedRotation(const Vec3& hangDirection) const
{
    const Quat own = carried->CarryRotation();
    if (carried->holdStill)
        return handRoot->Rotation() * own;
    const auto acrossHang = [&](const Vec3& direction) {
        const float square = glm::dot(hangDirection, hangDirection);
        return square < FLT_MIN ? direction
                                : direction - hangDirection * glm::dot(direction, hangDirection) / square;
    };
    Vec3 ahead = acrossHang(cameraTransform->Forward());
    if (glm::dot(ahead, ahead) < 0.0001f)
        ahead = acrossHang(cameraTransform->Up());
    return Space::LookAlong(ahead, hangDirection) * Space::Yaw(carried->carryYaw) * own;
}

void FPSArms::PutKnotAt(const Vec3& point)
{
    SceneObject& bag = carried->Object();
    bag.SetPosition(bag.Position() + point - carried->KnotPosition());
}

void FPSArms::FollowHand()
{
    if (!carried || !bagAttached)
        return;
    const float seconds = Clock::GameFrame();
    const Vec3 point = grip->Position();
    const Vec3 velocity = (point - lastGrip) / std::max(seconds, 0.0001f);
    lastGrip = point;
    Vec3 target = -velocity * bagSway;
    if (glm::dot(target, target) > MostSway * MostSway)
        target = glm::normalize(target) * MostSway;
    swayTilt += (target - swayTilt) * std::clamp(8 * seconds, 0.0f, 1.0f);

    SceneObject& bag = carried->Object();
    bag.SetRotation(CarriedRotation(glm::normalize(Space::Up - swayTilt)));
    bag.SetLocalScale(bagScale * bagScaleFactor);
    PutKnotAt(point);
}

// --- how it gets into the hand -----------------------------------------------------------------------------

bool FPSArms::PickUp(TrashBag& bag)
{
    if (BusyOrCarrying() || !IsActiveAndEnabled())
        return false;
    carried = &bag;
    bagAttached = false;
    pickupPress = HeroPlayerScript::Instance ? HeroPlayerScript::Instance->interactPressCount : -1;
    bagScale = bag.Object().LocalScale();
    bagScaleFactor = 1;
    carryScale = bag.carryScale > 0 ? bag.carryScale : carriedBagScale;
    pose = Hidden();
    ShowModel(true);
    work = StartRoutine(PickUpNow());
    return true;
}

Routine FPSArms::PickUpNow()
{
    co_await MoveTo({reachHandPos, reachFingerDir, reachPalmDir, OpenCurl}, 0.28f);

    SceneObject& bag = carried->Object();
    bag.SetParent(&Object());
    const Vec3 startPosition = bag.Position();
    const Quat startRotation = bag.Rotation();
    const float closed = carried->holdStill ? holdCurl : 1;
    for (float elapsed = 0; elapsed < LiftSeconds;) {
        elapsed += Clock::GameFrame();
        const float part = Space::SmoothStep(elapsed / LiftSeconds);
        bagScaleFactor = glm::mix(1.0f, carryScale, part);
        bag.SetLocalScale(bagScale * bagScaleFactor);
        bag.SetRotation(glm::slerp(startRotation, CarriedRotation(Space::Up), part));
        const Vec3 target = grip->Position() - (carried->KnotPosition() - bag.Position());
        bag.SetPosition(glm::mix(startPosition, target, part) +
                        Space::Up * LiftHeight * std::sin(std::numbers::pi_v<float> * part));
        pose.curl = glm::mix(OpenCurl, closed, part);
        co_await Wait::Frame();
    }
    lastGrip = grip->Position();
    swayTilt = Vec3(0);
    bagAttached = true;
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Item_Grab();
    co_await MoveTo(Carrying(), 0.3f);
    const TrashBin* bin = TrashBin::Nearest(Object().Position());
    if (bin && CameraScript::Instance)
        CameraScript::Instance->TurnTowards(bin->DropPosition(), turnToBinDuration);
}

// --- how it gets out of the hand ---------------------------------------------------------------------------

bool FPSArms::ThrowInto(TrashBin& bin)
{
    if (work.IsRunning() || !carried)
        return false;
    throwingInto = &bin;
    bin.BeginReceive();
    work = StartRoutine(ThrowNow(&bin));
    return true;
}

Routine FPSArms::ThrowNow(Ref<TrashBin> bin)
{
    co_await MoveTo({windupHandPos, pose.fingers, pose.palm, pose.curl}, 0.16f);
    co_await MoveTo({releaseHandPos, releaseFingerDir, releasePalmDir, pose.curl}, 0.12f);

    FinishFlight(); // of a bag thrown just before
    flyingBag = std::exchange(carried, {});
    flyingBin = bin;
    throwingInto = {};
    bagAttached = false;
    flyingBag->Object().SetParent(nullptr);
    StartRoutine(FlyIntoBin());

    co_await MoveTo({releaseHandPos, releaseFingerDir, releasePalmDir, OpenCurl}, 0.1f);
    co_await MoveTo({hiddenHandPos, releaseFingerDir, releasePalmDir, 0}, 0.3f);
    ShowModel(false);
}

Routine FPSArms::FlyIntoBin()
{
    SceneObject& bag = flyingBag->Object();
    const Vec3 from = bag.Position(), to = flyingBin->DropPosition();
    const Vec3 over{(from.x + to.x) / 2, std::max(from.y, to.y) + FlyHeight, (from.z + to.z) / 2};
    const Quat rotation = bag.Rotation();
    const Vec3 scale = bag.LocalScale();
    for (float elapsed = 0; elapsed < FlySeconds;) {
        elapsed += Clock::GameFrame();
        const float part = std::clamp(elapsed / FlySeconds, 0.0f, 1.0f);
        bag.SetPosition(glm::mix(glm::mix(from, over, part), glm::mix(over, to, part), part));
        bag.SetRotation(rotation * Space::FromEuler({200 * part, 90 * part, 0}));
        co_await Wait::Frame();
    }
    const Vec3 rim = bag.Position();
    const Vec3 bottom = (flyingBin ? flyingBin->DropPosition() : to) - Space::Up * DropHeight;
    for (float elapsed = 0; elapsed < DropSeconds;) {
        elapsed += Clock::GameFrame();
        const float part = std::clamp(elapsed / DropSeconds, 0.0f, 1.0f);
        bag.SetPosition(glm::mix(rim, bottom, part));
        bag.SetLocalScale(scale * (1 - 0.4f * part));
        co_await Wait::Frame();
    }
    FinishFlight();
}

void FPSArms::FinishFlight()
{
    const Ref<TrashBag> bag = std::exchange(flyingBag, {});
    const Ref<TrashBin> bin = std::exchange(flyingBin, {});
    if (bin)
        bin->EndReceive();
    if (bag)
        bag->OnThrownIntoBin();
}

void FPSArms::Lose(const TrashBag& bag)
{
    if (carried != &bag && flyingBag != &bag)
        return;
    Ref<TrashBag>& lost = carried == &bag ? carried : flyingBag;
    lost = {};
    StopWork();
}

// The arm stops in the middle of something: each bag is then in the hand or in its bin.
void FPSArms::FinishHalfDoneWork()
{
    FinishFlight();
    if (TrashBin* bin = std::exchange(throwingInto, {}).Get())
        bin->CancelReceive();
    if (!carried)
        return;
    if (!bagAttached) {
        carried->Object().SetParent(&Object());
        lastGrip = grip->Position();
        swayTilt = Vec3(0);
        bagAttached = true;
    }
    bagScaleFactor = carryScale;
    pose = Carrying();
}

void FPSArms::OnFrame()
{
    Object().SetLocalScale(Vec3(1)); // until it is shown again, bag and hand are where they are
    // Nowhere to throw it: it counts as thrown.
    if (!carried || work.IsRunning() || TrashBin::ActiveCount() > 0)
        return;
    const Ref<TrashBag> bag = std::exchange(carried, {});
    bagAttached = false;
    ShowModel(false);
    bag->OnThrownIntoBin();
}

}
