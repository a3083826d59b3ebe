// A value between two bounds, moved by a finger along a line.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

class Rectangle;

enum class SliderDirection : uint8_t { Right, Left, Up, Down }; // in which the value grows
ENUM_NAMES(SliderDirection, {"Right", SliderDirection::Right}, {"Left", SliderDirection::Left},
           {"Up", SliderDirection::Up}, {"Down", SliderDirection::Down});

class Slider final : public Selectable {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> fill;   // stretched up to the value; a filled picture is filled instead
    Ref<Rectangle> handle; // anchored at the value, within its parent
    SliderDirection direction = SliderDirection::Right;
    Event<float> onValueChanged;

    float Value() const { return value; }
    float Min() const { return minValue; }
    float Max() const { return maxValue; }

    // Held to the range, then rounded where only whole numbers are allowed. A change of the range moves the
    // value into it and is told like any other.
    void SetValue(float newValue);
    void SetValueSilently(float newValue);
    void Step(float by) { SetValue(value + by); } // for buttons beside it
    void SetRange(float min, float max);
    void SetWholeNumbers(bool whole);

    float NormalizedValue() const; // 0 to 1
    void SetNormalizedValue(float part);

protected:
    void OnEnabled() override;
    void OnPressed(const Pointer& pointer) override;
    void OnDragged(const Pointer& pointer) override;
    bool WantsDrags() const override { return true; }

private:
    float Held(float wanted) const;
    void Follow(const Pointer& pointer);
    void Show() const;

    float minValue = 0;
    float maxValue = 1;
    float value = 0;
    bool wholeNumbers = false;
};
