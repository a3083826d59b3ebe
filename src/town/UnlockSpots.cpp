/*
 * Fills the popup of a locked place and opens the place once it's paid for. Show passes in the
 * place and its level, and ShowCost draws from these. Gems lead to Unlock through the till's
 * callback; adverts are counted one by one, and ShowCost unlocks when there are enough. In the
 * second economy the ways to pay are hidden and only the level is told.
 */
#include "town/UnlockSpots.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Till.h"
#include "town/LockedSpot.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using Hearthforge::GameCanvas;
namespace Till = Hearthforge::Till;

KIND(UnlockSpots, Component)
{
    FIELD(plate);
    FIELD(title);
    FIELD(levelToUnlockTxt);
    FIELD(gemsToUnlockTxt);
    FIELD(videosToWatchToUnlockTxt);
    FIELD(view);
    FIELD(ways);
    OPERATION(BuyAndClosePopup);
    OPERATION(UnlockRewarded);
    OPERATION(ClosePopup);
}

void UnlockSpots::Show(LockedPlace place, int32_t level)
{
    const PanelHandle& panel = GameCanvas::Instance->UnlockSpotPopup;
    UnlockSpots* popup = panel.GetComponent<UnlockSpots>();
    if (!popup)
        return;
    popup->UnlockType = place;
    popup->UnlockLevel = level;
    // Goes before ShowCost, which may unlock the place at once and close the popup; activating it
    // afterwards would open it again.
    panel.SetActive(true);
    popup->ShowCost();
}

void UnlockSpots::ShowCost()
{
    const PlaceLock& lock = PlaceLock::Of(UnlockType);
    const bool isSold = !EconomyService::IsV2();
    // With 3 adverts needed and 3 seen, the place opens at no cost instead of being offered.
    if (isSold && lock.adverts.Get() >= lock.advertsNeeded)
        return Unlock("ads", 0);
    HudPart::Write(title, Texts::GetOrTerm(!isSold && lock.titleV2 ? lock.titleV2 : lock.title));
    view->SetSprite(Sprites::Named(std::string("CarTierIco/") + lock.picture));
    HudPart::Write(levelToUnlockTxt,
                   Texts::Fill(Texts::GetOrTerm("Unlocks At Level {0}"), fmt::to_string(UnlockLevel)));
    HudPart::Write(gemsToUnlockTxt, Utils::FormatPrice(lock.Gems(), false));
    HudPart::Write(videosToWatchToUnlockTxt, fmt::format("{} {}/{}", Texts::GetOrTerm("FREE UNLOCK"),
                                                         lock.adverts.Get(), lock.advertsNeeded));
    for (const Ref<SceneObject>& way : ways)
        HudPart::Show(way, isSold);
    // Without the ways to pay the plate is 150 lower, and the level's label moves down by the same
    // 150, from 234 to 84.
    plate->SetSizeDelta({plate->SizeDelta().x, isSold ? 740.0f : 590.0f});
    Rectangle& level = levelToUnlockTxt->Area();
    level.SetPosition({level.Position().x, isSold ? 234.0f : 84.0f});
}

void UnlockSpots::BuyAndClosePopup()
{
    const PlaceLock& lock = PlaceLock::Of(UnlockType);
    const int32_t price = lock.Gems();
    if (!lock.isOpen.Exists())
        Till::Sell(Hearthforge::Gems(price), {"unlock", lock.feature}, [&] { Unlock("gems", price); });
}

void UnlockSpots::UnlockRewarded()
{
    const PlaceLock& lock = PlaceLock::Of(UnlockType);
    // The number of the advert about to be shown: after one seen it's 2.
    Telemetry::NextRewardedUnlockStep = lock.adverts.Get() + 1;
    Till::SellForAdvert(*this, lock.placement, [&lock](UnlockSpots& popup) {
        // Counted only in the callback. ShowCost then shows the new number, say 2/3, or unlocks at
        // 3/3.
        lock.adverts.Set(lock.adverts.Get() + 1);
        popup.ShowCost();
    });
}

void UnlockSpots::Unlock(const char* method, int32_t cost)
{
    const PlaceLock& lock = PlaceLock::Of(UnlockType);
    // Has to be asked before isOpen is set below, or no unlocking would ever be reported.
    if (!lock.isOpen.Exists())
        Telemetry::FeatureUnlocked(lock.feature, method, cost);
    lock.isOpen.Set(1);
    GameCanvas::Instance->Show_Warning_Not(lock.message, true);
    ClosePopup();
    LockedSpot::OpenEarly(UnlockType);
}

void UnlockSpots::ClosePopup()
{
    Object().SetActive(false);
}

// Letting the car go on here covers each way in which the popup is switched off, not just
// ClosePopup.
void UnlockSpots::OnDisabled()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->GoOn(); // the place has stopped him
}
