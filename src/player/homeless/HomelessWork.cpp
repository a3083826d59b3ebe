// The homeless man's job: bags of rubbish, one after the other, into the nearest bin.
#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/nav/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "player/homeless/HomelessJob.h"
#include "player/homeless/HomelessNpc.h"
#include "player/yard/DirtManager.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <utility>

using Hearthforge::DirtManager;

static constexpr float ThrowTime = 0.35f; // seconds

bool HomelessNpc::OnDuty()
{
    // Asked again after each walk, and on each frame of a working one, because night or his
    // dismissal may come in between.
    return HomelessJob::Hired() && !IsNight();
}

// Near him, or near the bin that he would go to.
bool HomelessNpc::PlayerAround()
{
    const Camera* eyes = Camera::Main();
    if (!eyes)
        return false;
    const auto distanceTo = [&](const Vec3& place) {
        const Vec3 away = place - eyes->Object().Position();
        return std::hypot(away.x, away.z);
    };
    float distance = distanceTo(Object().Position());
    if (const TrashBin* bin = TrashBin::Nearest(Object().Position()))
        distance = std::min(distance, distanceTo(bin->Object().Position()));
    // Two limits keep him from starting and stopping at the edge: at 50 m he doesn't begin, but
    // goes on if he had begun, until the player is more than 60 m away.
    playerAround = distance <= (playerAround ? workStopDistance : workStartDistance);
    return playerAround;
}

// Picks the waiting bag that is nearest in a straight line, not by the length of the path. Without
// an active bin there is no work, as he would have nowhere to take it.
TrashBag* HomelessNpc::FindWork() const
{
    if (!DirtManager::instance || TrashBin::ActiveCount() == 0)
        return nullptr;
    TrashBag* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (const Ref<SceneObject>& piece : DirtManager::instance->DirtObjects) {
        // The list may hold empty entries and dirt that isn't a bag. Bags with no walkable ground
        // within a metre are passed over, since he couldn't get to them.
        TrashBag* bag = piece ? piece->Get<TrashBag>() : nullptr;
        if (!bag || !bag->IsWaiting() || !Navigation::NearestPoint(piece->Position(), 1))
            continue;
        const float distance = glm::distance(piece->Position(), Object().Position());
        if (distance < least) {
            least = distance;
            nearest = bag;
        }
    }
    return nearest;
}

// One bag from start to end. Time passes at every co_await, so the bag, the bin and his duty are
// looked at again before they are used; once he carries something, each early way out goes through
// DropCarried.
Routine HomelessNpc::Collect(Ref<TrashBag> bag)
{
    co_await GetUp();
    if (!bag)
        co_return;
    co_await WalkTo(bag->Object().Position(), 0.4f, true);
    if (!OnDuty() || !bag || !bag->IsWaiting())
        co_return;
    co_await TurnTo(bag->Object().Position());
    animator->CrossFade("Crouch", 0.3f);
    co_await Reach(bag->KnotPosition(), 1, reachTime);
    // The bag can still refuse. He then gets up with an empty hand and leaves at the check for
    // carried below.
    if (bag && bag->TakeByWorker())
        co_await Hold(bag);
    co_await Reach({}, 0, 0.3f);
    animator->CrossFade("Locomotion", 0.35f);
    co_await Wait::Seconds{0.35f};

    const Ref<TrashBin> bin = TrashBin::Nearest(Object().Position());
    if (!carried || !bin) {
        DropCarried();
        co_return;
    }
    const Vec3 drop = bin->DropPosition();
    co_await WalkTo(bin->Object().Position(), 0.75f, true);
    if (!OnDuty() || !bin || !bin->Object().IsActive()) {
        DropCarried();
        co_return;
    }
    co_await TurnTo(drop);
    bin->BeginReceive();
    // Noted as soon as the bin expects a bag: if he is interrupted before letting go, FinishThrow
    // finds a bin without a bag and calls the reception off.
    flyingBin = bin;
    co_await Reach(drop + Vec3(0, throwHeight, 0), 1, 0.45f);
    const Ref<TrashBag> thrown = carried;
    // From here the bag belongs to the throw. Left in carried, it could be dropped back at its
    // spot while it is flying.
    carried = {};
    inHand = false;
    // Not awaited, so that his arm sinks while the bag is in the air.
    StartRoutine(Reach({}, 0, 0.4f));
    co_await Throw(thrown, bin, drop);
}

// Moves his right hand to the goal, or from where it is back to what the rest of him does.
Routine HomelessNpc::Reach(std::optional<Vec3> goal, float weight, float duration)
{
    if (goal)
        handGoal = goal;
    // Starts from the present weight, so that a reach which follows another doesn't make the hand
    // jump.
    const float from = handWeight;
    for (float time = 0; time < duration; time += Clock::GameFrame()) {
        handWeight = from + (weight - from) * Space::SmoothStep(time / duration);
        co_await Wait::Frame();
    }
    handWeight = weight;
    // The goal stays until its weight is gone; cleared earlier, the hand would have nothing to
    // ease away from.
    if (weight <= 0)
        handGoal = {};
}

// --- a bag in his hand -------------------------------------------------------------------------------------

Quat HomelessNpc::Facing() const
{
    return Space::Yaw(Space::YawTowards(Object().Forward()));
}

// Where the middle of a bag hangs, in front of his palm.
Vec3 HomelessNpc::HoldPoint() const
{
    // The palm lies 60 per cent of the way from wrist to fingertip, and the bag hangs off it along
    // the normal of fingers and knuckles. Without those bones his left side serves as the
    // direction; if they lie in one line there is none, and the bag's middle sits in the palm.
    const Vec3 wrist = hand->Position();
    Vec3 palm = wrist;
    Vec3 normal = -Object().Right();
    if (handTip) {
        const Vec3 fingers = handTip->Position() - wrist;
        palm += 0.6f * fingers;
        if (indexBase && littleBase) {
            const Vec3 across = glm::cross(fingers, indexBase->Position() - littleBase->Position());
            const float length = glm::length(across);
            normal = length > 0.00001f ? across / length : Vec3(0);
        }
    }
    return palm + normal * (carryHalfThickness + 0.03f);
}

void HomelessNpc::PutCarriedAt(const Vec3& center) const
{
    SceneObject& bag = carried->Object();
    // Moves the bag by what its middle is off, as its origin may lie elsewhere: origin at height
    // 1.0, middle at 1.3, wanted 2.0, so the origin goes to 1.7. The scale must be set before,
    // because PointToWorld depends on it.
    bag.SetPosition(bag.Position() + center - bag.PointToWorld(carryCenter));
}

Routine HomelessNpc::Hold(Ref<TrashBag> bag)
{
    carried = bag;
    inHand = false;
    SceneObject& object = bag->Object();
    const Vec3 start = object.Position(), scale = object.LocalScale();
    // Kept relative to his heading, so that the bag can turn with him.
    carryRotation = glm::inverse(Facing()) * object.Rotation();
    Bounds bounds{start, start};
    bool isFirst = true;
    for (const Drawable* part : object.GetAllBelow<Drawable>()) {
        // The first part replaces the starting box instead of joining it, or the bag's origin
        // would stretch the bounds. With no parts the box stays a point of no thickness.
        bounds = isFirst ? part->WorldBounds() : bounds.Joined(part->WorldBounds());
        isFirst = false;
    }
    carryCenter = object.PointToLocal(bounds.Center());
    const Vec3 half = bounds.HalfSize();
    // The thinnest side decides how far it hangs from the palm: 0.3 m of half thickness at 0.46
    // gives 0.138, to which HoldPoint adds 0.03.
    carryHalfThickness = std::min({half.x, half.y, half.z}) * carryScale;

    constexpr float hop = 0.12f; // metres
    for (float part = 0; part < 1; part += Clock::GameFrame() / pickupHopTime) {
        // DropCarried may have run since the last frame; the bag is then no longer his to move or
        // scale.
        if (carried != bag || !bag)
            co_return;
        const float eased = Space::SmoothStep(part);
        object.SetLocalScale(scale * (1 + (carryScale - 1) * eased));
        // Puts the bag at its goal only to read that position, then places it between start and
        // goal. The hand is asked each frame since it moves meanwhile. The arc is highest, 12 cm,
        // halfway.
        PutCarriedAt(HoldPoint());
        object.SetPosition(glm::mix(start, object.Position(), eased) +
                           Vec3(0, hop * std::sin(eased * std::numbers::pi_v<float>), 0));
        co_await Wait::Frame();
    }
    if (carried != bag || !bag)
        co_return;
    object.SetLocalScale(scale * carryScale);
    inHand = true;
}

Routine HomelessNpc::Throw(Ref<TrashBag> bag, Ref<TrashBin> bin, Vec3 drop)
{
    // Both are kept in members so that FinishThrow can complete the throw even if this routine is
    // stopped.
    flyingBag = bag;
    flyingBin = bin;
    const Pose start = bag ? bag->Object().LocalPose() : Pose{};
    const Vec3 from = bag ? bag->Object().Position() : drop;
    const Vec3 inside = drop - Vec3(0, 0.5f, 0);
    for (float part = 0; part < 1 && bag; part += Clock::GameFrame() / ThrowTime) {
        SceneObject& object = bag->Object();
        // Squared so that it speeds up like something falling: at half the time it has covered a
        // quarter of the way.
        const float fallen = part * part;
        const float seconds = Clock::GameFrame();
        object.SetPosition(glm::mix(from, inside, fallen));
        object.SetLocalScale(start.scale * (1 - 0.4f * fallen));
        object.SetLocalRotation(object.LocalRotation() * Space::FromEuler({200 * seconds, 90 * seconds, 0}));
        co_await Wait::Frame();
    }
    FinishThrow();
}

// One that is cut short has arrived as well.
void HomelessNpc::FinishThrow()
{
    // Both members are emptied first, so a second call finds nothing and no piece is counted
    // twice. A bag whose bin has gone still counts as thrown away.
    const Ref<TrashBag> bag = std::exchange(flyingBag, {});
    const Ref<TrashBin> bin = std::exchange(flyingBin, {});
    if (bin && bag)
        bin->EndReceive();
    else if (bin)
        bin->CancelReceive(); // he hadn't let go yet
    if (bag && Hearthforge::AdvancedGameManager::Instance)
        HomelessJob::OnPieceThrownAway(bag->OnThrownIntoBinByWorker());
}

void HomelessNpc::DropCarried()
{
    // Emptying carried also ends a Hold that is still running, which compares it with its own bag.
    // With nothing in his hand this does nothing.
    const Ref<TrashBag> bag = std::exchange(carried, {});
    inHand = false;
    if (bag)
        bag->DropBackAtSpot();
}
