// Shows the hour of the game's clock in the sky, whatever the hours of sunrise and sunset.
#pragma once

#include "engine/core/Component.h"

class DayNightVisuals final : public Component {
    MEMBERS_BY_NAME

public:
    static float ToSkyHour(float gameHour, float sunRise, float sunSet);

protected:
    void OnFrame() override;
};
