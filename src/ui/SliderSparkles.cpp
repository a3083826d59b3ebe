#include "ui/SliderSparkles.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"

#include <cmath>

KIND(SliderSparkles, PointerReceiver)
{
    FIELD(fill);
    FIELD(knobRing);
    FIELD(knobGlow);
    FIELD(knob);
    FIELD(sparkleLayer);
    FIELD(sparkleSprite);
    FIELD(colors);
    FIELD(poolSize);
    FIELD(sparklesPerPixel);
    FIELD(idleSparklesPerSecond);
    OPERATION(Burst);
}

namespace {

constexpr float LongestStep = 0.05f;
constexpr int PressBurst = 6;

float Between(float from, float to)
{
    return Random::Shared().Between(from, to);
}

Vec2 InDisc()
{
    const float angle = glm::radians(Between(0, 360));
    return Vec2(std::cos(angle), std::sin(angle)) * std::sqrt(Between(0, 1));
}

}

void SliderSparkles::OnCreated()
{
    slider = Get<Slider>();
    for (int32_t i = 0; i < poolSize; ++i) {
        SceneObject* object = SceneObject::Create("Sparkle", &sparkleLayer->Object());
        object->SetActive(false);
        auto* area = object->Add<Rectangle>();
        area->SetAnchor(sparkleLayer->Pivot());
        auto* image = object->Add<Picture>();
        image->SetSprite(sparkleSprite);
        image->takesTouches = false;
        pool.push_back({area, image});
    }
}

void SliderSparkles::OnEnabled()
{
    for (const Sparkle& sparkle : pool)
        sparkle.rt->Object().SetActive(false);
    held = false;
    pending = 0;
    knobScale = 1;
    lastKnobX = KnobInLayer().x;
}

Vec2 SliderSparkles::KnobInLayer() const
{
    return sparkleLayer->WorldToLocal(knob->Object().Position());
}

void SliderSparkles::OnPressed(const Pointer& /*pointer*/)
{
    held = true;
    lastKnobX = KnobInLayer().x;
    Burst(PressBurst);
}

void SliderSparkles::OnReleased(const Pointer& /*pointer*/)
{
    held = false;
}

void SliderSparkles::Burst(int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        Spawn(0);
}

void SliderSparkles::OnLateFrame()
{
    const float step = std::min(Clock::UnscaledFrame(), LongestStep);
    ShowKnob(step);
    if (held)
        ThrowWhileHeld(step);
    for (Sparkle& sparkle : pool)
        if (sparkle.rt->Object().IsActiveItself())
            Fly(sparkle, step);
}

void SliderSparkles::ShowKnob(float step)
{
    const float value = slider->NormalizedValue();
    fill->SetFillAmount(value);
    const Color color = colors.At(value);
    knobRing->SetColor(color);

    const float goal = held ? 1.15f : 1;
    knobScale = glm::mix(knobScale, goal, Motion::Approach(18, step));
    if (std::abs(knobScale - goal) < 0.001f) // a knob at rest costs nothing
        knobScale = goal;
    if (knob->Object().LocalScale() != Vec3(knobScale))
        knob->Object().SetLocalScale(Vec3(knobScale));

    const float glow = held ? 0.55f + 0.15f * float(std::sin(9 * Clock::UnscaledTime())) : 0.25f;
    const float before = knobGlow->GetColor().a;
    float alpha = glm::mix(before, glow, Motion::Approach(12, step));
    if (!held && std::abs(alpha - glow) < 0.002f)
        alpha = glow;
    knobGlow->SetColor({color.r, color.g, color.b, alpha});
}

void SliderSparkles::ThrowWhileHeld(float step)
{
    const float x = KnobInLayer().x;
    pending += sparklesPerPixel * std::abs(x - lastKnobX) + step * idleSparklesPerSecond;
    for (; pending >= 1; --pending)
        Spawn(x >= lastKnobX ? 1.0f : -1.0f);
    lastKnobX = x;
}

// Away from the way the knob goes, and up.
void SliderSparkles::Spawn(float direction)
{
    const auto free =
        std::ranges::find_if(pool, [](const Sparkle& each) { return !each.rt->Object().IsActiveItself(); });
    if (free == pool.end())
        return;
    Color color = colors.At(slider->NormalizedValue());
    const float white = Between(0.2f, 0.6f);
    for (float* part : {&color.r, &color.g, &color.b})
        *part = glm::mix(*part, 1.0f, white);
    color.a = 0;
    free->image->SetColor(color);
    free->age = 0;
    free->life = Between(0.45f, 0.8f);
    free->size = Between(10, 22);
    free->spin = Between(-240, 240);
    free->velocity.x = Between(-50, 50) - Between(40, 140) * direction;
    free->velocity.y = Between(60, 190);
    free->rt->SetPosition(KnobInLayer() + InDisc() * 16.0f);
    free->rt->Object().SetLocalRotation(Space::FromEuler({0, 0, Between(0, 90)}));
    free->rt->Object().SetActive(true);
}

void SliderSparkles::Fly(Sparkle& sparkle, float step)
{
    sparkle.age += step;
    const float part = sparkle.age / sparkle.life;
    SceneObject& object = sparkle.rt->Object();
    if (part >= 1) {
        object.SetActive(false);
        return;
    }
    sparkle.velocity = (sparkle.velocity - Vec2(0, 120 * step)) * (1 - 2.5f * step);
    sparkle.rt->SetPosition(sparkle.rt->Position() + sparkle.velocity * step);
    object.SetLocalRotation(object.LocalRotation() * Space::FromEuler({0, 0, sparkle.spin * step}));
    sparkle.rt->SetSize(Vec2(sparkle.size * (1 - part * part)));
    sparkle.image->SetAlpha(part < 0.15f ? part / 0.15f : 1 - (part - 0.15f) / 0.85f);
}
