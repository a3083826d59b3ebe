#include "ui/Confetti.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"

#include <array>
#include <cmath>
#include <numbers>

KIND(Confetti, Component)
{
    FIELD(count);
}

// Gold, red, sky, green and white.
static constexpr std::array<Color, 5> Colors{Color{1, 0.8f, 0.27f, 1}, Color{0.9f, 0.24f, 0.35f, 1},
                                             Color{0.35f, 0.82f, 1, 1}, Color{0.33f, 0.8f, 0.45f, 1},
                                             Color{1, 1, 1, 1}};

// Spread evenly, without a pattern that one sees.
static float Spread(int32_t number, float step)
{
    const float place = float(number) * step;
    return place - std::floor(place);
}

void Confetti::OnCreated()
{
    for (int32_t i = 0; i < count; ++i) {
        auto* place = SceneObject::Create("Piece", &Object())->Add<Rectangle>();
        place->SetAnchor({0, 0});
        place->SetSizeDelta({16 + 8 * Spread(i, 0.37f), 26 + 10 * Spread(i, 0.71f)});
        auto* picture = place->Object().Add<Picture>();
        picture->SetSprite(Sprites::Named("confetti"));
        picture->SetColor(Colors[size_t(i) % Colors.size()]);
        picture->takesTouches = false;
        pieces.push_back({.place = place,
                          .column = Spread(i, 0.618034f),
                          .begin = Spread(i, 0.754878f),
                          .seconds = 6 + 5 * Spread(i, 0.569840f),
                          .turns = Spread(i, 0.33f) - 0.5f});
    }
}

void Confetti::OnFrame()
{
    constexpr float Sway = 34, Beyond = 40; // units: it comes from above the edge
    time += Clock::UnscaledFrame();
    const Vec2 size = Get<Rectangle>()->Size();
    for (const Piece& each : pieces) {
        const float fall = each.begin + time / each.seconds, part = fall - std::floor(fall);
        const float swing = std::sin(2 * std::numbers::pi_v<float> * (time * 0.4f + each.column * 7));
        each.place->SetPosition(
            {each.column * size.x + Sway * swing, glm::mix(size.y + Beyond, -Beyond, part)});
        each.place->Object().SetLocalRotation(
            Space::FromEuler({0, 0, 360 * (each.column + each.turns * time) + 30 * swing}));
    }
}
