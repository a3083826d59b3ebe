// Shows a part of something larger, moved by a finger or the wheel; let go of, it runs on and slows down.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/ui/PointerReceiver.h"

class Rectangle;

class ScrollView final : public PointerReceiver {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> content; // a child of the view or of its masked window
    bool isHorizontal = false;
    bool isVertical = true;
    float wheelStep = 120;
    Event<> onScrolled;

    // 0 to 1; upright 1 is the top and 0 the bottom.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(const Vec2& position);
    void StopMotion() { speed = Vec2(0); }
    bool HasJustRun() const; // by itself, so that nobody can have noticed yet what lies where
    double MovedAt() const { return movedAt; }
    bool IsGround() const override { return true; }

protected:
    void OnFrame() override;
    void OnPressed(const Pointer& pointer) override;
    void OnReleased(const Pointer& pointer) override;
    void OnDragged(const Pointer& pointer) override;
    void OnScrolled(const Pointer& pointer, float notches) override;
    bool WantsDrags() const override { return true; }
    bool WantsScrolls() const override { return true; }

private:
    static constexpr double Never = -100; // s

    Vec2 HiddenSize() const; // by how much the content is larger than its window
    Vec2 Corner() const;
    void Move(const Vec2& way);

    Vec2 speed{0}; // units a second
    Vec2 draggedInFrame{0};
    bool isHeld = false;
    double ranAt = Never, movedAt = Never;
};
