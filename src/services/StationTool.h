// A tool that hangs at its station until the player takes it in his hand: a lance, a nozzle.
//
// Using it again puts it back, and so does whatever takes the player away from it: a car, another tool, a
// long way.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

class SceneObject;

namespace Hearthforge {

class StationTool {
public:
    StationTool(const StationTool&) = delete;
    StationTool& operator=(const StationTool&) = delete;

    bool isHolding = false; // in the player's hand
    Ref<SceneObject> hand;  // which is seen then

protected:
    StationTool() = default;
    ~StationTool() = default;

    void NotePlace(const SceneObject& tool);          // where it hangs
    bool Take(SceneObject& tool, const Pose& inHand); // from the eyes; false: his hands are full
    bool WasTakenWithin(double seconds) const;
    static constexpr double ToBeSure = 1.5; // seconds, in which one taps twice to take it
    void HangUp(SceneObject& tool);         // or wherever else he lets go of it

    bool IsOutOfReach(const SceneObject& tool, float reach) const; // or he needs his hands
    bool DoesPlayerFaceItsPlace() const;

private:
    Ref<SceneObject> initialParent;
    Pose initialPose;
    double takenAt = 0;
};

}
