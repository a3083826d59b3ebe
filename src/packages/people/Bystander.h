// Somebody on foot in the way of a car that is driven: he steps aside, and whoever is too slow is pushed. The
// car feels nothing of him.
//
// Whoever stood at a place of his own goes back to it afterwards.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Component.h"

#include <optional>
#include <vector>

class Body;

class Bystander final : public Component {
    MEMBERS_BY_NAME

public:
    static void MakeWayFor(const Body& car);            // in each step of a car that is driven
    static bool IsTaken(const Vec3& place);             // by a car, so that nobody can stand there
    static bool IsMakingWay(const SceneObject& person); // he makes way for one

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Notice(const Body& newCar, const Bounds& newShape);
    void LetGo();
    void StepAside(const Body& car);
    void GoBack();
    bool Walk(const Vec3& way); // false: there is no room
    void TurnTo(const Vec3& way);
    void ShowSpeed(float speed);

    std::vector<Ref<const Body>> cars; // that come at him; he makes way for the first
    Bounds shape;                      // of that one, in its own space
    double noticedAt = 0;
    float side = 0; // of the car, to which he steps: -1 left, 1 right

    std::optional<Pose> home;
    Vec3 leftAt{0}; // by this; others may move him, too
};
