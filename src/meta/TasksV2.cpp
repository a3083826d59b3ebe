#include "meta/TasksV2.h"

#include "engine/text/Texts.h"
#include "meta/CollectionV2.h"
#include "meta/Deeds.h"
#include "meta/EventsV2.h"
#include "meta/HourlyMissionsV2.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

namespace {

struct Achievement {
    std::string_view deed;
    const char* name;
    const char* text;
    const char* hint;
    int32_t targets[3];
};
constexpr Achievement Achievements[] = {
    {Deeds::CarSold,
     "Sales",
     "Deal Closer: sell {0} cars",
     "Put your cars on sale from the office laptop (MY CARS) and sell them to the clients who come in.",
     {6, 25, 120}},
    {PlayerStats::RevenueKey,
     "Revenue",
     "Cash Flow: earn {0} coins",
     "Every coin from your car sales counts: buy low, fix the car up and sell it for more.",
     {40000, 320000, 8000000}},
    {CountersV2::Spent,
     "Spent",
     "Open Wallet: spend {0} coins",
     "Every coin you spend counts: cars, repairs, paint jobs, upgrades and bills.",
     {40000, 320000, 8000000}},
    {CountersV2::Bus,
     "Bus",
     "Frequent Rider: take the bus {0} times",
     "Walk up to a bus stop, pick a place on the map and ride there.",
     {16, 60, 240}},
    {CountersV2::Taxi,
     "Taxi",
     "Backseat Boss: take a taxi {0} times",
     "Open the map away from a bus stop and take a taxi straight to a place.",
     {8, 30, 120}},
    {CountersV2::NegotiationsWon,
     "Bargains",
     "Hard Bargainer: win {0} negotiations",
     "Offer a seller less than his price, or ask a client for more, and get it accepted.",
     {6, 40, 200}},
    {Progress::LevelKey,
     "Level",
     "Climbing the Ranks: reach level {0}",
     "Buying, fixing and selling cars gives you XP. Fill the bar to level up.",
     {9, 29, 99}},
    {CountersV2::BillboardIncome,
     "Billboards",
     "Billboard Baron: earn {0} from billboards",
     "Buy the billboard spots by the road: they pay you every night while you sleep.",
     {8000, 80000, 320000}},
    {CountersV2::Paints,
     "Paints",
     "Fresh Coat: respray {0} cars",
     "Drive a car to Car Painting and choose RESPRAY.",
     {6, 24, 90}},
    {CountersV2::TouchUps,
     "TouchUps",
     "Steady Hand: do {0} spot fixes",
     "At Car Painting, the SPOT FIX tab fixes only the worn paint on a car's parts: cheaper than a respray.",
     {12, 45, 180}},
    {Progress::HouseLevel.key,
     "House",
     "Nest Builder: upgrade your house {0} times",
     "Open the laptop in your office and buy the next house upgrade.",
     {1, 2, 3}},
    {Progress::DealershipLevel.key,
     "Office",
     "Growing Business: upgrade your office {0} times",
     "Open the laptop in your office and buy the next office upgrade.",
     {1, 2, 3}},
    {CountersV2::RustRemoved,
     "Rust",
     "Rust Hunter: treat rust {0} times",
     "Buy a rusty wreck and take it to Car Painting for a RUST TREATMENT.",
     {4, 15, 50}},
    {CountersV2::TowTruckRents,
     "Tow",
     "On the Hook: rent a tow truck {0} times",
     "Rent the tow truck at the scrapyard to bring home a car that can't drive.",
     {4, 14, 45}},
    {CountersV2::WrecksRepaired,
     "Wrecks",
     "Second Life: repair {0} wrecks",
     "Buy a wrecked car and get it repaired at Auto Repair.",
     {6, 25, 90}},
    {CountersV2::DailyClaims,
     "Daily",
     "Loyal Visitor: claim {0} daily bonuses",
     "Come back every day and claim your daily bonus.",
     {2, 4, 5}},
    {CountersV2::AuctionWins,
     "Auctions",
     "Hammer Down: win {0} auctions",
     "Go to the auction and place the highest bid on a car.",
     {2, 6, 18}},
    {CountersV2::RacesWon,
     "Races",
     "Finish Line: win {0} races",
     "Drive to the race track and beat your rival in a drag race.",
     {2, 5, 20}},
};

TaskInfo TaskOf(const Achievement& achievement)
{
    const auto& [deed, name, text, hint, targets] = achievement;
    return {.TaskName = std::string(deed),
            .TaskDescription = Texts::Get(fmt::format("V2_Goal_{}", name), text),
            .Hint = Texts::Get(fmt::format("V2_GoalHint_{}", name), hint),
            .Target1 = targets[0],
            .Target2 = targets[1],
            .Target3 = targets[2],
            .Target1Reward = 20,
            .Target2Reward = 30,
            .Target3Reward = 50};
}

}

std::vector<TaskInfo> TasksV2::Current()
{
    std::vector<TaskInfo> tasks = EventsV2::Rows();
    std::ranges::move(HourlyMissionsV2::Tasks(), std::back_inserter(tasks));
    std::ranges::move(CollectionV2::Tasks(), std::back_inserter(tasks));
    std::ranges::transform(Achievements, std::back_inserter(tasks), TaskOf);
    return tasks;
}

bool TasksV2::PaysCoins(std::string_view key)
{
    const EventsV2::Step* step = EventsV2::StepOf(key);
    return HourlyMissionsV2::Has(key) || (step && step->reward == EventsV2::Reward::Coins);
}

std::string TasksV2::KindOf(std::string_view key)
{
    if (HourlyMissionsV2::Has(key))
        return "job_" + HourlyMissionsV2::KindName(key);
    if (CollectionV2::ModelOf(key))
        return "album";
    if (EventsV2::IsEventRow(key))
        return "event_" + EventsV2::RewardKind(key);
    return key.empty() ? "" : "goal";
}

TasksV2::Period TasksV2::Now()
{
    return {HourlyMissionsV2::HourNow(), EventsV2::EventNo()};
}
