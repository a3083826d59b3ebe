// The list of tasks, which reports such as "Decoration" get done, and the arrow that points at things.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskItemUI.h"
#include "player/tasks/TaskManager.h"
#include "player/yard/DirtManager.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/GasStationSpot.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/JunkyardSpot.h"
#include "town/WorldMap.h"
#include "town/WorldMapRoute.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "ui/notifications/NotificationPill.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

// "-": its row isn't there, or hidden.
std::string CountOf(int32_t task)
{
    for (const Ref<TaskItemUI>& row : TaskManager::Instance->TaskUIs)
        if (row->ID == task && row->Object().IsActiveItself())
            return row->Counter_Text->Text();
    return "-";
}

}

TEST(ObjectiveList, GoesOnFromTaskToTaskAndPays)
{
    Play::Save save{{"Money", 10000}, {"TaskAssigned-16", 1}, {"TaskAssigned-15", 1}};
    for (int32_t done = -20; done < -16; ++done)
        save.emplace_back("Task" + std::to_string(done), 1);
    Play play("Gameplay", save);
    play.RunFor(0.2f);
    TaskManager& list = *TaskManager::Instance;
    const std::string buy(Deeds::CarBought), sell(Deeds::CarSold);
    EXPECT_EQ(CountOf(-15), "2");

    list.CheckTask(buy); // it has to wait for the one before
    EXPECT_EQ(CountOf(-15), "2");
    list.CheckTask(sell);
    EXPECT_EQ(Prefs::GetInt("Task-16"), 1);
    EXPECT_TRUE(play.WaitUntil([] { return CountOf(-16) == "-"; }, 3));

    list.CheckTask(buy);
    EXPECT_EQ(CountOf(-15), "1");
    list.ReverseCheckTask(buy);
    list.ReverseCheckTask(buy);
    EXPECT_EQ(CountOf(-15), "3") << "what is taken back is to be done again, whatever there was before";
    EXPECT_EQ(Prefs::GetInt("Task_Amount-15"), 3);
    for (int report = 0; report < 3; ++report)
        list.CheckTask(buy);
    EXPECT_EQ(Prefs::GetInt("TaskAssigned-14"), 1) << "or it would never come after a restart";
    EXPECT_FALSE(play.WaitUntil([] { return CountOf(-14) != "-"; }, 5.5f));
    EXPECT_TRUE(play.WaitUntil([] { return CountOf(-14) == "2"; }, 1));

    list.CheckTask(sell);
    list.CheckTask(sell);
    EXPECT_EQ(Prefs::GetInt("Money"), 10200) << "also for who leaves the game now";
}

TEST(ObjectiveList, CountsDeedsThatWereDoneBeforeTheirTaskCame)
{
    Play play("Gameplay", {{"Money", 10000}, {"TaskAssigned-20", 1}, {"CarsSold", 1}});
    TaskItem& first = *TaskManager::Instance->Tasks.front();
    first.ObjectiveName = Deeds::CarSold;
    first.Amount = first.TotalAmount = 3;
    first.CoinAmount = 200;
    play.RunFor(0.1f);
    EXPECT_EQ(CountOf(-20), "2");
    Deeds::Count(Deeds::CarSold);
    play.RunFor(0.1f);
    EXPECT_EQ(CountOf(-20), "1");
    Deeds::Count(Deeds::CarSold);
    play.RunFor(0.1f);
    EXPECT_EQ(Prefs::GetInt("Task-20"), 1);
    EXPECT_EQ(Prefs::GetInt("Money"), 10200);
    play.RunFor(0.5f);
    EXPECT_EQ(Find::First<TaskItemUI>()->Way_Text->Text(), "+200 coins");
}

TEST(ObjectiveList, LeadsToACarThatThePlayerCanPay)
{
    Play play("Gameplay", {{"Money", 20000}});
    const SceneObject& market = *Find::Object("NeighbourHoodMinimap");
    HeroPlayerScript::Instance->StandAt(market.Position(), 0);
    const auto goal = [&play] {
        play.RunFor(5);
        return TargetPointer::Instance->PointedTarget.Get();
    };
    const SceneObject* car = goal();
    ASSERT_TRUE(car && car->Get<CarInfoRandomizer>());
    EXPECT_LE(car->Get<CarInfoRandomizer>()->carNormalPrice, 20000);
    Prefs::SetInt("Money", 8600);
    EXPECT_EQ(goal(), DealershipDoor::Instance->DoorMesh) << "the laptop is behind it";
    ShowroomParkingSpots::instance->DealershipOpen = true;
    const SceneObject* laptop = goal();
    EXPECT_TRUE(laptop && laptop->Get<ItemScript>()->itemType == ItemType::Computer);
}

TEST(ObjectiveList, AsksFirstForWhatASaleNeeds)
{
    Play::Save save{
        {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"TaskAssigned-17", 1}, {"CarsSold", 1}};
    for (int32_t done = -20; done < -17; ++done)
        save.emplace_back("Task" + std::to_string(done), 1);
    Play play("Gameplay", save);
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    SceneObject* car = yard.GetOwnedCars().front();
    std::string way;
    const auto task = [&play, &way] {
        play.RunFor(2);
        for (const TaskItemUI* row : Find::All<TaskItemUI>())
            if (row->Object().IsActive()) {
                way = row->Way_Text->Text();
                return row->Description->Text();
            }
        return std::string();
    };
    const Ref<SceneObject>& goal = TargetPointer::Instance->PointedTarget;
    EXPECT_EQ(task(), "Open the door for buyers") << "it is shut after a restart";
    EXPECT_EQ(goal, DealershipDoor::Instance->DoorMesh) << "not the sign beside it";
    HeroPlayerScript::Instance->StandAt(car->Position() + Vec3(0, 0, -105), 0);
    ShowroomParkingSpots::instance->DealershipOpen = true;
    EXPECT_EQ(task(), "Put it on sale");
    EXPECT_TRUE(way.ends_with("100 m")) << "how far it is now: " << way;
    EXPECT_EQ(goal, car);
    car->SetPosition(Find::Object("NeighbourHoodMinimap")->Position());
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck; // rented, and no car to sell
    truck.Get<CarInfoRandomizer>()->isPurchased = true;
    truck.SetPosition(Find::Object("DealershipMinimap")->Position());
    EXPECT_EQ(task(), "Drive it home to your yard");
    EXPECT_EQ(goal, car);
    Play::GetInto("car3_1"); // where the list makes room for what the wheel needs
    const auto isLed = [] {
        return Find::First<NotificationPill>()->title->Text() == "Drive it home to your yard";
    };
    EXPECT_TRUE(play.WaitUntil(isLed, 10));
    Prefs::SetInt("YardCleanupPending", 1);
    DirtManager::instance->DirtObjects[0]->Get<ItemScript>()->CompleteTrashCleanupByWorker();
    play.RunFor(2);
    EXPECT_TRUE(isLed()) << "the yard's litter can wait";
    const auto led = [&play](float hour) {
        DayNightManager::Instance->time = hour * 3600;
        play.RunFor(1);
        return WorldMapRoute::instance->HasRoute() ? WorldMapRoute::instance->Destination() : Vec3(0);
    };
    EXPECT_EQ(led(21), Find::Object("Home")->Position()) << "the yard is shut, and he is sent to bed";
    EXPECT_EQ(led(9), Find::Object("DealershipMinimap")->Position());
    const Vec3 away = car->Position();
    car->SetPosition(Find::Object("Spot 0")->Position());
    car->Get<Body>()->SetVelocity({0, 0, 5});
    play.RunFor(0.3f);
    EXPECT_FALSE(WorldMapRoute::instance->HasRoute());
    car->SetPosition(away);
    EXPECT_TRUE(play.WaitUntil([] { return WorldMapRoute::instance->HasRoute(); }, 1))
        << "he has only driven through the yard";
    WorldMapRoute::instance->SetRoute(Find::Object("GasStationMinimap")->Position(), "Gas Station");
    GameCanvas::Instance->ExitCar();
    play.RunFor(2);
    EXPECT_TRUE(WorldMapRoute::instance->HasRoute()) << "he has chosen it himself";
}

// He has paid to be there, and would drive home with the car as it was, or walk home without it.
TEST(ObjectiveList, LeadsToWhoeverServesTheCarBeforeItGoesHome)
{
    for (const int32_t task : {-19, -18}) // to drive it home, and to open the door there
        EXPECT_TRUE(Play::InOwnProcess([task] {
            Play play("Gameplay", {{"MyGarageCars", "car3_1,"},
                                   {"GarageCarIdCounter", 1},
                                   {"Money", 9000},
                                   {"TaskAssigned" + std::to_string(task), 1},
                                   {"Task-20", 1},
                                   {"Task-19", int32_t(task > -19)},
                                   {"carCleanvalue_car3_1", 8},
                                   {"carFuelvalue_car3_1", 50}});
            const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
            ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
            const Ref<SceneObject> car = yard.GetOwnedCars().front();
            GameCanvas::Instance->CurrentSelectedCar = car;
            const auto isLedTo = [&play](const Ref<SceneObject>& place) {
                return play.WaitUntil([&place] { return TargetPointer::Instance->PointedTarget == place; },
                                      12);
            };
            GameCanvas::Instance->TeleportToRefuel();
            EXPECT_TRUE(isLedTo(GasStationSpot::instance->GasPump));
            GameCanvas::Instance->CurrentSelectedCar = car;
            GameCanvas::Instance->TeleportToAutoCarWash();
            EXPECT_TRUE(isLedTo(AutomaticCarWashTrigger::instance->CarAutomaticWashTechnician));
            Play::Call(*GameCanvas::Instance, "BuyAutomaticCarWashing");
            EXPECT_TRUE(isLedTo({})) << "paid, and he can only wait for it";
        })) << task;
}

TEST(ObjectiveList, LeadsToTheBuyerAndSaysWhenNoneIsThere)
{
    Play::Save save{
        {"MyGarageCars", "car3_1,car4_2,car5_3,"}, {"GarageCarIdCounter", 3}, {"TaskAssigned-16", 1}};
    for (int32_t done = -20; done < -16; ++done)
        save.emplace_back("Task" + std::to_string(done), 1);
    Play play("Gameplay", save);
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return yard.GetOwnedCars().size() == 3; }, 10));
    const auto way = [&play] {
        play.RunFor(2);
        return Find::First<TaskItemUI>()->Way_Text->Text();
    };
    EXPECT_TRUE(way().starts_with("Your yard")) << "he has opened it once before: " << way();
    yard.DealershipOpen = true;
    EXPECT_TRUE(way().starts_with("Put it on sale")) << "no buyer comes before";
    for (SceneObject* car : yard.GetOwnedCars())
        car->Get<CarInfoRandomizer>()->isOnSale = true;
    EXPECT_EQ(way(), "Wait for a buyer");
    HeroPlayerScript::Instance->StandAt(Find::Object("GasStationMinimap")->Position(), 0);
    for (SceneObject* car : yard.GetOwnedCars()) {
        car->Get<CarInfoRandomizer>()->HasBuyer = true;
        play.RunFor(2);
        EXPECT_EQ(TargetPointer::Instance->PointedTarget, car);
        car->Get<CarInfoRandomizer>()->HasBuyer = false;
    }
    yard.GetOwnedCars().back()->Get<CarInfoRandomizer>()->HasBuyer = true;
    EXPECT_EQ(way(), "Wait for a buyer");
    for (SceneObject* car : yard.GetOwnedCars())
        car->Get<CarInfoRandomizer>()->isOnSale = false;
    HeroPlayerScript::Instance->StandAt(yard.GetOwnedCars().back()->Position() + Vec3(0, 0, 5), 0);
    EXPECT_TRUE(way().starts_with("Put it on sale")) << way();
}

TEST(ObjectiveList, SendsNobodyAwayFromABuyer)
{
    Play::Save save{
        {"Money", 20000}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"TaskAssigned-15", 1}};
    for (int32_t done = -20; done < -15; ++done)
        save.emplace_back("Task" + std::to_string(done), 1);
    Play play("Gameplay", save);
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return yard.GetOwnedCars().size() == 1; }, 10));
    SceneObject& car = *yard.GetOwnedCars()[0];
    yard.DealershipOpen = true;
    car.Get<CarInfoRandomizer>()->isOnSale = true;
    yard.UpForSaleCars.push_back(&car);
    HeroPlayerScript::Instance->StandAt(car.Position() + 4.0f * car.Right(), 0);
    play.RunFor(2);
    EXPECT_EQ(CountOf(-15), "1");
    SpawnBuyers::instance->ForceSpawnAllPending();
    EXPECT_TRUE(play.WaitUntil([] { return CountOf(-15) == "-"; }, 60));
    EXPECT_FALSE(TargetPointer::Instance->PointedTarget) << "he is on his way";
    ASSERT_TRUE(play.WaitUntil([&car] { return BuyerController::WaitingAt(car); }, 60));
    const BuyerController* buyer = BuyerController::WaitingAt(car);
    play.RunFor(1);
    EXPECT_EQ(TargetPointer::Instance->PointedTarget, &buyer->Object());
    HeroPlayerScript::Instance->StandAt(Find::Object("GasStationMinimap")->Position(), 0);
    play.RunFor(2);
    EXPECT_EQ(CountOf(-15), "1") << "he wouldn't come in time";
}

TEST(ObjectiveList, ShowsThePlaceToWhoeverTapsIt)
{
    Play play("Gameplay", {{"CarsSold", 1}}, true);
    ASSERT_TRUE(play.WaitUntil([] { return Find::First<TaskItemUI>() != nullptr; }, 10));
    play.RunFor(1);
    play.Click(Find::First<TaskItemUI>()->Object());
    play.RunFor(0.5f);
    EXPECT_TRUE(WorldMap::instance->IsFullScreen);
    WorldMap::instance->ToggleSize();
    play.RunFor(0.5f);
    play.Click(*Find::Object("Open sign"));
    EXPECT_TRUE(play.WaitUntil(
        [] { return Find::First<NotificationPill>()->title->Text() == "Open the door for buyers"; }, 5));
}

TEST(ObjectiveList, SendsNobodyOutForACarThatHeCantReachByNightfall)
{
    Play play("Gameplay", {{"Money", 20000}, {"CarsSold", 1}, {"DayTime", 15 * 3600.0f}});
    const auto isLedToBed = [] {
        return TargetPointer::Instance->PointedTarget.Get() == ItemScript::FirstOf(ItemType::Bed);
    };
    ASSERT_TRUE(play.WaitUntil([] { return bool(TargetPointer::Instance->PointedTarget); }, 10));
    EXPECT_FALSE(isLedToBed());
    DayNightManager::Instance->time = 18.5f * 3600;
    EXPECT_TRUE(play.WaitUntil(
        [] { return Find::First<TaskItemUI>()->Way_Text->Text().starts_with("Office laptop"); }, 3));
    HeroPlayerScript::Instance->Object().SetPosition({200, 11, 200});
    EXPECT_TRUE(play.WaitUntil(isLedToBed, 3));
    EXPECT_EQ(Find::First<TaskItemUI>()->Way_Text->Text(), "Tomorrow") << "the bed takes him at night";
    HeroPlayerScript::Instance->StandAt(Find::Object("NeighbourHoodMinimap")->Position(), 0);
    EXPECT_TRUE(play.WaitUntil([&] { return !isLedToBed(); }, 3)) << "the bus brought him there in time";
    DayNightManager::Instance->Sleep();
    EXPECT_TRUE(play.WaitUntil([&] { return !DayNightManager::Instance->isDark && !isLedToBed(); }, 10));
}

TEST(ObjectiveList, SendsWhoeverCarriesABagToABin)
{
    Play play("Gameplay");
    play.RunFor(4);
    const auto& litter = DirtManager::instance->DirtObjects;
    const auto bag =
        std::ranges::find_if(litter, [](const auto& each) { return each->template Get<TrashBag>(); });
    ASSERT_NE(bag, litter.end());
    (*bag)->Get<TrashBag>()->PickUp();
    play.RunFor(2);
    EXPECT_TRUE(TargetPointer::Instance->PointedTarget->Get<TrashBin>());
    play.LookAt(HeroPlayerScript::Instance->Object().Position() + Vec3(0, 50, 1));
    play.PressKey(Key::E);
    EXPECT_TRUE(play.WaitUntil(
        [] { return Find::First<NotificationPill>()->title->Text() == "Bin the bag first"; }, 3));
    TrashBin::Nearest(Vec3(0))->ThrowIn();
    play.RunFor(3);
    EXPECT_FALSE(TargetPointer::Instance->PointedTarget->Get<TrashBin>());
}

TEST(ObjectiveList, IsInGermanAsAWhole)
{
    Play play("Gameplay");
    Texts::SetLanguage("German");
    std::vector<std::shared_ptr<TaskItem>> tasks = TaskManager::Instance->Tasks;
    tasks.push_back(TaskManager::Instance->NightTask);
    tasks.push_back(TaskManager::Instance->BagTask);
    for (const auto& task : tasks)
        for (const std::string& text : {task->Description, task->Place})
            EXPECT_TRUE(text.empty() || Texts::Find(text)) << text;
}

TEST(ObjectiveList, PointsToWhatIsBeyondTheEdgeOfTheScreen)
{
    TargetPointer* pointer = SceneObject::Create("Eyes")->Add<TargetPointer>();
    const Vec2 screen(1920, 1080);
    struct Case {
        Vec2 point, arrow;
        float angle;
    };
    for (const Case& each : {Case{{2400, 540}, {1905, 540}, 0}, // level with the middle, on the right
                             Case{{-960, 540}, {15, 540}, 180}, Case{{960, 3000}, {960, 1065}, 90},
                             Case{{960 + 1050, 540 - 1050}, {960 + 525, 15}, -45}}) {
        const Vec2 arrow = pointer->ProjectToEdge(screen, each.point);
        EXPECT_NEAR(arrow.x, each.arrow.x, 0.01f);
        EXPECT_NEAR(arrow.y, each.arrow.y, 0.01f);
        EXPECT_NEAR(TargetPointer::CalculateAngle(960, 540, each.point.x, each.point.y), each.angle, 0.01f);
    }
    pointer->Object().Destroy();
}

TEST(ObjectiveList, PointsToTheSideOnWhichHeTurnsRoundToIt)
{
    Play play("Gameplay", {{"Money", 20000}});
    const TargetPointer& pointer = *TargetPointer::Instance;
    ASSERT_TRUE(play.WaitUntil([&pointer] { return bool(pointer.PointedTarget); }, 10));
    const Vec3 way = pointer.PointedTarget->Position() - HeroPlayerScript::Instance->Object().Position();
    for (const float side : {-1.0f, 1.0f}) {
        CameraScript::Instance->SetYawPitch(Space::YawTowards(way) - side * 140, 0);
        play.RunFor(0.5f);
        ASSERT_TRUE(pointer.arrow->Object().IsActive());
        EXPECT_GT(side * (pointer.arrow->Position().x - 960), 200);
    }
    HeroPlayerScript::Instance->StandAt(pointer.PointedTarget->Position() - Space::Forward * 2.0f, 0);
    for (const bool isBehind : {false, true}) {
        CameraScript::Instance->SetYawPitch(isBehind ? 180 : 0, 0);
        play.RunFor(0.5f);
        EXPECT_EQ(pointer.arrow->Object().IsActive(), isBehind) << "close to it";
    }
}
