// The ground on which cars are tried: the keys take another car, hook the one behind on, or start afresh.
#pragma once

#include "engine/core/Component.h"

class CarController;
class Label;

class DrivingGround final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> start;   // where cars begin
    Ref<CarController> towed; // stands ready to be hooked on
    Ref<Label> title;
    int32_t car = 5;

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void TakeCar(int number);
    void HookOn();
    void ShowTitle();

    Ref<CarController> driven;
};
