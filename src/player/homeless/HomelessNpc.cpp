#include "player/homeless/HomelessNpc.h"

#include "engine/anim/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/render/Drawable.h"
#include "hud/GameCanvas.h"
#include "packages/people/Bystander.h"
#include "player/HeroPlayerScript.h"
#include "player/homeless/HomelessJob.h"
#include "player/homeless/HomelessPopup.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/yard/DirtManager.h"
#include "player/yard/TrashBag.h"
#include "state/EconomyService.h"
#include "state/Ground.h"
#include "state/Progress.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

using namespace Hearthforge;

RECORD(HomelessNpc::Spot)
{
    FIELD(position);
    FIELD(yaw);
}

KIND(HomelessNpc, Component)
{
    FIELD(spots);
    FIELD(walkSpeed);
    FIELD(walkClipSpeed);
    FIELD(workStartDistance);
    FIELD(workStopDistance);
    FIELD(begHandOffset);
    FIELD(begWeight);
    FIELD(throwHeight);
    FIELD(reachTime);
    FIELD(carryScale);
    FIELD(pickupHopTime);
    FIELD(voice);
    FIELD(helpMeClips);
    FIELD(thanksGiftClips);
    FIELD(thanksHireClips);
    FIELD(helpMeDistance);
    FIELD(helpMeCooldown);
    FIELD(lookAtDistance);
}

Ref<HomelessNpc> HomelessNpc::Instance;

static const ItemUse talk(ItemType::Homeless, [](ItemScript& item) { item.Get<HomelessNpc>()->Interact(); });

static constexpr float Fade = 0.25f;   // seconds from one posture to the next
static constexpr float SpotOnMesh = 3; // metres
static constexpr float SecondsPerHour = 3600;

// --- what others want of him -------------------------------------------------------------------------------

void HomelessNpc::OnDealershipLoaded()
{
    if (EconomyService::IsV2())
        return;
    if (!Instance) {
        if (const SceneObject* man = Content::Template("npc/homeless"))
            man->Instantiate();
    } else if (Instance->booted && Instance->Object().IsActive() && Instance->Ready()) {
        Instance->Restart();
    }
}

static void Tell(std::string_view term, bool isPositive)
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(std::string(term), isPositive);
}

void HomelessNpc::Interact()
{
    if (IsAsleep())
        Tell("Homeless_Sleeping", false);
    else
        HomelessPopup::Open();
}

void HomelessNpc::OnGiven()
{
    Say(thanksGiftClips);
    Tell("Homeless_ThanksGift", true);
}

void HomelessNpc::OnHired()
{
    begging = false;
    Say(thanksHireClips);
    Tell("Homeless_ThanksHire", true);
    if (!IsNight() && !FindWork() && DirtManager::instance && HomelessJob::TakeLitterRefill())
        DirtManager::instance->ShowAllDirt();
}

void HomelessNpc::OnFired()
{
    Tell("Homeless_Fired", false);
}

void HomelessNpc::Say(const std::vector<std::shared_ptr<AudioClip>>& lines)
{
    if (voice && !lines.empty())
        voice->PlayOneShot(lines[size_t(Random::Shared().Below(int32_t(lines.size())))]);
}

// --- where he lives ----------------------------------------------------------------------------------------

bool HomelessNpc::IsNight()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock && (clock->time < clock->sunRiseHour * SecondsPerHour ||
                     clock->time > clock->sunSetHour * SecondsPerHour);
}

const HomelessNpc::Spot* HomelessNpc::CurrentSpot() const
{
    if (spots.empty())
        return nullptr;
    const int32_t level = Progress::DealershipLevel.Get();
    return &spots[size_t(std::clamp(level, 0, int32_t(spots.size()) - 1))];
}

Vec3 HomelessNpc::SpotPosition() const
{
    const Vec3 position = CurrentSpot()->position;
    return {position.x, GroundHeight(position).value_or(position.y), position.z};
}

Quat HomelessNpc::SpotRotation() const
{
    return Space::Yaw(CurrentSpot()->yaw);
}

bool HomelessNpc::Ready() const
{
    const Spot* spot = CurrentSpot();
    return spot && Navigation::NearestPoint(spot->position, SpotOnMesh);
}

void HomelessNpc::SetVisible(bool isVisible)
{
    visible = isVisible;
    for (const Ref<Drawable>& renderer : renderers)
        if (renderer)
            renderer->SetEnabled(isVisible);
    for (const Ref<Collider>& collider : colliders)
        if (collider)
            collider->SetEnabled(isVisible);
    item->SetEnabled(isVisible);
    animator->SetEnabled(isVisible);
}

void HomelessNpc::PlaceOnSpot(Posture newPosture)
{
    agent->SetEnabled(false);
    stepSpeed = 0;
    Object().SetPositionAndRotation(SpotPosition(), SpotRotation());
    posture = newPosture;
    begging = posture == Posture::Sitting && !HomelessJob::Hired();
    static constexpr const char* states[] = {"Locomotion", "SitIdle", "LyingIdle"};
    animator->Play(states[int(posture)], 0, Random::Shared().Value());
}

// --- his day -----------------------------------------------------------------------------------------------

void HomelessNpc::OnCreated()
{
    Instance = this;
    animator = Get<Animator>();
    agent = Get<NavAgent>();
    item = Get<ItemScript>();
    for (Drawable* renderer : Object().GetAllBelow<Drawable>(true))
        renderers.emplace_back(renderer);
    for (Collider* collider : Object().GetAllBelow<Collider>(true))
        colliders.emplace_back(collider);
    hand = animator->Bone(BodyPart::RightHand);
    handTip = animator->Bone(BodyPart::RightMiddleProximal);
    indexBase = animator->Bone(BodyPart::RightIndexProximal);
    littleBase = animator->Bone(BodyPart::RightLittleProximal);
    agent->speed = walkSpeed;
    agent->SetEnabled(false);
    SetVisible(false);
}

void HomelessNpc::OnEnabled()
{
    Instance = this;
    StartRoutine(Boot());
}

Routine HomelessNpc::Boot()
{
    while (!Ready())
        co_await Wait::Frame();
    booted = true;
    Restart();
}

void HomelessNpc::Restart()
{
    brain.Stop();
    FinishThrow();
    DropCarried();
    handGoal = {};
    handWeight = 0;
    if (visible)
        PlaceOnSpot(IsNight() ? Posture::Lying : Posture::Sitting);
    brain = StartRoutine(Run());
}

void HomelessNpc::OnDisabled()
{
    StopAllRoutines();
    brain = {};
    booted = false;
    FinishThrow();
    DropCarried();
}

Routine HomelessNpc::Run()
{
    while (true) {
        if (!HomelessJob::Present()) {
            SetVisible(false);
            co_await Wait::Seconds{2};
            continue;
        }
        if (!visible) {
            SetVisible(true);
            PlaceOnSpot(IsNight() ? Posture::Lying : Posture::Sitting);
        }
        if (IsNight()) {
            co_await GoToSleep();
        } else if (TrashBag* bag = HomelessJob::Hired() && PlayerAround() ? FindWork() : nullptr) {
            co_await Collect(bag);
        } else {
            co_await SitOnSpot();
            co_await Wait::Seconds{1};
        }
    }
}

Routine HomelessNpc::SitOnSpot()
{
    begging = !HomelessJob::Hired();
    if (posture == Posture::Sitting)
        co_return;
    if (posture == Posture::Lying) {
        co_await PlayState("WakeUp");
    } else {
        DropCarried();
        co_await GoToSpot();
        co_await PlayState("SitDown");
    }
    posture = Posture::Sitting;
}

Routine HomelessNpc::GoToSleep()
{
    begging = false;
    if (posture == Posture::Lying) {
        co_await Wait::Seconds{1};
        co_return;
    }
    DropCarried();
    if (posture == Posture::Standing) {
        co_await GoToSpot();
        co_await PlayState("SitDown");
        posture = Posture::Sitting;
    }
    co_await PlayState("LieDown");
    posture = Posture::Lying;
}

Routine HomelessNpc::GetUp()
{
    if (posture == Posture::Standing)
        co_return;
    if (posture == Posture::Lying) {
        co_await PlayState("WakeUp");
        posture = Posture::Sitting;
    }
    begging = false;
    co_await PlayState("StandUp");
    posture = Posture::Standing;
}

// Before a car. When his day goes on he walks back.
void HomelessNpc::JumpUp()
{
    begging = false;
    posture = Posture::Standing;
    animator->CrossFade("Locomotion", Fade);
}

// Until it has nearly been played.
Routine HomelessNpc::PlayState(const char* state)
{
    constexpr float begins = 0.5f, ends = 8; // seconds at most
    constexpr float nearlyOver = 0.97f;
    animator->CrossFade(state, Fade);
    const auto isEntered = [&] {
        return animator->CurrentState() == state || animator->NextState() == state;
    };
    for (float time = 0; time < begins && !isEntered(); time += Clock::GameFrame())
        co_await Wait::Frame();
    const auto isPlaying = [&] {
        return animator->NextState() == state ||
               (animator->CurrentState() == state && animator->NormalizedTime() < nearlyOver);
    };
    for (float time = 0; time < ends && isPlaying(); time += Clock::GameFrame())
        co_await Wait::Frame();
}

// --- what one sees of him ----------------------------------------------------------------------------------

void HomelessNpc::OnFrame()
{
    if (!visible)
        return;
    const bool makesWay = Bystander::IsMakingWay(Object());
    if (makesWay && posture != Posture::Standing)
        JumpUp();
    if (agent->IsEnabled() && agent->IsOnMesh()) {
        if (!makesWay)
            FollowAgent();
        ShowWalk(glm::length(agent->Velocity()));
    } else {
        ShowWalk(makesWay ? walkSpeed : stepSpeed);
    }
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    const float distance = player ? glm::distance(player->Object().Position(), Object().Position())
                                  : std::numeric_limits<float>::infinity();
    Beg(distance);
    const bool looks = posture != Posture::Lying && distance <= lookAtDistance;
    lookWeight = Space::MoveTowards(lookWeight, looks ? 1 : 0, 2 * Clock::GameFrame());
}

void HomelessNpc::ShowWalk(float speed)
{
    const float part = speed / walkSpeed;
    animator->SetFloat("Speed", part, 0.1f);
    animator->SetFloat("WalkRate", 1 + (walkSpeed / walkClipSpeed - 1) * std::clamp(part, 0.0f, 1.0f));
}

void HomelessNpc::Beg(float distance)
{
    const bool begs =
        begging && posture == Posture::Sitting && !animator->IsInTransition() && distance <= helpMeDistance;
    if (begs && Clock::GameTime() >= nextHelpMe) {
        nextHelpMe = Clock::GameTime() + helpMeCooldown;
        Say(helpMeClips);
    }
    begHand = Space::MoveTowards(begHand, begs ? begWeight : 0, 1.5f * Clock::GameFrame());
}

void HomelessNpc::OnLateFrame()
{
    if (!visible)
        return;
    constexpr float eyes = 1.6f; // metres above the player's feet
    if (const HeroPlayerScript* player = HeroPlayerScript::Instance.Get(); player && lookWeight > 0)
        animator->LookAt(player->Object().Position() + Vec3(0, eyes, 0),
                         {.total = lookWeight * 0.9f, .body = 0.1f, .head = 0.8f, .eyes = 1, .clamp = 0.6f});
    if (handGoal && handWeight > 0) {
        animator->ReachFor(BodyPart::RightHand, *handGoal, handWeight);
    } else if (begHand > 0) {
        const float nod = 0.02f * std::sin(float(Clock::GameTime()) * 1.3f);
        animator->ReachFor(BodyPart::RightHand, Object().PointToWorld(begHandOffset) + Vec3(0, nod, 0),
                           begHand);
    }
    if (carried && inHand) {
        carried->Object().SetRotation(Facing() * carryRotation);
        PutCarriedAt(HoldPoint());
    }
}
