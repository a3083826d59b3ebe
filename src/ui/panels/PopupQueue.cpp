#include "ui/panels/PopupQueue.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/ui/Taps.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Progress.h"
#include "store/IapsPopup.h"
#include "trading/BuyerController.h"
#include "trading/KeyHandover.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/panels/PanelLoader.h"

#include <algorithm>

using Hearthforge::AdvancedGameManager;
using Hearthforge::GameCanvas;

KIND(PopupQueue, Component) {}

Ref<PopupQueue> PopupQueue::instance;

namespace {

// Reporting must never stop a popup.
template <class Do>
void Report(Do&& action)
{
    try {
        action();
    } catch (const std::exception& failure) {
        Log::Warning("PopupQueue offer telemetry: {}", failure.what());
    }
}

void ReportOffer(const SceneObject& popup, const std::optional<std::string>& trigger)
{
    Report([&] {
        const std::string offer =
            popup.Get<IapsPopup>() ? "" : IapTelemetryRelay::OfferIdOf(&popup); // the store
        if (!offer.empty())
            Telemetry::OfferShown(offer, trigger.value_or("session_start"));
    });
}

}

PopupQueue& PopupQueue::Instance()
{
    if (!instance)
        SceneObject::Create("PopupQueue")->Add<PopupQueue>();
    return *instance;
}

void PopupQueue::OnCreated()
{
    instance = this;
}

void PopupQueue::Show(SceneObject* popup, Action beforeShow, std::optional<std::string> offerTrigger)
{
    if (!popup)
        return;
    PopupQueue& queue = Instance();
    if (queue.IsOpen(popup) ||
        std::ranges::any_of(queue.pending, [popup](const Entry& entry) { return entry.Is(popup); }))
        return;
    if (!offerTrigger)
        offerTrigger = GuessOfferTrigger();
    queue.Enqueue({popup, {}, std::move(beforeShow), std::move(offerTrigger), {}});
}

void PopupQueue::Show(PanelHandle handle, Action beforeShow, std::optional<std::string> offerTrigger,
                      Action onLoadFailed)
{
    if (IsFirstSessionOffer(handle.Id()))
        return;
    PopupQueue& queue = Instance();
    if (queue.IsOpen(handle.Instance()) ||
        std::ranges::any_of(queue.pending, [handle](const Entry& entry) { return entry.Is(handle); }))
        return;
    if (!offerTrigger)
        offerTrigger = GuessOfferTrigger(handle.Id());
    queue.Enqueue({{}, handle, std::move(beforeShow), std::move(offerTrigger), std::move(onLoadFailed)});
}

void PopupQueue::Enqueue(Entry entry)
{
    if (entry.handle && !entry.handle->IsLoaded())
        entry.handle->PreloadAsync();
    pending.push_back(std::move(entry));
    TryShowNext();
}

void PopupQueue::ShowNow(SceneObject* popup, Kind kind)
{
    if (!popup)
        return;
    PopupQueue& queue = Instance();
    std::erase_if(queue.pending, [popup](const Entry& entry) { return entry.Is(popup); });
    if (!queue.IsOpen(popup))
        queue.open.push_back({popup, kind == Kind::AskedFor});
    if (popup->IsActiveItself())
        return;
    popup->SetActive(true);
    ReportOffer(*popup, GuessOfferTrigger());
}

void PopupQueue::ShowNow(PanelHandle handle)
{
    std::erase_if(Instance().pending, [handle](const Entry& entry) { return entry.Is(handle); });
    ShowNow(handle.Load());
}

void PopupQueue::OnFrame()
{
    const size_t closed =
        std::erase_if(open, [](const Shown& each) { return !each.popup || !each.popup->IsActiveItself(); });
    if (closed > 0)
        Taps::OnLookedAway();
    if (closed > 0 && open.empty())
        nextShowTime = Clock::UnscaledTime() + DelayBetweenPopups;
    TryShowNext();
}

void PopupQueue::TryShowNext()
{
    if (!open.empty() || pending.empty() || Clock::UnscaledTime() < nextShowTime || IsPlayerBusy() ||
        CarController::ActivePlayerCar) // nothing lies over the road
        return;
    const std::optional<PanelHandle> handle = pending.front().handle;
    if (handle && PanelLoader::IsLoading(handle->Id()))
        return;

    Entry entry = std::move(pending.front());
    pending.pop_front();
    SceneObject* popup = entry.popup.Get();
    if (!popup && handle)
        popup = handle->Load();
    if (!popup)
        return HandleMissing(std::move(entry));

    open.push_back({popup, popup->IsActiveItself()});
    if (popup->IsActiveItself()) // the player opened it meanwhile
        return;
    if (entry.beforeShow)
        entry.beforeShow();
    popup->SetActive(true);
    Taps::Rest(popup);
    ReportOffer(*popup, entry.offerTrigger);
}

void PopupQueue::HandleMissing(Entry entry)
{
    if (entry.handle && entry.loadAttempts + 1 < MaxLoadAttempts) {
        ++entry.loadAttempts;
        pending.push_front(std::move(entry));
        nextShowTime = Clock::UnscaledTime() + LoadRetryDelay;
    } else if (entry.onLoadFailed)
        entry.onLoadFailed();
}

bool PopupQueue::IsOpen(const SceneObject* popup) const
{
    return popup && std::ranges::any_of(open, [popup](const Shown& each) { return each.popup == popup; });
}

bool PopupQueue::AnyOpen()
{
    return instance && !instance->open.empty();
}

bool PopupQueue::AnyUnasked()
{
    return instance && std::ranges::any_of(instance->open, [](const Shown& each) {
               return !each.isAskedFor && each.popup && each.popup->IsActiveItself();
           });
}

bool PopupQueue::IsIdle()
{
    return !AnyOpen() && (!instance || instance->pending.empty()) && !IsPlayerBusy();
}

bool PopupQueue::IsPlayerBusy()
{
    const Hearthforge::HeroPlayerScript* hero = Hearthforge::HeroPlayerScript::Instance.Get();
    return DPLoadScreen::IsShown() || Clock::Scale() < 0.01f ||
           PanelHandle(PanelId::PausePopup).activeSelf() || (hero && hero->AreEyesShut()) ||
           KeyHandover::Busy() || Hearthforge::BuyerController::AnyInSaleFinale() ||
           (GameCanvas::Instance && GameCanvas::Instance->isPaused) ||
           (AdvancedGameManager::Instance &&
            AdvancedGameManager::Instance->CurrentMode != AdvancedGameManager::Mode::Free);
}

bool PopupQueue::IsFirstSessionOffer(PanelId id)
{
    const bool isOffer = id == PanelId::ExoticPack || id == PanelId::FirstPack || id == PanelId::ProPack ||
                         id == PanelId::StarterPack;
    return isOffer && QorPlayerPref::SessionNumber.Get() <= 1;
}

std::optional<std::string> PopupQueue::GuessOfferTrigger()
{
    return GameCanvas::Instance ? std::nullopt : std::optional<std::string>("session_start");
}

std::optional<std::string> PopupQueue::GuessOfferTrigger(PanelId id)
{
    if (!GameCanvas::Instance)
        return "session_start";
    if (id == PanelId::ExoticPack)
        return "offer_chain";
    if (id == PanelId::FirstPack || id == PanelId::StarterPack)
        return Progress::AwaitsOffers.Exists() ? "session_start" : "tutorial_end";
    if (id == PanelId::ProPack) {
        const std::string& source = Telemetry::NextStoreSource;
        return source == "insufficient_coins" || source == "insufficient_gems" ? "insufficient_funds"
                                                                               : "menu";
    }
    return std::nullopt;
}
