// The game is killed in the middle of its trades: money and cars are always as before one, or as after it.
#include "engine/content/Content.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/PrefFile.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarSellerScript.h"
#include "trading/ChatControl.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <thread>

using namespace Hearthforge;

namespace {

constexpr int32_t Begun = 36000, Paid = 9600, Earned = 11600;

// Whoever buys and sells without a pause: each trade is in another frame.
class Dealer {
public:
    explicit Dealer(const std::filesystem::path& folder) : play("Gameplay", {}, false, folder)
    {
        play.RunFor(1);
    }

    [[noreturn]] void TradeUntilKilled(std::chrono::microseconds time)
    {
        std::thread([time] {
            std::this_thread::sleep_for(time);
            ::kill(getpid(), SIGKILL);
        }).detach();
        for (;;)
            Sell(Buy());
    }

private:
    SceneObject& Buy()
    {
        const SceneObject& player = HeroPlayerScript::Instance->Object();
        SceneObject* seller =
            Content::Template("CarSeller0")->Instantiate(player.Position(), player.Rotation());
        SellerCarSpawn* spot = seller->Get<SellerCarSpawn>();
        spot->StopAllRoutines();
        SceneObject* car =
            Content::Template("car12")->Instantiate(player.Position() + Vec3(0, 3, 0), player.Rotation());
        spot->car_container = car;
        car->Get<CarInfoRandomizer>()->carNormalPrice = Paid;
        seller->Get<CarSellerScript>()->Talk();
        hud.Panel_CarSeller->GetBelow<PanelStatsChat>(true)->BuyCar();
        play.RunFor(Play::Frame);
        hud.Panel_CarSeller->SetActive(false);
        hud.CarPurchasedPopup->SetActive(false);
        seller->Destroy();
        return *car;
    }

    void Sell(SceneObject& car)
    {
        car.Get<CarInfoRandomizer>()->SaveCarSalePrice(Earned);
        hud.CurrentCarToSell = &car;
        hud.Show_Panel_CarBuyer();
        BuyerPanelStatsChat& talk = *hud.Panel_CarBuyer->Get<BuyerPanelStatsChat>();
        talk.SellCar();
        play.RunFor(Play::Frame);
        talk.CarSoldPopup->SetActive(false);
    }

    Play play;
    GameCanvas& hud = *GameCanvas::Instance;
};

struct Books {
    int32_t bought, sold;
};

// Of the save, which has to be whole.
Books ReadBooks(const std::filesystem::path& folder)
{
    PrefFile save(folder / "save.db");
    EXPECT_EQ(save.Open(), PrefOpening::Ready);
    const auto number = [&save](const std::string& key) {
        const auto found = save.Contents().find(key);
        return found == save.Contents().end() ? 0 : std::get<int32_t>(found->second);
    };
    const Books books{number("GarageCarIdCounter"), number("CarsSold")};
    EXPECT_EQ(number("Money"), Begun - Paid * books.bought + Earned * books.sold);

    const auto garage = save.Contents().find("MyGarageCars");
    const std::string owned = garage == save.Contents().end() ? "" : std::get<std::string>(garage->second);
    EXPECT_EQ(std::ranges::count(owned, ','), books.bought - books.sold);
    constexpr std::string_view Price = "carInitialBuyPrice_";
    int32_t records = 0;
    for (const auto& [key, value] : save.Contents())
        if (key.starts_with(Price)) {
            EXPECT_NE(owned.find(key.substr(Price.size()) + ","), std::string::npos) << key;
            ++records;
        }
    EXPECT_EQ(records, books.bought - books.sold);
    return books;
}

}

TEST(MoneyKill, LeavesEachTradeWholeOrUndone)
{
    std::string name = std::filesystem::temp_directory_path() / "trades-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    {
        PrefFile save(folder / "save.db");
        ASSERT_EQ(save.Open(), PrefOpening::Ready);
        save.Write({{"Money", PrefValue(Begun)}, {"PlayerLevel", PrefValue(20)}});
    }
    Random random(5);
    Books books{0, 0};
    constexpr int Kills = 8, MostKills = 40, Sales = 6; // a busy machine gets less done in each life
    for (int kill = 0; kill < (books.sold < Sales ? MostKills : Kills) && !testing::Test::HasFailure();
         ++kill) {
        const std::chrono::microseconds life(random.Below(300'000));
        EXPECT_FALSE(Play::InOwnProcess([&] { Dealer(folder).TradeUntilKilled(life); }));
        const Books now = ReadBooks(folder);
        EXPECT_GE(now.bought, books.bought) << "what was told as done stays";
        books = now;
    }
    EXPECT_GE(books.sold, Sales);
    std::filesystem::remove_all(folder);
}
