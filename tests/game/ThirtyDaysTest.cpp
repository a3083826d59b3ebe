// Thirty days of somebody who uses whatever he finds and presses whatever he sees. The office opens for
// whoever can't pay his bills, coins and cars are where their history says, and every panel lets him go.
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/AdvancedGameManager.h"
#include "state/Bills.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/CarSellerScript.h"
#include "trading/KeyHandover.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

using namespace Hearthforge;

namespace {

// Every change of the balance that the game reports, and whether they make up the whole of it.
class Ledger {
public:
    Ledger() : listener(Log::AddListener([this](const Log::Line& line) { Read(line.message); })) {}
    ~Ledger() { Log::RemoveListener(listener); }

    int32_t balance = Prefs::GetInt("Money");
    std::string gap;

private:
    static int32_t Number(const std::string& line, std::string_view name)
    {
        int32_t number = 0;
        if (const size_t at = line.find(name); at != std::string::npos)
            std::from_chars(line.data() + at + name.size(), line.data() + line.size(), number);
        return number;
    }
    void Read(const std::string& line)
    {
        if (line.find("economy_txn currency=coins") == std::string::npos)
            return;
        const int32_t amount = Number(line, " amount="), left = Number(line, " balance=");
        const bool isSpent = line.find("flow=sink") != std::string::npos;
        if (left != balance + (isSpent ? -amount : amount))
            gap += fmt::format("{} before: {}\n", balance, line);
        balance = left;
    }

    int listener;
};

class ThirtyDays : public testing::TestWithParam<const char*> {
protected:
    static constexpr float Frame = 0.1f;

    void SetUp() override { play.SetFrame(Frame); }

    static bool IsFree()
    {
        return FirstPersonController::Instance->IsEnabled() &&
               !FirstPersonController::Instance->movementLocked && !FootControls::IsScreenTaken() &&
               !Clock::IsGameStopped() && !KeyHandover::Busy();
    }

    // The pause isn't for him: it leads out of the town.
    std::vector<Button*> Choices() const
    {
        std::vector<Button*> buttons = Play::ButtonsInSight();
        std::erase_if(buttons, [](const Button* each) {
            return each->Object().Path().find("/Pause") != std::string::npos;
        });
        return buttons;
    }

    Button& Choose()
    {
        std::vector<Button*> buttons = Choices();
        const auto others =
            std::ranges::partition(buttons, [](const Button* each) { return Play::IsOffered(*each); });
        const auto offered = int32_t(others.begin() - buttons.begin());
        return *buttons[size_t(luck.Below(offered > 0 && luck.Below(2) ? offered : int32_t(buttons.size())))];
    }

    // Presses this and that until he is free again, and in the end only what closes things.
    void AnswerPanels(const std::string& after)
    {
        constexpr int Longest = 150;
        std::string pressed;
        for (int press = 0; press < Longest; ++press) {
            if (IsFree())
                return;
            if (CarController::ActivePlayerCar) {
                play.Press("ExitCar");
            } else if (press < 25 && !Clock::IsGameStopped() && !Choices().empty() && luck.Below(6) > 0) {
                const Button& button = Choose();
                pressed += button.Object().Path() + "\n";
                play.Click(button.Object());
            } else {
                play.PressKey(Key::Escape);
            }
            play.RunFor(0.5f); // long enough not to be taken for tapping on
        }
        FAIL() << "held after " << after << ", though he pressed\n" << pressed;
    }

    void OpenOffice()
    {
        ItemScript& door = *Find::Object("Slap")->Get<ItemScript>();
        const auto use = [&] {
            ItemScript::LetNextFollow();
            door.Interact();
            play.RunFor(0.3f);
        };
        const int32_t owed = Bills::Owed(), money = Prefs::GetInt("Money");
        use();
        if (!yard.DealershipOpen) {
            EXPECT_GE(money, owed) << "the door is shut to somebody who can't pay";
            ASSERT_TRUE(play.Press("PayTaxes"));
            AnswerPanels("paying bills");
            if (!yard.DealershipOpen)
                use();
        }
        EXPECT_TRUE(yard.DealershipOpen);
    }

    // Somebody with any car comes up to him.
    void MeetSeller()
    {
        const SceneObject& player = HeroPlayerScript::Instance->Object();
        static constexpr const char* Models[] = {"car0", "car1", "car3", "car5", "car12"};
        const Ref<SceneObject> seller =
            Content::Template("CarSeller0")
                ->Instantiate(player.Position() + player.Forward() * 2.0f, player.Rotation());
        SellerCarSpawn* spot = seller->Get<SellerCarSpawn>();
        spot->StopAllRoutines();
        const Ref<SceneObject> car =
            Content::Template(Models[luck.Below(5)])
                ->Instantiate(player.Position() + player.Right() * 5.0f + Vec3(0, 0.3f, 0),
                              player.Rotation());
        spot->car_container = car;
        car->Get<CarInfoRandomizer>()->carNormalPrice = 4000 + 1000 * luck.Below(6);
        play.RunFor(0.2f);
        seller->Get<CarSellerScript>()->Talk();
        play.RunFor(2);
        AnswerPanels("a talk with a seller");
        if (car && !car->Get<CarInfoRandomizer>()->isPurchased)
            car->Destroy();
        if (seller)
            seller->Destroy();
    }

    void UseSomething()
    {
        std::vector<ItemScript*> things;
        for (ItemScript* thing : Find::All<ItemScript>())
            if (thing->itemType != ItemType::Bed && thing->itemType != ItemType::CarSeller)
                things.push_back(thing);
        ItemScript& thing = *things[size_t(luck.Below(int32_t(things.size())))];
        const std::string path = thing.Object().Path();
        ItemScript::LetNextFollow();
        thing.Interact();
        play.RunFor(0.5f);
        AnswerPanels(path);
    }

    void LookAfterCar()
    {
        const std::vector<SceneObject*> cars = yard.GetOwnedCars();
        if (cars.empty())
            return;
        SceneObject& car = *cars[size_t(luck.Below(int32_t(cars.size())))];
        ItemScript::LetNextFollow();
        car.Get<ItemScript>()->Interact();
        play.RunFor(0.5f);
        AnswerPanels("looking after a car");
    }

    void MeetBuyer()
    {
        buyers.ForceSpawnAllPending();
        play.RunFor(1);
        for (ItemScript* thing : Find::All<ItemScript>())
            if (thing->itemType == ItemType::CarBuyer) {
                ItemScript::LetNextFollow();
                thing->Interact();
                play.RunFor(2);
                return AnswerPanels("a talk with a buyer");
            }
    }

    void Sleep()
    {
        DayNightManager& clock = *DayNightManager::Instance;
        clock.time = clock.sunSetHour * 3600 - 10;
        for (int second = 0; second < 10 && !(clock.isDark && IsFree()); ++second) {
            play.RunFor(1);
            AnswerPanels("nightfall");
        }
        ASSERT_TRUE(clock.isDark);
        const int32_t day = clock.day;
        HeroPlayerScript::Instance->Sleep();
        play.RunFor(6);
        AnswerPanels("the night");
        EXPECT_EQ(clock.day, day + 1);
    }

    void CheckBooks(const Ledger& ledger) const
    {
        EXPECT_EQ(Prefs::GetInt("Money"), ledger.balance);
        EXPECT_EQ(ledger.gap, "");
        const std::vector<std::string> ids = OwnedCars::Ids();
        EXPECT_EQ(OwnedCars::EverAdded(), int32_t(ids.size()) + Prefs::GetInt("CarsSold") - 1);
        for (const std::string& id : ids)
            EXPECT_EQ(std::ranges::count(Find::All<CarCustomization>(), id, &CarCustomization::CarPrefId), 1)
                << id;
    }

    Play play{"Gameplay", {{"EconomyVariant", GetParam()}, {"CarsSold", 1}, {"Money", 15000}, {"Gems", 50}}};
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    SpawnBuyers& buyers = *SpawnBuyers::instance;
    Random luck{uint64_t(GTEST_FLAG_GET(random_seed)) + 7};
};

}

TEST_P(ThirtyDays, KeepTheDoorOpenTheBooksRightAndThePlayerFree)
{
    play.RunFor(1);
    const Ledger ledger;
    for (int32_t day = 0; day < 30 && !HasFailure(); ++day) {
        SCOPED_TRACE(day);
        if (day == 10) // he can't even pay his bills
            AdvancedGameManager::Spend(Prefs::GetInt("Money"), {"charity", "homeless"});
        OpenOffice();
        for (int deed = 0; deed < 5 && !HasFailure(); ++deed)
            switch (luck.Below(4)) {
            case 0:
                MeetSeller();
                break;
            case 1:
                LookAfterCar();
                break;
            case 2:
                MeetBuyer();
                break;
            default:
                UseSomething();
            }
        Sleep();
        CheckBooks(ledger);
    }
    EXPECT_GT(OwnedCars::EverAdded(), 1);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, ThirtyDays, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });
