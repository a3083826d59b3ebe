// The dials of the car that the player drives.
#pragma once

#include "engine/core/Component.h"

class Label;
class Rectangle;

enum class DashboardMode : uint8_t { Full, Customization }; // while a car is being changed it has no dials

class CarDashboard final : public Component {
    MEMBERS_BY_NAME

public:
    static DashboardMode Mode;

    Ref<Label> speed, unit, gear;
    Ref<Rectangle> needle;                   // of the revs
    float needleFrom = 135, needleTo = -135; // degrees, at 0 and at nine thousand

protected:
    void OnFrame() override;

private:
    void Write(Ref<Label> label, const std::string& text);
};
