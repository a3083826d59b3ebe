#include "engine/ui/Rectangle.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutPass.h"

KIND(Rectangle, Component)
{
    FIELD(anchorMin);
    FIELD(anchorMax);
    FIELD(pivot);
    FIELD(position);
    FIELD(sizeDelta);
}

// Groups around it close the gap that a hidden element leaves.
void Rectangle::OnEnabled()
{
    Settle();
    LayoutPass::Mark(Object());
}

void Rectangle::OnDisabled()
{
    LayoutPass::Mark(Object());
}

void Rectangle::OnMovedInTree(SceneObject* formerParent, KeepPose kept)
{
    if (const Rectangle* parent = ParentRectangle(); parent && kept == KeepPose::World) {
        const Vec2 between = glm::mix(anchorMin, anchorMax, pivot);
        position = Vec2(Object().LocalPosition()) - parent->size * (between - parent->pivot);
        sizeDelta = size - parent->size * (anchorMax - anchorMin);
    }
    Settle();
    LayoutPass::Mark(Object());
    Canvas::NoteChange(Object());
    if (formerParent && formerParent != Object().Parent())
        LayoutPass::Mark(*formerParent);
}

Rectangle* Rectangle::ParentRectangle() const
{
    const SceneObject* parent = Object().Parent();
    return parent ? parent->Get<Rectangle>() : nullptr;
}

void Rectangle::SetAnchors(const Vec2& min, const Vec2& max)
{
    anchorMin = min;
    anchorMax = max;
    Settle();
}

void Rectangle::SetPivot(const Vec2& newPivot)
{
    if (newPivot == pivot)
        return;
    pivot = newPivot;
    Settle();
    SettleBelow();
    if (IsActiveAndEnabled())
        Canvas::NoteChange(Object());
}

void Rectangle::SetPosition(const Vec2& newPosition)
{
    position = newPosition;
    Settle();
}

void Rectangle::SetSizeDelta(const Vec2& delta)
{
    sizeDelta = delta;
    Settle();
}

void Rectangle::SetOffsets(const Vec2& min, const Vec2& max)
{
    sizeDelta = max - min;
    position = min + sizeDelta * pivot;
    Settle();
}

void Rectangle::Place(const Vec2& newAnchorMin, const Vec2& newAnchorMax, const Vec2& newPosition,
                      const Vec2& newSizeDelta)
{
    anchorMin = newAnchorMin;
    anchorMax = newAnchorMax;
    position = newPosition;
    sizeDelta = newSizeDelta;
    Settle();
}

void Rectangle::SetSize(const Vec2& newSize)
{
    const Rectangle* parent = ParentRectangle();
    SetSizeDelta(newSize - (parent ? parent->size * (anchorMax - anchorMin) : Vec2(0)));
}

void Rectangle::Stretch(float inset)
{
    anchorMin = Vec2(0);
    anchorMax = Vec2(1);
    SetOffsets(Vec2(inset), Vec2(-inset));
}

void Rectangle::Settle()
{
    const Rectangle* parent = ParentRectangle();
    const Vec2 parentSize = parent ? parent->size : Vec2(0);
    const Vec2 newSize = parentSize * (anchorMax - anchorMin) + sizeDelta;
    if (parent) {
        // Where the object stands: from the parent's pivot to the point between the anchors, and on.
        const Vec2 between = glm::mix(anchorMin, anchorMax, pivot);
        const Vec2 place = parentSize * (between - parent->pivot) + position;
        Object().SetLocalPosition({place.x, place.y, Object().LocalPosition().z});
    }
    if (newSize == size)
        return;
    size = newSize;
    if (IsActiveAndEnabled()) // what comes alive is a change by itself
        Canvas::NoteChange(Object());
    LayoutPass::NoteResized(*this);
    SettleBelow();
}

void Rectangle::SettleBelow()
{
    Object().ForEachChild([](SceneObject& child) {
        if (Rectangle* rectangle = child.Get<Rectangle>())
            rectangle->Settle();
    });
}

std::array<Vec3, 4> Rectangle::WorldCorners() const
{
    const Area area = LocalArea();
    return {Object().PointToWorld({area.min.x, area.min.y, 0}),
            Object().PointToWorld({area.min.x, area.max.y, 0}),
            Object().PointToWorld({area.max.x, area.max.y, 0}),
            Object().PointToWorld({area.max.x, area.min.y, 0})};
}

Vec2 Rectangle::WorldToLocal(const Vec3& point) const
{
    return Vec2(Object().PointToLocal(point));
}
