#include "meta/ExitCarButtonHint.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "meta/SoftSprite.h"
#include "meta/TutorialGlowV2.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "town/WorldMapRoute.h"

#include <algorithm>
#include <cmath>
#include <numbers>

KIND(ExitCarButtonHint, Component) {}

static constexpr Stored<int32_t> UsesKey{"ExitCarButtonUses"};
static constexpr int32_t ExitsToLearn = 10;

static bool IsNewToIt()
{
    return UsesKey.Get() < ExitsToLearn;
}

void ExitCarButtonHint::OnCreated()
{
    Get<Button>()->onClick.Add(this, [] {
        if (IsNewToIt())
            UsesKey.Raise(1);
    });
}

bool ExitCarButtonHint::IsWanted()
{
    const bool isOnTheWay = WorldMapRoute::instance && WorldMapRoute::instance->HasRoute();
    return !isOnTheWay && (EconomyService::IsV2() ? TutorialV2::WantsExitHint() : IsNewToIt());
}

void ExitCarButtonHint::OnFrame()
{
    constexpr float Delay = 1, FadeInSeconds = 0.25f;
    if (!IsWanted())
        return SetHalo(0, 0);
    shownFor += Clock::UnscaledFrame();
    const float time = shownFor - Delay;
    const CanvasGroup* button = Get<CanvasGroup>(); // which fades on the way
    SetHalo(std::clamp(time / FadeInSeconds, 0.0f, 1.0f) * (button ? button->Alpha() : 1), time);
}

void ExitCarButtonHint::SetHalo(float fade, float time)
{
    constexpr float BreathSeconds = 2, MinAlpha = 0.35f, MaxAlpha = 0.9f, MaxScale = 1.08f;
    if (fade > 0)
        EnsureHalo();
    if (halo)
        halo->Object().SetActive(fade > 0);
    if (fade <= 0)
        return;
    const float breath = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * time / BreathSeconds);
    halo->Object().SetLocalScale(Vec3(glm::mix(1.0f, MaxScale, breath)));
    const Color& green = TutorialGlowV2::Green;
    halo->SetColor({green.r, green.g, green.b, glm::mix(MinAlpha, MaxAlpha, breath) * fade});
}

static const SpritePtr& HaloSprite()
{
    static const SpritePtr sprite = MakeSoftSprite("ExitCarHalo", 256, 127, [](const Vec2& place) {
        constexpr float Radius = 80, Edge = 4.8f, Soft = 16;
        const float beyond = glm::length(place) - Radius;
        return beyond < 0 ? Space::SmoothStep((beyond + Edge) / Edge)
                          : std::exp(-beyond * beyond / (Soft * Soft));
    });
    return sprite;
}

void ExitCarButtonHint::EnsureHalo()
{
    constexpr float HaloSize = 1.6f; // of the button's height
    if (halo)
        return;
    const Rectangle& button = *Get<Rectangle>();
    SceneObject* object = SceneObject::Create("ExitCarHalo", Object().Parent());
    object->Add<Rectangle>()->Place(button.AnchorMin(), button.AnchorMax(),
                                    button.Position() + (Vec2(0.5f) - button.Pivot()) * button.Size(),
                                    button.Size() + button.Size().y * (HaloSize - 1));
    halo = object->Add<Picture>();
    halo->SetSprite(HaloSprite());
    halo->type = PictureType::Sliced; // round at its ends, however wide the button is
    halo->borderScale = HaloSprite()->border.x / (button.Size().y * HaloSize / 2);
    halo->takesTouches = false;
    object->SetSiblingIndex(Object().SiblingIndex());
}
