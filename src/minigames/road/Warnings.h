// Tells a driver how he did in the small tests of the road, and counts what he was warned of. It outlives
// scenes: each warning counts once.
#pragma once

#include "engine/core/Component.h"

#include <map>

class AudioSource;
class Label;

class Warnings final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Warnings> instance;

    // A popup for each test that was passed, or failed.
    Ref<SceneObject> PoliceCheckupPopupComplete, PoliceCheckupFailed, RailroadCheckupPopupComplete,
        RailroadCheckupFailed, RockPopupComplete, RockPopupFailed, DeerPopupComplete, DeerPopupFailed,
        ConstructionPopupComplete, ConstructionPopupFailed, CrosswalkPopupComplete, CrosswalkPopupFailed,
        SignalLeftPopupComplete, SignalLeftPopupFailed, SignalRightPopupComplete, SignalRightPopupFailed,
        StopPopupComplete, StopPopupFailed, TrafficPopupComplete, TrafficPopupFailed, SlowDownComplete,
        SlowDownFailed, LightsOnPopupPassed, SpeedGatePassedPopup, SpeedGateFailedPopup;
    Ref<SceneObject> SeatBeltWarning;
    Ref<Label> TotalWarningsTxt, GateGoldBonusTxt, GateSpeedTxt;
    Ref<AudioSource> chime;
    bool SeatBeltOn = false;
    bool SeatBeltCheckedOnce = false, SeatBeltFailed = false;
    bool RockTriggered = false, DeerTriggered = false;
    int32_t warningsNbr = 0;

    void Show(const Ref<SceneObject>& popup);   // for 3 seconds, in place of another
    void Remind(const Ref<SceneObject>& popup); // shows it unless he has heard it lately
    void CheckSeatBelt();
    void RocksFailTrigger();
    void DeerFailTrigger();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void Count();
    void HideCount();
    static Routine Hide(Ref<SceneObject> popup);

    Ref<SceneObject> shown; // the last one
    std::map<const SceneObject*, double> remindedAt;
};
