#include "state/PlayerStatsOpener.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "state/AudioManager.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"

#include <fmt/format.h>

#include <limits>

KIND(PlayerStatsOpener, Component)
{
    FIELD(popupPrefab);
    FIELD(newDot);
    OPERATION(Open);
}

static constexpr std::string_view SeenKey = "Stats_LastSeen";
static constexpr double SecondsBetweenChecks = 1;

std::string PlayerStatsOpener::Signature()
{
    return fmt::format("{}|{}|{}", PlayerStats::CarsSold(), PlayerStats::Day(), Progress::Level());
}

void PlayerStatsOpener::OnFrame()
{
    if (!newDot || Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + SecondsBetweenChecks;
    newDot->SetActive(Prefs::GetText(SeenKey) != Signature());
}

void PlayerStatsOpener::Open()
{
    if (!popup) {
        const auto& hud = Hearthforge::GameCanvas::Instance;
        popup = popupPrefab->Instantiate(hud ? &hud->Object() : &Object().Root());
        popup->Get<Rectangle>()->Stretch();
    }
    popup->SetSiblingIndex(std::numeric_limits<int>::max());
    popup->SetActive(true);
    Prefs::SetText(SeenKey, Signature());
    if (newDot)
        newDot->SetActive(false);
    if (Hearthforge::AudioManager::Instance)
        Hearthforge::AudioManager::Instance->Play_ButtonClick();
}
