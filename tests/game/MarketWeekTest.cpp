// What the second economy's markets promise: their notices tell the truth, a restart brings the same cars,
// and whoever is killed while he buys one has paid for what he has.
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/PrefFile.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "market/LaptopBuyV2.h"
#include "market/MarketNoticesV2.h"
#include "market/MarketServiceV2.h"
#include "play/Experienced.h"
#include "state/EconomyService.h"
#include "state/cars/OwnedCars.h"
#include "town/TriggerCarSpawn.h"
#include "trading/SellerCarSpawn.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <bit>
#include <chrono>
#include <csignal>
#include <fstream>
#include <sstream>
#include <thread>

using namespace Hearthforge;
using Economy::MarketLocation;

namespace {

constexpr int32_t FirstDay = 5;

Play::Save Dealer(const Play::Save& more = {})
{
    Play::Save save = Experienced("v2", {{"Day", FirstDay},
                                         {"DayTime", 36000.0f},
                                         {"PlayerLevel", 40},
                                         {"Experience", 60000},
                                         {"LastLevelPopupShown", 200},
                                         {"AuctionUnlocked", 1},
                                         {"DealershipUpgradeLevel", 3},
                                         {"Money", 10'000'000}});
    save.insert(save.end(), more.begin(), more.end());
    return save;
}

// By the rule that the sellers keep: the hours of that day at which the market is open, from then on.
struct Hours {
    int32_t first = 24, end = 0;
    bool IsNone() const { return end == 0; }
};
Hours OpenHours(MarketLocation market, int32_t day, double from)
{
    Hours open;
    for (double hour = from; hour < 24; hour += 0.25)
        if (Economy::MarketV2::IsOpen(EconomyService::Profile(), market, day, hour)) {
            open.first = std::min(open.first, int32_t(hour));
            open.end = int32_t(hour) + 1;
        }
    return open;
}

}

TEST(MarketWeek, IsToldAsItIsAtEveryHour)
{
    Play play("Gameplay", Dealer());
    DayNightManager& clock = *DayNightManager::Instance;
    const auto expected = [&clock](MarketLocation market, const char* text) {
        const Hours left = OpenHours(market, clock.day, clock.time / 3600);
        const Hours today = OpenHours(market, clock.day, 0);
        return left.IsNone() ? std::string()
                             : fmt::format(fmt::runtime(text), MarketNoticesV2::Clock(today.first),
                                           MarketNoticesV2::Clock(today.end));
    };
    for (int32_t day = FirstDay; day < FirstDay + 7; ++day)
        for (float hour = 6; hour < 23; hour += 0.5f) {
            clock.day = day;
            clock.time = hour * 3600;
            std::vector<std::string> news{
                expected(MarketLocation::Main, "City Market is now open till {1}"),
                expected(MarketLocation::City, "Town Market is open today, {0} - {1}"),
                expected(MarketLocation::Highlands, "Dockyard Market is open today, {0} - {1}")};
            if (!news[0].empty())
                EXPECT_TRUE(MarketServiceV2::IsOpenNow(MarketLocation::Main));
            else if (OpenHours(MarketLocation::Main, day, 0).IsNone())
                news[0] = "City Market is closed today";
            std::erase(news, "");
            EXPECT_EQ(MarketNoticesV2::MarketsToday(), news) << day << ", " << hour;
            EXPECT_EQ(MarketNoticesV2::AuctionToday(),
                      expected(MarketLocation::Auction, "Auction Hall is open today till {1}"));
        }
}

// --- restarts ----------------------------------------------------------------------------------------------

static std::string Described(const Economy::MarketCarV2& car)
{
    return fmt::format("{} {} km {} coins {}\n", car.model->id, car.km, car.ask, car.state.Condition());
}

static std::string AllOffers()
{
    std::string offers;
    for (const Ref<TriggerCarSpawn>& group : GameCanvas::Instance->TriggerCarSpawns)
        for (const Ref<SellerCarSpawn>& seller : group->characters)
            if (const auto car = seller ? MarketServiceV2::CarAt(seller->v2Location, seller->v2Spot,
                                                                 seller->v2Spots, seller->v2StarterIndex)
                                        : std::nullopt)
                offers += Described(*car);
    for (const Economy::LaptopCarV2& offer : LaptopBuyV2::Cars())
        offers += Described(offer.car);
    return offers;
}

TEST(MarketWeek, BringsTheSameCarsAfterARestart)
{
    std::string name = std::filesystem::temp_directory_path() / "offers-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data()), list = folder / "list";
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Play play("Gameplay", Dealer({{"Money", 60000}}), false, folder);
        play.RunFor(2);
        const std::string offers = AllOffers();
        EXPECT_GT(std::ranges::count(offers, '\n'), 20);
        std::ofstream(list) << offers;
        Prefs::SetInt("Money", 500); // he has bought something
        Prefs::Store().CommitNow();
    }));
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Play play("Gameplay", {}, false, folder);
        play.RunFor(2);
        std::stringstream before;
        before << std::ifstream(list).rdbuf();
        EXPECT_EQ(AllOffers(), before.str());
    }));
    std::filesystem::remove_all(folder);
}

// --- the game is killed ------------------------------------------------------------------------------------

// Day after day he buys the first two cars of the list, as fast as frames come, and ends in the middle of the
// one after so many.
[[noreturn]] static void BuyUntilKilled(Play& play, int32_t cars, std::chrono::microseconds later)
{
    static std::atomic<int32_t> bought = 0;
    std::thread([cars, later] {
        while (bought < cars)
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        std::this_thread::sleep_for(later);
        ::kill(getpid(), SIGKILL);
    }).detach();
    for (;; ++DayNightManager::Instance->day)
        for (const int32_t i : {0, 1}) {
            while (!LaptopBuyV2::Buy(i)) // his yard is full
                play.RunFor(Play::Frame);
            ++bought;
            play.RunFor(Play::Frame);
            GameCanvas::Instance->CarPurchasedPopup->SetActive(false);
        }
}

TEST(MarketWeek, LeavesNobodyWithoutTheCarThatHePaid)
{
    constexpr int32_t Begun = 1'000'000'000;
    int32_t bought = 0;
    for (int kill = 0; kill < 4 && !HasFailure(); ++kill) {
        std::string name = std::filesystem::temp_directory_path() / "laptop-XXXXXX";
        const std::filesystem::path folder = mkdtemp(name.data());
        EXPECT_FALSE(Play::InOwnProcess([&] {
            Play play("Gameplay", Dealer({{"Money", Begun}}), false, folder);
            play.RunFor(1);
            BuyUntilKilled(play, 1 + 2 * kill, std::chrono::microseconds(900 * kill));
        }));
        PrefFile save(folder / "save.db");
        ASSERT_EQ(save.Open(), PrefOpening::Ready);
        const auto number = [&save](const std::string& key) {
            const auto found = save.Contents().find(key);
            return found == save.Contents().end() ? 0 : std::get<int32_t>(found->second);
        };
        int32_t paid = 0, cars = 0;
        for (const auto& [key, value] : save.Contents())
            if (key.starts_with("carInitialBuyPrice_")) {
                paid += std::get<int32_t>(value);
                ++cars;
            }
        EXPECT_EQ(number("Money"), Begun - paid);
        EXPECT_EQ(number("GarageCarIdCounter"), cars);
        if (cars > 0)
            EXPECT_EQ(2 * (number("v2_laptop_day") - FirstDay) +
                          std::popcount(uint32_t(number("v2_laptop_bought"))),
                      cars)
                << "what he has bought is offered no more";
        bought += cars;
        std::filesystem::remove_all(folder);
    }
    EXPECT_GT(bought, 0);
}
