// What the player can do for a reward: each is paid once, whatever he presses and whenever an hour or a week
// turns.
#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/EconomyTesting.h"
#include "meta/CarBonusPrefab.h"
#include "meta/CollectionV2.h"
#include "meta/Deeds.h"
#include "meta/EventsV2.h"
#include "meta/HourlyMissionsV2.h"
#include "meta/RedDots.h"
#include "meta/TaskPrefab.h"
#include "meta/TasksV2.h"
#include "play/Experienced.h"
#include "state/VouchersV2.h"
#include "state/cars/OwnedCars.h"
#include "ui/Utils.h"
#include "ui/notifications/NotificationPill.h"
#include "ui/panels/PanelHandle.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

namespace {

constexpr int64_t Hour = 3600 * Clock::TicksPerSecond, Day = 24 * Hour;
constexpr int64_t Monday = 739'620 * Day; // 5 January 2026

class Missions : public EconomyTesting {
protected:
    Missions()
    {
        Play("v2");
        GoTo(Monday + 12 * Hour);
    }

    static void GoTo(int64_t utcTicks) { Clock::DriveByHand(utcTicks); }
    static void ReachEvents() { Prefs::SetInt("PlayerLevel", EconomyService::Profile().unlocks.events); }
    static std::string Jobs()
    {
        std::string names;
        for (const TaskInfo& job : HourlyMissionsV2::Tasks())
            names += HourlyMissionsV2::KindName(job.TaskName) + " ";
        return names;
    }
};

TEST_F(Missions, OfAnHourAreThreeAndGoWithIt)
{
    std::set<std::string> hours;
    for (int hour = 0; hour < 24; ++hour) {
        GoTo(Monday + hour * Hour);
        EXPECT_TRUE(HourlyMissionsV2::Refresh());
        const std::string jobs = Jobs();
        GoTo(Monday + (hour + 1) * Hour - 1);
        EXPECT_EQ(Jobs(), jobs);
        EXPECT_EQ(std::ranges::count(jobs, ' '), 3) << jobs;
        EXPECT_EQ(jobs.find("buy_scrapyard"), std::string::npos) << "it doesn't let him in yet";
        hours.insert(jobs);
    }
    EXPECT_GT(hours.size(), 12u);
}

TEST_F(Missions, OfAnHourCountWhatIsDoneInIt)
{
    for (const std::string_view deed : {CountersV2::Repairs, CountersV2::Refuels, CountersV2::Paints,
                                        CountersV2::BuysMain, CountersV2::BuysScrapyard, Deeds::CarSold})
        Deeds::Count(deed, 4);
    const auto open = [] { return std::ranges::count_if(HourlyMissionsV2::Tasks(), &TaskInfo::CanClaim); };
    EXPECT_EQ(open(), 0);
    for (const std::string_view deed : {CountersV2::Repairs, CountersV2::Refuels, CountersV2::Paints,
                                        CountersV2::BuysMain, CountersV2::BuysScrapyard, Deeds::CarSold})
        Deeds::Count(deed, 3);
    EXPECT_EQ(open(), 3);
    EXPECT_EQ(HourlyMissionsV2::Tasks()[0].Progress(), 1);
    GoTo(Monday + 13 * Hour);
    EXPECT_EQ(open(), 0);

    int32_t owed = Prefs::GetInt("Money");
    for (const TaskInfo& job : HourlyMissionsV2::Tasks())
        owed += job.Target1Reward;
    for (const std::string_view deed : {CountersV2::Repairs, CountersV2::Refuels, CountersV2::Paints,
                                        CountersV2::BuysMain, CountersV2::BuysScrapyard, Deeds::CarSold})
        Deeds::Count(deed);
    GoTo(Monday + 2 * Day); // he ended the game at once
    EXPECT_EQ(open(), 0);
    EXPECT_EQ(Prefs::GetInt("Money"), owed);
}

TEST_F(Missions, OfAWeekBeginOnMonday)
{
    const std::pair<int64_t, int32_t> weeks[] = {
        {Monday - 1, -1}, {Monday, 0}, {Monday + 7 * Day - 1, 0}, {Monday + 7 * Day, 1}};
    for (const auto& [time, week] : weeks) {
        GoTo(time);
        EXPECT_EQ(EventsV2::EventNo(), week);
    }
    EXPECT_TRUE(EventsV2::Rows().empty()) << "the player isn't so far";
    ReachEvents();
    EXPECT_EQ(EventsV2::Rows().size(), 10u);
    EXPECT_EQ(EventsV2::Rows()[0].TaskName, "v2event_1_0");
}

TEST_F(Missions, OfAWeekBringPointsUpToALimit)
{
    ReachEvents();
    Deeds::Count(CountersV2::Repairs, 5); // begins the week, and isn't counted itself
    EXPECT_EQ(EventsV2::Points(), 0);
    Deeds::Count(CountersV2::TouchUps, 30);
    EXPECT_EQ(EventsV2::Points(), 20 * 200);
    EXPECT_TRUE(EventsV2::Rows()[1].CanClaim());
    EXPECT_FALSE(EventsV2::Rows()[2].CanClaim());
    for (const Economy::CarModelDefV2& model : EconomyService::Catalog())
        if (model.Usable())
            Deeds::Count(CountersV2::SoldModel(model.ourCarId), 4);
    EXPECT_EQ(EventsV2::Points(), 20 * 200 + 3 * 3 * 1250) << "three models, three times each";
    GoTo(Monday + 7 * Day);
    EXPECT_EQ(EventsV2::Points(), 0);
    Prefs::SetInt("v2event_1_base_v2c_touchups", INT32_MIN); // as in a damaged save
    EXPECT_EQ(EventsV2::Points(), 20 * 200);
}

TEST_F(Missions, ListSoldModelsFromTheCheapestTierOn)
{
    CollectionV2::Sold(-5);
    for (const Economy::CarModelDefV2& model : EconomyService::Catalog())
        if (model.Usable())
            CollectionV2::Sold(model.ourCarId);
    const std::vector<TaskInfo> pages = CollectionV2::Tasks();
    const auto tier = [](const TaskInfo& page) { return CollectionV2::ModelOf(page.TaskName)->tier; };
    EXPECT_TRUE(std::ranges::is_sorted(pages, {}, tier));
    pages[0].CountClaim();
    EXPECT_EQ(CollectionV2::Tasks().size(), pages.size() - 1);
}

// --- on their page -----------------------------------------------------------------------------------------

TaskPrefab& RowOf(std::string_view task)
{
    const auto rows = Find::All<TaskPrefab>();
    const auto row =
        std::ranges::find_if(rows, [task](const TaskPrefab* each) { return each->task.TaskName == task; });
    if (row == rows.end())
        throw std::runtime_error(fmt::format("no row for {}", task));
    return **row;
}

void Open(Play& play)
{
    PanelHandle(PanelId::MissionsTaskMenu).SetActive(true);
    play.RunFor(0.5f);
}

TEST(MissionList, PaysEachStageOnce)
{
    Play play("Gameplay", Experienced("v1", {{"CarsSold", 20}, {"carPurchased_4", 1}}));
    Open(play);
    EXPECT_TRUE(RedDots::AnyTaskClaimable());
    const int32_t gems = Prefs::GetInt("Gems");
    for (const int32_t paid : {10, 10 + 20, 10 + 20}) {
        Play::Call(RowOf(Deeds::CarSold), "OnClickGetGem");
        EXPECT_EQ(Prefs::GetInt("Gems"), gems + paid);
    }
    EXPECT_FALSE(RowOf(Deeds::CarSold).GetGemBtn->IsInteractable());
    EXPECT_FALSE(RedDots::AnyTaskClaimable());

    SceneObject* tab = Find::Object("CarBonus");
    play.Click(*tab);
    play.RunFor(1);
    EXPECT_TRUE(RedDots::AnyCarBonusClaimable());
    for (int press = 0; press < 2; ++press)
        for (CarBonusPrefab* model : Find::All<CarBonusPrefab>())
            model->GetGem();
    EXPECT_EQ(Prefs::GetInt("Gems"), gems + 30 + 1);
}

TEST(MissionList, IsNewWhenTheHourTurns)
{
    Play play("Gameplay", Experienced("v2"));
    Open(play);
    EXPECT_EQ(RowOf("HouseUpgradeLevel").TaskDescription->Text(), "Nest Builder: upgrade your house once");
    const std::string before = RowOf("v2hourly_0").TaskDescription->Text();
    const int32_t money = Prefs::GetInt("Money");
    Prefs::SetInt("v2hourly_0_base", INT32_MAX); // as in a damaged save
    HourlyMissionsV2::Refresh();
    EXPECT_FALSE(RowOf("v2hourly_0").task.CanClaim());
    for (const std::string_view deed : {CountersV2::Repairs, CountersV2::Refuels, CountersV2::Paints,
                                        CountersV2::BuysMain, CountersV2::BuysScrapyard, Deeds::CarSold})
        Deeds::Count(deed);
    HourlyMissionsV2::Refresh();
    const Ref<TaskPrefab> old = &RowOf("v2hourly_0");
    EXPECT_TRUE(old->task.CanClaim());
    RowOf("v2hourly_1").OnClickGetGem();
    int32_t paid = 0;
    for (const TaskInfo& job : HourlyMissionsV2::Tasks())
        paid += job.Target1Reward;
    const int32_t owed = money + paid - Prefs::GetInt("Money");
    Clock::MoveByHand(3600);
    HourlyMissionsV2::Refresh(); // as a red dot does
    EXPECT_EQ(Prefs::GetInt("Money"), money + paid) << "nobody loses what he has done";
    old->OnClickGetGem();
    HourlyMissionsV2::Refresh();
    EXPECT_EQ(Prefs::GetInt("Money"), money + paid);
    play.RunFor(0.2f);
    EXPECT_FALSE(old);
    EXPECT_FALSE(RowOf("v2hourly_0").GetGemBtn->IsInteractable());
    PanelHandle(PanelId::MissionsTaskMenu).SetActive(false);
    const std::string told = "+" + Utils::FormatPrice(owed, false);
    EXPECT_TRUE(play.WaitUntil(
        [&told] {
            const NotificationPill* pill = Find::First<NotificationPill>();
            return pill && pill->title->Text().ends_with(told);
        },
        10))
        << "for all jobs together: of two that bring the same only one would show";
}

TEST(MissionList, GivesVouchersAndACarForTheWeeksEvent)
{
    Play play("Gameplay", Experienced("v2", {{"Experience", 40000}, {"LastLevelPopupShown", 99}}));
    play.RunFor(1);
    ASSERT_TRUE(EventsV2::Active());
    EventsV2::Points();
    for (const auto& [deed, count] : {std::pair(CountersV2::Paints, 20),
                                      {CountersV2::TouchUps, 20},
                                      {CountersV2::Repairs, 18},
                                      {CountersV2::RustRemoved, 5},
                                      {CountersV2::Washes, 20},
                                      {CountersV2::ProfitSales, 10},
                                      {CountersV2::Requests, 5},
                                      {Deeds::CarSold, 40}})
        Deeds::Count(deed, count);
    for (const Economy::CarModelDefV2& model : EconomyService::Catalog())
        if (model.Usable())
            Deeds::Count(CountersV2::SoldModel(model.ourCarId), 3);
    Open(play);
    const std::string event = fmt::format("v2event_{}_", EventsV2::EventNo());
    const size_t cars = OwnedCars::Ids().size();
    for (int press = 0; press < 2; ++press)
        for (const int step : {1, 9}) {
            RowOf(event + std::to_string(step)).OnClickGetGem();
            play.RunFor(0.1f);
        }
    EXPECT_EQ(VouchersV2::Count(VouchersV2::Kind::Paint), 3);
    EXPECT_EQ(OwnedCars::Ids().size(), cars + 1);

    play.RunFor(20);
    Clock::MoveByHand(7 * 24 * 3600);
    play.RunFor(20);
    EXPECT_EQ(EventsV2::Points(), 0);
    EXPECT_EQ(VouchersV2::Count(VouchersV2::Kind::Paint), 3) << "what he hasn't taken ends with its week";
}

}
