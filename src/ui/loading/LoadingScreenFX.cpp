#include "ui/loading/LoadingScreenFX.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

#include <cmath>
#include <numbers>

RECORD(LoadingScreenFX::Bill)
{
    FIELD(rect);
    FIELD(image);
    FIELD(front);
    FIELD(back);
    FIELD(size);
    FIELD(lane);
    FIELD(speed);
    FIELD(offset);
    FIELD(tumble);
    FIELD(angle);
}
KIND(LoadingScreenFX, Component)
{
    FIELD(picture);
    FIELD(zoomFrom);
    FIELD(zoomTo);
    FIELD(zoomSeconds);
    FIELD(glints);
    FIELD(glintPeriod);
    FIELD(bills);
    FIELD(billAspect);
}

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

float Fraction(float value)
{
    return value - std::floor(value);
}

}

const PropertyId LoadingScreenFX::LoadingT("_LoadingT");
double LoadingScreenFX::clockStart = -1;

void LoadingScreenFX::OnEnabled()
{
    if (clockStart < 0)
        clockStart = Clock::UnscaledTime();
    start = clockStart;
    glintGroups.clear();
    for (const Ref<Rectangle>& glint : glints)
        if (glint) {
            glintGroups.push_back(glint->Object().GetOrAdd<CanvasGroup>());
            glintGroups.back()->SetAlpha(0);
        }
}

void LoadingScreenFX::OnDisabled()
{
    ShaderGlobals::SetFloat(LoadingT, 0);
}

void LoadingScreenFX::OnFrame()
{
    const float time = float(Clock::UnscaledTime() - start);
    ShaderGlobals::SetFloat(LoadingT, time);
    Zoom(time);
    for (const Bill& bill : bills)
        Fly(bill, time);
    for (size_t i = 0; i < glintGroups.size(); ++i)
        Flash(i, time);
}

void LoadingScreenFX::Zoom(float time)
{
    if (!picture)
        return;
    const float rest = 1 - std::clamp(time / zoomSeconds, 0.0f, 1.0f);
    picture->Object().SetLocalScale(Vec3(glm::mix(zoomFrom, zoomTo, 1 - rest * rest)));
}

void LoadingScreenFX::Fly(const Bill& bill, float time) const
{
    const Rectangle* parent = bill.rect ? bill.rect->ParentRectangle() : nullptr;
    if (!parent)
        return;
    const float part = Fraction(bill.offset + bill.speed * time);
    const float phase = bill.offset * 37;
    const Vec2 place(1.3f * part - 0.15f,
                     bill.lane + 0.035f * std::sin(0.9f * time + phase) - 0.08f * (part - 0.5f));
    const float width = parent->Size().x * bill.size;
    bill.rect->Place(place, place, Vec2(0), Vec2(width, width / billAspect));

    const float spin = phase + Turn * bill.tumble * time;
    const Quat rotation = Space::FromEuler({45 * std::sin(spin), 100 * std::sin(0.37f * spin + 1.3f),
                                            20 * std::sin(0.45f * time + phase) + bill.angle});
    bill.rect->Object().SetLocalRotation(rotation);
    if (bill.image && bill.front && bill.back)
        bill.image->SetSprite((rotation * Space::Forward).z >= 0 ? bill.front : bill.back);
}

// One after the other, each for a quarter of the period.
void LoadingScreenFX::Flash(size_t index, float time)
{
    CanvasGroup* group = glintGroups[index].Get();
    if (!group)
        return;
    const float part = Fraction(time / glintPeriod - float(index) / float(glintGroups.size()));
    const float strength = part < 0.25f ? std::sin(2 * Turn * part) : 0;
    group->SetAlpha(strength);
    group->Object().SetLocalScale(Vec3(0.4f + 0.6f * strength));
    group->Object().SetLocalRotation(Space::FromEuler({0, 0, 40 * time + 23 * float(index)}));
}
