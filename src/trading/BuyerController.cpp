#include "trading/BuyerController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/items/ItemScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarRemarks.h"
#include "trading/SalePayment.h"
#include "trading/SpawnBuyers.h"
#include "ui/panels/PopupQueue.h"
#include "world/DayNightManager.h"
#include "world/Face.h"
#include "world/OutlineEffectBuyer.h"

#include <algorithm>
#include <array>
#include <utility>

KIND(Hearthforge::BuyerController, Component)
{
    FIELD(Name);
    FIELD(homeTarget);
    FIELD(Conversations);
    FIELD(BuyerText);
    FIELD(timerInstance);
    FIELD(timerImage);
    FIELD(OutlineEffector);
    FIELD(OutlineEffector2);
    FIELD(decisionSeconds);
    FIELD(celebrateSeconds);
    FIELD(cheerVoiceDelay);
    FIELD(isFemale);
    OPERATION(EndChat);
    OPERATION(SendHomeAfterTalk);
    OPERATION(OutFromHome);
    OPERATION(GoToHome);
    OPERATION(SetTargetAndWalkToHome);
    OPERATION(CelebrateThenGoHome);
}

namespace Hearthforge {

static constexpr float CarMovedDistance = 1.5f; // metres after which he follows it
static constexpr float LeaveTurnSpeed = 360;    // degrees a second
static constexpr float LeaveTurnMaxTime = 0.6f; // then he turns while walking
static constexpr float StandingSpeed2 = 3;      // squared; below it he has come to a halt
static constexpr float SpeakingSeconds = 4;
static constexpr float SadSeconds = 0.9f;          // until his hand has waved it away
static constexpr float MeetingDistance = 4;        // metres at which he notices the player
static constexpr float StepsWhileTurning = 0.003f; // of walking speed, for each degree a second

static constexpr std::string_view Walking = "Idle Walk Run Blend";
static constexpr std::array<std::string_view, 3> CelebrateStates{"Celebrate", "Celebrate2", "Celebrate3"};

std::vector<BuyerController*> BuyerController::active;
int BuyerController::lastCelebrateIndex = -1;

static Vec3 Level(const Vec3& way)
{
    return {way.x, 0, way.z};
}

static float LevelDistance2(const Vec3& from, const Vec3& to)
{
    const Vec3 way = Level(to - from);
    return glm::dot(way, way);
}

// --- who is there ------------------------------------------------------------------------------------------

BuyerController* BuyerController::WaitingAt(const SceneObject& car)
{
    const auto found = std::ranges::find_if(active, [&car](const BuyerController* buyer) {
        return buyer->CarToBuy == &car && buyer->WaitsAtCar();
    });
    return found != active.end() ? *found : nullptr;
}

bool BuyerController::IsComingFor(const SceneObject& car)
{
    return std::ranges::any_of(active, [&car](const BuyerController* buyer) {
        return buyer->CarToBuy == &car && !buyer->isGoingHome;
    });
}

bool BuyerController::AnyInSaleFinale()
{
    return std::ranges::any_of(active, &BuyerController::InSaleFinale);
}

bool BuyerController::WaitsAtCar() const
{
    const ItemScript* item = Get<ItemScript>();
    return decisionRoutine && !isChatting && !isGoingHome && item && item->IsEnabled();
}

bool BuyerController::InSaleFinale() const
{
    return waitingToCelebrate || celebrateRoutine;
}

CarInfoRandomizer* BuyerController::Car() const
{
    return CarToBuy ? CarToBuy->Get<CarInfoRandomizer>().Get() : nullptr;
}

bool BuyerController::IsCarOffSale() const
{
    return !Car() || !Car()->isOnSale; // it may have gone to somebody else, or to the scrapyard
}

void BuyerController::SetTalkable(bool talkable)
{
    if (ItemScript* item = Get<ItemScript>())
        item->SetEnabled(talkable);
}

void BuyerController::HideOutlines()
{
    for (const Ref<OutlineEffectBuyer>& outline : {OutlineEffector, OutlineEffector2})
        if (outline)
            outline->Disable();
}

void BuyerController::Act(std::string_view gesture, float fade)
{
    if (animator)
        animator->CrossFade(gesture, fade);
}

// --- coming and going --------------------------------------------------------------------------------------

void BuyerController::OnEnabled()
{
    active.push_back(this);
    telemetrySpawnTime = Clock::GameTime();
    telemetryOutcomeLogged = false;
    telemetryPendingOutcome.clear();
    agent = Get<NavAgent>();
    animator = Get<Animator>();
    SetTalkable(false);
    if (timerInstance)
        timerInstance->SetActive(false);
    if (BuyerText && !Conversations.empty())
        BuyerText->SetText(
            Texts::GetOrTerm(Conversations[size_t(Random::Shared().Below(int32_t(Conversations.size())))]));
}

void BuyerController::OnStarted()
{
    if (animator)
        animator->speed = 1 / Object().Scale().y; // short legs step quicker
    if (!agent)
        return;
    agent->SetEnabled(false); // so that it stands on the ground where he was put
    agent->SetEnabled(true);
}

void BuyerController::OnDisabled()
{
    std::erase(active, this);
    StopDecisionTimer();
    if (CarInfoRandomizer* car = Car())
        car->HasBuyer = false;
}

void BuyerController::OnDestroyed()
{
    if (CarToBuy && SpawnBuyers::instance && !Object().EndsWithScene())
        SpawnBuyers::instance->SpawnBuyerForCar(*CarToBuy);
}

// Whoever keeps brushing against him doesn't hold him up for good.
void BuyerController::OnTriggerLeft(Collider& visitor)
{
    if (visitor.Object().Tag() == "Player" && !approach)
        SetTargetAndWalk();
}

void BuyerController::SetTargetAndWalk()
{
    approach.Stop();
    approach = StartRoutine(Approach());
}

Routine BuyerController::Approach()
{
    if (!target)
        target = CarToBuy;
    if (!target || !agent || isChatting || InSaleFinale() || turnAndLeaveRoutine)
        co_return;
    if (IsCarOffSale() && !isGoingHome) {
        LeaveDelisted();
        co_return;
    }
    if (!isGoingHome) {
        Stop();
        co_await Wait::Seconds(Random::Shared().Between(1.0f, 2.0f));
    }
    // Much may have happened in that moment.
    if (target && !isChatting && !InSaleFinale())
        GoSomewhere();
}

void BuyerController::GoSomewhere()
{
    if (!target || !agent)
        return;
    agent->SetStopped(false);
    TrySetDestinationToTarget();
}

bool BuyerController::TrySetDestinationToTarget()
{
    hasPath = agent && agent->IsEnabled() && target;
    if (!hasPath)
        return false;
    walkTargetPosition = target->Position();
    hasWalkTarget = true;
    blockedFor = 0;
    agent->SetDestination(walkTargetPosition);
    return true;
}

bool BuyerController::ReachedDestination()
{
    if (!agent || agent->IsPathPending())
        return false;
    if (!agent->HasPath()) { // the ground wasn't there yet
        agent->SetDestination(walkTargetPosition);
        return false;
    }
    const Vec3 velocity = agent->Velocity();
    if (agent->HasArrived())
        return glm::dot(velocity, velocity) < StandingSpeed2;
    // The player may stand where he wants to: beside him will do. Whoever can't get on at all waits where he
    // is, or has left.
    constexpr float Step = 0.4f, Patience = 1.5f, NearEnough = 2, LongestPatience = 15; // m, s, m, s
    blockedFor += Clock::GameFrame();
    if (LevelDistance2(Object().Position(), blockedAt) > Step * Step) {
        blockedAt = Object().Position();
        blockedFor = 0;
    }
    return blockedFor > LongestPatience ||
           (blockedFor > Patience && !isGoingHome && agent->RemainingDistance() < NearEnough);
}

void BuyerController::Stop()
{
    if (agent)
        agent->SetStopped(true);
}

void BuyerController::TurnTo(const Quat& rotation, float part)
{
    const Quat before = Object().Rotation();
    Object().SetRotation(glm::slerp(before, rotation, std::clamp(part, 0.0f, 1.0f)));
    if (const float seconds = Clock::GameFrame(); seconds > 0.0001f)
        turning = Space::AngleBetween(before, Object().Rotation()) / seconds;
}

void BuyerController::FacePlayer(float sharpness)
{
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    if (!player)
        return;
    const Vec3 way = Level(player->Object().Position() - Object().Position());
    if (glm::dot(way, way) > 0.001f)
        TurnTo(Space::LookAlong(way), sharpness * Clock::GameFrame());
}

// --- each frame --------------------------------------------------------------------------------------------

void BuyerController::OnFrame()
{
    // Whoever turns on the spot moves his feet.
    const float steps = std::min(StepsWhileTurning * std::exchange(turning, 0.0f), 0.5f);
    if (animator)
        animator->SetFloat("Speed", agent ? glm::length(agent->Velocity()) + steps : steps, 0.1f);

    if (celebrateRoutine)
        return;
    if (waitingToCelebrate || isChatting) {
        FacePlayer(2);
        Stop();
        return;
    }
    if (Clock::GameTime() < lastTimeSpeaking + SpeakingSeconds) {
        FacePlayer(2);
        Stop();
        return;
    }
    if (hasPath && target == CarToBuy && IsCarOffSale()) {
        LeaveDelisted();
        return;
    }
    FollowMovedCar();
    if (hasPath && ReachedDestination())
        Arrive();
    else if (decisionRoutine)
        LookAround();
}

// What is over his head can be read from everywhere.
void BuyerController::OnLateFrame()
{
    const Camera* camera = Camera::Main();
    if (camera && timerInstance && timerInstance->IsActiveItself())
        timerInstance->SetRotation(camera->Object().Rotation());
}

void BuyerController::FollowMovedCar()
{
    if (!hasWalkTarget || isGoingHome || !CarToBuy || target != CarToBuy ||
        LevelDistance2(CarToBuy->Position(), walkTargetPosition) < CarMovedDistance * CarMovedDistance)
        return;
    if (!hasPath) {
        StopDecisionTimer();
        SetTalkable(false);
        Act(Walking);
    }
    GoSomewhere();
}

void BuyerController::Arrive()
{
    hasPath = false;
    if (isGoingHome) {
        Stop();
        Object().SetActive(false);
        Object().Destroy();
        return;
    }
    if (!decisionRoutine) {
        RemarkOnCar();
        decisionRoutine = StartRoutine(DecisionCountdown());
        Act("Inspect", 0.4f);
    }
    SetTalkable(true);
}

// What he notices comes before what he had meant to say.
void BuyerController::RemarkOnCar()
{
    const CarRemarks* remarks = BuyerText ? BuyerText->Get<CarRemarks>().Get() : nullptr;
    const std::string remark = remarks && Car() ? remarks->About(*Car()) : "";
    if (!remark.empty())
        BuyerText->SetText(Texts::GetOrTerm(remark));
}

// He looks at the car until the player comes near.
void BuyerController::LookAround()
{
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    if (player && LevelDistance2(player->Object().Position(), Object().Position()) <
                      MeetingDistance * MeetingDistance) {
        FacePlayer(4);
        if (!std::exchange(hasGreeted, true))
            Act("Greet");
        return;
    }
    const Vec3 way = CarToBuy ? Level(CarToBuy->Position() - Object().Position()) : Vec3(0);
    if (glm::dot(way, way) > 0.001f)
        TurnTo(Space::LookAlong(way), 3 * Clock::GameFrame());
}

// --- waiting for the player --------------------------------------------------------------------------------

Routine BuyerController::DecisionCountdown()
{
    Stop();
    float remaining = decisionSeconds;
    while (remaining > 0) {
        if (IsCarOffSale()) {
            decisionRoutine = {};
            LeaveDelisted();
            co_return;
        }
        ShowTimer(remaining / decisionSeconds);
        co_await Wait::Frame();
        if (!PopupQueue::AnyUnasked()) // behind which he can't be seen
            remaining -= Clock::GameFrame();
    }
    decisionRoutine = {};
    TelemetryLogOutcome("timeout");
    GoToHome(homeTarget.Get());
}

void BuyerController::StopDecisionTimer()
{
    decisionRoutine.Stop();
    if (timerInstance)
        timerInstance->SetActive(false);
}

void BuyerController::ShowTimer(float part)
{
    if (timerInstance)
        timerInstance->SetActive(true);
    if (timerImage)
        timerImage->SetFillAmount(std::clamp(part, 0.0f, 1.0f));
}

void BuyerController::Talk()
{
    isChatting = true;
    StopDecisionTimer();
    hasPath = false;
    Stop();
    lastTimeSpeaking = Clock::GameTime();
    if (animator)
        animator->SetTrigger(Random::Shared().Below(2) == 0 ? "Talk0" : "Talk1");
    HideOutlines();
}

void BuyerController::Answer(bool accepts)
{
    Act(accepts ? "Agree" : "Refuse");
    SetMood(accepts ? "Glad" : "Doubtful");
    if (Face* face = Get<Face>())
        face->MoveLips();
}

void BuyerController::SetMood(std::string_view mood)
{
    if (Face* face = Get<Face>())
        face->SetMood(mood);
}

void BuyerController::EndChat(bool sendHome)
{
    isChatting = false;
    if (agent)
        agent->SetStopped(false);
    if (sendHome)
        ForceSendHome();
}

// --- going home --------------------------------------------------------------------------------------------

void BuyerController::LeaveDelisted()
{
    telemetryPendingOutcome =
        DayNightManager::Instance && DayNightManager::Instance->isDark ? "night" : "delisted";
    ForceSendHome();
}

void BuyerController::ForceSendHome()
{
    const std::string outcome = std::exchange(telemetryPendingOutcome, {});
    if (!outcome.empty())
        TelemetryLogOutcome(outcome);
    else if (isChatting)
        TelemetryLogOutcome("chat_closed");
    GoToHome(homeTarget.Get());
}

void BuyerController::GoToHome(SceneObject* homeDoor)
{
    if (!isGoingHome && InventoryManager::Instance)
        InventoryManager::Instance->WearNext();
    celebrateRoutine.Stop();
    turnAndLeaveRoutine.Stop();
    StopDecisionTimer();
    SetTalkable(false);
    HideOutlines();
    lastTimeSpeaking = -SpeakingSeconds;
    waitingToCelebrate = false;
    isChatting = false;
    hasPath = false;
    if (!homeDoor) {
        Log::Warning("{}: homeTarget is not set.", Object().Name());
        return;
    }
    isGoingHome = true;
    SetTargetAndWalkToHome(homeDoor);
}

void BuyerController::SetTargetAndWalkToHome(SceneObject* home)
{
    if (!Object().IsActive())
        return;
    target = home;
    SetTalkable(false);
    turnAndLeaveRoutine.Stop();
    turnAndLeaveRoutine = StartRoutine(TurnThenWalkHome());
}

void BuyerController::SendHomeAfterTalk()
{
    StartRoutine(SendHomeAfterTalk_C());
}

Routine BuyerController::SendHomeAfterTalk_C()
{
    co_await Wait::Until([this] { return Clock::GameTime() >= lastTimeSpeaking + SpeakingSeconds; });
    GoToHome(homeTarget.Get());
}

void BuyerController::OutFromHome()
{
    Object().SetActive(true);
    turnAndLeaveRoutine.Stop();
    isGoingHome = false;
    hasPath = false;
    target = CarToBuy;
    SetTargetAndWalk();
}

Routine BuyerController::TurnThenWalkHome()
{
    Stop();
    Act(leavesWithCar ? Walking : "Sad");
    SetMood(leavesWithCar ? "Glad" : "Plain");
    if (!TrySetDestinationToTarget())
        co_return;
    if (!leavesWithCar)
        co_await Wait::Seconds(SadSeconds);
    co_await Wait::Until([this] { return !agent || !agent->IsPathPending(); });

    const Vec3 way = agent ? Level(agent->SteeringTarget() - Object().Position()) : Vec3(0);
    if (glm::dot(way, way) > 0.01f) {
        const Quat goal = Space::LookAlong(way);
        for (float elapsed = 0; elapsed < LeaveTurnMaxTime; elapsed += Clock::GameFrame()) {
            const float angle = Space::AngleBetween(Object().Rotation(), goal);
            if (angle <= 5)
                break;
            TurnTo(goal, LeaveTurnSpeed * Clock::GameFrame() / angle);
            co_await Wait::Frame();
        }
    }
    if (agent)
        agent->SetStopped(false);
}

void BuyerController::TelemetryLogOutcome(std::string_view reason)
{
    if (std::exchange(telemetryOutcomeLogged, true))
        return;
    const CarCustomization* custom = CarToBuy ? CarToBuy->Get<CarCustomization>().Get() : nullptr;
    Telemetry::BuyerOutcome(custom ? custom->CarPrefId : "", reason,
                            int32_t(Clock::GameTime() - telemetrySpawnTime),
                            Car() ? Car()->carSellingPrice : 0);
}

// --- the end of a sale -------------------------------------------------------------------------------------

void BuyerController::HoldForCelebration()
{
    SetTalkable(false);
    StopDecisionTimer();
    turnAndLeaveRoutine.Stop();
    HideOutlines();
    lastTimeSpeaking = -SpeakingSeconds;
    isChatting = false;
    hasPath = false;
    leavesWithCar = true;
    SetMood("Glad");
    Stop();
    if (agent)
        agent->ClearVelocity();
    waitingToCelebrate = true;
}

void BuyerController::PayThenCelebrate(int32_t price)
{
    HoldForCelebration();
    waitingToCelebrate = false;
    celebrateRoutine.Stop();
    celebrateRoutine = StartRoutine(PayThenCelebrate_C(price));
}

Routine BuyerController::PayThenCelebrate_C(int32_t price)
{
    co_await SalePayment::Pay(this, price);
    celebrateRoutine = {};
    CelebrateThenGoHome();
}

void BuyerController::CelebrateThenGoHome()
{
    HoldForCelebration();
    waitingToCelebrate = false;
    celebrateRoutine.Stop();
    celebrateRoutine = StartRoutine(Celebrate_C());
}

float BuyerController::StartCelebration()
{
    constexpr int Count = int(CelebrateStates.size());
    int index = Random::Shared().Below(Count);
    if (index == lastCelebrateIndex)
        index = (index + 1) % Count;
    lastCelebrateIndex = index;

    const std::string_view state = CelebrateStates[size_t(index)];
    if (!animator || !animator->HasState(state))
        return celebrateSeconds;
    Act(state, 0.15f);
    const auto clips = animator->Clips();
    const auto clip = std::ranges::find(clips, state, &BoundClip::Name);
    return clip != clips.end() ? std::max(clip->Length() - 0.1f, 0.5f) : celebrateSeconds;
}

Routine BuyerController::Celebrate_C()
{
    const double end = Clock::GameTime() + StartCelebration();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_BuyerCheer(isFemale, cheerVoiceDelay);
    while (Clock::GameTime() < end) {
        FacePlayer(4);
        co_await Wait::Frame();
    }
    celebrateRoutine = {};
    ForceSendHome();
}

}
