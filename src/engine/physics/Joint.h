// Ties a body to another: it may turn within limits about the point where they are joined, and not come off.
//
// It holds while both bodies are on, each time from where they are then.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>

class Body;
class btGeneric6DofSpring2Constraint;

class Joint final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Body> connectedBody;
    Vec3 anchor{0}; // in this object's space
    Vec3 lowestAngle{0};
    Vec3 highestAngle{0}; // degrees about each axis; the same as the lowest: it can't turn

    Joint();
    ~Joint() override;

    void Refresh(); // after a change of the fields above while the joint is alive
    static void LetGoOf(Body& body);

protected:
    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

private:
    bool CanTie() const;
    void Tie();

    std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;
};
