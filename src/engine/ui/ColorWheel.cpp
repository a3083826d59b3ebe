/*
 * Translates between a colour and a point on the disc together with a light, which are the only
 * state; Chosen works the colour out from them. A finger comes in through Follow and the slider
 * through SetLight, and both raise onColorChanged, while SetSilently does not. Show then brings
 * handle, sample and slider in line.
 */
#include "engine/ui/ColorWheel.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawnSprite.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>
#include <numbers>

KIND(ColorWheel, Selectable)
{
    FIELD(handle);
    FIELD(sample);
    FIELD(slider);
    FIELD(onColorChanged);
    OPERATION(SetLight);
}

static constexpr float Turn = 2 * std::numbers::pi_v<float>;

// Red is above, and the others follow clockwise.
static Color At(const Vec2& place, float light)
{
    const float away = std::min(glm::length(place), 1.0f), hue = std::atan2(place.x, place.y) / Turn * 6;
    const auto channel = [&](float its) {
        // The way around the circle of six, 3 at most. Up to 1 away a channel is full, from 2 on
        // it drops with the distance from the middle: hue 1 at the edge gives full red and green
        // and no blue, which is yellow.
        const float apart = std::abs(std::remainder(hue - its, 6.0f));
        return light * (1 - away * std::clamp(apart - 1, 0.0f, 1.0f));
    };
    return {channel(0), channel(2), channel(4), 1};
}

static const SpritePtr& Disc()
{
    static const SpritePtr disc = [] {
        constexpr int Size = 384;
        return DrawnSprite::Make("ColorWheel", Size, Size, [](const Vec2& point) {
            Color color = At(point * (2.0f / Size), 1);
            color.a = Size / 2 - glm::length(point);
            return color;
        });
    }();
    return disc;
}

Color ColorWheel::Chosen() const
{
    return At(place, light);
}

void ColorWheel::SetSilently(const Color& color)
{
    light = std::max({color.r, color.g, color.b});
    const float least = std::min({color.r, color.g, color.b});
    // The inverse of At: 0.8, 0.4, 0.4 has light 0.8 and lies 0.5 from the middle, straight up.
    // Black goes to the middle.
    const float away = light > 0 ? 1 - least / light : 0;
    const auto [r, g, b] = std::tuple(color.r - least, color.g - least, color.b - least);
    // Keeps grey, where all channels are equal, from dividing by zero.
    const float most = std::max(light - least, 0.0001f);
    const float hue = r >= std::max(g, b) ? (g - b) / most : g >= b ? 2 + (b - r) / most : 4 + (r - g) / most;
    isLightHis = false;
    place = Vec2(std::sin(hue / 6 * Turn), std::cos(hue / 6 * Turn)) * away;
    Show();
}

void ColorWheel::SetLight(float newLight)
{
    light = newLight;
    isLightHis = true;
    Show();
    onColorChanged.Raise();
}

void ColorWheel::OnEnabled()
{
    Selectable::OnEnabled();
    if (Picture* disc = Get<Picture>())
        disc->SetSprite(Disc());
    Show();
}

void ColorWheel::Show() const
{
    if (handle)
        handle->SetAnchor((place + 1.0f) * 0.5f);
    if (sample)
        sample->SetColor(Chosen());
    // Silently, or the slider would call SetLight in return.
    if (slider)
        slider->SetValueSilently(light);
}

void ColorWheel::OnPressed(const Pointer& pointer)
{
    Selectable::OnPressed(pointer);
    Follow(pointer);
}

void ColorWheel::Follow(const Pointer& pointer)
{
    Canvas* canvas = Canvas::Of(Object());
    const Rectangle* disc = Get<Rectangle>();
    if (!IsInteractable() || !canvas || !disc)
        return;
    const Area area = disc->LocalArea();
    const Vec2 point = disc->WorldToLocal(canvas->Root().FromScreen(pointer.position));
    place = (point - area.min) / (area.max - area.min) * 2.0f - 1.0f;
    // A finger beyond the edge is drawn back onto it, while points within stay as they are.
    place /= std::max(glm::length(place), 1.0f);
    if (!std::exchange(isLightHis, true))
        light = 1; // who points at yellow on a dark car wants yellow
    Show();
    onColorChanged.Raise();
}
