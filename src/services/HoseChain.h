// A hose as a chain of points that hangs between its two ends, drapes over whatever is there, and is dragged
// along.
//
// Both ends and their neighbours are held; the others move freely. A step asks for no memory.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Math.h"

#include <array>

class Collider;
class SceneObject;

namespace Hearthforge {

class HoseChain {
public:
    static constexpr int Segments = 32, Last = Segments;
    static constexpr float Step = 1.0f / 60; // seconds
    using Points = std::array<Vec3, Segments + 1>;

    struct Ends {
        Vec3 start; // whence it hangs down
        Vec3 end;
        Vec3 leaving; // the direction in which it leaves that one
    };

    explicit HoseChain(const SceneObject& toolAtItsEnd) : tool(toolAtItsEnd) {} // that isn't in its way

    float radius = 0.022f;
    float drag = 0.04f; // of the speed, in a step
    float floor = 0;    // it falls no lower

    void Hang(const Vec3& start, const Vec3& end, float sag);
    void MoveOn(const Ends& ends, float length);

    const Points& Places() const { return points; }
    float Length() const;
    bool IsAtRest() const { return restSteps > 30; }
    bool IsSomethingMovingNearby();

private:
    struct Thing {
        const Collider* collider;
        Bounds bounds;
        bool isSheet; // made of triangles: it has no inside
    };

    bool IsFree(int i) const { return i > 1 && i < Last - 1; }
    void Hold(int i, const Vec3& place) { points[size_t(i)] = previous[size_t(i)] = place; }
    void Fall();
    void KeepApart(int i, int k, float least, float most); // metres
    void FindNearby();
    bool IsInItsWay(const Collider& collider) const;
    void Collide();
    Vec3 PushedOut(const Thing& thing, const Vec3& point, const Vec3& came) const;
    void Sweep(); // stops what would shoot through thin walls
    void PushTo(size_t i, const Vec3& place);

    const SceneObject& tool;
    Points points{}, previous{}, stepStart{};
    float segment = 0; // length at rest
    int restSteps = 0;
    std::array<Thing, 24> nearby{};
    size_t nearbyCount = 0;
};

}
