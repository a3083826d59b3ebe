/*
 * Builds the pill out of pictures and labels and fits it to the item on show. Build makes the
 * elements once and must come before all else. Refresh then takes one of two forms, Large for a
 * standing item and News for the others, places the slot that the pill may fill, sets texts and
 * colours, and lays out title and badges within the slot's width. That width is remembered, so
 * Place can tell by itself when the room has changed and a new layout is due.
 */
#include "ui/notifications/NotificationPill.h"

#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

KIND(NotificationPill, Component) {}

namespace {

constexpr float NeighbourGap = 16;
constexpr float BadgeGap = 10;
constexpr float Ring = 3;
constexpr float ShadowSpread = 30;
constexpr float ShadowDrop = 6;

constexpr float TwoLineSize = 20;
constexpr float TwoLineMin = 13;
constexpr float TwoLineHeight = 52;
constexpr float TwoLineSpacing = 0.9f;
constexpr float SmallestTitle = 40;
constexpr float BadgeSize = 19;

constexpr float SmallestSlot = 200;
// Without neighbours.
constexpr float FreeTop = 56;
// Counted from the left edge, as FreeRight is from the right one: a root 1920 wide leaves 1920 -
// 544 - 688 = 688.
constexpr float FreeLeft = 544;
constexpr float FreeRight = 688;

constexpr float NewsHidden = 16;  // above the edge: its upper corners
constexpr float NewsMargin = 170; // on both sides, for the small map and what lies in other corners

// The enamel of all plates; the sprite darkens it within its edge.
constexpr Color PillColor{0.2f, 0.278f, 0.486f, 0.97f};
constexpr Color TextColor{1, 1, 1, 1};
constexpr Color ChipColor{0.2f, 0.278f, 0.486f, 1};
constexpr Color MoreColor = ChipColor;
constexpr Color MoreText{0.62f, 0.7f, 0.84f, 1};
constexpr Color Shadow{0, 0, 0, 0.35f};
constexpr float ErrorShadow = 0.45f;
constexpr Color NewsColor{0.063f, 0.106f, 0.235f, 1};
constexpr Color BadNewsColor{0.69f, 0.13f, 0.21f, 1};

// A name without a sprite gives the info icon, so an item with an unknown icon still shows one.
SpritePtr SpriteNamed(std::string_view name)
{
    const SpritePtr sprite = Sprites::Named("Notifications/" + std::string(name));
    return sprite ? sprite : Sprites::Named("Notifications/icon_info");
}

Rectangle* MakeElement(std::string_view name, const Ref<Rectangle>& parent)
{
    return SceneObject::Create(name, &parent->Object())->Add<Rectangle>();
}

Picture* MakePicture(std::string_view name, const Ref<Rectangle>& parent, std::string_view sprite,
                     PictureType type = PictureType::Simple)
{
    auto* picture = MakeElement(name, parent)->Object().Add<Picture>();
    picture->SetSprite(SpriteNamed(sprite));
    picture->type = type;
    picture->takesTouches = false;
    return picture;
}

Label* MakeLabel(std::string_view name, const Ref<Rectangle>& parent, std::string_view font, float size,
                 Alignment alignment)
{
    auto* label = MakeElement(name, parent)->Object().Add<Label>();
    label->font = font;
    label->fontSize = size;
    label->alignment = alignment;
    label->wraps = false;
    label->hasTags = false;
    return label;
}

// Allows a millionth of the larger value, 0.0006 at a width of 600, and a tiny fixed amount near
// 0. Rounding alone then doesn't make Place lay out again.
bool IsAbout(float value, float other)
{
    const float larger = std::max(std::abs(value), std::abs(other));
    return std::abs(value - other) < std::max(1e-6f * larger, 8 * std::numeric_limits<float>::epsilon());
}

}

// The measures of one look, before the slot's scale enlarges them. There is one object for each
// look, and the code tells them apart by address.
struct NotificationPill::Form {
    float magnified;
    float height;
    float circle, icon;
    float padLeft, iconGap, padRight;
    float titleMax, titleMin;
    bool mayWrap;
    float lift; // of what is in it, from its middle
    float barInset, barBottom, barTop;

    // From the left edge of the body: 8 + 44 + 14 = 66 in Large, 14 + 32 + 12 = 58 in News.
    float TitleStart() const { return padLeft + circle + iconGap; }
};

const NotificationPill::Form NotificationPill::Large{.magnified = 1.5f, // one reads it from the sofa
                                                     .height = 60,
                                                     .circle = 44,
                                                     .icon = 30,
                                                     .padLeft = 8,
                                                     .iconGap = 14,
                                                     .padRight = 26,
                                                     .titleMax = 25,
                                                     .titleMin = 18,
                                                     .mayWrap = true,
                                                     .lift = 0,
                                                     .barInset = 30,
                                                     .barBottom = 3,
                                                     .barTop = 6};
// The upper 16 of its 58 units lie beyond the edge, so the negative lift moves icon, title and
// badges down towards the middle of what can be seen.
const NotificationPill::Form NotificationPill::News{.magnified = 1,
                                                    .height = 58,
                                                    .circle = 32,
                                                    .icon = 22,
                                                    .padLeft = 14,
                                                    .iconGap = 12,
                                                    .padRight = 26,
                                                    .titleMax = 27,
                                                    .titleMin = 12,
                                                    .mayWrap = false,
                                                    .lift = -5.5f,
                                                    .barInset = 14,
                                                    .barBottom = 0,
                                                    .barTop = 4};

// A badge without text is switched off, and Layout then gives it neither room nor a gap.
void NotificationPill::Badge::Show(std::string_view newText)
{
    text->SetText(newText);
    rect->Object().SetActive(!newText.empty());
}

// Never narrower than it is high, however short the text.
float NotificationPill::Badge::Width() const
{
    return std::max(height, text->PreferredSize().x + 2 * pad);
}

// The slot is the room that the pill may use; the body within it gets only the width that its
// contents need. The title comes before the badges, since MakeBadge takes the font from it.
void NotificationPill::Build(std::string_view font)
{
    root = Get<Rectangle>();
    slot = MakeElement("Slot", root);
    // Matches Place, which puts the slot at the left end of a line through the pill's middle.
    slot->SetPivot({0, 0.5f});
    body = MakeElement("Pill", slot);
    group = body->Object().Add<CanvasGroup>();
    group->blocksTouches = false;

    shadow = MakePicture("Shadow", body, "pill_shadow", PictureType::Sliced);
    shadow->Area().Stretch();
    // 30 more on each side, then 6 down: it reaches 36 below the body and 24 above it.
    shadow->Area().SetOffsets({-ShadowSpread, -ShadowSpread - ShadowDrop},
                              {ShadowSpread, ShadowSpread - ShadowDrop});
    ring = MakePicture("Ring", body, "pill_bg", PictureType::Sliced);
    ring->Area().Stretch(-Ring);
    back = MakePicture("Back", body, "pill_bg", PictureType::Sliced);
    back->Area().Stretch();
    bar = MakePicture("Timer", body, "band_white", PictureType::Filled);
    bar->Area().SetAnchors({0, 0}, {1, 0});

    const Vec2 leftMiddle(0, 0.5f);
    circle = MakePicture("Circle", body, "pill_circle");
    circle->Area().SetAnchor(leftMiddle);
    icon = MakePicture("Icon", &circle->Area(), "icon_info");
    icon->keepsAspect = true;

    title = MakeLabel("Title", body, font, Large.titleMax, Alignment::Left);
    title->SetColor(TextColor);
    title->Area().SetAnchor(leftMiddle);
    title->Area().SetPivot(leftMiddle);

    chip = MakeBadge("Chip", 12, ChipColor, TextColor);
    count = MakeBadge("Count", 10, {}, TextColor);
    more = MakeBadge("More", 10, MoreColor, MoreText);

    body->Object().SetActive(false);
    // Place divides by the form's scale, so a form must be taken first. As the body is inactive by
    // now, Place only sets the slot, and the first layout waits for Refresh.
    Take(Large);
    Place();
}

// Sets what depends on the form alone and returns at once if it is the same, so Refresh may call
// it each time. Place and Layout have to follow, as slot and title still have the measures of the
// old form.
void NotificationPill::Take(const Form& newForm)
{
    if (form == &newForm)
        return;
    form = &newForm;
    slot->Object().SetLocalScale(Vec3(form->magnified));
    back->SetSprite(form == &News ? Sprites::Named("round16") : SpriteNamed("pill_bg"));
    circle->Area().SetPosition({form->padLeft + form->circle / 2, form->lift});
    circle->Area().SetSizeDelta(Vec2(form->circle));
    icon->Area().SetSizeDelta(Vec2(form->icon));
    ThickenBar(0);
}

// The bar grows upwards only, as its lower offset stays: with a part of 0.5 the top goes from 4 to
// 6 in News.
void NotificationPill::ThickenBar(float part)
{
    bar->Area().SetOffsets({form->barInset, form->barBottom}, {-form->barInset, form->barTop * (1 + part)});
}

// The badge starts switched off until Show gives it a text. It hangs on the left edge of the body,
// from where Layout counts its position.
NotificationPill::Badge NotificationPill::MakeBadge(std::string_view name, float pad, const Color& fill,
                                                    const Color& text)
{
    Badge badge;
    badge.pad = pad;
    badge.back = MakePicture(name, body, "band_pill", PictureType::Sliced);
    badge.back->SetColor(fill);
    badge.rect = &badge.back->Area();
    badge.rect->SetAnchor({0, 0.5f});
    badge.text = MakeLabel("Text", badge.rect, title->font, BadgeSize, Alignment::Center);
    badge.text->SetColor(text);
    badge.text->Area().Stretch();
    badge.rect->Object().SetActive(false);
    return badge;
}

// The form comes first because the room depends on it, and Layout last because it measures the
// texts set here. Place may already lay out with the old texts if the width has changed; the last
// call replaces that.
void NotificationPill::Refresh(const NotificationItem& item, size_t waiting)
{
    const Color color = StyleOf(item.kind).color;
    const bool isError = item.kind == NotificationKind::Error;
    Take(item.standing ? Large : News);
    Place();
    // An error among the news colours the whole back, while a standing one keeps the usual back
    // and gets a ring.
    back->SetColor(item.standing ? PillColor : isError ? BadNewsColor : NewsColor);
    ring->SetEnabled(isError && item.standing);
    ring->SetColor(color);
    shadow->SetColor(isError ? Color{color.r, color.g, color.b, ErrorShadow} : Shadow);
    circle->SetColor(color);
    icon->SetSprite(SpriteNamed("icon_" + item.icon));
    title->SetText(item.title);

    chip.Show(item.chip);
    count.Show(item.count > 1 ? fmt::format("×{}", item.count) : "");
    count.back->SetColor(color);
    more.Show(waiting > 0 && !item.standing ? fmt::format("+{}", waiting) : "");

    // News always has the bar. A standing item has it only with a progress, and 0 is one, as -1
    // stands for none.
    bar->SetEnabled(!item.standing || item.progress >= 0);
    bar->SetColor(color);
    Layout();
}

// The badges are measured first, and the title gets what they leave. In Large, with a slot of 500
// and one badge 50 wide, that is 500 - 66 - 60 - 26 = 348. A title of 200 then makes the body 352
// wide, and the middle of the badge lies at 66 + 200 + 10 + 25 = 301.
void NotificationPill::Layout()
{
    // The width that this layout is made for. Place compares with it, and would lay out at each
    // call if it weren't kept.
    placedWidth = slot->Size().x;
    const std::array<const Badge*, 3> badges{&chip, &count, &more};
    float badgeRoom = 0;
    for (const Badge* badge : badges)
        if (badge->rect->Object().IsActiveItself())
            badgeRoom += badge->Width() + BadgeGap;

    // The minimum keeps the room above zero when the badges use up a narrow slot.
    FitTitle(std::max(SmallestTitle, placedWidth - form->TitleStart() - badgeRoom - form->padRight));
    const float titleWidth = title->Area().Size().x - 2;
    body->SetSizeDelta({badgeRoom + titleWidth + form->TitleStart() + form->padRight, form->height});

    float x = form->TitleStart() + titleWidth + BadgeGap;
    for (const Badge* badge : badges) {
        if (!badge->rect->Object().IsActiveItself())
            continue;
        const float width = badge->Width();
        badge->rect->SetSizeDelta({width, badge->height});
        badge->rect->SetPosition({x + width / 2, form->lift});
        x += width + BadgeGap;
    }
}

// On one line as large as it fits; a line that stays may have several, which are smaller.
void NotificationPill::FitTitle(float room)
{
    // The label still has the size and wrapping of the last text, so the search starts anew from
    // the largest size.
    title->wraps = false;
    title->lineSpacing = 1;
    title->fontSize = form->titleMax;
    float width = title->PreferredSize().x;
    while (width > room && title->fontSize > form->titleMin) {
        --title->fontSize;
        width = title->PreferredSize().x;
    }
    // Several lines start at 20, although the single one went down to 18, and shrink to 13 at the
    // least until they fit into 52 of the 60 units of height.
    if (width > room && form->mayWrap) {
        title->wraps = true;
        title->lineSpacing = TwoLineSpacing;
        title->fontSize = TwoLineSize;
        while (title->PreferredSize(room).y > TwoLineHeight && title->fontSize > TwoLineMin)
            --title->fontSize;
        width = room;
    }
    title->Mark();
    title->Area().SetPosition({form->TitleStart(), form->lift});
    // The label is 2 wider than its text, and Layout takes the 2 off again; change both together.
    title->Area().SetSizeDelta({width + 2, form->height});
}

// Gives a line and not a box: both ends have the height of the pill's middle, and only the width
// between them counts.
Area NotificationPill::Room() const
{
    const Area area = root->LocalArea();
    if (form == &News) {
        // 16 - 29 puts the middle 13 below the upper edge, so the pill reaches from 16 above it to
        // 42 below.
        const float middle = area.max.y + NewsHidden - News.height / 2;
        return {{area.min.x + NewsMargin, middle}, {area.max.x - NewsMargin, middle}};
    }
    Vec2 start(area.min.x + FreeLeft, area.max.y - FreeTop);
    float end = area.max.x - FreeRight;
    // Takes the place between the neighbours only if both are there. Their corners go through
    // world space, as they needn't share the root's coordinates. The height is that of the left
    // one's right edge; the right one only sets the end.
    if (left && right) {
        const auto ofLeft = left->WorldCorners(), ofRight = right->WorldCorners();
        start = root->WorldToLocal((ofLeft[2] + ofLeft[3]) * 0.5f) + Vec2(NeighbourGap, 0);
        end = root->WorldToLocal(ofRight[0]).x - NeighbourGap;
    }
    return {start, {end, start.y}};
}

// May be called again and again: the slot is touched only if its position or size differs, and a
// layout follows only for an active body whose width has changed.
void NotificationPill::Place()
{
    const Area room = Room();
    const Vec2 position = room.min - root->LocalArea().Center();
    // The slot's scale enlarges it again, so the width is divided by it: a room of 600 gives 400
    // in Large. The minimum applies before that, so a room of 150 counts as 200.
    const Vec2 size(std::max(SmallestSlot, room.Size().x) / form->magnified, form->height);
    if (position != slot->Position() || size != slot->SizeDelta())
        slot->Place(slot->AnchorMin(), slot->AnchorMax(), position, size);
    if (body->Object().IsActiveItself() && !IsAbout(slot->Size().x, placedWidth))
        Layout();
}
