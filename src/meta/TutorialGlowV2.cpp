#include "meta/TutorialGlowV2.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/LayoutPart.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "meta/SoftSprite.h"

#include <cmath>
#include <numbers>
#include <utility>

KIND(TutorialGlowV2, Component)
{
    ORDER(5); // after whatever else moves the button
}

static constexpr float BreathSeconds = 1.2f, MinAlpha = 0.45f, MaxSwell = 0.08f, Margin = 26;

// Clear within, and a glow outside.
static const SpritePtr& SoftRect()
{
    static const SpritePtr sprite = MakeSoftSprite("TutorialHalo", 96, 44, [](const Vec2& place) {
        constexpr float Corner = 18, Straight = 4, Edge = 4, Soft = 9;
        const Vec2 beyond = glm::abs(place) - Straight;
        const float distance =
            glm::length(glm::max(beyond, Vec2(0))) + std::min(std::max(beyond.x, beyond.y), 0.0f) - Corner;
        return distance < 0 ? Space::SmoothStep(std::max((distance + Edge) / Edge, 0.0f))
                            : std::exp(-distance * distance / (Soft * Soft));
    });
    return sprite;
}

const SpritePtr& TutorialGlowV2::Ring()
{
    static const SpritePtr sprite = MakeSoftSprite("TutorialRing", 256, 0, [](const Vec2& place) {
        constexpr float Radius = 102.4f, Soft = 9;
        const float distance = (glm::length(place) - Radius) / Soft;
        return std::exp(-distance * distance);
    });
    return sprite;
}

void TutorialGlowV2::Set(SceneObject* button, bool on)
{
    if (!button)
        return;
    TutorialGlowV2* glow = button->Get<TutorialGlowV2>();
    if (!glow && on)
        glow = button->Add<TutorialGlowV2>();
    if (glow)
        glow->Switch(on);
}

void TutorialGlowV2::OnCreated()
{
    baseScale = Object().LocalScale();
}

void TutorialGlowV2::Switch(bool value)
{
    if (std::exchange(isOn, value) == value)
        return;
    time = 0;
    if (!isOn)
        Rest();
}

void TutorialGlowV2::OnDisabled()
{
    Rest();
}

void TutorialGlowV2::Rest()
{
    Object().SetLocalScale(baseScale);
    if (halo)
        halo->Object().SetActive(false);
}

void TutorialGlowV2::OnLateFrame()
{
    if (!isOn)
        return;
    EnsureHalo();
    time += Clock::UnscaledFrame();
    const float breath = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * time / BreathSeconds);
    Object().SetLocalScale(baseScale * (1 + MaxSwell * breath));
    Place(breath);
}

// Just behind the button.
void TutorialGlowV2::EnsureHalo()
{
    if (!halo) {
        SceneObject* object = SceneObject::Create(Object().Name() + "_TutorialGlow", Object().Parent());
        object->Add<Rectangle>();
        object->Add<LayoutElement>()->isIgnored = true;
        halo = object->Add<Picture>();
        halo->SetSprite(SoftRect());
        halo->type = PictureType::Sliced;
        halo->takesTouches = false;
        object->SetSiblingIndex(Object().SiblingIndex());
    }
    halo->Object().SetActive(true);
}

void TutorialGlowV2::Place(float breath) const
{
    const Rectangle& button = *Get<Rectangle>();
    const Vec2 size = button.Size() * Object().LocalScale().x;
    const Rectangle* parent = button.ParentRectangle();
    const Vec2 middle = Vec2(Object().LocalPosition()) + (Vec2(0.5f) - button.Pivot()) * size;
    Rectangle& frame = halo->Area();
    frame.SetPosition(middle - (parent ? parent->LocalArea().Center() : Vec2(0)));
    frame.SetSizeDelta(size + 2 * Margin);
    halo->SetColor({Green.r, Green.g, Green.b, glm::mix(MinAlpha, 1.0f, breath)});
}
