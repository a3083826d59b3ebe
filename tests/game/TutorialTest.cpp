// The second economy's tutorial: whatever a newcomer does, there is a next step, and none comes twice.
#include "economy/CarCatalogV2.h"
#include "economy/MarketCarV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialMarkV2.h"
#include "meta/TutorialV2.h"
#include "play/Newcomer.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "services/CarWashSpot.h"
#include "services/WashingPump.h"
#include "state/AdvancedGameManager.h"
#include "state/CollactableType.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "state/cars/OwnedCarsV2.h"
#include "town/InsideDealershipCollider.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "town/WorldMapRoute.h"
#include "trading/BuyerController.h"
#include "trading/CarTrade.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationPill.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include <filesystem>
#include <fstream>

using namespace Hearthforge;

// --- from the first step to the last, in different ways ----------------------------------------------------

namespace {

// One way of playing through the tutorial. The flags are independent, and each instance below sets
// a single one, so that a failure points to one kind of behaviour.
struct Habit {
    const char* name;
    bool isCutOff = false; // the game is killed in the middle of each step
    bool isHasty = false;  // closes each panel first
    bool strolls = false;  // somewhere else, before each step
    bool hasBadLuck = false;
    bool touches = false; // has no keys
};

// What can go wrong with his car and his money, once each.
void BadLuck()
{
    // Called through Newcomer's onNewStep, so it looks at the step afresh and harms what that step
    // depends on. In steps that it doesn't name it does nothing.
    const std::vector<SceneObject*> cars = ShowroomParkingSpots::instance->GetOwnedCars();
    AdvancedGameManager& game = *AdvancedGameManager::Instance;
    const TutorialStep step = TutorialV2::Step();
    // Taking exactly the current balance leaves zero and never a debt. The branches for the car
    // check for an empty list first, because front() on an empty vector is undefined.
    if (step == TutorialStep::HaveItPainted)
        game.Get(CollactableType::Money, -Prefs::GetInt("Money"), {"test", ""});
    else if (step == TutorialStep::BringItToRepair && !cars.empty())
        CarTrade::Scrap(*cars.front());
    else if ((step == TutorialStep::ListFirstCar || step == TutorialStep::HaveItRepaired) && !cars.empty())
        ShowroomParkingSpots::instance->MoveCarTo(*cars.front(), {17, 11, 24}, Space::Yaw(0));
}

// googletest finds this by argument-dependent lookup, so it has to stay in the namespace of Habit.
// Failure messages then show the name instead of the raw bytes.
void PrintTo(const Habit& habit, std::ostream* out)
{
    *out << habit.name;
}

// Holds no state of its own: each launch lives in a separate process, and what must outlast it
// goes through a folder on disk.
class TutorialJourney : public testing::TestWithParam<Habit> {};

}

// Plays from step 2 to Done in as many launches as the habit needs. The parent process only starts
// the launches and reads the step that each one leaves behind.
TEST_P(TutorialJourney, LeadsToTheSecondSale)
{
    const Habit& habit = GetParam();
    std::string folder = std::filesystem::temp_directory_path() / "tutorial-XXXXXX";
    // mkdtemp replaces the X's in place, so from here on the string holds the real name of a fresh
    // folder. Launches of the same habit share it, and other test runs can't collide with it.
    ASSERT_TRUE(mkdtemp(folder.data()));
    const auto isOver = [] { return !TutorialV2::Active(); };
    // One launch of the game, run in a process of its own. It never returns: it ends in _exit,
    // whose status tells whether an expectation failed.
    const auto live = [&](bool isFirst) {
        const Play::Save newcomer{
            {"EconomyVariant", "v2"}, {"v2_tut_step", 2}, {"Money", 36000}, {"Gems", 200}};
        // Only the first launch is given the newcomer's save. Later ones get an empty one, so
        // whatever they go on from has to come from the folder.
        Play play("Gameplay", isFirst ? newcomer : Play::Save(), habit.touches, folder);
        play.RunFor(3);
        Newcomer player(play);
        player.isHasty = habit.isHasty;
        if (habit.strolls)
            player.onNewStep = [&play] {
                HeroPlayerScript::Instance->StandAt({20.4f, 10.3f, 27}, 0);
                play.RunFor(1);
            };
        if (habit.hasBadLuck)
            player.onNewStep = BadLuck;
        const TutorialStep begun = TutorialV2::Step();
        // Somebody who is cut off stops as soon as the step is higher than at the start of this
        // launch; the others play until the tutorial is over. If a launch begins at 6, for
        // example, it ends at 7 or later.
        const auto isEnough = [&] { return isOver() || (habit.isCutOff && TutorialV2::Step() > begun); };
        EXPECT_TRUE(player.LiveUntil(isEnough)) << player.diary;
        // A launch may not throw the player back behind the step where it began, even if bad luck
        // struck meanwhile.
        EXPECT_TRUE(TutorialV2::Step() >= begun);
        play.RunFor(2);
        // Reaching the end takes exactly two sales. Stopping before the end is fine only for those
        // who are cut off, so every other habit has to finish within a single launch.
        if (isOver())
            EXPECT_EQ(Prefs::GetInt("CarsSold"), 2) << player.diary;
        else
            EXPECT_TRUE(habit.isCutOff) << player.diary;
        // The temporary stream is destroyed at the end of this statement, which writes and closes
        // the file. A named stream would still hold its text when _exit skips the destructors.
        std::ofstream(std::filesystem::path(folder) / "step") << int32_t(TutorialV2::Step());
        // _exit doesn't flush the C streams, so without this the messages of failed expectations
        // could be lost with the process.
        std::fflush(nullptr);
        _exit(HasFailure()); // as if it were killed
    };
    int32_t step = 2;
    // The limit of 15 launches keeps a tutorial that no longer advances from looping forever. The
    // check after the loop then reports the step where it stuck.
    for (int32_t launch = 0; step < int32_t(TutorialV2::Done) && launch < 15; ++launch) {
        // A failure returns from the test here, before the folder is removed, so what the failed
        // launch wrote stays on disk.
        ASSERT_TRUE(Play::InOwnProcess([&] { live(launch == 0); })) << "after step " << step;
        std::ifstream(std::filesystem::path(folder) / "step") >> step;
    }
    EXPECT_EQ(step, int32_t(TutorialV2::Done));
    std::filesystem::remove_all(folder);
}

// The last argument makes the habit's name the end of the test's name, as in
// LeadsToTheSecondSale/WhoAreCutOff. Names must therefore be unique and made of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(OfNewcomers, TutorialJourney,
                         testing::Values(Habit{.name = "WhoAreCutOff", .isCutOff = true},
                                         Habit{.name = "WhoAreHasty", .isHasty = true},
                                         Habit{.name = "WhoStroll", .strolls = true},
                                         Habit{.name = "WhoHaveBadLuck", .hasBadLuck = true},
                                         Habit{.name = "WhoTouch", .touches = true}),
                         [](const auto& tested) { return std::string(tested.param.name); });

// --- when things go otherwise ------------------------------------------------------------------------------

namespace {

// One row of the table below: the state that is set up, and the step in which the tutorial must be
// shortly afterwards.
struct Turn {
    const char* what;
    // Written straight into v2_tut_step, so a row can begin anywhere without playing the steps
    // before it.
    int32_t step;
    bool hasCar;
    // The balance once the car has been given, not before.
    int32_t money;
    // A key in Prefs that is set to 1 after the counters were cleared, as if the deed had been
    // done once.
    const char* deed; // that he has done meanwhile
    int32_t next;     // where he is led
    // The car is given without any wear, so there is nothing on it to repair.
    bool isAsNew = false;
};

Economy::MarketCarV2 SmallCar(bool isAsNew)
{
    Economy::MarketCarV2 car{.model = Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), 3)};
    if (!isAsNew)
        car.state.body = car.state.coat = {0.5, 0, 0.5, 0, 0.5, 0.5, 0, 0};
    car.ask = 9600;
    return car;
}

bool IsTold(Play& play, std::string_view text)
{
    // Waits because the message may come some time after its cause. Only the beginning is
    // compared, so callers can leave out whatever varies, and a pill that isn't there yet just
    // means waiting on.
    return play.WaitUntil(
        [text] {
            const NotificationPill* pill = Find::First<NotificationPill>();
            return pill && pill->title->Text().starts_with(text);
        },
        10);
}

// Something that shows where to go, or a buyer who will come.
bool HasSign()
{
    // Any one of these signs is enough. The finger object can exist while its hand is hidden, so
    // the hand must be active, and cars on sale count only while the dealership is open, since
    // otherwise nobody would come for them.
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    const SceneObject* finger = Find::Object("TutorialFingerV2");
    return TutorialMarkV2::Current() || WorldMapRoute::instance->HasRoute() ||
           (finger && finger->FindChild("Hand")->IsActive()) ||
           (showroom.DealershipOpen && ShowroomParkingSpots::TelemetryCarsOnSale() > 0) ||
           Find::First<BuyerController>();
}

}

// All rows share one running game, so each one must first undo what the row before it left: cars,
// money, counters and step.
TEST(Tutorial, FindsAWayOnWhateverHappens)
{
    // The columns are the name, the step, whether he has a car, his money, the deed and the
    // expected step. The same loss can lead to different places: without the first car in step 6,
    // 30000 leads on to 11, but 0 leads to 16.
    const Turn turns[] = {
        {"the save is damaged", 0, false, 30000, "", 2},
        {"the first car is lost", 6, false, 30000, "", 11},
        {"the first car is lost, and nothing left", 6, false, 0, "", 16},
        {"the first car is sold on the way", 7, false, 30000, "CarsSold", 11},
        {"no car is on sale", 10, true, 500, "", 10},
        {"no money for a second car", 11, true, 0, "", 15},
        {"the second car has left too little for a third", 11, true, 5000, "", 12},
        {"no money for the repair", 12, true, 0, "", 15},
        {"nothing to repair", 12, true, 9000, "", 14, true},
        {"repaired without having been told", 12, true, 9000, "v2c_repairs", 14},
        {"the second car is scrapped", 13, false, 30000, "", 13},
        {"the second car is scrapped, and nothing left", 13, false, 0, "", 16},
        {"no money for paint", 14, true, 0, "", 15},
        {"a wreck has lost its rust", 14, true, 9000, "v2c_rust", 15},
        {"the second car is sold as it was", 13, false, 30000, "CarsSold", 16},
    };
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 2}, {"Money", 30000}});
    for (const Turn& turn : turns) {
        SCOPED_TRACE(turn.what);
        for (const CarInfoRandomizer* car : Find::All<CarInfoRandomizer>())
            if (car->isPurchased)
                GameCanvas::RemoveOwnedCarV2(car->Object());
        // Money can only be changed by a difference, so it is first brought to 30000 and, after
        // the car is given, to the row's amount. After a row that left 500 this adds 29500; for a
        // row with 500 the later call takes 29500 away again.
        AdvancedGameManager::Instance->Get(CollactableType::Money, 30000 - Prefs::GetInt("Money"),
                                           {"test", ""});
        if (turn.hasCar)
            ASSERT_TRUE(
                OwnedCarsV2::Give(SmallCar(turn.isAsNew), {.source = "test", .goesToShowroom = true}));
        AdvancedGameManager::Instance->Get(CollactableType::Money, turn.money - 30000, {"test", ""});
        // Cleared after the car is given, so that neither the gift nor an earlier row can count as
        // progress. The deed must come after this, or it would be wiped out.
        for (const char* key : {"CarsSold", "v2_tut_base", "v2_tut_rep0", "v2_tut_paint0", "v2_tut_sold0"})
            Prefs::SetInt(key, 0);
        for (const char* key : {"v2c_repairs", "v2c_paints", "v2c_touchups", "v2c_rust"})
            Prefs::SetInt(key, 0);
        Prefs::SetInt("v2_tut_step", turn.step);
        if (*turn.deed)
            Prefs::SetInt(turn.deed, 1);
        // In step 14 the repair lies behind him, so the counter has to say so; otherwise the state
        // would contradict the step.
        if (turn.step == 14)
            Prefs::SetInt("v2c_repairs", 1);
        // Gives the tutorial time to notice the new state and move to another step if it has to.
        play.RunFor(2);
        EXPECT_EQ(int32_t(TutorialV2::Step()), turn.next);
        EXPECT_TRUE(!TutorialV2::Active() || HasSign());
        // Once the tutorial is over, nothing of it may be left on the map.
        EXPECT_TRUE(TutorialV2::Active() || TutorialV2::MapTargets().empty());
    }
}

// Tries 11 steps with 6 mishaps each, 66 cases in one running game. Unlike the test above it
// doesn't ask which step follows, only that the player isn't left without a sign.
TEST(Tutorial, AlwaysHasASignForWhomSomethingHappens)
{
    enum Mishap { Nothing, Moved, Scrapped, Sold, Spent, Shut };
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 2}, {"Money", 30000}});
    ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    for (const int32_t step : {4, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15})
        for (const Mishap mishap : {Nothing, Moved, Scrapped, Sold, Spent, Shut}) {
            SCOPED_TRACE(fmt::format("step {}, mishap {}", step, int(mishap)));
            for (SceneObject* car : showroom.GetOwnedCars())
                GameCanvas::RemoveOwnedCarV2(*car);
            // Steps 4 and 5 come before the first car and step 11 before the second; in the other
            // steps listed he owns one.
            const bool hasCar = step >= 6 && step != 11;
            // The bool becomes a number: 0 before step 11, and 1 from there on, when the first car
            // has been sold.
            const int32_t sold = step >= 11;
            Prefs::SetInt("CarsSold", sold);
            // The same number as CarsSold, so that no sale has happened within this step until the
            // mishap Sold adds one.
            Prefs::SetInt("v2_tut_sold0", sold);
            // Without a car the base is the present count, so cars acquired in earlier rounds
            // don't pass for a new one. With a car it is 0, so the one he gets does count.
            Prefs::SetInt("v2_tut_base", hasCar ? 0 : PlayerStats::CarsAcquired());
            Prefs::SetInt("v2_tut_step", step);
            // Stays null in the steps without a car. Moved, Scrapped and Sold then change nothing,
            // and the case is the same as Nothing.
            SceneObject* car = nullptr;
            AdvancedGameManager::Instance->Get(CollactableType::Money, 30000 - Prefs::GetInt("Money"),
                                               {"test", ""});
            if (hasCar)
                car = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
            play.RunFor(1);
            // This step needs a car with a price in an open dealership, so both are arranged
            // before the mishap. The car can't be null here, as step 10 is among those with one.
            if (step == 10) {
                car->Get<CarInfoRandomizer>()->SaveCarSalePrice(9000);
                DealershipDoor::OpenForTheDay("test");
            }
            if (mishap == Shut) {
                GameCanvas::Instance->CloseDealership();
                GameCanvas::Instance->LoadDealership(); // as for a new building
            }
            if (mishap == Spent)
                AdvancedGameManager::Instance->Get(CollactableType::Money, -Prefs::GetInt("Money"),
                                                   {"test", ""});
            if (car && mishap == Moved)
                showroom.MoveCarTo(*car, {17, 11, 24}, Space::Yaw(0));
            // To the showroom both mishaps look alike, for the car is gone. What tells a sale from
            // a scrapping is CarsSold, which goes up by one just below.
            if (car && (mishap == Scrapped || mishap == Sold))
                GameCanvas::RemoveOwnedCarV2(*car);
            if (car && mishap == Sold)
                Prefs::SetInt("CarsSold", sold + 1);
            play.RunFor(2);
            EXPECT_TRUE(!TutorialV2::Active() || HasSign()) << "then in step " << int32_t(TutorialV2::Step());
        }
}

TEST(Tutorial, KeepsTheMoneyForACar)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 4}, {"Money", 19200}});
    play.RunFor(2);
    // What he may spend on other things. The two bounds below mean that between 3200 and 16200 of
    // his 19200 is held back for the car.
    const int32_t most = 19200 - TutorialV2::SavingsForCar();
    EXPECT_GT(most, 3000);
    EXPECT_LT(most, 16000);
    // The short run before each purchase lets the game take in the last one, or the new car,
    // before the till decides.
    const auto buysSofaFor = [&play](int32_t price) {
        play.RunFor(0.1f);
        return Till::Sell(Coins(price), {"furniture", "sofa"}, [] {});
    };
    // The order matters. One coin too many is refused, the exact amount is accepted and leaves
    // just the savings, and then not even 1 can be spent. As soon as he has a car, nothing is held
    // back and the same 1 goes through.
    EXPECT_FALSE(buysSofaFor(most + 1));
    EXPECT_TRUE(buysSofaFor(most));
    EXPECT_FALSE(buysSofaFor(1));
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    EXPECT_TRUE(buysSofaFor(1));
}

TEST(Tutorial, LeavesNobodyWithAPriceThatHeCantPay)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 5}, {"Money", 19200}});
    play.RunFor(2);
    SellerCarSpawn* seller = nullptr;
    // Looks for the seller at the starter spot, whose car is the one the tutorial leads to.
    // Sellers without a car are passed over.
    for (SellerCarSpawn* each : Find::All<SellerCarSpawn>())
        if (each->v2Spot == each->v2StarterIndex && each->v2Car)
            seller = each;
    ASSERT_TRUE(seller);
    const int32_t asked = seller->v2Car->ask;
    EXPECT_EQ(TutorialV2::SavingsForCar(), asked) << "not everybody bargains";
    // With the price fixed at what was asked, 19200 is still enough and the tutorial goes on. One
    // coin less than the price, and it has to end by itself, as he could never take this step.
    seller->LockPriceV2(asked); // there is no more to bargain about
    play.RunFor(2);
    EXPECT_TRUE(TutorialV2::Active());
    AdvancedGameManager::Instance->Get(CollactableType::Money, asked - 1 - Prefs::GetInt("Money"),
                                       {"test", ""});
    EXPECT_TRUE(play.WaitUntil([] { return !TutorialV2::Active(); }, 5)) << "or no night would fall";
}

TEST(Tutorial, TellsWhoeverHasNoMoneyForACarHowToGoOn)
{
    // He is looking for a second car but gets none here, and 3000 won't buy one. Silence would
    // leave him stuck, so a message has to explain it.
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 11}, {"Money", 3000}});
    EXPECT_TRUE(play.WaitUntil(
        [] {
            const NotificationPill* pill = Find::First<NotificationPill>();
            return pill && pill->title->Text().starts_with("No car, and no money for one.");
        },
        10));
}

TEST(Tutorial, SendsNobodyWhereHeIsByTaxi)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 8}, {"Money", 3000}});
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    EXPECT_TRUE(IsTold(play, "Take a"));
    // Tries both sides of two steps: far from the goal he is told to take a ride, and at the goal
    // what to do there. The bed is the goal of step 8, the office door that of step 9.
    HeroPlayerScript::Instance->StandAt(ItemScript::FirstOf(ItemType::Bed)->Position(), 0);
    EXPECT_TRUE(IsTold(play, "Go to bed"));
    Prefs::SetInt("v2_tut_step", 9);
    EXPECT_TRUE(IsTold(play, "Take a"));
    HeroPlayerScript::Instance->StandAt(DealershipDoor::Instance->Doorway().Position(), 0);
    EXPECT_TRUE(IsTold(play, "Unlock the office door."));
}

TEST(Tutorial, SendsNobodyAwayFromTheCarThatHeIsToBring)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 8}, {"Money", 3000}});
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    play.RunFor(2);
    ASSERT_FALSE(ShowroomParkingSpots::instance->GetOwnedCars().empty());
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().front();
    // Car and player are put side by side away from the office before step 9 begins, so the
    // tutorial finds the car missing from its place.
    ShowroomParkingSpots::instance->MoveCarTo(car, {17, 11, 24}, Space::Yaw(0));
    HeroPlayerScript::Instance->StandAt({20.4f, 10.3f, 27}, 0);
    play.RunFor(1);
    Prefs::SetInt("v2_tut_step", 9);
    EXPECT_TRUE(IsTold(play, "Drive your car back to your office"));
    EXPECT_TRUE(TutorialV2::WantsTravelTo(Destination::Id::Dealership)) << "on foot he may";
    // EnterCar takes no argument, so the car has to be selected first. Once he sits in it,
    // travelling would leave the car behind, and a route on the map must lead him instead.
    GameCanvas::Instance->CurrentSelectedCar = &car;
    GameCanvas::Instance->EnterCar();
    play.RunFor(1);
    EXPECT_FALSE(TutorialV2::WantsTravelTo(Destination::Id::Dealership));
    EXPECT_TRUE(play.WaitUntil([] { return WorldMapRoute::instance->HasRoute(); }, 10));
}

TEST(Tutorial, TakesWhoTapsHisFirstCarOnTheMapToIt)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 5}, {"Money", 19200}});
    // The pin appears some time after the start, and the lines below dereference it, so the test
    // can't go on without it.
    ASSERT_TRUE(play.WaitUntil([] { return Find::Object("TutorialCarPinV2"); }, 20));
    const WorldMapIcon& pin = *Find::Object("TutorialCarPinV2")->Get<WorldMapIcon>();
    WorldMap::instance->ToggleSize();
    play.RunFor(1);
    pin.View->Tap();
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("Go"));
    play.RunFor(3);
    // The journey ends near the car, not exactly at it, so being within 120 is enough.
    EXPECT_LT(glm::distance(HeroPlayerScript::Instance->Object().Position(), pin.Object().Position()), 120);
}

TEST(Tutorial, SaysWhyTheMapIsShutOnTheFirstDrive)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 6}, {"Money", 3000}});
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    Play::GetInto(OwnedCars::Ids()[0]);
    play.RunFor(1);
    // Sets the step again in case getting in has already moved it on, because the message belongs
    // to this step.
    Prefs::SetInt("v2_tut_step", 6);
    play.PressKey(Key::M);
    EXPECT_TRUE(IsTold(play, "Follow the orange route to your office"));
}

TEST(Tutorial, ShowsTheWasherToWhoeverHasPaidForItOnTheWayHome)
{
    struct WayHome {
        int32_t step, carsSold;
        const char *muddy, *clean;
    };
    // On the first drive the text is the same for a muddy and a clean car. On the second, mud
    // decides whether the car is called great.
    for (const WayHome& way : {WayHome{6, 0, "Your first car!", "Your first car!"},
                               WayHome{15, 1, "Drive your car back", "It looks great now!"}}) {
        SCOPED_TRACE(way.step);
        // A new game for each way home, so that no washing or payment carries over from the first
        // to the second.
        Play play("Gameplay", {{"EconomyVariant", "v2"},
                               {"v2_tut_step", way.step},
                               {"Money", 3000},
                               {"CarsSold", way.carsSold}});
        SceneObject& object = *OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
        CarInfoRandomizer& car = *object.Get<CarInfoRandomizer>();
        const SceneObject& bay = *CarWashSpot::instance->Object().Parent();
        // The car stands in the bay, turned the same way and slightly raised, with the player 2.5
        // to its side in the car's own directions, so he is beside it however the bay is turned.
        ShowroomParkingSpots::instance->MoveCarTo(object, bay.Position() + Vec3(0, 0.55f, 0), bay.Rotation());
        HeroPlayerScript::Instance->StandAt(object.PointToWorld({2.5f, 0, 0}), 0);
        car.ApplyV2Job([](Economy::CarStateV2& state) { state.dirt = 0.8; });
        EXPECT_TRUE(IsTold(play, way.muddy));
        // From here the sign must follow what he does: first the washer, then the car once he has
        // taken hold of the washer, and finally the way home when the car is clean.
        car.hasPaidForCarCleaning = true;
        EXPECT_TRUE(IsTold(play, "Pressure washer"));
        EXPECT_EQ(TutorialMarkV2::Current(), CarWashSpot::instance->FurtunSpalat.Get());
        CarWashSpot::instance->FurtunSpalat->Get<WashingPump>()->Interact();
        EXPECT_TRUE(IsTold(play, "Your car"));
        EXPECT_EQ(TutorialMarkV2::Current(), &object);
        car.SaveCarClean();
        EXPECT_TRUE(IsTold(play, way.clean));
    }
}

TEST(Tutorial, CallsNoMuddyCarGreat)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 15}, {"Money", 30000}, {"CarsSold", 1}});
    SceneObject* car = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
    ShowroomParkingSpots::instance->MoveCarTo(*car, {17, 11, 24}, Space::Yaw(0));
    // Mud comes first, so the praise can't be a message left over from a clean car. The state is
    // saved each time after the field is changed.
    for (const auto& [dirt, text] : {std::pair(0.8, "Drive your car back"), {0.0, "It looks great now!"}}) {
        car->Get<CarInfoRandomizer>()->v2State.dirt = dirt;
        car->Get<CarInfoRandomizer>()->SaveV2State();
        EXPECT_TRUE(IsTold(play, text)) << text;
    }
}

TEST(Tutorial, KeepsAWashedCarCleanForTheMorningsBuyer)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 8}, {"Money", 3000}});
    SceneObject* object = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
    CarInfoRandomizer& car = *object->Get<CarInfoRandomizer>();
    car.SaveCarClean();
    // Stands for a night as far as the car is concerned: the day goes up by one and the car's
    // value is worked out anew, without playing the hours between.
    const auto sleep = [&car] {
        DayNightManager::Instance->day++;
        car.RefreshV2Value();
    };
    car.SaveCarSalePrice(10000);
    sleep();
    EXPECT_LT(car.v2State.dirt, 0.05) << "the wash was to pay";
    car.SaveV2State();
    sleep();
    // Loading replaces the state in memory with the stored one, so the next check is about what a
    // restart would find.
    ASSERT_TRUE(car.LoadV2State(object->Get<CarCustomization>()->CarPrefId));
    EXPECT_LT(car.v2State.dirt, 0.05) << "nor after a restart";
    // The protection hangs on the sale price. Without one, a single night makes the car dirty
    // again, which also shows that the earlier nights could have done so.
    car.RemoveCarSalePrice();
    sleep();
    EXPECT_GT(car.v2State.dirt, 0.5);
}

TEST(Tutorial, LeadsACarHomeThatOnlyTouchesTheYard)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 15}, {"Money", 30000}, {"CarsSold", 1}});
    SceneObject* car = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
    const SceneObject& yard = InsideDealershipCollider::instance->Object();
    const BoxCollider& box = *yard.Get<BoxCollider>();
    // The middle of the yard's far face, and one unit beyond it. With a box 20 deep around 0 the
    // face is at 10 and the car's middle at 11, so the car reaches into the yard but doesn't stand
    // in it.
    const Vec3 behind =
        yard.PointToWorld(box.center + Vec3(0, 0, box.size.z / 2)) + yard.Rotation() * Vec3(0, 0, 1);
    ShowroomParkingSpots::instance->MoveCarTo(*car, {behind.x, 11, behind.z}, yard.Rotation());
    EXPECT_TRUE(IsTold(play, "It looks great now! Drive it")) << "it can't be put on sale here";
}

TEST(Tutorial, LeadsBackToACarThatHasLeftItsLiftUnrepaired)
{
    // Step 13 expects the car at the mechanic's, but here it stands at the showroom. The mark has
    // to be on the car itself, not on the mechanic.
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 13}, {"Money", 30000}});
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    play.RunFor(2);
    const SceneObject* mark = TutorialMarkV2::Current();
    EXPECT_TRUE(mark && mark->Get<CarInfoRandomizer>()) << "the mechanic can do nothing without it";
}

TEST(Tutorial, ShowsWhoeverStandsInTheWorkshopNoWayThere)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 12}, {"Money", 30000}});
    SceneObject* car = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
    ASSERT_TRUE(car);
    // TeleportToRepair takes no argument, so the car must be selected before it. Inside the
    // workshop a mark is enough; back at the office door the route has to return.
    GameCanvas::Instance->CurrentSelectedCar = car;
    GameCanvas::Instance->TeleportToRepair();
    play.RunFor(3);
    EXPECT_TRUE(TutorialMarkV2::Current());
    EXPECT_FALSE(WorldMapRoute::instance->HasRoute()) << "the arrow points past the mechanic";
    HeroPlayerScript::Instance->StandAt(DealershipDoor::Instance->Doorway().Position(), 0);
    play.RunFor(2);
    EXPECT_TRUE(WorldMapRoute::instance->HasRoute());
}

TEST(Tutorial, GoesOnWithTheCarThatWasRepaired)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 14}, {"Money", 90000}});
    ASSERT_TRUE(OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true}));
    // Two cars that are alike, of which only the second goes to the workshop. A tutorial that
    // simply took the first car it owned would point to the wrong one.
    SceneObject* second = OwnedCarsV2::Give(SmallCar(false), {.source = "test", .goesToShowroom = true});
    ASSERT_TRUE(second);
    GameCanvas::Instance->CurrentSelectedCar = second;
    GameCanvas::Instance->TeleportToRepair();
    play.RunFor(3);
    EXPECT_EQ(TutorialMarkV2::Current(), second) << "not with the one at home";
}

TEST(Tutorial, GoesOnWhenADamagedSaveCountsTooMuch)
{
    Play::Save save{{"EconomyVariant", "v2"}, {"v2_tut_step", 14}, {"Money", 30000}, {"CarsSold", 1}};
    // With a base of INT32_MAX no counter could ever rise above it, and adding 1 to it would
    // overflow. One paint job and one more sale must still carry him through the last steps.
    for (const char* base : {"v2_tut_base", "v2_tut_rep0", "v2_tut_paint0", "v2_tut_sold0"})
        save.emplace_back(base, INT32_MAX);
    Play play("Gameplay", save);
    play.RunFor(1);
    Prefs::SetInt("v2c_paints", 1);
    play.RunFor(1);
    EXPECT_EQ(TutorialV2::Step(), TutorialStep::SellSecondCar);
    Prefs::SetInt("CarsSold", 2);
    play.RunFor(1);
    EXPECT_EQ(TutorialV2::Step(), TutorialV2::Done);
}

// --- the door ----------------------------------------------------------------------------------------------

TEST(Tutorial, FindsTheDoorForWhoeverLooksALittlePastIt)
{
    struct Look {
        float distance, degreesAside;
        bool isMeant;
    };
    Play play("Gameplay", {{"EconomyVariant", "v2"}, {"v2_tut_step", 2}, {"Money", 36000}});
    play.RunFor(3);
    // In step 2 the mark is on the door, so the test needs no name to find it.
    const SceneObject& door = *TutorialMarkV2::Current();
    const Vec3 handle = door.Get<Collider>()->WorldBounds().Center();
    const HeroPlayerScript& player = *HeroPlayerScript::Instance;
    // At a distance of 4, looking 10 degrees aside passes the middle by about 0.7 and still
    // counts, while 20 degrees passes it by about 1.5 and doesn't. At 6 he is too far away even
    // when looking straight at it.
    for (const Look& look : {Look{4, 10, true}, {4, -10, true}, {4, 20, false}, {6, 0, false}}) {
        const Vec3 feet(handle.x, door.Position().y, handle.z - look.distance);
        HeroPlayerScript::Instance->StandAt(feet, 0);
        // Aims from 1.2 above the feet at a point 10 ahead, turned aside by the given angle.
        play.LookAt(feet + Vec3(0, 1.2f, 0) + Space::Yaw(look.degreesAside) * Space::Forward * 10.0f);
        EXPECT_EQ(player.InteractableObject && player.InteractableObject->Object().IsBelow(door),
                  look.isMeant)
            << look.distance << " m, " << look.degreesAside << " degrees";
    }
    // Goes back to a distance that works, for the last look was from too far away. Opening the
    // door must then both open the dealership and lead on to the next step.
    HeroPlayerScript::Instance->StandAt(handle - Vec3(0, 1, 4), 0);
    play.PressKey(Key::E);
    play.RunFor(0.2f);
    EXPECT_TRUE(ShowroomParkingSpots::instance->DealershipOpen);
    play.RunFor(2);
    EXPECT_EQ(TutorialV2::Step(), TutorialStep::GoToVillage);
}
