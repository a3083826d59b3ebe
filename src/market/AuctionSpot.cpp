#include "market/AuctionSpot.h"

#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/AuctionSystem.h"
#include "market/MarketNoticesV2.h"
#include "market/MarketServiceV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/Till.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <string>

using Economy::MarketLocation;
using Hearthforge::GameCanvas;
using Hearthforge::Till::Sell;

KIND(AuctionSpot, LockedSpot)
{
    FIELD(GarageDoor);
    FIELD(AuctionSystemObj);
    OPERATION(BuyAuctionEntryGold);
    OPERATION(BuyAuctionEntryGems);
    OPERATION(ClosePopup);
}

Ref<AuctionSpot> AuctionSpot::instance;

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
    if (HasTicket.Get())
        return 0;
    if (!EconomyService::IsV2())
        return GlobalFunctions::AuctionGoldPrice;
    return PaysFullPrice() ? Values().ticketCost : Values().firstTicketCost;
}

int32_t AuctionSpot::GemPrice()
{
    if (HasTicket.Get())
        return 0;
    return EconomyService::IsV2() ? Values().ticketGems : GlobalFunctions::AuctionGemPrice();
}

// --- the way in --------------------------------------------------------------------------------------------

void AuctionSpot::ShowStatus()
{
    if (GarageDoor)
        GarageDoor->SetActive(!IsUnlocked());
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
        return ShowLock();
    hud.AuctionStartPopup.SetActive(true);
    ShowTicketPrices();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (yard && yard->IsFull()) // he could take none home
        hud.Show_Warning_Not("No free parking spot for this car!", false);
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
    if (!EconomyService::IsV2()) // his ticket would be for nothing if he couldn't pay for any
        popup->FindPath("Plate/Text")->Get<Label>()->SetTerm("Four cars. Many start above 250.000!");
}

void AuctionSpot::Enter(bool byGems)
{
    if (!AuctionSystemObj || AuctionSystemObj->IsRunning())
        return;
    const Hearthforge::Price price{byGems ? GemPrice() : GoldPrice(), byGems};
    if (Sell(price, {"minigame", "auction_entry"}, [] { HasTicket.Set(true); })) {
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
