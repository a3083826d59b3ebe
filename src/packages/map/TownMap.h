// The map of the town in an interface element: the chart turns and moves under whom it follows, and what lies
// ahead of him is above.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Rectangle;

class TownMap final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> followed;
    Ref<Rectangle> chart; // the picture of the town, north up
    Ref<Rectangle> north; // goes round the rim

    Vec2 chartFrom{0}; // the picture's lower left corner in the town
    Vec2 chartTo{1};
    float metersAcross = 150; // what the element shows of the town

    Ref<SceneObject> goal;
    Ref<Rectangle> goalMark; // over the goal, or at the rim on the way there

protected:
    void OnLateFrame() override;

private:
    void MarkGoal(const Vec3& from, const Quat& turn, float unitsPerMeter, float radius) const;
};
