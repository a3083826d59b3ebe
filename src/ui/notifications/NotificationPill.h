// The pill that shows a message: the elements it is made of, and how they share its width.
//
// A line that stays is large and has its place in the HUD. News hangs in one small line from the screen's
// upper edge, which every page leaves free, so it never covers what is used right then.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "ui/notifications/NotificationItem.h"

#include <string_view>

class CanvasGroup;
class Label;
class Picture;
class Rectangle;
struct Area;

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
    Ref<CanvasGroup> group;
    Ref<Picture> shadow, ring, back, circle, icon, bar;
    Ref<Label> title;
    Badge chip, count, more;

    void Build(std::string_view font);
    void Refresh(const NotificationItem& item, size_t waiting);
    void Place();
    void ThickenBar(float part); // up to twice its height

private:
    struct Form;
    static const Form Large, News;

    void Take(const Form& newForm);
    Area Room() const; // for the pill, in the whole screen
    void Layout();
    void FitTitle(float room);
    Badge MakeBadge(std::string_view name, float pad, const Color& fill, const Color& text);

    const Form* form = nullptr;
    float placedWidth = -1; // of the slot at the last layout
};
