#include "engine/ui/Slider.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Taps.h"

#include <algorithm>

KIND(Slider, Selectable)
{
    FIELD(minValue);
    FIELD(maxValue);
    FIELD(wholeNumbers);
    FIELD(value);
    FIELD(direction);
    FIELD(fill);
    FIELD(handle);
    FIELD(onValueChanged);
    OPERATION(SetValue);
    OPERATION(Step);
}

float Slider::Held(float wanted) const
{
    const float held = std::clamp(wanted, std::min(minValue, maxValue), std::max(minValue, maxValue));
    return wholeNumbers ? RoundHalfToEvenSingle(held) : held;
}

void Slider::SetValue(float newValue)
{
    const float before = value;
    SetValueSilently(newValue);
    if (value != before)
        onValueChanged.Raise(value);
}

void Slider::SetValueSilently(float newValue)
{
    value = Held(newValue);
    Show();
}

void Slider::SetRange(float min, float max)
{
    minValue = min;
    maxValue = max;
    SetValue(value);
    Show();
}

void Slider::SetWholeNumbers(bool whole)
{
    wholeNumbers = whole;
    SetValue(value);
}

float Slider::NormalizedValue() const
{
    return maxValue != minValue ? std::clamp((value - minValue) / (maxValue - minValue), 0.0f, 1.0f) : 0;
}

void Slider::SetNormalizedValue(float part)
{
    SetValue(glm::mix(minValue, maxValue, part));
}

void Slider::Show() const
{
    const int axis = direction == SliderDirection::Up || direction == SliderDirection::Down ? 1 : 0;
    const bool isReversed = direction == SliderDirection::Left || direction == SliderDirection::Down;
    const float place = isReversed ? 1 - NormalizedValue() : NormalizedValue();
    if (handle) {
        Vec2 min = handle->AnchorMin(), max = handle->AnchorMax();
        min[axis] = max[axis] = place;
        handle->SetAnchors(min, max);
    }
    if (!fill)
        return;
    if (Picture* picture = fill->Get<Picture>(); picture && picture->type == PictureType::Filled) {
        picture->SetFillAmount(NormalizedValue());
        return;
    }
    Vec2 min = fill->AnchorMin(), max = fill->AnchorMax();
    min[axis] = isReversed ? place : 0;
    max[axis] = isReversed ? 1 : place;
    fill->SetAnchors(min, max);
}

void Slider::Follow(const Pointer& pointer)
{
    Canvas* canvas = Canvas::Of(Object());
    const Rectangle* track = handle ? handle->ParentRectangle() : Get<Rectangle>();
    if (!IsInteractable() || !canvas || !track)
        return;
    const Vec2 place =
        track->WorldToLocal(canvas->Root().FromScreen(pointer.position)) - track->LocalArea().min;
    const int axis = direction == SliderDirection::Up || direction == SliderDirection::Down ? 1 : 0;
    const float part = std::clamp(place[axis] / std::max(track->Size()[axis], 1.0f), 0.0f, 1.0f);
    const bool isReversed = direction == SliderDirection::Left || direction == SliderDirection::Down;
    const float before = value;
    SetNormalizedValue(isReversed ? 1 - part : part);
    if (value != before)
        Taps::OnLookedAway();
}

void Slider::OnEnabled()
{
    Selectable::OnEnabled();
    Show();
}

void Slider::OnPressed(const Pointer& pointer)
{
    Selectable::OnPressed(pointer);
    Follow(pointer);
}

void Slider::OnDragged(const Pointer& pointer)
{
    Follow(pointer);
}
