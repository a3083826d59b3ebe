// One lamp of a car. It shines by what the car does; where it has a real light on its object, that too.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

enum class CarLightType : int32_t { HeadLight, HighBeam, Brake, Reverse, Tail };

class CarLight final : public Component {
    MEMBERS_BY_NAME

public:
    CarLightType type = CarLightType::HeadLight;

    bool IsOn() const;

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void StandAtTheCarsEnd();
    void Shine(bool isOn);

    bool isShining = false;
};

ENUM_NAMES(CarLightType, {"HeadLight", CarLightType::HeadLight}, {"HighBeam", CarLightType::HighBeam},
           {"Brake", CarLightType::Brake}, {"Reverse", CarLightType::Reverse}, {"Tail", CarLightType::Tail});
