#include "engine/ui/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <cmath>

KIND(ScrollView, PointerReceiver)
{
    FIELD(content);
    FIELD(isHorizontal);
    FIELD(isVertical);
    FIELD(wheelStep);
    FIELD(onScrolled);
}

Vec2 ScrollView::HiddenSize() const
{
    const Rectangle* window = content ? content->ParentRectangle() : nullptr;
    return window ? glm::max(content->Size() - window->Size(), Vec2(0)) : Vec2(0);
}

// The lower left corners' distance tells how far the content is moved, whatever its anchors are.
Vec2 ScrollView::NormalizedPosition() const
{
    const Vec2 hidden = HiddenSize();
    const Rectangle* window = content ? content->ParentRectangle() : nullptr;
    if (!window)
        return {0, 1};
    const Vec2 corner =
        Vec2(content->Object().LocalPosition()) + content->LocalArea().min - window->LocalArea().min;
    return {hidden.x > 0 ? std::clamp(-corner.x / hidden.x, 0.0f, 1.0f) : 0,
            hidden.y > 0 ? std::clamp(-corner.y / hidden.y, 0.0f, 1.0f) : 1};
}

void ScrollView::SetNormalizedPosition(const Vec2& position)
{
    const Vec2 missing = (NormalizedPosition() - glm::clamp(position, Vec2(0), Vec2(1))) * HiddenSize();
    if (missing != Vec2(0))
        content->SetPosition(content->Position() + missing);
}

void ScrollView::Move(const Vec2& way)
{
    if (!content)
        return;
    const Vec2 hidden = HiddenSize();
    const Vec2 before = NormalizedPosition();
    const Vec2 part = way * Vec2(isHorizontal, isVertical) / glm::max(hidden, Vec2(1));
    SetNormalizedPosition(before - part);
    if (NormalizedPosition() != before)
        onScrolled.Raise();
    else
        speed = Vec2(0);
}

void ScrollView::OnPressed(const Pointer& /*pointer*/)
{
    isHeld = true;
    speed = draggedInFrame = Vec2(0);
}

void ScrollView::OnReleased(const Pointer& /*pointer*/)
{
    isHeld = false;
}

void ScrollView::OnDragged(const Pointer& pointer)
{
    const Canvas* canvas = Canvas::Of(Object());
    if (!canvas)
        return;
    const Vec2 way = pointer.movement / canvas->Scale();
    draggedInFrame += way;
    Move(way);
}

void ScrollView::OnScrolled(const Pointer& /*pointer*/, float notches)
{
    Move(isVertical ? Vec2(0, -notches * wheelStep) : Vec2(notches * wheelStep, 0));
}

void ScrollView::OnFrame()
{
    const float frame = Clock::UnscaledFrame();
    if (isHeld) {
        // The speed with which it will be let go: that of the last few hundredths of a second.
        const float share = 1 - std::exp(-frame * 40);
        speed = glm::mix(speed, draggedInFrame / std::max(frame, 0.001f), share);
        draggedInFrame = Vec2(0);
        return;
    }
    if (speed == Vec2(0))
        return;
    Move(speed * frame);
    speed *= std::exp(-4 * frame);
    if (glm::length(speed) < 10)
        speed = Vec2(0);
}
