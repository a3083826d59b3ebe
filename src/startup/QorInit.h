// Starts the game from its first scene: the terms of use, the services around the game, the economy, and on
// the very first launch all that a new player begins with. No service can keep the player out: each has a
// limited time to answer.
#pragma once

#include "engine/core/Component.h"

namespace QorMenu {
class Popup_Panel;
}

class QorInit final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    static constexpr float AdsInitTimeout = 15;

    static void DisableLogOnRelease();
    void CheckTerms();
    Routine InitFirebase();
    void InitAds();
    Routine AdsInitTimedOut();
    void OnFinishedInitAds();
    void Setup();
    void SetupFlow();
    void StartFirst();
    static void ApplyV2StartValues();
    static void LoadGameplay();

    Ref<QorMenu::Popup_Panel> Terms_Canvas;
    bool setupStarted = false;
    uint32_t adsHandler = 0;
    RoutineHandle adsTimeout;
};
