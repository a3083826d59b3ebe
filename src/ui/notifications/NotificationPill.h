// The pill that shows a message: the elements it is made of, and how they share its width.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "ui/notifications/NotificationItem.h"

#include <string_view>

class CanvasGroup;
class Label;
class Picture;
class Rectangle;

class NotificationPill final : public Component {
    MEMBERS_BY_NAME

public:
    // A small pill right of the title.
    struct Badge {
        Ref<Rectangle> rect;
        Ref<Picture> back;
        Ref<Label> text;
        float height = 32;
        float pad = 10; // on each side of the text

        void Show(std::string_view newText); // empty: hidden
        float Width() const;
    };

    Ref<Rectangle> root; // the whole screen
    Ref<Rectangle> slot; // the room for the pill
    Ref<Rectangle> body; // the pill itself
    Ref<Rectangle> left; // the neighbours in the HUD
    Ref<Rectangle> right;
    Ref<Rectangle> plate; // of a panel, at the right edge: while it is open the pill keeps clear of it
    Ref<CanvasGroup> group;
    Ref<Picture> shadow, ring, circle, icon, bar;
    Ref<Label> title;
    Badge chip, count, more;

    void Build(std::string_view font);
    void Refresh(const NotificationItem& item, size_t waiting);
    void Place(); // between its neighbours

    static constexpr float BarBottom = 3;
    static constexpr float BarTop = 6;
    static constexpr float BarInset = 30;

private:
    void Layout();
    void FitTitle(float room);
    Badge MakeBadge(std::string_view name, float pad, const Color& back, const Color& text);

    float placedWidth = -1; // of the slot at the last layout
};
