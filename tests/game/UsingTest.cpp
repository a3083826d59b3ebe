// A newcomer's day: all that he can use about his dealership and his home, as his hands do it.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/BillsPanel.h"
#include "play/Experienced.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/items/BoxScript.h"
#include "player/items/DoorScript.h"
#include "player/items/DrawerScript.h"
#include "player/items/ItemScript.h"
#include "player/yard/TrashBin.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarTrade.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/panels/PanelHandle.h"
#include "ui/panels/PopupQueue.h"
#include "world/CivilianController.h"
#include "world/DayNightManager.h"
#include "world/SpeechManager.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <unistd.h>

using namespace Hearthforge;

namespace {

void LookAt(const Vec3& point)
{
    const Vec3 way = point - Camera::Main()->Object().Position();
    CameraScript::Instance->SetYawPitch(Space::YawTowards(way),
                                        -glm::degrees(std::atan2(way.y, glm::length(Vec2(way.x, way.z)))));
}

// Walks round the thing until he sees it within his reach.
bool StandBefore(Play& play, const ItemScript& item)
{
    const auto middle = [&] { return item.Get<Collider>()->WorldBounds().Center(); };
    for (const float away : {1.1f, 1.5f})
        for (float yaw = 0; yaw < 360; yaw += 30) {
            const Vec3 beside = middle() - Space::Yaw(yaw) * Space::Forward * away;
            HeroPlayerScript::Instance->StandAt({beside.x, item.Object().Position().y, beside.z}, yaw);
            play.RunFor(0.4f);
            LookAt(middle());
            play.RunFor(0.25f);
            if (HeroPlayerScript::Instance->InteractableObject == &item)
                return true;
        }
    return false;
}

void Press(Play& play)
{
    Input::FeedKey(Key::E, true);
    play.RunFor(0.1f);
    Input::FeedKey(Key::E, false);
    play.RunFor(0.6f);
}

ItemScript* First(ItemType type, std::string_view name = {})
{
    for (ItemScript* item : Find::All<ItemScript>())
        if (item->itemType == type && (name.empty() || item->itemName == name))
            return item;
    return nullptr;
}

bool Use(Play& play, ItemType type, std::string_view name = {})
{
    const ItemScript* item = First(type, name);
    if (!item || !StandBefore(play, *item))
        return false;
    Press(play);
    return true;
}

bool IsFree()
{
    return FirstPersonController::Instance->IsEnabled() && !FPSArms::IsHandsFull() &&
           AdvancedGameManager::Instance->CurrentMode == AdvancedGameManager::Mode::Free;
}

}

TEST(Using, WorksAllAboutTheDealershipAndAtHome)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    play.RunFor(2);

    ASSERT_TRUE(Use(play, ItemType::DealershipOpen, "Dealership door"));
    EXPECT_TRUE(ShowroomParkingSpots::instance->DealershipOpen);
    play.RunFor(1);

    ASSERT_TRUE(Use(play, ItemType::Note));
    EXPECT_TRUE(play.WaitUntil([] { return GameCanvas::Instance->Panel_Note->IsActive(); }, 2));
    Press(play); // behind the note
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    EXPECT_FALSE(First(ItemType::Note));
    EXPECT_TRUE(IsFree() && Input::Cursor() == CursorMode::Locked);

    ASSERT_TRUE(Use(play, ItemType::Drawer));
    EXPECT_FALSE(First(ItemType::Drawer)->Get<DrawerScript>()->isOpened) << "its key lies at home";

    ASSERT_TRUE(Use(play, ItemType::Computer));
    EXPECT_TRUE(GameCanvas::Instance->LaptopPopup.activeInHierarchy());
    GameCanvas::Instance->LaptopPopup.SetActive(false);

    ASSERT_TRUE(Use(play, ItemType::Box));
    EXPECT_TRUE(HeroPlayerScript::Instance->isHoldingBox);
    Press(play);
    EXPECT_TRUE(IsFree());

    ASSERT_TRUE(Use(play, ItemType::TrashBag));
    EXPECT_TRUE(FPSArms::IsHandsFull());
    ASSERT_TRUE(play.WaitUntil([] { return !FPSArms::Instance->Busy(); }, 3));
    ASSERT_TRUE(Use(play, ItemType::TrashBin));
    EXPECT_TRUE(play.WaitUntil(IsFree, 3));

    const auto isSpokenTo = [] { return SpeechManager::instance->Panel_Speech->IsActive(); };
    for (int i = 0; i < 3 && !isSpokenTo(); ++i) // people walk on
        Use(play, ItemType::NPC);
    EXPECT_TRUE(isSpokenTo());
    for (const bool isOpen : {true, false}) {
        play.PressKey(Key::Tab);
        play.RunFor(0.5f);
        EXPECT_NE(IsFree(), isOpen);
        EXPECT_FALSE(isSpokenTo()) << "the panel needs the room";
    }

    ASSERT_TRUE(Use(play, ItemType::Food, "Sandwich"));
    EXPECT_EQ(Prefs::GetInt("Storage_Sandwich"), 1);
    EXPECT_TRUE(IsFree()) << "he has put it away";
    HeroPlayerScript::Instance->Fullness = 50;
    Prefs::SetInt("Storage_Sandwich", 2);
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    for (const int left : {1, 0}) {
        ASSERT_TRUE(play.Press("Consume"));
        EXPECT_EQ(Prefs::GetInt("Storage_Sandwich"), left);
    }
    EXPECT_GT(HeroPlayerScript::Instance->Fullness, 60);
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    EXPECT_TRUE(IsFree());

    ASSERT_TRUE(Use(play, ItemType::Door));
    EXPECT_FALSE(First(ItemType::Door)->Get<DoorScript>()->isOpened);

    const int32_t day = DayNightManager::Instance->day;
    ASSERT_TRUE(Use(play, ItemType::Bed)); // by day
    EXPECT_TRUE(IsFree());
    DayNightManager::Instance->ForceNight10PM();
    play.RunFor(0.2f);
    Press(play);
    Press(play); // while he falls asleep
    for (int i = 0; i < 2; ++i) {
        play.PressKey(Key::Tab);
        play.RunFor(0.3f);
    }
    ASSERT_FALSE(IsFree());
    EXPECT_TRUE(play.WaitUntil(IsFree, 8));
    EXPECT_EQ(DayNightManager::Instance->day, day + 1);
}

// Also by whoever leaves the town and comes back, or starts the game anew.
TEST(Using, FindsTheOfficesSavingsOnce)
{
    std::string folder = std::filesystem::temp_directory_path() / "savings-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    for (const bool isFirstLaunch : {true, false})
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", {{"CarsSold", 1}}, false, folder);
            play.RunFor(2);
            const int32_t money = Prefs::GetInt("Money");
            if (isFirstLaunch) {
                ASSERT_TRUE(Use(play, ItemType::Key));
                ASSERT_TRUE(Use(play, ItemType::DealershipOpen, "Dealership door"));
                ASSERT_TRUE(Use(play, ItemType::Drawer));
                play.RunFor(1);
                ASSERT_TRUE(Use(play, ItemType::MoneyBag));
                EXPECT_EQ(Prefs::GetInt("Money"), money + 500);
                Play::Call(*GameCanvas::Instance, "Click_Restart");
                ASSERT_TRUE(play.WaitUntil([] { return !First(ItemType::Drawer); }, 5));
                ASSERT_TRUE(play.WaitUntil([] { return First(ItemType::Drawer); }, 30));
                play.RunFor(2);
            }
            EXPECT_FALSE(First(ItemType::MoneyBag) || First(ItemType::Key));
            EXPECT_FALSE(First(ItemType::Drawer)->Get<DrawerScript>()->isLocked);
            _exit(testing::Test::HasFailure());
        }));
    std::filesystem::remove_all(folder);
}

TEST(Using, TakesOneTapForOneThing)
{
    Play play("Gameplay", {{"CarsSold", 1}});
    AdvancedGameManager::Instance->controllerType = AdvancedGameManager::ControllerType::Mobile;
    play.RunFor(2);
    const auto tap = [&](float seconds) {
        const SceneObject& button = *GameCanvas::Instance->Button_Interact;
        const auto corners = button.Get<Rectangle>()->WorldCorners();
        Input::FeedMouse(Canvas::Of(button)->Root().ToScreen((corners[0] + corners[2]) * 0.5f), Vec2(0));
        play.RunFor(0.05f);
        Input::FeedKey(Key::MouseLeft, true);
        play.RunFor(seconds);
        Input::FeedKey(Key::MouseLeft, false);
        play.RunFor(0.6f);
    };
    ASSERT_TRUE(StandBefore(play, *First(ItemType::Box)));
    tap(1.5f); // a finger that stays doesn't throw it at once
    EXPECT_TRUE(HeroPlayerScript::Instance->isHoldingBox);
    tap(0.1f);
    EXPECT_TRUE(IsFree());

    ASSERT_TRUE(StandBefore(play, *First(ItemType::TrashBag)));
    tap(1.5f);
    EXPECT_TRUE(FPSArms::Instance->IsCarrying());
    ASSERT_TRUE(StandBefore(play, *First(ItemType::TrashBin)));
    tap(0.1f);
    EXPECT_TRUE(play.WaitUntil(IsFree, 3));

    // The broom comes into the hand by itself, and the work ends with the finger.
    ItemScript* litter = First(ItemType::Trash, "Litter");
    ASSERT_TRUE(StandBefore(play, *litter));
    tap(0.6f);
    EXPECT_EQ(FPSHandRotator::Instance->Current_HandType, Hand_Type::Clean);
    EXPECT_TRUE(litter->Object().IsActive());
    tap(2);
    EXPECT_FALSE(litter->Object().IsActive());

    ASSERT_TRUE(StandBefore(play, *First(ItemType::Note)));
    tap(0.1f);
    play.RunFor(0.5f); // a second tap at once would do nothing
    ASSERT_TRUE(play.Press("Hide_Note"));
    play.RunFor(0.5f);
    EXPECT_FALSE(First(ItemType::Note));

    ASSERT_TRUE(StandBefore(play, *First(ItemType::Food, "Sandwich")));
    tap(0.1f);
    EXPECT_EQ(Prefs::GetInt("Storage_Sandwich"), 1);
    HeroPlayerScript::Instance->Fullness = 50;
    ASSERT_TRUE(play.Press("Click_Tab"));
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("Consume"));
    EXPECT_EQ(Prefs::GetInt("Storage_Sandwich"), 0);
    EXPECT_GT(HeroPlayerScript::Instance->Fullness, 60);
    play.Click(*Find::Object("Button_Free"));
    play.RunFor(0.5f);
    EXPECT_TRUE(IsFree());

    const int32_t day = DayNightManager::Instance->day;
    DayNightManager::Instance->ForceNight10PM();
    ASSERT_TRUE(StandBefore(play, *First(ItemType::Bed)));
    tap(0.1f);
    EXPECT_FALSE(IsFree());
    EXPECT_TRUE(play.WaitUntil(IsFree, 8));
    EXPECT_EQ(DayNightManager::Instance->day, day + 1);
}

// The second tap of two comes down on whatever the first has opened.
TEST(Using, HeedsNoDoubleTapOnWhatItOpens)
{
    Play play("Gameplay", Experienced("v2", {{"Meet_Before_Seller", 1}}), true);
    play.RunFor(2);
    const Ref<SceneObject> car = CarTrade::BuyNew(0, [](CarInfoRandomizer&) {}, {.source = "test"});
    ASSERT_TRUE(car);
    const int32_t money = Prefs::GetInt("Money");
    int opened = 0;
    for (const float pause : {0.0f, 0.2f})
        for (const ItemType type : {ItemType::Car, ItemType::Seller, ItemType::JunkyardOwner,
                                    ItemType::CarSeller, ItemType::TowingCar}) {
            ItemScript* item = type == ItemType::Car ? car->Get<ItemScript>().Get() : First(type);
            ASSERT_TRUE(item && StandBefore(play, *item)) << int(type);
            const auto corners = GameCanvas::Instance->Button_Interact->Get<Rectangle>()->WorldCorners();
            const Vec2 use = Canvas::Of(*GameCanvas::Instance->Button_Interact)
                                 ->Root()
                                 .ToScreen((corners[0] + corners[2]) * 0.5f);
            const size_t before = Play::ButtonsInSight().size();
            play.Click(use);
            play.RunFor(pause);
            const size_t after = Play::ButtonsInSight().size();
            opened += after != before;
            play.Click(use);
            EXPECT_EQ(Play::ButtonsInSight().size(), after) << "type " << int(type);
            play.RunFor(0.5f);
            for (int i = 0; i < 3 && !IsFree(); ++i)
                play.PressKey(Key::Escape);
            play.RunFor(0.3f);
        }
    EXPECT_EQ(opened, 10) << "panels";
    EXPECT_EQ(Prefs::GetInt("Money"), money);
    EXPECT_TRUE(car && !car->Get<CarInfoRandomizer>()->isInCar);
}

// A hand that comes down on both keys opens the second before the first covers the screen.
TEST(Using, LeadsOutOfTwoPanelsOpenedAtOnce)
{
    Play play("Gameplay", Experienced("v1"));
    play.RunFor(6);
    ASSERT_TRUE(IsFree());
    Input::FeedKey(Key::Tab, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::U, true);
    play.RunFor(Play::Frame);
    Input::FeedKey(Key::Tab, false);
    Input::FeedKey(Key::U, false);
    play.RunFor(1);
    ASSERT_FALSE(IsFree());
    for (int i = 0; i < 2; ++i) {
        play.PressKey(Key::Escape);
        play.RunFor(1);
    }
    EXPECT_TRUE(IsFree());
}

TEST(Bills, KeepTheDoorShutForWhoCanPayOnly)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"TotalTaxes", 3000}, {"TaxesDaysPassed", 3}});
    play.RunFor(2);
    const bool& isOpen = ShowroomParkingSpots::instance->DealershipOpen;
    const PanelHandle& menu = GameCanvas::Instance->UpgradeMenuObj;

    Prefs::SetInt("Money", 3500);
    ASSERT_TRUE(Use(play, ItemType::DealershipOpen, "Dealership door"));
    EXPECT_FALSE(isOpen);
    ASSERT_TRUE(menu.activeInHierarchy());
    EXPECT_TRUE(PopupQueue::AnyUnasked()) << "the clock waits while he reads it";
    menu.Load()->GetBelow<BillsPanel>()->CalculateRewardedTaxes();
    EXPECT_TRUE(play.Press("PayTaxes"));
    EXPECT_EQ(Prefs::GetInt("Money"), 2000) << "an advert halves the bill";
    EXPECT_EQ(Prefs::GetInt("TaxesDaysPassed"), 0);
    play.RunFor(1);
    EXPECT_FALSE(menu.activeInHierarchy());

    Prefs::SetInt("TotalTaxes", 2001);
    Prefs::SetInt("TaxesDaysPassed", 5);
    ASSERT_TRUE(Use(play, ItemType::DealershipOpen, "Dealership door"));
    EXPECT_TRUE(isOpen) << "who has less than he owes has to earn it";
    EXPECT_EQ(Prefs::GetInt("TotalTaxes"), 2001);
}
