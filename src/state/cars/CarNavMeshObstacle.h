// Lets people walk around a car that stands still: sizes its obstacle by the car's footprint.
#pragma once

#include "engine/core/Component.h"

class NavObstacle;

class CarNavMeshObstacle final : public Component {
    MEMBERS_BY_NAME

public:
    float sidePadding = 0.1f;
    float depthBelowRoot = 1.5f; // down to the ground, however the car stands on it

    static CarNavMeshObstacle* Ensure(SceneObject& car);
    void Fit();

protected:
    void OnStarted() override;

private:
    Ref<NavObstacle> obstacle;
};
