// The tutorial's first evening: once his car is on sale it gets dark before the player's eyes, and he can go
// home.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "trading/KeyHandover.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>

using Hearthforge::GameCanvas;

static constexpr float DuskSeconds = 5;

void TutorialV2::NoteFirstListing()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock)
        return;
    if (!FirstCarListed() && Listed())
        SetFirstCarListed();
    if (FirstCarListed() && !evening && !clock->isDark)
        evening = StartRoutine(Evening());
}

static bool IsBusy()
{
    const Ref<SceneObject>& price = GameCanvas::Instance->PanelPutOnSale;
    return (price && price->IsActive()) || KeyHandover::Busy();
}

Routine TutorialV2::Evening()
{
    co_await Wait::Until([] { return !IsBusy(); });
    co_await Wait::Seconds(0.8f);

    GameCanvas& hud = *GameCanvas::Instance;
    const bool isInside = DealershipDoor::IsPlayerInsideBuilding();
    if (isInside || hud.UpgradeMenuObj.activeInHierarchy() || hud.LaptopPopup.activeInHierarchy()) {
        co_await Fade(0, 1, 0.35f);
        hud.UpgradeMenuObj.SetActive(false);
        hud.LaptopPopup.SetActive(false);
        hud.ResetPlayerTouch();
        co_await Wait::Frame();
        if (isInside)
            DealershipDoor::Instance->TryMovePlayerOut("nightfall", false);
        co_await Wait::Seconds(0.2f);
        co_await Fade(1, 0, 0.5f);
    }

    DayNightManager& clock = *DayNightManager::Instance;
    const float from = clock.time, to = float(EconomyService::Profile().time.dayEnd - 0.01) * 3600;
    for (float part = 0; from < to && part < 1;) {
        part = std::min(part + Clock::GameFrame() / DuskSeconds, 1.0f);
        clock.time = glm::mix(from, to, Space::SmoothStep(part));
        co_await Wait::Frame();
    }
    if (clock.time < to) // somebody has set it back
        clock.ForceNight10PM();
    co_await Wait::Until([&clock] { return clock.isDark; });
}

// Over everything, in real time.
Routine TutorialV2::Fade(float from, float to, float seconds)
{
    constexpr int Order = 32000;
    if (!fade) {
        SceneObject* overlay = SceneObject::Create("TutorialFadeV2", &Object());
        overlay->Add<Rectangle>();
        overlay->Add<Canvas>()->order = Order;
        SceneObject* black = SceneObject::Create("Black", overlay);
        black->Add<Rectangle>()->Stretch();
        fade = black->Add<Picture>();
        fade->takesTouches = false;
    }
    for (float part = 0; part < 1;) {
        part = std::min(part + Clock::UnscaledFrame() / seconds, 1.0f);
        fade->SetColor({0, 0, 0, glm::mix(from, to, part)});
        co_await Wait::Frame();
    }
}
