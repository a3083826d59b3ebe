// The shaft of light before a headlight: seen while the car has its low beams on.
#pragma once

#include "engine/core/Component.h"

class CarController;
class Drawable;

class Kelt_Lightshaft final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<CarController> carController;
    Ref<Drawable> mRenderer;
};
