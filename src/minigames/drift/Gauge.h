// Shows a value within bounds: as it is read, as a part of a picture, or as the length of a bar.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Picture;
class Rectangle;

class Gauge : public Component {
    MEMBERS_BY_NAME

public:
    Vec2 minMaxReading{0, 1}, minMaxValue{0, 1};

    virtual void SetValue(float value);
    float Value() const { return reading; }

private:
    float reading = 0;
};

class DigitalGauge final : public Gauge {
    MEMBERS_BY_NAME

public:
    Ref<Picture> fillImage;

    void SetValue(float value) override;
};

class SlicedBarGauge final : public Gauge {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> fillRect;
    float minVisible = 0.01f;

    void SetValue(float value) override;
};
