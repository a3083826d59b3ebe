#include "minigames/road/Warnings.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"

#include <fmt/format.h>

KIND(Warnings, Component)
{
    FIELD(PoliceCheckupPopupComplete);
    FIELD(PoliceCheckupFailed);
    FIELD(RailroadCheckupPopupComplete);
    FIELD(RailroadCheckupFailed);
    FIELD(RockPopupComplete);
    FIELD(RockPopupFailed);
    FIELD(DeerPopupComplete);
    FIELD(DeerPopupFailed);
    FIELD(ConstructionPopupComplete);
    FIELD(ConstructionPopupFailed);
    FIELD(CrosswalkPopupComplete);
    FIELD(CrosswalkPopupFailed);
    FIELD(SignalLeftPopupComplete);
    FIELD(SignalLeftPopupFailed);
    FIELD(SignalRightPopupComplete);
    FIELD(SignalRightPopupFailed);
    FIELD(StopPopupComplete);
    FIELD(StopPopupFailed);
    FIELD(TrafficPopupComplete);
    FIELD(TrafficPopupFailed);
    FIELD(SlowDownComplete);
    FIELD(SlowDownFailed);
    FIELD(LightsOnPopupPassed);
    FIELD(SpeedGatePassedPopup);
    FIELD(SpeedGateFailedPopup);
    FIELD(SeatBeltWarning);
    FIELD(TotalWarningsTxt);
    FIELD(GateGoldBonusTxt);
    FIELD(GateSpeedTxt);
    FIELD(chime);
    OPERATION(CheckSeatBelt);
    OPERATION(RocksFailTrigger);
    OPERATION(DeerFailTrigger);
    HANDLER(PoliceCheckupPopupShow, self.Show(self.PoliceCheckupPopupComplete));
    HANDLER(PoliceCheckupFailedShow, self.Show(self.PoliceCheckupFailed));
    HANDLER(RailroadCheckupPassPopupShow, self.Show(self.RailroadCheckupPopupComplete));
    HANDLER(RailroadCheckupFailedShow, self.Show(self.RailroadCheckupFailed));
    HANDLER(RocksPassPopupShow, self.Show(self.RockPopupComplete));
    HANDLER(RocksFailedPopupShow, self.Show(self.RockPopupFailed));
    HANDLER(DeerPassPopupShow, self.Show(self.DeerPopupComplete));
    HANDLER(DeerFailedPopupShow, self.Show(self.DeerPopupFailed));
    HANDLER(ConstructionPassPopupShow, self.Show(self.ConstructionPopupComplete));
    HANDLER(ConstructionFailedPopupShow, self.Show(self.ConstructionPopupFailed));
    HANDLER(CrosswalkPassPopupShow, self.Show(self.CrosswalkPopupComplete));
    HANDLER(CrosswalkFailedPopupShow, self.Show(self.CrosswalkPopupFailed));
    HANDLER(SignalLeftPassPopupShow, self.Show(self.SignalLeftPopupComplete));
    HANDLER(SignalLeftFailedPopupShow, self.Show(self.SignalLeftPopupFailed));
    HANDLER(SignalRightPassPopupShow, self.Show(self.SignalRightPopupComplete));
    HANDLER(SignalRightFailedPopupShow, self.Show(self.SignalRightPopupFailed));
    HANDLER(StopPassPopupShow, self.Show(self.StopPopupComplete));
    HANDLER(StopFailedPopupShow, self.Show(self.StopPopupFailed));
    HANDLER(TrafficPassPopupShow, self.Show(self.TrafficPopupComplete));
    HANDLER(TrafficFailedPopupShow, self.Show(self.TrafficPopupFailed));
    HANDLER(SlowDownPassPopupShow, self.Show(self.SlowDownComplete));
    HANDLER(SlowDownFailedPopupShow, self.Show(self.SlowDownFailed));
    HANDLER(LightsOnPassPopupShow, self.Show(self.LightsOnPopupPassed));
    HANDLER(SpeedGatePassPopupShow, self.Show(self.SpeedGatePassedPopup));
    HANDLER(SpeedGateFailPopupShow, self.Show(self.SpeedGateFailedPopup));
}

Ref<Warnings> Warnings::instance;

static constexpr float ShownFor = 3; // seconds

void Warnings::OnCreated()
{
    if (instance && instance != this) {
        Object().Destroy();
        return;
    }
    instance = this;
    Object().KeepAcrossScenes();
}

void Warnings::OnStarted()
{
    HideCount();
}

void Warnings::Show(const Ref<SceneObject>& popup)
{
    if (!popup)
        return;
    if (shown != popup)
        HudPart::Show(shown, false);
    shown = popup;
    popup->SetActive(true);
    HideCount(); // it belongs to what was told before
    if (chime)
        chime->Play();
    StartRoutine(Hide(popup));
}

// The town tests him at every other corner: nobody wants to hear the same thing there each time.
void Warnings::Remind(const Ref<SceneObject>& popup)
{
    constexpr double Patience = 600; // seconds
    const double now = Clock::GameTime();
    const auto last = remindedAt.find(popup.Get());
    if (last != remindedAt.end() && now - last->second < Patience)
        return;
    remindedAt[popup.Get()] = now;
    Show(popup);
}

Routine Warnings::Hide(Ref<SceneObject> popup)
{
    co_await Wait::Seconds(ShownFor);
    HudPart::Show(popup, false);
}

void Warnings::Count()
{
    constexpr int32_t Most = 3;
    ++warningsNbr;
    if (!TotalWarningsTxt)
        return;
    TotalWarningsTxt->SetText(fmt::format("{}/{}", warningsNbr, Most));
    TotalWarningsTxt->Object().SetActive(true);
    CancelCalls(&Warnings::HideCount);
    CallLater(&Warnings::HideCount, ShownFor);
}

void Warnings::HideCount()
{
    if (TotalWarningsTxt)
        TotalWarningsTxt->Object().SetActive(false);
}

void Warnings::CheckSeatBelt()
{
    if (std::exchange(SeatBeltCheckedOnce, true) || SeatBeltOn)
        return;
    SeatBeltFailed = true;
    Show(SeatBeltWarning);
    Count();
}

void Warnings::RocksFailTrigger()
{
    if (std::exchange(RockTriggered, true))
        return;
    Show(RockPopupFailed);
    Count();
}

void Warnings::DeerFailTrigger()
{
    if (std::exchange(DeerTriggered, true))
        return;
    Show(DeerPopupFailed);
    Count();
}
