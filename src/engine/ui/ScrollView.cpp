#include "engine/ui/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Taps.h"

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
Vec2 ScrollView::Corner() const
{
    return Vec2(content->Object().LocalPosition()) + content->LocalArea().min -
           content->ParentRectangle()->LocalArea().min;
}

Vec2 ScrollView::NormalizedPosition() const
{
    if (!content || !content->ParentRectangle())
        return {0, 1};
    const Vec2 hidden = HiddenSize();
    const Vec2 corner = Corner();
    return {hidden.x > 0 ? std::clamp(-corner.x / hidden.x, 0.0f, 1.0f) : 0,
            hidden.y > 0 ? std::clamp(-corner.y / hidden.y, 0.0f, 1.0f) : 1};
}

void ScrollView::SetNormalizedPosition(const Vec2& position)
{
    const Rectangle* window = content ? content->ParentRectangle() : nullptr;
    if (!window)
        return;
    // What fits rests at the window's upper left, also when it was longer and scrolled a moment ago.
    const Vec2 spare = glm::max(window->Size() - content->Size(), Vec2(0));
    const Vec2 wanted = Vec2(0, spare.y) - glm::clamp(position, Vec2(0), Vec2(1)) * HiddenSize();
    const Vec2 missing = (wanted - Corner()) * Vec2(isHorizontal, isVertical);
    if (glm::length(missing) > 0.01f)
        content->SetPosition(content->Position() + missing);
}

bool ScrollView::HasJustRun() const
{
    return Clock::UnscaledTime() < ranAt + Taps::TimeToNotice;
}

void ScrollView::Move(const Vec2& way)
{
    if (!content)
        return;
    const Vec2 hidden = HiddenSize();
    const Vec2 before = NormalizedPosition();
    const Vec2 part = way * Vec2(isHorizontal, isVertical) / glm::max(hidden, Vec2(1));
    SetNormalizedPosition(before - part);
    if (NormalizedPosition() == before) {
        speed = Vec2(0);
        return;
    }
    movedAt = Clock::UnscaledTime();
    onScrolled.Raise();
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
    SetNormalizedPosition(NormalizedPosition()); // the content may have become shorter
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
    const Vec2 before = NormalizedPosition();
    Move(speed * frame);
    if (NormalizedPosition() != before)
        ranAt = Clock::UnscaledTime();
    speed *= std::exp(-4 * frame);
    if (glm::length(speed) < 10)
        speed = Vec2(0);
}
