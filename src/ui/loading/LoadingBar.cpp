#include "ui/loading/LoadingBar.h"

#include "base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "ui/loading/DPLoadScreen.h"

#include <cmath>
#include <fmt/core.h>

KIND(LoadingBar, Component)
{
    FIELD(percent);
    FIELD(fillArea);
    FIELD(tip);
    FIELD(shimmer);
    FIELD(creepTo);
    FIELD(creepSeconds);
    FIELD(shimmerSeconds);
    FIELD(fadeInSeconds);
}

namespace {

constexpr float LongestStep = 0.05f;

// The sprite's ends stay half circles whatever the bar's height is.
void KeepEndsRound(Picture* image)
{
    const float height = image ? image->Area().Size().y : 0;
    if (height <= 0 || !image->GetSprite())
        return;
    const float scale = image->GetSprite()->size.y / height;
    if (std::abs(scale - image->borderScale) <= 0.001f)
        return;
    image->borderScale = scale;
    image->Mark();
}

}

void LoadingBar::OnCreated()
{
    slider = Get<Slider>();
    frame = Get<Picture>();
    if (slider && slider->fill)
        fill = slider->fill->Get<Picture>();
    group = Object().GetOrAdd<CanvasGroup>();
}

void LoadingBar::OnEnabled()
{
    shown = 0;
    elapsed = 0;
    start = Clock::UnscaledTime();
    group->SetAlpha(0);
    if (percent)
        percent->SetAlpha(0);
    Apply();
}

void LoadingBar::OnFrame()
{
    KeepEndsRound(frame.Get());
    KeepEndsRound(fill.Get());

    const float step = std::min(Clock::UnscaledFrame(), LongestStep);
    elapsed += step;
    const float opacity = std::clamp(elapsed / fadeInSeconds, 0.0f, 1.0f);
    group->SetAlpha(opacity);
    if (percent)
        percent->SetAlpha(opacity);

    const int32_t progress = DPLoadScreen::Instance().Progress();
    const float creep = creepTo * (1 - std::exp(-elapsed / creepSeconds));
    const float target = std::max(creep, float(progress));
    const float part = Motion::Approach(progress < 100 ? 4 : 12, step);
    shown = std::max(shown, glm::mix(shown, target, part));
    if (progress >= 100 && shown > 99.5f)
        shown = 100;
    Apply();
}

void LoadingBar::Apply()
{
    if (!slider)
        return;
    slider->SetValue(shown);
    const float time = float(Clock::UnscaledTime() - start);
    if (percent)
        percent->SetText(fmt::format("{:.0f}%", RoundHalfToEven(slider->Value())));
    ShowTip(slider->NormalizedValue(), time);
    ShowShimmer(time);
}

void LoadingBar::ShowTip(float part, float time) const
{
    if (!tip || !fillArea)
        return;
    const float height = fillArea->Size().y;
    tip->Place({part, 0.5f}, {part, 0.5f}, Vec2(0), {9 * height, 4 * height});
    tip->Object().SetLocalScale(Vec3(1 + 0.08f * std::sin(9 * time)));
    tip->Object().SetActive(part > 0.01f);
}

void LoadingBar::ShowShimmer(float time) const
{
    if (!shimmer)
        return;
    const float center = 1.4f * std::fmod(time / shimmerSeconds, 1.0f) - 0.2f;
    shimmer->Place({center - 0.1f, 0}, {center + 0.1f, 1}, Vec2(0), Vec2(0));
}
