#include "market/MarketNoticesV2.h"

#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/Routine.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "market/MarketServiceV2.h"
#include "market/OrdersV2.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/notifications/NotificationKind.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <array>

using Economy::MarketLocation;
using Hearthforge::GameCanvas;

namespace MarketNoticesV2 {

int32_t Weekday(int32_t day)
{
    return ((day + 6) % 7 + 7) % 7;
}

std::string WeekdayName(int32_t day)
{
    static constexpr std::array Names{"MON", "TUE", "WED", "THU", "FRI", "SAT", "SUN"};
    const int32_t weekday = Weekday(day);
    return Texts::Get(fmt::format("V2_WeekdayShort{}", weekday), Names[size_t(weekday)]);
}

std::string DayLabel(int32_t day)
{
    const std::string label = fmt::format("{} {}", Texts::GetOrTerm("DAY"), day);
    return EconomyService::IsV2() ? fmt::format("{} - {}", WeekdayName(day), label) : label;
}

std::string Clock(int32_t hour)
{
    const std::string text = hour < 12 ? Texts::Get("V2_HourAM", "{0}:00 AM")  // or "{1}:00", as languages
                                       : Texts::Get("V2_HourPM", "{0}:00 PM"); // count to 24
    const int32_t onDial = hour % 12 == 0 ? 12 : hour % 12;
    return Texts::Fill(Texts::Fill(text, fmt::format("{:02}", onDial), 0), fmt::format("{:02}", hour), 1);
}

// --- the morning -------------------------------------------------------------------------------------------

static RoutineHandle waiting;

static Routine AnnounceLater()
{
    co_await Wait::Seconds(1);
    co_await Wait::Until(
        [] { return PopupQueue::IsIdle() && TutorialV2::Step() > TutorialStep::NameOffice; });
    co_await Wait::Seconds(0.5f);
    co_await Wait::Until([] { return PopupQueue::IsIdle(); });
    Announce();
}

// Whoever sleeps before the last news was told hears only today's.
void AnnounceWhenFree()
{
    waiting.Stop();
    if (EconomyService::IsV2() && GameCanvas::Instance)
        waiting = GameCanvas::Instance->StartRoutine(AnnounceLater());
}

static std::string Filled(const char* term, const char* english, int32_t from, int32_t till)
{
    return Texts::Fill(Texts::Fill(Texts::Get(term, english), Clock(from), 0), Clock(till), 1);
}

static bool OpensToday(MarketLocation market, int32_t opens)
{
    return MarketServiceV2::Unlocked(market) &&
           Economy::MarketV2::IsOpen(EconomyService::Profile(), market, MarketServiceV2::Day(), opens);
}

// And hasn't closed yet.
static bool IsStillToCome(MarketLocation market, const Economy::MarketV2::Hours& hours)
{
    return MarketServiceV2::Hour() < hours.closes && OpensToday(market, hours.opens);
}

static std::string NewsOf(MarketLocation market)
{
    const Economy::MarketV2::Hours hours = Economy::MarketV2::HoursOf(EconomyService::Profile(), market);
    const auto unlessOver = [&](const char* term, const char* english, int32_t from) {
        return IsStillToCome(market, hours) ? Filled(term, english, from, hours.closes) : "";
    };
    switch (market) {
    case MarketLocation::Main:
        return OpensToday(market, hours.opens)
                   ? unlessOver("V2_MainMarketOpenTill", "City Market is now open till {0}", hours.closes)
                   : Texts::Get("V2_MainMarketClosedToday", "City Market is closed today");
    case MarketLocation::City:
        return unlessOver("V2_CityMarketOpenToday", "Town Market is open today, {0} - {1}", hours.opens);
    case MarketLocation::Highlands:
        return unlessOver("V2_HighlandsOpenToday", "Dockyard Market is open today, {0} - {1}", hours.opens);
    case MarketLocation::Town: // open every day
    case MarketLocation::Scrapyard:
    case MarketLocation::Auction: // told last, by itself
    case MarketLocation::Count:
        break;
    }
    return "";
}

std::vector<std::string> MarketsToday()
{
    std::vector<std::string> news;
    for (int32_t market = 0; market < int32_t(MarketLocation::Count); ++market)
        if (std::string each = NewsOf(MarketLocation(market)); !each.empty())
            news.push_back(std::move(each));
    return news;
}

std::string AuctionToday()
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const Economy::MarketV2::Hours hours = Economy::MarketV2::HoursOf(profile, MarketLocation::Auction);
    const bool isUnlocked = Progress::CanBid.Exists() || Progress::Level() >= profile.unlocks.auction;
    return isUnlocked && IsStillToCome(MarketLocation::Auction, hours)
               ? Filled("V2_AuctionOpenTill", "Auction Hall is open today till {0}", hours.closes,
                        hours.closes)
               : "";
}

void Announce()
{
    if (MarketServiceV2::Hour() >= EconomyService::Profile().time.dayEnd)
        return;
    for (const std::string& news : MarketsToday())
        NotificationBand::Show(news, NotificationKind::Info);
    if (OrdersV2::TakeNewFlag())
        GameCanvas::Instance->Show_Warning_Not(
            Texts::Get("V2_OrdersNew", "New special request in your laptop mailbox!"), true);
    if (const std::string auction = AuctionToday(); !auction.empty())
        GameCanvas::Instance->Show_Warning_Not(auction, true);
}

}
