// The place of an interface element: a rectangle told relative to that of its parent.
//
// The anchors are points of the parent, 0 to 1 from its lower left corner. Where both are one point, the
// rectangle keeps its size; where they lie apart, it stretches with the parent. The pivot, 0 to 1 of the
// rectangle itself, is where the scene object stands; turning and scaling go about it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <array>

struct Area {
    Vec2 min{0};
    Vec2 max{0};

    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    bool Contains(const Vec2& point) const
    {
        return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
    }
    bool operator==(const Area&) const = default;
};

class Rectangle final : public Component {
    MEMBERS_BY_NAME

public:
    const Vec2& AnchorMin() const { return anchorMin; }
    const Vec2& AnchorMax() const { return anchorMax; }
    const Vec2& Pivot() const { return pivot; }
    void SetAnchors(const Vec2& min, const Vec2& max);
    void SetAnchor(const Vec2& point) { SetAnchors(point, point); }
    void SetPivot(const Vec2& newPivot);

    // From the anchors to the pivot, and what the size has beyond the anchors' distance.
    const Vec2& Position() const { return position; }
    const Vec2& SizeDelta() const { return sizeDelta; }
    void SetPosition(const Vec2& newPosition);
    void SetSizeDelta(const Vec2& delta);

    // From each anchor to the corner beside it.
    void SetOffsets(const Vec2& min, const Vec2& max);

    void Place(const Vec2& newAnchorMin, const Vec2& newAnchorMax, const Vec2& newPosition,
               const Vec2& newSizeDelta);
    void SetSize(const Vec2& size); // whatever the anchors are
    void Stretch(float inset = 0);  // fills the parent

    const Vec2& Size() const { return size; }
    Area LocalArea() const { return {-size * pivot, size * (Vec2(1) - pivot)}; } // about the pivot
    std::array<Vec3, 4> WorldCorners() const; // from the lower left one, clockwise
    Vec2 WorldToLocal(const Vec3& point) const;

    Rectangle* ParentRectangle() const;

    // Works out size and place anew, and those of all below when the size has changed.
    void Settle();

protected:
    void OnCreated() override { Settle(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMovedInTree(SceneObject* formerParent, KeepPose kept) override;

private:
    void SettleBelow();

    Vec2 anchorMin{0.5f};
    Vec2 anchorMax{0.5f};
    Vec2 pivot{0.5f};
    Vec2 position{0};
    Vec2 sizeDelta{100};
    Vec2 size{0};
};
