// How well the tyres of the player's car hold the road, in each driving style for itself.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Label;
class Slider;

namespace RCCExtensions {

enum class BehaviourType : int32_t { Simulation, Racing, Drift, SemiArcade, Fun }; // as DrivingStyle has them

class RCCGripSlider final : public Component {
    MEMBERS_BY_NAME

public:
    std::string simulationTextLabel = "Grip";
    std::string driftTextLabel = "Drift grip";
    Ref<Label> text;
    Ref<Slider> slider;
    BehaviourType type = BehaviourType::Simulation;

    void Restart();
    void OnChange(float value);

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    float Grip() const;         // that a car has without the slider
    float* OffsetOfCar() const; // none while nobody drives
};

}
