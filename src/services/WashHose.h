// The hose between the wash bay's machine and its lance: it hangs, drapes over the car, and holds whoever
// would carry the lance farther than it reaches.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

#include <memory>
#include <vector>

class Collider;
class Tube;

namespace Hearthforge {

class HoseChain;

class WashHose final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> anchor;          // where it leaves the machine
    std::vector<Ref<Collider>> sides; // walls that the lance must not pass
    float length = 5.5f;              // metres
    float maxSlack = 1.2f;            // more than the straight way needs
    float radius = 0.022f;
    float drag = 0.04f;
    Vec3 stubLocal{0.02f, 0.28f, 0.235f};    // where it meets the lance, seen from there
    Vec3 stubDirection{0.36f, 0.28f, 0.89f}; // and leaves it
    Color color{0.07f, 0.2f, 0.5f, 1};

    // As much of a step as the hose lets somebody go who holds the lance.
    static Vec3 Tether(const Vec3& move);

protected:
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    struct Wall {
        Vec3 place;
        Vec3 normal; // level, and towards the anchor
    };

    Vec3 End() const; // where it meets the lance
    void MoveOn();
    float FindFloor() const;
    void FindWalls();
    Vec3 Held(Vec3 move) const;

    std::unique_ptr<HoseChain> chain;
    std::vector<Wall> walls;
    Ref<Tube> hose;
    float clock = 0; // seconds that still have to be played
    double nextWakeCheck = 0;
};

}
