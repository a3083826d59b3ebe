// Somebody who comes for one of the player's cars: he walks up to it, waits for the player, talks, pays,
// cheers and goes home; or he leaves without it.
//
// Money and prices are none of his business: the sale belongs to the panel of the talk.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class Animator;
class Label;
class NavAgent;
class OutlineEffectBuyer;
class Picture;

namespace Hearthforge {

class CarInfoRandomizer;

class BuyerController final : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;
    Ref<SceneObject> target; // where he walks: the car, or home
    Ref<SceneObject> homeTarget;
    Ref<SceneObject> CarToBuy;

    static BuyerController* WaitingAt(const SceneObject& car); // whoever aims at the car means him
    static bool IsComingFor(const SceneObject& car);           // or there already
    static bool AnyInSaleFinale();

    bool WaitsAtCar() const;   // for the player
    bool InSaleFinale() const; // the car is his: he pays and cheers
    bool IsGoingHome() const { return isGoingHome; }
    bool IsFemale() const { return isFemale; }
    float DecisionSeconds() const { return decisionSeconds; } // that he waits at the car
    void SetDecisionSeconds(float seconds) { decisionSeconds = seconds; }
    Animator* Body() const { return animator.Get(); }

    void SetTargetAndWalk(); // after a moment
    void GoSomewhere();      // at once, to where the target is now
    void Talk();
    void Act(std::string_view gesture, float fade = 0.25f);
    void Answer(bool accepts);            // to a price
    void HoldForCelebration();            // while the player reads what he has earned
    void PayThenCelebrate(int32_t price); // and go
    void CelebrateThenGoHome();
    void ForceSendHome();
    void FacePlayer(float sharpness); // turns a part of the way, more the sharper

    // For the events of his template.
    void EndChat(bool sendHome);
    void SendHomeAfterTalk(); // once he has said his line
    void OutFromHome();       // and to the car again
    void GoToHome(SceneObject* homeDoor);
    void SetTargetAndWalkToHome(SceneObject* home); // whatever else he does

protected:
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    // The way
    Routine Approach();
    Routine TurnThenWalkHome();
    bool TrySetDestinationToTarget();
    bool ReachedDestination();
    void FollowMovedCar();
    void Arrive();
    Routine SendHomeAfterTalk_C();
    void Stop();
    void TurnTo(const Quat& rotation, float part);

    // At the car
    void RemarkOnCar();
    Routine DecisionCountdown();
    void StopDecisionTimer();
    void ShowTimer(float part);
    void LookAround();
    void SetTalkable(bool talkable);
    void HideOutlines();
    void SetMood(std::string_view mood);

    CarInfoRandomizer* Car() const;
    bool IsCarOffSale() const;
    void LeaveDelisted();
    void TelemetryLogOutcome(std::string_view reason);

    // The end of a sale
    Routine PayThenCelebrate_C(int32_t price);
    Routine Celebrate_C();
    float StartCelebration(); // how long it lasts

    // Set in his template
    std::vector<std::string> Conversations; // terms, of which he says one
    Ref<Label> BuyerText;
    Ref<SceneObject> timerInstance;
    Ref<Picture> timerImage;
    Ref<OutlineEffectBuyer> OutlineEffector, OutlineEffector2;
    float decisionSeconds = 30;
    float celebrateSeconds = 2.6f;
    float cheerVoiceDelay = 0.5f;
    bool isFemale = false;

    Ref<NavAgent> agent;
    Ref<Animator> animator;
    Vec3 walkTargetPosition{0}; // of the target when he was sent there
    bool hasWalkTarget = false;
    bool hasPath = false; // he is on his way
    Vec3 blockedAt{0};    // where he hasn't got on
    float blockedFor = 0; // s
    double lastTimeSpeaking = -4;
    bool isChatting = false;
    bool isGoingHome = false;
    bool waitingToCelebrate = false;
    bool hasGreeted = false;
    bool leavesWithCar = false;
    float turning = 0; // degrees a second, on the spot
    RoutineHandle approach, decisionRoutine, turnAndLeaveRoutine, celebrateRoutine;

    double telemetrySpawnTime = 0;
    std::string telemetryPendingOutcome;
    bool telemetryOutcomeLogged = false;

    static std::vector<BuyerController*> active; // in the order in which they came
    static int lastCelebrateIndex;
};

}
