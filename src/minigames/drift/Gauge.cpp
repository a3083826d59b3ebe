#include "minigames/drift/Gauge.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

KIND(Gauge, Component)
{
    FIELD(minMaxReading);
    FIELD(minMaxValue);
}
KIND(DigitalGauge, Gauge)
{
    FIELD(fillImage);
}
KIND(SlicedBarGauge, Gauge)
{
    FIELD(fillRect);
    FIELD(minVisible);
}

void Gauge::SetValue(float value)
{
    const float range = minMaxValue.y - minMaxValue.x;
    const float part = range == 0 ? 0 : std::clamp((value - minMaxValue.x) / range, 0.0f, 1.0f);
    reading = glm::mix(minMaxReading.x, minMaxReading.y, part);
}

void DigitalGauge::SetValue(float value)
{
    Gauge::SetValue(value);
    if (fillImage)
        fillImage->SetFillAmount(Value());
}

void SlicedBarGauge::SetValue(float value)
{
    Gauge::SetValue(value);
    if (!fillRect)
        return;
    const float part = std::clamp(Value(), 0.0f, 1.0f);
    fillRect->SetAnchors(fillRect->AnchorMin(), {part, fillRect->AnchorMax().y});
    fillRect->Object().SetActive(part > minVisible);
}
