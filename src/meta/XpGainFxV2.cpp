#include "meta/XpGainFxV2.h"

#include "economy/ProgressionV2.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

using Hearthforge::AudioManager;
using Hearthforge::GameCanvas;

KIND(XpGainFxV2, Component)
{
    FIELD(badge);
    FIELD(label);
}

// Real seconds
static constexpr float PopSeconds = 0.35f;
static constexpr float HoldSeconds = 0.4f;
static constexpr float FlySeconds = 0.55f;
static constexpr float FillSeconds = 0.6f; // of a whole bar
// Units
static constexpr float Height = 80, TextStart = 84, TextEnd = 26;
static constexpr float ArcHeight = 60;

Ref<XpGainFxV2> XpGainFxV2::instance;

bool XpGainFxV2::Pending()
{
    return instance && (instance->playing || !instance->queue.empty());
}

XpGainFxV2::Standing XpGainFxV2::StandingAt(int64_t total)
{
    const Economy::LevelProgress progress =
        Economy::ProgressionV2::FromTotal(EconomyService::Profile(), total);
    return {progress.level, progress.into, progress.need};
}

XpGainFxV2* XpGainFxV2::Make()
{
    const SceneObject* model = Content::Template("parts/xp_gain");
    SceneObject* made = model ? model->Instantiate(&GameCanvas::Instance->Object()) : nullptr;
    return made ? made->Get<XpGainFxV2>() : nullptr;
}

void XpGainFxV2::Play(int32_t xp, int32_t totalBefore)
{
    if (!GameCanvas::Instance || !GameCanvas::Instance->xpBar)
        return;
    if (!instance)
        instance = Make();
    if (!instance)
        return;
    const Gain gain{xp, StandingAt(totalBefore), StandingAt(int64_t(totalBefore) + xp)};
    if (!Pending())
        instance->Hold(gain.before);
    instance->queue.push_back(gain);
    if (!instance->playing)
        instance->StartRoutine(instance->Run());
}

void XpGainFxV2::Hold(const Standing& standing)
{
    shown = standing;
    holding = true;
}

void XpGainFxV2::OnLateFrame()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    if (!holding || !hud || !hud->xpBar)
        return;
    hud->xpBar->SetRange(0, float(shown.need));
    hud->xpBar->SetValue(float(shown.into));
    if (hud->levelText)
        hud->levelText->SetText(fmt::format("Lv. {}", shown.level));
    if (hud->xpText)
        hud->xpText->SetText(fmt::format("{} / {}", shown.into, shown.need));
}

static bool CanBeSeen()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    return hud && hud->xpBar && hud->xpBar->Object().IsActive() && PopupQueue::IsIdle();
}

Routine XpGainFxV2::Run()
{
    playing = true;
    while (!queue.empty() && GameCanvas::Instance) {
        while (!CanBeSeen())
            co_await Wait::Frame();
        co_await Wait::Seconds(0.2f);
        const Gain gain = queue.front();
        queue.pop_front();
        co_await Fly(gain);
        if (!queue.empty())
            Hold(gain.after);
    }
    playing = false;
    holding = false;
    if (GameCanvas::Instance)
        GameCanvas::Instance->UpdateStatus();
}

// Beyond its end and back.
static float EaseOutBack(float part)
{
    const float left = part - 1;
    return 1 + 2.7f * left * left * left + 1.7f * left * left;
}

static Vec2 BarCenter(const Slider& bar, const Rectangle& sky)
{
    const Area area = bar.Get<Rectangle>()->LocalArea();
    const Vec3 inWorld = bar.Object().PointToWorld(Vec3(area.Center(), 0));
    return Vec2(sky.Object().PointToLocal(inWorld)) - sky.LocalArea().Center();
}

Routine XpGainFxV2::Fly(Gain gain)
{
    Hold(gain.before);
    label->SetText(fmt::format("+{} XP", gain.xp));
    badge->SetSizeDelta({label->PreferredSize().x + TextStart + TextEnd, Height});
    badge->Object().SetActive(true);

    const Rectangle& sky = *Get<Rectangle>();
    const Vec2 from{0, 0.12f * sky.LocalArea().Size().y};
    const Vec2 to = BarCenter(*GameCanvas::Instance->xpBar, sky);
    const Vec2 over = (from + to) * 0.5f + Vec2(0, ArcHeight);
    badge->SetPosition(from);
    for (float t = 0; t < PopSeconds; t += Clock::UnscaledFrame()) {
        badge->Object().SetLocalScale(Vec3(EaseOutBack(t / PopSeconds)));
        co_await Wait::Frame();
    }
    badge->Object().SetLocalScale(Vec3(1));
    co_await Wait::RealSeconds(HoldSeconds);
    for (float t = 0; t < FlySeconds; t += Clock::UnscaledFrame()) {
        const float u = t / FlySeconds;
        const float f = std::clamp(3 * u * u - 2 * u * u * u, 0.0f, 1.0f);
        badge->SetPosition((1 - f) * (1 - f) * from + 2 * f * (1 - f) * over + f * f * to);
        badge->Object().SetLocalScale(Vec3(1 - 0.65f * f));
        co_await Wait::Frame();
    }
    badge->Object().SetActive(false);

    if (!GameCanvas::Instance)
        co_return;
    GameCanvas::Instance->Show_SpendGetExperience(gain.xp);
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Experience();
    if (gain.after.level > gain.before.level) {
        co_await Fill(gain.before, gain.before.need, 0.5f);
        co_await Fill({gain.after.level, 0, gain.after.need}, gain.after.into, 0.5f);
    } else
        co_await Fill(gain.before, gain.after.into, 1);
}

Routine XpGainFxV2::Fill(Standing from, int32_t to, float share)
{
    const float length = share * FillSeconds;
    const Ref<SceneObject> bar = GameCanvas::Instance ? &GameCanvas::Instance->xpBar->Object() : nullptr;
    const Vec3 scale = bar ? bar->LocalScale() : Vec3(1);
    for (float t = 0; t < length && bar; t += Clock::UnscaledFrame()) {
        const float left = 1 - t / length;
        const float part = 1 - left * left * left;
        Hold({from.level, from.into + int32_t(std::lrint(part * float(to - from.into))), from.need});
        bar->SetLocalScale(scale * (1 + 0.08f * std::sin(std::numbers::pi_v<float> * t / length)));
        co_await Wait::Frame();
    }
    if (bar)
        bar->SetLocalScale(scale);
    Hold({from.level, to, from.need});
}
