/*
 * Leads a townsperson round a cycle: a rest, a random target, the walk there, and a rest again.
 * StartWalk begins the rest as a routine, Walk sends the agent off, and OnFrame notices the
 * arrival or a missing path. While isGoingHome is set no new target is drawn, and an arrival makes
 * him vanish instead. A talk comes before all this for four seconds, and the walk is taken up
 * again afterwards.
 */
#include "world/CivilianController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Drawable.h"
#include "packages/people/Sight.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "trading/DealView.h"
#include "world/CityPointsManager.h"
#include "world/SpeechManager.h"

#include <algorithm>

KIND(CivilianController, Component)
{
    FIELD(Name);
    FIELD(Conversations);
}

using namespace Hearthforge;

static constexpr double SpeakTime = 4, ArrivalCheck = 0.5; // seconds

static const ItemUse townspeople(ItemType::NPC,
                                 [](ItemScript& item) { item.Get<CivilianController>()->SpeakwithHero(); });

void CivilianController::OnEnabled()
{
    agent = Get<NavAgent>();
    animator = Get<Animator>();
    StartWalk();
}

void CivilianController::OnStarted()
{
    // The agent is off while he is put elsewhere and takes over again from the new place.
    agent->SetEnabled(false);
    Object().SetPosition(CityPointsManager::Instance->GetRandomSpawnPoint());
    agent->SetEnabled(true);
}

// --- about the town ----------------------------------------------------------------------------------------

void CivilianController::StartWalk()
{
    // Two rests at once would each choose a target, so the old one ends first.
    rest.Stop();
    rest = StartRoutine(SetTargetAndWalk());
}

Routine CivilianController::SetTargetAndWalk()
{
    // On the way home there is no rest, and the door set by GoToHome stays the target.
    if (!isGoingHome) {
        agent->SetStopped(true);
        co_await Wait::Seconds(float(Random::Shared().WholeBetween(3, 9)));
        target = CityPointsManager::Instance->GetRandomTargetPoint();
    }
    Walk(Random::Shared().Between(1.1f, 1.2f));
}

void CivilianController::Walk(float speed)
{
    // A rest still running would later replace this target with one of its own.
    rest.Stop();
    agent->speed = speed;
    agent->SetStopped(false);
    // If this fails, OnFrame sees hasPath false and begins again with StartWalk.
    hasPath = agent->SetDestination(target->Position());
}

void CivilianController::GoSomewhere()
{
    if (!Object().IsActive())
        return;
    if (!isGoingHome)
        target = CityPointsManager::Instance->GetRandomTargetPoint();
    Walk(Random::Shared().Between(1.1f, 1.2f));
}

bool CivilianController::IsStrolling() const
{
    return Object().IsActive() && !isGoingHome && !IsSpeaking();
}

void CivilianController::WalkOn(const Vec3& place, const SceneObject& newTarget)
{
    agent->Warp(place);
    target = &newTarget;
    Object().SetRotation(Space::Yaw(Space::YawTowards(target->Position() - place)));
    Walk(Random::Shared().Between(1.1f, 1.2f));
}

void CivilianController::GoToHome(const SceneObject& homeDoor)
{
    // Noted even while he is inactive, so that IsStrolling and later walks go by it.
    isGoingHome = true;
    hasPath = false;
    if (!Object().IsActive())
        return;
    target = &homeDoor;
    Walk(Random::Shared().Between(1.5f, 1.75f));
}

void CivilianController::OutFromHome()
{
    isGoingHome = hasPath = false;
    if (Object().IsActive())
        StartWalk();
    else if (!Sight::IsHidden(Object().Position(), Sight::Person))
        Object().SetPosition(CityPointsManager::Instance->GetRandomSpawnPoint());
    Object().SetActive(true);
}

void CivilianController::KeepOutOfPicture()
{
    const bool isInTheWay = DealView::IsInTheWay(Object().Position());
    // Acts only on a change: hidden and still in the way, or shown and not in the way, leaves
    // everything as it is.
    if (isInTheWay == !unseen.empty())
        return;
    for (const Ref<Drawable>& part : unseen)
        if (part)
            part->SetEnabled(true);
    unseen.clear();
    // Only parts that are enabled now are remembered, so those that were off before stay off when
    // he is shown again.
    for (Drawable* part : Object().GetAllBelow<Drawable>())
        if (isInTheWay && part->IsEnabled()) {
            part->SetEnabled(false);
            unseen.emplace_back(part);
        }
}

void CivilianController::OnFrame()
{
    KeepOutOfPicture();
    const Vec3 velocity = agent->Velocity();
    if (animator)
        animator->SetFloat("Speed", glm::length(Vec2(velocity.x, velocity.z)), 0.1f);
    if (IsSpeaking())
        return FaceHero();
    // A talk stops the agent without ending the walk; with no rest running he goes on to his old
    // target.
    if (agent->IsStopped() && !rest)
        agent->SetStopped(false);
    // After an arrival the next check waits half a second, which also spaces out the tries at a
    // door in full view.
    if (rest || Clock::GameTime() - lastCheckTime < ArrivalCheck)
        return;
    if (!hasPath) { // no way led there
        lastCheckTime = Clock::GameTime();
        StartWalk();
    } else if (agent->HasArrived()) {
        Arrive();
    }
}

void CivilianController::Arrive()
{
    lastCheckTime = Clock::GameTime();
    if (!isGoingHome) {
        hasPath = false;
        StartWalk();
    } else if (Sight::IsHidden(Object().Position(), Sight::Person)) { // until then he looks for his key
        hasPath = false;
        agent->SetStopped(true);
        Object().SetActive(false);
    }
}

// --- a word with the player --------------------------------------------------------------------------------

bool CivilianController::IsSpeaking() const
{
    return Clock::GameTime() - LastTimeSpeking < SpeakTime;
}

void CivilianController::SpeakwithHero()
{
    // Speaking again during a talk starts the four seconds anew.
    LastTimeSpeking = Clock::GameTime();
    agent->SetStopped(true);
    Random& chance = Random::Shared();
    if (animator)
        animator->SetTrigger(chance.Below(2) == 0 ? "Talk0" : "Talk1");
    if (!Conversations.empty())
        SpeechManager::instance->Show_Speach(
            Conversations[size_t(chance.Below(int32_t(Conversations.size())))], Name, &Object());
}

void CivilianController::FaceHero()
{
    // Repeated on each frame, because a rest that ends during the talk sets him walking.
    agent->SetStopped(true);
    if (!HeroPlayerScript::Instance)
        return;
    Vec3 way = HeroPlayerScript::Instance->Object().Position() - Object().Position();
    // Without the height he turns on the spot and doesn't tilt towards a player above or below.
    way.y = 0;
    // At 0.02 s a frame he turns 4% of what is left; the cap keeps a frame longer than half a
    // second from turning him too far.
    Object().SetRotation(
        glm::slerp(Object().Rotation(), Space::LookAlong(way), std::min(2 * Clock::GameFrame(), 1.0f)));
}

// Whoever keeps brushing against him doesn't hold him up for good.
void CivilianController::OnTriggerLeft(Collider& visitor)
{
    // A rest already running isn't begun anew, or every touch would lengthen it.
    if (visitor.Object().HasTag("Player") && Object().IsActive() && !rest)
        StartWalk();
}
