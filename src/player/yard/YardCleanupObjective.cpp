#include "player/yard/YardCleanupObjective.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "meta/WayWithCar.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "startup/Analytics/Telemetry.h"

#include <fmt/format.h>

using namespace Hearthforge;

void YardCleanupObjective::Start()
{
    Prefs::SetInt(PENDING_KEY, 1);
}

YardCleanupObjective::Progress YardCleanupObjective::Count()
{
    Progress progress;
    for (const ItemToMaintainScript* piece : Find::All<ItemToMaintainScript>(true)) {
        if (!piece->isTutorialCount || piece->PlayerPrefKey.empty())
            continue;
        // What is cleaned has hidden itself; only with its yard it is out of the game.
        const SceneObject* yard = piece->Object().Parent();
        if (yard && !yard->IsActive())
            continue;
        ++progress.total;
        progress.cleaned += Prefs::Has(piece->PlayerPrefKey);
    }
    return progress;
}

std::string YardCleanupObjective::Message(int32_t cleaned, int32_t total)
{
    return fmt::format("{} {}/{}", Texts::Get("Tutorial00"), cleaned, total);
}

void YardCleanupObjective::Refresh()
{
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (!hud || Prefs::GetInt(PENDING_KEY) != 1 || WayWithCar::IsLeading())
        return;
    const Progress progress = Count();
    if (progress.cleaned < progress.total) {
        hud->ShowStickyNotification(Message(progress.cleaned, progress.total));
        return;
    }
    Prefs::Delete(PENDING_KEY);
    Prefs::Save();
    Telemetry::OnboardingStep("yard_cleaned");
    hud->HideStickyNotification();
    if (progress.total > 0 && FPSHandRotator::Instance && !FPSArms::IsHandsFull())
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
}
