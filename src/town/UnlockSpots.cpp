#include "town/UnlockSpots.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "market/AuctionSpot.h"
#include "minigames/DragRacingSpot.h"
#include "minigames/DriftingSpot.h"
#include "packages/vehicle/CarController.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "town/JunkyardSpot.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <array>

using Hearthforge::GameCanvas;
namespace Till = Hearthforge::Till;

KIND(UnlockSpots, Component)
{
    FIELD(UnlockType);
    FIELD(UnlockLevel);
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

struct Spot {
    const char* title;
    const char* picture;
    const char* feature; // in reports
    const Stored<int32_t>& unlocked;
    Stored<int32_t> adverts; // watched
    int32_t advertsNeeded;
    int32_t (*Gems)();
    const char* placement;
    const char* message;
    void (*Open)(); // none: there is nothing to do there yet, and it isn't sold
};

static void OpenAuction()
{
    AuctionSpot* hall = AuctionSpot::instance.Get();
    if (!hall)
        return;
    hall->CheckStatus();
    if (hall->isInside)
        hall->TriggerAuctionStart();
}

static void OpenScrapyard()
{
    if (Hearthforge::JunkyardSpot::instance)
        Hearthforge::JunkyardSpot::instance->CheckStatus();
}

// At once for whoever stands at its door.
template <class Spot>
static void OpenMiniGame()
{
    const MiniGameSpot* spot = Spot::instance.Get();
    if (spot && !spot->hasExited)
        spot->Open();
}

static const std::array<Spot, 4> Spots{{
    {"Auction",
     "AuctionImg",
     "auction",
     Progress::CanBid,
     {"AuctionVideosPlayed"},
     GlobalFunctions::AuctionVideosToUnlock,
     GlobalFunctions::AuctionGemsToUnlock,
     "unlock_auction",
     "Auction Successfully Unlocked!",
     OpenAuction},
    {"DragRacing",
     "DragRacingImg",
     "drag",
     Progress::CanRace,
     {"DragRacingVideosPlayed"},
     GlobalFunctions::DragRaceVideosToUnlock,
     GlobalFunctions::DragRaceGemsToUnlock,
     "unlock_drag",
     "Drag Racing Successfully Unlocked!",
     OpenMiniGame<DragRacingSpot>},
    {"Junkyard",
     "JunkyardImg",
     "junkyard",
     Progress::CanScrap,
     {"JunkyardVideosPlayed"},
     GlobalFunctions::JunkyardVideosToUnlock,
     GlobalFunctions::JunkyardGemsToUnlock,
     "unlock_junkyard",
     "Junkyard Successfully Unlocked!",
     OpenScrapyard},
    {"Drift",
     "DriftImg",
     "drift",
     Progress::CanDrift,
     {"DriftingVideosPlayed"},
     GlobalFunctions::DriftingVideosToUnlock,
     GlobalFunctions::DriftingGemsToUnlock,
     "unlock_drift",
     "Drifting Successfully Unlocked!",
     OpenMiniGame<DriftingSpot>},
}};

void UnlockSpots::Show(int32_t type, int32_t level)
{
    const PanelHandle& panel = GameCanvas::Instance->UnlockSpotPopup;
    UnlockSpots* popup = panel.GetComponent<UnlockSpots>();
    if (!popup)
        return;
    popup->UnlockType = type;
    popup->UnlockLevel = level;
    panel.SetActive(true);
    popup->ShowCost();
}

void UnlockSpots::ShowCost()
{
    const Spot& spot = Spots.at(size_t(UnlockType));
    const bool isSold = spot.Open && !EconomyService::IsV2();
    if (isSold && spot.adverts.Get() >= spot.advertsNeeded)
        return Unlock("ads", 0);
    HudPart::Write(title, Texts::GetOrTerm(spot.title));
    view->SetSprite(Sprites::Named(std::string("CarTierIco/") + spot.picture));
    HudPart::Write(levelToUnlockTxt,
                   Texts::Fill(Texts::GetOrTerm("Unlocks At Level {0}"), fmt::to_string(UnlockLevel)));
    HudPart::Write(gemsToUnlockTxt, Utils::FormatPrice(spot.Gems(), false));
    HudPart::Write(videosToWatchToUnlockTxt, fmt::format("{} {}/{}", Texts::GetOrTerm("FREE UNLOCK"),
                                                         spot.adverts.Get(), spot.advertsNeeded));
    for (const Ref<SceneObject>& way : ways)
        HudPart::Show(way, isSold);
    plate->SetSizeDelta({plate->SizeDelta().x, isSold ? 740.0f : 590.0f});
    Rectangle& level = levelToUnlockTxt->Area();
    level.SetPosition({level.Position().x, isSold ? 234.0f : 84.0f});
}

void UnlockSpots::BuyAndClosePopup()
{
    const Spot& spot = Spots.at(size_t(UnlockType));
    const int32_t price = spot.Gems();
    if (!spot.unlocked.Exists())
        Till::Sell(Hearthforge::Gems(price), {"unlock", spot.feature}, [&] { Unlock("gems", price); });
}

void UnlockSpots::UnlockRewarded()
{
    const Spot& spot = Spots.at(size_t(UnlockType));
    Telemetry::NextRewardedUnlockStep = spot.adverts.Get() + 1;
    Till::SellForAdvert(*this, spot.placement, [&spot](UnlockSpots& popup) {
        spot.adverts.Set(spot.adverts.Get() + 1);
        popup.ShowCost();
    });
}

void UnlockSpots::Unlock(const char* method, int32_t cost)
{
    const Spot& spot = Spots.at(size_t(UnlockType));
    if (!spot.unlocked.Exists())
        Telemetry::FeatureUnlocked(spot.feature, method, cost);
    spot.unlocked.Set(1);
    GameCanvas::Instance->Show_Warning_Not(spot.message, true);
    ClosePopup();
    spot.Open();
}

void UnlockSpots::ClosePopup()
{
    Object().SetActive(false);
}

void UnlockSpots::OnDisabled()
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        car->GoOn(); // the place has stopped him
}
