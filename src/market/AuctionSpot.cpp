#include "market/AuctionSpot.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/AuctionSystem.h"
#include "market/MarketNoticesV2.h"
#include "market/MarketServiceV2.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "town/UnlockSpots.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <string>

using Economy::MarketLocation;
using Hearthforge::GameCanvas;
using Hearthforge::Till::Sell;

KIND(AuctionSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(GarageDoor);
    FIELD(AuctionSystemObj);
    OPERATION(BuyAuctionEntryGold);
    OPERATION(BuyAuctionEntryGems);
    OPERATION(ClosePopup);
}

Ref<AuctionSpot> AuctionSpot::instance;

static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

static const Economy::AuctionValues& Values()
{
    return EconomyService::Profile().auction;
}

static bool PaysFullPrice()
{
    return Progress::Level() >= Values().ticketCostFromLevel;
}

int32_t AuctionSpot::GoldPrice()
{
    if (!EconomyService::IsV2())
        return GlobalFunctions::AuctionGoldPrice;
    return PaysFullPrice() ? Values().ticketCost : Values().firstTicketCost;
}

int32_t AuctionSpot::GemPrice()
{
    return EconomyService::IsV2() ? Values().ticketGems : GlobalFunctions::AuctionGemPrice();
}

// --- the way in --------------------------------------------------------------------------------------------

bool AuctionSpot::IsUnlocked() const
{
    return Progress::CanBid.Exists() || Progress::Level() >= UnlockLevel;
}

void AuctionSpot::OnStarted()
{
    begunAt = Clock::GameTime();
    CheckStatus();
}

void AuctionSpot::CheckStatus()
{
    const bool isUnlocked = IsUnlocked();
    if (isUnlocked && !Progress::CanBid.Exists()) {
        Progress::CanBid.Set(1);
        Prefs::Save();
        Telemetry::FeatureUnlocked("auction", "level", 0);
        PopupQueue::Show(GameCanvas::Instance->AuctionUnlockedPopup);
    }
    if (GarageDoor)
        GarageDoor->SetActive(!isUnlocked);
}

// Who begins the game here has to leave first.
void AuctionSpot::OnTriggerEntered(Collider& visitor)
{
    if (!visitor.Object().HasTag("Player") || isInside)
        return;
    isInside = true;
    if (Clock::GameTime() - begunAt > Awake)
        TriggerAuctionStart();
}

void AuctionSpot::OnFrame()
{
    isInside = isInside && !Hearthforge::HeroPlayerScript::IsFarFrom(*this);
}

void AuctionSpot::OnTriggerLeft(Collider& visitor)
{
    if (visitor.Object().HasTag("Player"))
        isInside = false;
}

// "Mon, Wed, Sat", as the game's calendar calls them.
static std::string OpeningDays()
{
    std::string names;
    for (const int32_t day : EconomyService::Profile().market.days.auction)
        names += (names.empty() ? "" : ", ") + MarketNoticesV2::WeekdayName(day);
    return names;
}

void AuctionSpot::TriggerAuctionStart()
{
    GameCanvas& hud = *GameCanvas::Instance;
    if (EconomyService::IsV2() && !MarketServiceV2::IsOpenNow(MarketLocation::Auction))
        return hud.Show_Warning_Not(
            Texts::Fill(Texts::GetOrTerm("The auction hall is closed. It opens on {0}."), OpeningDays()),
            false);
    if (!IsUnlocked())
        return UnlockSpots::Show(0, UnlockLevel);
    hud.AuctionStartPopup.SetActive(true);
    ShowTicketPrices();
}

// --- the ticket --------------------------------------------------------------------------------------------

void AuctionSpot::ShowTicketPrices() const
{
    SceneObject* popup = GameCanvas::Instance->AuctionStartPopup.Load();
    if (!popup)
        return;
    const SceneObject& ways = *popup->FindPath("Plate/Ways");
    ways.FindPath("Coins/Face/Price/Amount")->Get<Label>()->SetText(Utils::FormatPrice(GoldPrice(), false));
    ways.FindPath("Gems/Face/Price/Amount")->Get<Label>()->SetText(Utils::FormatPrice(GemPrice(), false));
    ways.FindChild("Gems")->SetActive(!EconomyService::IsV2() || PaysFullPrice());
}

void AuctionSpot::Enter(bool byGems)
{
    if (!AuctionSystemObj || AuctionSystemObj->IsRunning())
        return;
    const Hearthforge::Price price{byGems ? GemPrice() : GoldPrice(), byGems};
    if (Sell(price, {"minigame", "auction_entry"}, [] {})) {
        GameCanvas::Instance->AuctionStartPopup.SetActive(false);
        AuctionSystemObj->StartNow();
    }
}

void AuctionSpot::BuyAuctionEntryGold()
{
    Enter(false);
}

void AuctionSpot::BuyAuctionEntryGems()
{
    Enter(true);
}

void AuctionSpot::ClosePopup()
{
    GameCanvas::Instance->AuctionStartPopup.SetActive(false);
}
