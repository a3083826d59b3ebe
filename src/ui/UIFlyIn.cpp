#include "ui/UIFlyIn.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"

KIND(UIFlyIn, Component)
{
    FIELD(duration);
    FIELD(offset);
    FIELD(fromLeft);
    FIELD(easeCurve);
}

void UIFlyIn::OnCreated()
{
    rectTransform = Get<Rectangle>();
    initialPos = rectTransform->Position();
}

void UIFlyIn::OnEnabled()
{
    flight.Stop();
    flight = StartRoutine(FlyIn());
}

Routine UIFlyIn::FlyIn()
{
    const Vec2 start = initialPos + Vec2(fromLeft ? -offset : offset, 0);
    rectTransform->SetPosition(start);
    for (float part = 0; part < 1; part += Clock::GameFrame() / duration) {
        rectTransform->SetPosition(glm::mix(start, initialPos, std::clamp(easeCurve.At(part), 0.0f, 1.0f)));
        co_await Wait::Frame();
    }
    rectTransform->SetPosition(initialPos);
}
