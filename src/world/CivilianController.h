// Somebody of the town who goes about, rests a while where he gets to, and stops for a word with the player.
// In the evening he goes home.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class Animator;
class Drawable;
class NavAgent;

class CivilianController final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<NavAgent> agent;
    std::string Name;
    Ref<Animator> animator;
    std::vector<std::string> Conversations;

    void SpeakwithHero();
    void GoToHome(const SceneObject& homeDoor);
    void OutFromHome();
    void GoSomewhere();
    bool IsStrolling() const;
    void WalkOn(const Vec3& place, const SceneObject& newTarget); // as if he had come there by himself

protected:
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    Routine SetTargetAndWalk();
    void Walk(float speed);
    void StartWalk();
    bool IsSpeaking() const;
    void FaceHero();
    void Arrive();
    void KeepOutOfPicture();

    RoutineHandle rest;
    Ref<SceneObject> target;
    bool hasPath = false;
    double lastCheckTime = -1; // of the last arrival
    double LastTimeSpeking = -100;
    bool isGoingHome = false;          // or at home
    std::vector<Ref<Drawable>> unseen; // while he would hide the car that the player looks at
};
