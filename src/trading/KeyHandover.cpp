/*
 * Plays the handing over of a key as a chain of routines: Give starts Run, which brings the seller
 * up to the player and then lets the key pass from his fingers to the player's palm, or shrink
 * away when there is no arm to take it. The routines set flags and OnLateFrame places the key by
 * them, after the poses of the frame. Finish is the one way out, whether the scene ends, is cut
 * short or is disabled. A seller who is still there then waits in a list until OnFrame can send
 * him home unseen.
 */
#include "trading/KeyHandover.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarSellerScript.h"
#include "trading/SalePayment.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"

#include <algorithm>
#include <utility>

using namespace Hearthforge;

KIND(KeyHandover, Component)
{
    ORDER(2); // the player's arm has been posed by then
    FIELD(key);
    FIELD(keyInHandPos);
    FIELD(keyInSellerEuler);
    FIELD(thumbFallback);
    FIELD(palmUpFingerDir);
    FIELD(palmUpPalmDir);
    FIELD(palmDepth);
    FIELD(palmGap);
    FIELD(reachMax);
    FIELD(keyInPalmPos);
    FIELD(keyInPalmEuler);
    FIELD(palmCurl);
    FIELD(lookHandPos);
    FIELD(lookFingerDir);
    FIELD(lookPalmDir);
    FIELD(lookTime);
    FIELD(giveState);
    FIELD(idleState);
    FIELD(pullBackTime);
    FIELD(handOverDistance);
    FIELD(maxWalk);
    FIELD(walkSpeed);
    FIELD(walkAnimSpeed);
    FIELD(reachTime);
    FIELD(leaveDistance);
    FIELD(lookBelowChest);
}

Ref<KeyHandover> KeyHandover::instance;

static constexpr float ShortestWalk = 0.15f; // metres
static constexpr float BodyWidth = 0.22f;    // what a walking seller needs on each side
static constexpr float ChestHeight = 1.3f;   // of somebody without bones
static constexpr float SpeaksFor = 1.2f;     // seconds, when he can't come up to the player
static constexpr float TurnSpeed = 10;

// Without height, lengths are distances on the ground and a seller who turns stays upright.
static Vec3 Level(const Vec3& way)
{
    return {way.x, 0, way.z};
}

// Starts and ends gently: 0 and 1 stay as they are, 0.5 stays 0.5, and 0.25 becomes about 0.16.
static float Smooth(float part)
{
    return part * part * (3 - 2 * part);
}

static float PartOf(double start, float duration)
{
    // The difference is taken in double, so a long running time costs no precision. The clamp
    // makes the part end at exactly 1.
    return std::clamp(float(Clock::GameTime() - start) / duration, 0.0f, 1.0f);
}

static Vec3 WayToPlayer(const CarSellerScript& seller)
{
    return Level(HeroPlayerScript::Instance->Object().Position() - seller.Object().Position());
}

// --- who asks for it ---------------------------------------------------------------------------------------

KeyHandover* KeyHandover::Instance()
{
    // OnCreated of the new object sets the instance, which is why it is read again below rather
    // than taken from Instantiate.
    if (!instance)
        if (const SceneObject* made = Content::Template(PrefabPath))
            made->Instantiate();
    return instance.Get();
}

void KeyHandover::Give(CarSellerScript* who)
{
    if (!who)
        return;
    KeyHandover* scene = Instance();
    // While another scene runs, or when none could be made, this seller is turned back and
    // switched off at once instead of waiting his turn.
    if (scene && !scene->running) {
        scene->steps = scene->StartRoutine(scene->Run(who));
        return;
    }
    who->ResetToInitialRotationInstant();
    who->Object().SetActive(false);
}

bool KeyHandover::Busy()
{
    return instance && instance->running;
}

bool KeyHandover::Ignores(const Collider& collider)
{
    return IsAway(collider.Object());
}

bool KeyHandover::IsAway(const SceneObject& person)
{
    if (!instance)
        return false;
    // The object asked about may be any part of the seller, such as a collider on one of his
    // bones.
    const auto isOf = [&person](const Ref<CarSellerScript>& who) {
        return who && person.IsBelow(who->Object());
    };
    return isOf(instance->seller) ||
           std::ranges::any_of(instance->leaving, [&](const Leaving& each) { return isOf(each.seller); });
}

void KeyHandover::OnCreated()
{
    instance = this;
    // Has to come before HideKey, which puts this scale back on the key.
    if (key)
        keyScale = key->LocalScale();
    HideKey();
}

void KeyHandover::OnDisabled()
{
    // Routines can't be relied on to end the scene now, and the player would stay locked.
    if (running)
        Finish();
}

// --- the scene ---------------------------------------------------------------------------------------------

Routine KeyHandover::Run(Ref<CarSellerScript> who)
{
    running = true;
    seller = who;
    sellerAnim = who->Object().GetBelow<Animator>();
    // Noted before he takes a step, because Leave puts him back by this record. Root motion is
    // then off, so that only Walk moves him.
    current = {who, who->Object().Position(), sellerAnim && sellerAnim->appliesRootMotion};
    if (sellerAnim)
        sellerAnim->appliesRootMotion = false;
    LockPlayer(true);
    co_await WalkUp();
    // He may have been switched off or removed during any wait, so this is asked again after the
    // waits.
    if (SellerOk()) {
        GameAudio::Play(GameAudio::Sounds().sellerKeys, seller->isFemale);
        if (sellerAnim && sellerAnim->HasState("Glad", 1))
            sellerAnim->CrossFade("Glad", 0.3f, 1);
        if (reached) {
            // The arms are only remembered once they are really borrowed; Finish releases whatever
            // is remembered.
            if (FPSArms::Instance && FPSArms::Instance->Borrow())
                arms = FPSArms::Instance;
            co_await GiveRoutine();
        } else {
            // He could not come up to the player: he only says his words, and no key is shown.
            co_await Wait::Seconds(SpeaksFor);
            LockPlayer(false);
        }
    }
    Finish();
}

// Brings back the state from before the scene. The order matters: the arms are released before
// they are forgotten, and the record is used before it is cleared. Clearing the running flag keeps
// OnFrame and OnDisabled from ending the same scene twice.
void KeyHandover::Finish()
{
    StopAllRoutines();
    HideKey();
    LockPlayer(false);
    if (arms)
        arms->Release();
    arms = {};
    if (SellerOk()) {
        SetSpeed(0);
        seller->ResetToInitialRotation();
        // He stays where he is, with root motion still off, until OnFrame lets him leave.
        leaving.push_back(current);
    } else
        Leave(current);
    current = {};
    seller = {};
    sellerAnim = {};
    running = false;
}

bool KeyHandover::SellerOk() const
{
    return seller && seller->IsActiveAndEnabled();
}

// --- the seller comes up -----------------------------------------------------------------------------------

Routine KeyHandover::WalkUp()
{
    reached = false;
    if (!HeroPlayerScript::Instance)
        co_return;
    const Vec3 way = WayToPlayer(*seller);
    // What is left to walk: with the player 4 m away and a stop at 1.05 m, it is 2.95 m. If he is
    // already nearer than that it is negative, and he doesn't walk.
    const float distance = glm::length(way) - handOverDistance;
    const bool walks = distance > ShortestWalk;
    // The direction is only normalized when there is a way to walk, so it can't have zero length
    // here.
    if (distance > maxWalk || (walks && PathBlocked(glm::normalize(way), distance))) {
        co_await TurnToPlayer(0.4f);
        co_return;
    }
    if (walks)
        co_await Walk(distance);
    co_await TurnToPlayer(0.3f);
    // Set last, so that Run only goes on to the key when he has arrived, has turned and is still
    // there.
    reached = SellerOk();
}

Routine KeyHandover::Walk(float distance)
{
    co_await TurnToPlayer(0.25f);
    SetSpeed(walkAnimSpeed);
    // The way is taken anew each frame, in case the player is moved, but he never walks farther in
    // all than was planned and checked for obstacles.
    for (float walked = 0; walked < distance && SellerOk() && HeroPlayerScript::Instance;) {
        const Vec3 way = WayToPlayer(*seller);
        const float left = glm::length(way) - handOverDistance;
        if (left < 0.001f)
            break; // steps shorter than a place can tell would never end
        // A long frame must not carry him past his stopping place and into the player.
        const float step = std::min(walkSpeed * Clock::GameFrame(), left);
        seller->Object().SetPosition(seller->Object().Position() + glm::normalize(way) * step);
        walked += step;
        FacePlayer(TurnSpeed);
        co_await Wait::Frame();
    }
    SetSpeed(0);
}

// Nothing may stand between them but themselves.
bool KeyHandover::PathBlocked(const Vec3& direction, float distance) const
{
    const SceneObject& player = HeroPlayerScript::Instance->Object();
    Vec3 from = seller->Object().Position() + Vec3(0, 0.9f, 0);
    RayHit hit;
    // Each cast tells of one hit only. If that is the seller or the player, the next cast starts 1
    // cm behind it: 2.95 m with a hit at 0.5 m leaves 2.44 m. That centimetre also makes sure that
    // the loop ends.
    while (distance > 0 && Physics::SphereCast(from, BodyWidth, direction, distance, hit)) {
        const SceneObject& met = hit.collider->Object();
        if (!met.IsBelow(seller->Object()) && !met.IsBelow(player))
            return true;
        const float passed = hit.distance + 0.01f;
        from += direction * passed;
        distance -= passed;
    }
    return false;
}

Routine KeyHandover::TurnToPlayer(float seconds)
{
    const double start = Clock::GameTime();
    // Lasts the full time even if he already faces the player, so it serves as a short pause as
    // well.
    while (SellerOk() && Clock::GameTime() - start < seconds) {
        FacePlayer(TurnSpeed);
        co_await Wait::Frame();
    }
}

void KeyHandover::FacePlayer(float speed)
{
    if (!HeroPlayerScript::Instance)
        return;
    const Vec3 way = WayToPlayer(*seller);
    // Standing on the same place gives no direction to look along.
    if (glm::dot(way, way) <= 0.001f)
        return;
    SceneObject& body = seller->Object();
    // Turns by a part of what is left, so he slows down towards the end: at speed 10 and 60 frames
    // a second it is a sixth each frame. Above a tenth of a second the limit stops him from
    // turning too far.
    body.SetRotation(
        glm::slerp(body.Rotation(), Space::LookAlong(way), std::min(speed * Clock::GameFrame(), 1.0f)));
}

void KeyHandover::SetSpeed(float v)
{
    if (sellerAnim)
        sellerAnim->SetFloat("Speed", v);
}

// --- the key changes hands ---------------------------------------------------------------------------------

Routine KeyHandover::GiveRoutine()
{
    if (key)
        key->SetActive(true);
    // From now on OnLateFrame keeps the key between his fingers.
    keyInSellerHand = true;
    // Not awaited: the key grows while his arm is already on its way.
    StartRoutine(Grow(0.2f));
    if (sellerAnim && sellerAnim->HasState(giveState))
        sellerAnim->CrossFade(giveState, 0.2f);
    const Ref<SceneObject> camera = CameraTransform();
    if (arms && camera)
        co_await TakeKey(camera);
    else
        co_await GiveWithoutHand();
}

Routine KeyHandover::GiveWithoutHand()
{
    co_await Wait::Seconds(reachTime + 0.4f);
    GameAudio::Play(GameAudio::Sounds().keyJingle);
    co_await Shrink(0.15f);
    co_await PullBack();
}

// The open palm comes from below, closes a little round the key, lifts it before the eyes and puts it away.
Routine KeyHandover::TakeKey(Ref<SceneObject> camera)
{
    // With a reach time of 0.7 s the hand sets out after about 0.25 s, takes 0.39 s to a place 7
    // cm short of the key, and then closes in during another 0.2 s.
    co_await Wait::Seconds(reachTime * 0.35f);
    if (!SellerOk())
        co_return;
    co_await arms->MoveHand(PalmUnder(*camera, 0.07f), palmUpFingerDir, palmUpPalmDir, 0, reachTime * 0.55f);
    co_await arms->MoveHand(PalmUnder(*camera, 0), palmUpFingerDir, palmUpPalmDir, 0, 0.2f);
    if (!SellerOk())
        co_return;

    // OnLateFrame must let go of the key, or it would pull it back to the seller while the loop
    // below moves it.
    keyInSellerHand = false;
    // Taken once, before the key moves. PalmUnder follows the key, so asking again in the loop
    // would make the hand chase it.
    const Vec3 wrist = PalmUnder(*camera, 0);
    const Vec3 from = key->Position();
    const Quat fromRotation = key->Rotation();
    const double start = Clock::GameTime();
    for (float part = 0; part < 1;) {
        // Worked out at the start of the pass, so the last pass runs with exactly 1 and leaves the
        // key right on the palm.
        part = PartOf(start, 0.18f);
        const float k = Smooth(part);
        arms->SetPose(wrist, palmUpFingerDir, palmUpPalmDir, k * palmCurl);
        const ::Pose palm = PalmPose();
        key->SetPositionAndRotation(glm::mix(from, palm.position, k),
                                    glm::slerp(fromRotation, palm.rotation, k));
        co_await Wait::Frame();
    }
    keyOnPalm = true;
    // The player may walk again while he still looks at the key; OnLateFrame carries it along with
    // the hand.
    LockPlayer(false);
    GameAudio::Play(GameAudio::Sounds().keyJingle);
    // Runs beside the rest. With the given times it is done after 0.4 s, well before Finish stops
    // all routines.
    StartRoutine(PullBack());

    co_await arms->MoveHand(lookHandPos, lookFingerDir, lookPalmDir, palmCurl, 0.35f);
    co_await Wait::Seconds(lookTime);
    // The key leaves the picture together with the hand, and only then is it hidden.
    co_await arms->MoveHand(arms->hiddenHandPos, lookFingerDir, lookPalmDir, palmCurl + 0.2f, 0.3f);
    HideKey();
}

Routine KeyHandover::PullBack()
{
    if (sellerAnim && sellerAnim->HasState(idleState))
        sellerAnim->CrossFade(idleState, pullBackTime);
    co_await Wait::Seconds(pullBackTime);
}

Routine KeyHandover::Grow(float duration)
{
    // Starts at a fifth of the full size. The key is tested each frame since it may be gone after
    // a wait.
    for (float part = 0; key && part < 1; part += Clock::GameFrame() / duration) {
        key->SetLocalScale(keyScale * (0.2f + 0.8f * Smooth(part)));
        co_await Wait::Frame();
    }
    // The last step of the loop ends short of 1, so the full size is set here.
    if (key)
        key->SetLocalScale(keyScale);
}

Routine KeyHandover::Shrink(float duration)
{
    for (float part = 0; key && part < 1; part += Clock::GameFrame() / duration) {
        key->SetLocalScale(keyScale * (1 - part));
        co_await Wait::Frame();
    }
    // Also gives the key its full scale back, ready for the next scene.
    HideKey();
}

void KeyHandover::HideKey()
{
    // Cleared even without a key, so that OnLateFrame stops placing it.
    keyInSellerHand = keyOnPalm = false;
    if (!key)
        return;
    key->SetLocalScale(keyScale);
    key->SetActive(false);
}

Vec3 KeyHandover::PalmUnder(const SceneObject& camera, float lift) const
{
    const Vec3 palm = glm::normalize(palmUpPalmDir);
    // Starts from the key as the camera sees it and goes against the palm's direction, so the palm
    // ends up under the key by the gap and the lift.
    Vec3 wanted = camera.PointToLocal(key->Position()) - palm * (palmGap + lift);
    // Keeps the palm within the arm's reach: a distance of 0.775 m is scaled by 0.8 to 0.62 m.
    if (const float far = glm::length(wanted); far > reachMax)
        wanted *= reachMax / far;
    wanted.z = std::max(wanted.z, 0.3f);
    // So far this was the middle of the palm; the arms want the wrist, which lies behind it
    // against the fingers.
    return wanted - glm::normalize(palmUpFingerDir) * palmDepth;
}

::Pose KeyHandover::PalmPose() const
{
    // Built from where the hand really is, not from where it was sent. The callers must have the
    // arms borrowed.
    const Quat hand = Space::LookAlong(arms->FingerDirection(), arms->PalmDirection());
    return {arms->handRoot->Position() + hand * keyInPalmPos, hand * Space::FromEuler(keyInPalmEuler)};
}

// After everybody has been posed.
void KeyHandover::OnLateFrame()
{
    if (running && SellerOk() && keyInSellerHand && key) {
        const ::Pose pinch =
            SalePayment::PinchPose(sellerAnim.Get(), seller->Object(), thumbFallback, keyInHandPos, Vec3(0));
        // The place comes from his fingers but the turn from his body, so the key doesn't twist
        // with the hand.
        key->SetPositionAndRotation(pinch.position,
                                    seller->Object().Rotation() * Space::FromEuler(keyInSellerEuler));
    }
    if (keyOnPalm && arms && key) {
        const ::Pose palm = PalmPose();
        key->SetPositionAndRotation(palm.position, palm.rotation);
    }
}

// --- the player meanwhile ----------------------------------------------------------------------------------

void KeyHandover::LockPlayer(bool on)
{
    // Acts on changes only, so Finish can call it at any time without undoing a lock that this
    // scene didn't set. Run sets the seller before it locks, because the point to look at needs
    // him.
    if (playerLocked == on)
        return;
    playerLocked = on;
    if (FirstPersonController::Instance)
        FirstPersonController::Instance->movementLocked = on;
    if (!CameraScript::Instance)
        return;
    if (on)
        CameraScript::Instance->HoldLook(LookPoint());
    else
        CameraScript::Instance->ReleaseLook();
}

Vec3 KeyHandover::LookPoint() const
{
    SceneObject* chest = sellerAnim ? sellerAnim->Bone(BodyPart::Chest) : nullptr;
    if (!chest && sellerAnim)
        chest = sellerAnim->Bone(BodyPart::Spine);
    // Without chest and spine bones it is 1.3 m above his feet, less the 0.15 m below.
    const Vec3 point = chest ? chest->Position() : seller->Object().Position() + Vec3(0, ChestHeight, 0);
    return point - Vec3(0, lookBelowChest, 0);
}

SceneObject* KeyHandover::CameraTransform() const
{
    if (arms && arms->cameraTransform)
        return arms->cameraTransform.Get();
    if (FPSArms::Instance && FPSArms::Instance->cameraTransform)
        return FPSArms::Instance->cameraTransform.Get();
    const Camera* main = Camera::Main();
    return main ? &main->Object() : nullptr;
}

// --- the way home ------------------------------------------------------------------------------------------

void KeyHandover::OnFrame()
{
    // A Run that got to its end has cleared the flag itself, so both together mean that it stopped
    // on the way.
    if (running && steps.IsDone())
        Finish(); // it was cut short
    if (playerLocked && SellerOk() && CameraScript::Instance)
        CameraScript::Instance->HoldLook(LookPoint()); // he is walking
    std::erase_if(leaving, [this](const Leaving& each) {
        // Who is gone or already switched off is just dropped from the list, without being put
        // back.
        if (!each.seller || !each.seller->Object().IsActive())
            return true;
        // With this economy a player in his car is reason enough, even if the seller can be seen.
        if (!(EconomyService::IsV2() && PlayerInCar()) && !OutOfSight(*each.seller))
            return false;
        Leave(each);
        return true;
    });
}

bool KeyHandover::PlayerInCar()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const SceneObject* car = hud ? hud->CurrentSelectedCar.Get() : nullptr;
    const CarInfoRandomizer* info = car ? car->Get<CarInfoRandomizer>() : nullptr;
    return info && info->isInCar;
}

bool KeyHandover::OutOfSight(const CarSellerScript& who) const
{
    // Far away counts as out of sight even when he is in the picture.
    const Vec3 place = who.Object().Position();
    if (HeroPlayerScript::Instance &&
        glm::distance(HeroPlayerScript::Instance->Object().Position(), place) > leaveDistance)
        return true;
    const Camera* camera = Camera::Main();
    if (!camera)
        return true;
    const Vec3 seen = camera->WorldToViewport(place + Vec3(0, 1, 0));
    // Only a point 1 m above his feet is tested, so the margins leave room for the rest of him: at
    // x = 1.1 an arm could still show. Behind the camera z is not above 0.
    return seen.z <= 0 || seen.x < -0.15f || seen.x > 1.15f || seen.y < -0.3f || seen.y > 1.3f;
}

// Works from the record alone, so it can be used for the current seller as well as for those whose
// scene is long over.
void KeyHandover::Leave(const Leaving& record)
{
    CarSellerScript* who = record.seller.Get();
    if (!who)
        return;
    if (Animator* animator = who->Object().GetBelow<Animator>(true)) {
        animator->SetFloat("Speed", 0);
        // Given back only now, since it could have moved him while he stood waiting.
        animator->appliesRootMotion = record.rootMotion;
    }
    who->Object().SetPosition(record.position);
    who->ResetToInitialRotationInstant();
    // One who has sold his car is switched off; any other is back at his old place and stays
    // active.
    if (who->hasSoldCar)
        who->Object().SetActive(false);
}
