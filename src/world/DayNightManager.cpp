/*
 * Runs the day clock and the work that hangs on it. Each frame OnFrame moves the time on, shows it
 * and compares IsNight with isDark; where they differ, FallNight or RiseSun does the work of the
 * change once and turns the flag. Sleep sets the hour to sunrise, closes the day's report and
 * leaves the lights and doors to those two. Hour and day are stored together, and the night's
 * charge or the morning's gems go with them, so that a restart repeats neither. The second economy
 * halts just after sunset, while the first runs on past midnight.
 */
#include "world/DayNightManager.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/render/Light.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/MarketNoticesV2.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/AdvertisingBannerSpots.h"
#include "meta/TutorialV2.h"
#include "minigames/drag/RacingFame.h"
#include "player/HeroPlayerScript.h"
#include "player/homeless/HomelessJob.h"
#include "player/items/ItemScript.h"
#include "player/yard/DirtManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/Bills.h"
#include "state/BillsServiceV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/InsidehomeCollider.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "ui/panels/PopupQueue.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>

#include <cmath>

using Hearthforge::AdvancedGameManager;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::DirtManager;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(DayNightManager, Component)
{
    FIELD(time);
    FIELD(day);
    FIELD(speed);
    FIELD(sunRiseHour);
    FIELD(sunSetHour);
    FIELD(firstSaleTimeCapHour);
    FIELD(canStartDayNight);
    FIELD(timetext);
    FIELD(daytext);
    FIELD(lights);
    FIELD(Sellers);
    FIELD(EventToInvokeWhenSunRise);
    FIELD(EventToInvokeWhenSunSet);
    OPERATION(Sleep);
    OPERATION(StartFreeSellerRespawns);
}

Ref<DayNightManager> DayNightManager::Instance;

static constexpr float Hour = 3600, Midnight = 24 * Hour;
// Counted in the frame time of the clock, not in game hours: at a speed of 128, ten seconds are
// about 21 minutes of the game.
static constexpr float SecondsBetweenSaves = 10;
static constexpr Color Late{1, 0, 0, 1};
static constexpr int BillsPage = 2;
static constexpr int32_t Broke = 7999; // coins that buy no car

static void ShowMarker(const Ref<SceneObject>& marker, bool isShown)
{
    if (marker)
        marker->SetActive(isShown);
}

static void ShowHomeMarker(bool isShown)
{
    if (InsidehomeCollider::instance)
        ShowMarker(InsidehomeCollider::instance->HomeHudElement, isShown);
}

void DayNightManager::OnStarted()
{
    // Only the day's label holds words; the hour is digits and is written anew each frame anyway.
    Texts::LanguageChanged().Add(Ref<Referable>(this), [this] { ShowDay(); });
    if (timetext)
        timeTextColor = timetext->GetColor();
    // The profile's hours must be in place before the stored time is read, since both its fallback
    // and IsNight below depend on them.
    if (EconomyService::IsV2()) {
        const Economy::TimeValues& hours = EconomyService::Profile().time;
        speed = int32_t(RoundHalfToEven(float(hours.speed)));
        sunRiseHour = float(hours.dayStart);
        sunSetHour = float(hours.dayEnd);
    }
    const float stored = Prefs::GetFloat(Progress::DayTime.key, sunRiseHour * Hour);
    time = stored >= 0 && stored <= Midnight ? stored : sunRiseHour * Hour; // no other would ever pass
    day = Progress::Day.Get();
    ShowDay();
    // Taken once, from the stored hour. The first OnFrame then finds night with isDark still false
    // and runs FallNight, which must set the scene again but not charge again.
    loadedAtNight = IsNight();
    if (!loadedAtNight)
        MarketNoticesV2::AnnounceWhenFree();
}

bool DayNightManager::IsNight() const
{
    // Both limits belong to the day: with hours of 8 and 20, exactly 08:00:00 and exactly 20:00:00
    // are not night. The clock has to pass sunset, not just reach it, before night falls.
    return time < sunRiseHour * Hour || time > sunSetHour * Hour;
}

void DayNightManager::OnFrame()
{
    if (!canStartDayNight)
        return;
    // Advance may leave the time as it is, but the comparison below still runs. So a jump made by
    // Sleep takes effect even while a popup or his sleep holds the clock.
    Advance();
    ShowTime();
    if (IsNight() == isDark)
        return;
    if (isDark)
        RiseSun();
    else
        FallNight();
}

// The hour beyond which the clock may not run yet. An hour of 0 means no hold and gives the
// largest float, so that min() in Advance changes nothing. In the first economy a player with no
// sale gets 18 * 3600 = 64800, which is 18:00.
float DayNightManager::LatestTime() const
{
    const float hour = EconomyService::IsV2()         ? float(TutorialV2::ClockHoldHour())
                       : PlayerStats::CarsSold() == 0 ? firstSaleTimeCapHour
                                                      : 0;
    return hour > 0 ? hour * Hour : std::numeric_limits<float>::max();
}

void DayNightManager::Advance()
{
    if (PopupQueue::AnyUnasked()) // or whoever reads slowly would lose the day
        return;
    // Nor does it run while his eyes close: the morning would come first, and he would sleep through the day.
    if (HeroPlayerScript::Instance && HeroPlayerScript::Instance->IsAsleep())
        return;
    const float before = time;
    time += Clock::GameFrame() * float(speed);
    if (EconomyService::IsV2()) {
        // If the hold comes to lie behind the present hour, min() would pull the clock back to it;
        // max() with the time before this step makes it stand still instead.
        time = std::max(std::min(time, LatestTime()), before); // it never runs back
        // The extra second matters: IsNight asks for a time later than sunset. With sunset at 20
        // the clock stops at 72001, just past 72000, so night falls and then lasts until he
        // sleeps.
        const float end = sunSetHour * Hour + 1;
        if (timetext)
            timetext->SetColor(time >= end ? Late : timeTextColor);
        time = std::min(time, end);
    } else {
        time = std::min(time, LatestTime());
    }

    sinceSaved += Clock::GameFrame();
    // The day changes here only when the clock itself passes midnight. The time is then 0, still
    // before sunrise, so isDark stays true and night doesn't fall a second time.
    if (time > Midnight) {
        time = 0;
        ++day;
        ShowDay();
        Save();
    } else if (sinceSaved >= SecondsBetweenSaves) {
        sinceSaved = 0;
        Save();
    }
}

// Hour and day go out together: a new day stored with the old hour, or the reverse, would count a
// day twice or lose one after a restart.
void DayNightManager::Save() const
{
    Progress::DayTime.Set(time);
    Progress::Day.Set(day);
    Prefs::Save();
}

void DayNightManager::ShowTime() const
{
    // Fractions are cut off, so the display never runs ahead: 71964 seconds give 19 hours and 1199
    // % 60 = 59 minutes, shown as 19:59.
    if (timetext)
        timetext->SetText(fmt::format("{:02}:{:02}", int(time / Hour), int(time / 60) % 60));
}

void DayNightManager::ShowDay() const
{
    if (daytext)
        daytext->SetText(MarketNoticesV2::DayLabel(day));
}

// --- night -------------------------------------------------------------------------------------------------

static std::string Term(const char* text)
{
    return Texts::Get(text, text);
}

void DayNightManager::FallNight()
{
    // Read before loadedAtNight is cleared further down, or a restart at night would be reported
    // as a nightfall.
    const char* trigger = loadedAtNight ? "load" : "nightfall";
    for (const Ref<Light>& light : lights)
        if (light)
            light->SetEnabled(true);
    // Must be set before the building is asked to move the player out, because that routine gives
    // up as soon as it finds that it isn't dark.
    isDark = true;
    EventToInvokeWhenSunSet.Raise();

    GameCanvas* hud = GameCanvas::Instance.Get();
    if (hud) {
        hud->CloseDealership();
        if (!TutorialV2::Active()) // which says how he gets home
            hud->ShowNotification(
                EconomyService::IsV2()
                    ? NightfallMessageV2()
                    : Term("Go Home and Sleep and come back tomorrow to open the dealership!"));
        hud->Show_Warning_Not(Term("Dealership Closed! You cannot sell cars for today!"), false);
    }
    if (!loadedAtNight)
        ChargeNight();
    // It excuses only the night that was loaded; the next one is charged as usual.
    loadedAtNight = false;

    if (CarInfoRandomizer* car = hud ? ServicePrices::Info(hud->CurrentSelectedCar.Get()) : nullptr)
        ShowMarker(car->PathArrow, true);
    // The marker leads him home now, not to the dealership. He may be driving or in a menu, so
    // moving him out is left to a routine that waits until he can walk.
    if (DealershipDoor* building = DealershipDoor::Instance.Get()) {
        ShowMarker(building->HudElementDealership, false);
        building->SetDoorsOutline(false);
        building->CloseDoors();
        building->MovePlayerOutWhenFree(trigger);
    }
    ShowHomeMarker(true);
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->PutAllCarsOutOfSale();
    if (hud)
        hud->Hide_BuyerSpawnInstantBtns();
}

// With the hour, or whoever leaves now and comes back would pay for this night again.
void DayNightManager::ChargeNight() const
{
    // Save stores an hour after sunset within the same unit as the charge. A restart then finds
    // night, sets loadedAtNight and skips this method.
    AllOrNothing bill;
    if (EconomyService::IsV2())
        BillsServiceV2::ChargeNight(day);
    else
        Bills::Add(GlobalFunctions::taxesPerDay, true);
    RacingFame::Fade();
    Save();
    bill.Keep();
}

// Gives the translation four values to pick from: the hour as 24-hour text, as 12-hour text, and
// both as plain numbers. Sunset at 20 gives "20:00", "8 PM", 8 and 20. An hour of 24 becomes 0 and
// reads "12 AM", and 12 reads "12 PM".
std::string DayNightManager::NightfallMessageV2() const
{
    const int hour = int(RoundHalfToEven(sunSetHour)) % 24;
    const int onDial = hour % 12 == 0 ? 12 : hour % 12;
    return fmt::format(fmt::runtime(Texts::Get("V2_NightReturnHome", "It's {1}! Return home and sleep.")),
                       fmt::format("{:02}:00", hour), fmt::format("{} {}", onDial, hour < 12 ? "AM" : "PM"),
                       onDial, hour);
}

// Only sets the clock; the next OnFrame does the rest. The first economy jumps to 79164, which is
// 21:59:24. The second goes to 36 seconds before sunset, 71964 for a sunset at 20, and night falls
// once the clock has run over that edge.
void DayNightManager::ForceNight10PM()
{
    time = EconomyService::IsV2() ? (sunSetHour - 0.01f) * Hour : 79164;
    ShowTime();
}

// --- morning -----------------------------------------------------------------------------------------------

void DayNightManager::RiseSun()
{
    // Reached only from darkness. A game loaded by day starts with isDark false and so doesn't
    // pass through here, which keeps a restart from paying the morning again.
    for (const Ref<Light>& light : lights)
        if (light)
            light->SetEnabled(false);
    isDark = false;
    EventToInvokeWhenSunRise.Raise();
    // Yesterday's opening doesn't count for today: the player has to open again each morning.
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->DealershipOpen = false;
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->ForgetAim();

    {
        AllOrNothing morning; // with the hour, or the gems could be had twice
        if (!EconomyService::IsV2())
            PayBillboards();
        Save();
        morning.Keep();
    }
    if (DirtManager::instance)
        DirtManager::instance->ShowAllDirt();
    if (Bills::Owed() > 0)
        ShowBills();
    if (GameCanvas::Instance)
        GameCanvas::Instance->HideNotification();
    ShowHomeMarker(false);
}

// Adds up one day's gems over the billboards. The rates are numbered one below the level: level 1
// earns the Lvl0 rate and level 2 the Lvl1 rate. A missing billboard or another level earns
// nothing, and a sum of 0 isn't handed out at all.
void DayNightManager::PayBillboards()
{
    const AdvertisingBannerSpots* spots = AdvertisingBannerSpots::instance.Get();
    int32_t gems = 0;
    if (spots)
        for (const Ref<AdvertisingBannerParent>& billboard : spots->advertisingBannerParents) {
            const int32_t level = billboard ? billboard->Level() : 0;
            if (level == 1)
                gems += GlobalFunctions::AdvertLvl0GemPerDay();
            else if (level == 2)
                gems += GlobalFunctions::AdvertLvl1GemPerDay();
        }
    if (gems > 0 && AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->Get(CollactableType::Gems, gems, {"banner_income", "banner"});
}

void DayNightManager::ShowBills()
{
    const PanelHandle menu = PanelId::UpgradeMenu;
    // The handle is captured by value, so the callback stays valid after this method has returned.
    PopupQueue::Show(menu, [menu] {
        if (auto* pages = menu.GetComponent<QorMenu::MultipleSelection_Panel>())
            pages->SelectPanel(BillsPage);
    });
}

void DayNightManager::Sleep()
{
    // The exact comparison of floats works because Sleep itself stores this very product. Without
    // it, lying down twice before the clock moves would count a second day.
    if (time == sunRiseHour * Hour) // he has only just got up
        return;
    // After midnight Advance has counted the new day already. Asleep at 21:00 on day 3, he wakes
    // on day 4; asleep at 02:00, the day is 4 before he lies down and stays 4.
    const bool isPastMidnight = time < sunRiseHour * Hour;
    if (!isPastMidnight)
        ++day;
    time = sunRiseHour * Hour;
    Save();
    if (EconomyService::IsV2() && day == 1)
        QorSegmentation::HoldInterstitialsV2(120);
    ShowDay();

    GameCanvas* hud = GameCanvas::Instance.Get();
    if (hud)
        hud->HideNotification();
    if (HeroPlayerScript* hero = HeroPlayerScript::Instance.Get()) {
        hero->ForgetAim();
        hero->Eat(30);
        hero->Drink(30);
        hero->Health = 100;
    }

    // The day has been counted on by now, so day - 1 is the one being reported. Sales and revenue
    // are read before the salary and the news are dealt with, coins and gems after them.
    Telemetry::Day report{
        .day = day - 1, .sold = Progress::SoldToday.Get(), .revenue = Progress::RevenueToday.Get()};
    const HomelessJob::Night worker = HomelessJob::PaySalary();
    const int32_t coinsBefore = QorPlayerPref::Money.Get();
    if (hud) {
        hud->UpdateHealth();
        hud->Show_Panel_Sleeping(worker.salary, worker.pieces);
    }
    MarketNoticesV2::AnnounceWhenFree();

    report.coins = QorPlayerPref::Money.Get();
    report.passive = report.coins - coinsBefore;
    report.gems = QorPlayerPref::Gems.Get();
    report.owned = PlayerStats::CarsInGarage();
    report.capacity = ShowroomParkingSpots::TelemetryCapacity();
    report.taxDue = Bills::Owed();
    report.taxDays = Bills::DaysDue();
    Telemetry::DayEnd(report);
    // Both must hold: with 8000 coins, or with a single car left, nothing is sent. The tax due
    // goes along as the value.
    if (EconomyService::IsV2() && report.coins <= Broke && report.owned == 0)
        Telemetry::EconV2Action(
            "softlock_broke",
            {.amount = report.coins, .currency = "coins", .value = report.taxDue, .n = day - 1});
    if (DealershipDoor::Instance)
        DealershipDoor::Instance->SetDoorsOutline(true);
    Content::ReleaseUnused();
}

void DayNightManager::StartFreeSellerRespawns()
{
    StartRoutine(RespawnFreeSellerCars());
}

// Fills the empty places one after another, 0.1 seconds apart, so ten empty places take about a
// second. Missing sellers and those with a car are passed over without a pause. It goes by index
// and asks for the size each time, since the list may change while the routine waits.
Routine DayNightManager::RespawnFreeSellerCars()
{
    for (size_t i = 0; i < Sellers.size(); ++i) {
        if (!Sellers[i] || Sellers[i]->car_container)
            continue;
        Sellers[i]->StartCarSpawn();
        co_await Wait::Seconds(0.1f);
    }
}
