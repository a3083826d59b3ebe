// What the line under his money asks for once the first steps are done.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskItemUI.h"
#include "player/tasks/TaskManager.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/BodyPaintManager.h"
#include "services/CarPaintTrigger.h"
#include "services/ServiceBay.h"
#include "startup/QorPlayerPref.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/WorldMapRoute.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/CarTrade.h"
#include "trading/ChanceDial.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

namespace {

Play::Save Trader(const Play::Save& more)
{
    Play::Save save = Experienced("v1", {{"CarsSold", 4}, {"GarageCarIdCounter", 4}, {"PlayerLevel", 0}});
    for (const int32_t id : {-20, -19, -18, -17, -16, -15, -14, 90, 91, 104, 105, 288})
        save.emplace_back("Task" + std::to_string(id), 1);
    save.insert(save.end(), more.begin(), more.end());
    return save;
}

std::string Line()
{
    std::string line;
    for (const TaskItemUI* row : TaskManager::Instance->Panel_Task->GetAllBelow<TaskItemUI>())
        if (row->Object().IsActiveItself())
            line += row->Description->Text();
    return line;
}

bool Says(Play& play, const std::string& line)
{
    return play.WaitUntil([&line] { return Line() == line; }, 15);
}

}

TEST(Errands, LeadsToAPlaceAndPaysWhoeverComes)
{
    constexpr int32_t More = 1234; // than the errand asks for, as in a damaged save
    Play play("Gameplay", Trader({{"Homeless_Hired", 1}, {"Task_Amount141", More}}));
    EXPECT_TRUE(Says(play, "Look round the big market")) << Line();
    EXPECT_EQ(Prefs::GetInt("Task122"), 0) << "nobody is asked for what he has done already";
    const int32_t money = Prefs::GetInt("Money");
    HeroPlayerScript::Instance->Object().SetPosition({232, 11, 270});
    EXPECT_TRUE(play.WaitUntil([] { return Prefs::GetInt("Task141") == 1; }, 5));
    EXPECT_EQ(Prefs::GetInt("Money"), money + 250);
}

TEST(Errands, AsksForNothingThatCantBePaid)
{
    Play play("Gameplay", Trader({{"Task122", 1}, {"Task141", 1}, {"Day", 3}}));
    EXPECT_TRUE(Says(play, "Buy some furniture from Greta")) << Line();
    const auto isLed = [] {
        const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
        return goal && goal->Name() == "Furniture seller";
    };
    EXPECT_TRUE(play.WaitUntil(isLed, 2));
    Prefs::SetInt("DealershipUpgradeLevel", 1);
    GameCanvas::Instance->LoadDealership();
    EXPECT_TRUE(play.WaitUntil(isLed, 2)) << "she stands in the new building";
    OwnedCars::Add({.carId = 3});
    Prefs::SetInt("Money", 100);
    EXPECT_TRUE(Says(play, "")) << Line();
}

TEST(Errands, TellWhoeverHasSpentItAllToSellHisCar)
{
    Play play("Gameplay", Trader({{"MyGarageCars", "car3_1,"}, {"Money", 3000}}));
    ASSERT_TRUE(Says(play, "Wave one of your cars goodbye")) << Line();
    ShowroomParkingSpots::instance->DealershipOpen = true;
    const SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
    EXPECT_TRUE(play.WaitUntil([car] { return TargetPointer::Instance->PointedTarget.Get() == car; }, 5));
    ASSERT_TRUE(CarTrade::Sell(*ShowroomParkingSpots::instance->GetOwnedCars().front(), {.price = 1000}));
    EXPECT_TRUE(play.WaitUntil([] { return Line() != "Wave one of your cars goodbye"; }, 10)) << "once a day";
}

TEST(Errands, AsksForSomethingElseInTheMorning)
{
    Play play("Gameplay", Trader({}));
    EXPECT_TRUE(Says(play, "Offer the man at the fence work")) << Line();
    ++DayNightManager::Instance->day;
    EXPECT_TRUE(Says(play, "Look round the big market")) << Line();
}

// What comes up in the last hours of a day can't be done any more.
TEST(Errands, ComeAgainInTheMorningAfterAnEvening)
{
    Play play("Gameplay", Trader({{"DayTime", 19.5f * 3600}}));
    EXPECT_TRUE(Says(play, "Offer the man at the fence work")) << Line();
    DayNightManager::Instance->Sleep();
    EXPECT_TRUE(play.WaitUntil([] { return !DayNightManager::Instance->isDark; }, 5));
    play.RunFor(5);
    EXPECT_TRUE(Says(play, "Offer the man at the fence work")) << Line();
}

// In the middle of the village street he would look for a bonnet.
TEST(Errands, LeadWhoeverIsToInspectACarToOneThatHeNeedntBeAbleToPay)
{
    Play play("Gameplay", Trader({{"Task105", 0},
                                  {"Task101", 1},
                                  {"Task102", 1},
                                  {"MyGarageCars", "car3_1,"},
                                  {"Money", 12000},
                                  {"Gems", 50}}));
    ASSERT_TRUE(Says(play, "Look under a stranger's bonnet")) << Line();
    Prefs::SetInt("Money", 8000);
    HeroPlayerScript::Instance->StandAt(Find::Object("NeighbourHoodMinimap")->Position(), 0);
    EXPECT_TRUE(play.WaitUntil(
        [] {
            const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
            return goal && goal->Get<CarInfoRandomizer>();
        },
        8));
}

TEST(Errands, LeadFromADirtyCarInTheWashToWhoeverWashesIt)
{
    Play play("Gameplay", Trader({{"Task101", 1},
                                  {"Task108", 1},
                                  {"MyGarageCars", "car4_1,car3_2,"},
                                  {"carCleanvalue_car4_1", 0},
                                  {"carCleanvalue_car3_2", 8}}));
    EXPECT_TRUE(Says(play, "Find the colour under the dirt")) << Line();
    SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().back();
    HeroPlayerScript::Instance->StandAt(
        ShowroomParkingSpots::instance->GetOwnedCars().front()->Position() + Vec3(0, 0, 3), 0);
    EXPECT_TRUE(play.WaitUntil([car] { return TargetPointer::Instance->PointedTarget.Get() == car; }, 5))
        << "the other is clean";
    GameCanvas::Instance->CurrentSelectedCar = car;
    GameCanvas::Instance->TeleportToAutoCarWash();
    const SceneObject* attendant = AutomaticCarWashTrigger::instance->CarAutomaticWashTechnician.Get();
    EXPECT_TRUE(
        play.WaitUntil([attendant] { return TargetPointer::Instance->PointedTarget.Get() == attendant; }, 5));
}

// It takes less than a minute. Something else would lead him across town without it.
TEST(Errands, KeepWhoeverHasHisCarWashedWithIt)
{
    using Case = std::pair<const char*, std::vector<int32_t>>;
    for (const auto& [line, done] : {Case("Wave one of your cars goodbye", {101, 102}),
                                     Case("Find the colour under the dirt", {101}), // and paid for it
                                     Case("Feed a thirsty car", {91, 102})})
        EXPECT_TRUE(Play::InOwnProcess([line, &done] {
            Play::Save save{{"Task91", 0},
                            {"CarsSold", 1},
                            {"MyGarageCars", "car3_1,"},
                            {"carCleanvalue_car3_1", 8},
                            {"carFuelvalue_car3_1", 30}};
            for (const int32_t id : done)
                save.emplace_back("Task" + std::to_string(id), 1);
            Play play("Gameplay", Trader(save));
            ASSERT_TRUE(Says(play, line)) << Line();
            SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
            GameCanvas::Instance->CurrentSelectedCar = car;
            GameCanvas::Instance->TeleportToAutoCarWash();
            play.RunFor(1);
            Play::Call(*GameCanvas::Instance, "BuyAutomaticCarWashing");
            play.RunFor(12);
            ASSERT_TRUE(ServiceBay::Holding(car));
            EXPECT_FALSE(TargetPointer::Instance->PointedTarget) << "he can only wait for it";
            for (const TaskItemUI* row : Find::All<TaskItemUI>())
                EXPECT_EQ(row->Way_Text->Text(), "This car is in the car wash!") << row->Description->Text();
            DayNightManager::Instance->time = 20.5f * 3600;
            play.RunFor(2);
            ASSERT_TRUE(ServiceBay::Holding(car));
            EXPECT_FALSE(TargetPointer::Instance->PointedTarget) << "nor does he go to bed without it";
        })) << line;
}

// He drove home again with a car that would have brought twice what the paint costs.
TEST(Errands, LeadToThePainterBeforeHome)
{
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car3_1,"},
                                             {"Errand", 91},
                                             {"ErrandLastDay91", 2},
                                             {"v2_state_car3_1", CarState{.paint = 0.6}}}));
    ASSERT_TRUE(Says(play, "Wave one of your cars goodbye")) << Line();
    const CarPaintTrigger& bay = *CarPaintTrigger::instance;
    const SceneObject& spot = *bay.CarGarageSpot;
    SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
    Play::GetInto("car3_1");
    play.RunFor(0.2f);
    car->SetPositionAndRotation(spot.Position() + Vec3(0, 0.55f, 0), spot.Rotation());
    play.RunFor(0.3f);
    GameCanvas::Instance->ExitCar();
    play.RunFor(2);
    EXPECT_EQ(TargetPointer::Instance->PointedTarget, bay.CarPainter);
}

// Nobody buys a car without a price, nor one behind a shut door, while he is out.
TEST(Errands, OfferHisCarsBeforeHeGoesOut)
{
    Play play("Gameplay", Trader({{"Errand", 141},
                                  {"ErrandLastDay141", 5},
                                  {"Day", 5},
                                  {"DayTime", 9 * 3600.0f},
                                  {"MyGarageCars", "car3_1,"}}));
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    EXPECT_TRUE(Says(play, "Open the door for buyers")) << Line();
    yard.DealershipOpen = true;
    EXPECT_TRUE(Says(play, "Put it on sale")) << Line();
    yard.GetOwnedCars().front()->Get<CarInfoRandomizer>()->SaveCarSalePrice(12000);
    EXPECT_TRUE(Says(play, "Look round the big market")) << Line();
    yard.DealershipOpen = false;
    EXPECT_TRUE(Says(play, "Open the door for buyers")) << Line();
    const Vec3 home = HeroPlayerScript::Instance->Object().Position();
    HeroPlayerScript::Instance->Object().SetPosition({200, 11, 200}); // half-way to the market
    EXPECT_TRUE(Says(play, "Look round the big market")) << Line();
    HeroPlayerScript::Instance->Object().SetPosition(home);
    yard.GetOwnedCars().front()->SetPosition(Find::Object("GasStationMinimap")->Position() + Vec3(0, 1, 0));
    EXPECT_TRUE(Says(play, "Drive it home to your yard")) << Line() << ", which is nearer than the market";
}

// It can't leave, and its painter has nothing more to sell him.
TEST(Errands, LeadNobodyToACarThatIsBeingPainted)
{
    using Case = std::pair<int32_t, const char*>;
    for (const auto& [errand, place] : {Case(143, "ScrapyardMinimap"), Case(202, nullptr)})
        EXPECT_TRUE(Play::InOwnProcess([errand, place] {
            Play play("Gameplay",
                      Experienced("v2", {{"MyGarageCars", "car3_1,"},
                                         {"Errand", errand},
                                         {"ErrandLastDay" + std::to_string(errand), 5},
                                         {"Day", 5},
                                         {"PlayerLevel", 3},
                                         {"Experience", 5000},
                                         {"v2_state_car3_1", CarState{.paint = 0.8, .isWreck = !place}}}));
            ASSERT_TRUE(play.WaitUntil([] { return TaskManager::Instance->InHand(); }, 15));
            ASSERT_EQ(TaskManager::Instance->InHand()->ID, errand) << Line();
            SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
            CarPaintTrigger& bay = *CarPaintTrigger::instance;
            car->SetPositionAndRotation(bay.CarGarageSpot->Position() + Vec3(0, 0.55f, 0),
                                        bay.CarGarageSpot->Rotation());
            HeroPlayerScript::Instance->StandAt(bay.CarPainter->Position() + Vec3(1.5f, 0, 0), 0);
            play.RunFor(1);
            bay.StartPainting();
            play.RunFor(1);
            bay.PaintTuningPopup->Get<BodyPaintManager>()->BuyAndApply();
            play.RunFor(5);
            ASSERT_TRUE(ServiceBay::Holding(car));
            EXPECT_EQ(TargetPointer::Instance->PointedTarget.Get(),
                      place ? Find::Object(place).Get() : nullptr);
        })) << errand;
}

// He stood before the one that he had just rented.
TEST(Errands, LeadFromARentedBillboardToTheNextOne)
{
    Play play("Gameplay", Experienced("v2", {{"Errand", 149},
                                             {"ErrandLastDay149", 5},
                                             {"Day", 5},
                                             {"PlayerLevel", 5},
                                             {"Experience", 5000},
                                             {"Advert0", 1},
                                             {"MyGarageCars", "car3_1,"}}));
    ASSERT_TRUE(Says(play, "Write it on two more boards")) << Line();
    HeroPlayerScript::Instance->Object().SetPosition({200, 11, 200}); // his car is at home
    const auto goal = [] {
        const SceneObject* place = TargetPointer::Instance->PointedTarget.Get();
        return place ? place->Get<AdvertisingBannerParent>().Get() : nullptr;
    };
    for (int32_t rented = 0; rented < 2; ++rented) {
        ASSERT_TRUE(play.WaitUntil([&] { return goal() && goal()->Level() == 0; }, 5)) << rented;
        goal()->CheckIfCanUpgradeBanner();
    }
}

// He would have gone home on foot, and come back for it.
TEST(Errands, LeaveNoCarInTownForWhatIsToBeDoneAtHome)
{
    for (const bool isToSell : {false, true}) // another one, which stands at home
        EXPECT_TRUE(Play::InOwnProcess([isToSell] {
            Play play("Gameplay", Trader({{"MyGarageCars", isToSell ? "car3_1,car4_2," : "car3_1,"},
                                          {"CarsSold", isToSell ? 1 : 4},
                                          {"Task91", int32_t(!isToSell)},
                                          {"Task101", 1},
                                          {"Task102", 1},
                                          {"Task108", 1}}));
            ASSERT_TRUE(
                Says(play, isToSell ? "Wave one of your cars goodbye" : "Offer the man at the fence work"))
                << Line();
            ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
            yard.DealershipOpen = true;
            SceneObject* car = yard.GetOwnedCars().front();
            GameCanvas::Instance->CurrentSelectedCar = car;
            GameCanvas::Instance->TeleportToAutoCarWash();
            const auto isLedTo = [&play](const SceneObject* place) {
                return play.WaitUntil(
                    [place] { return TargetPointer::Instance->PointedTarget.Get() == place; }, 5);
            };
            EXPECT_TRUE(isLedTo(car));
            HeroPlayerScript::Instance->StandAt(Find::Object("DealershipMinimap")->Position(), 0);
            EXPECT_TRUE(isLedTo(isToSell ? yard.GetOwnedCars().back() : Find::Object("Homeless").Get()))
                << "he has come home without it";
            DayNightManager::Instance->time = 21 * 3600;
            EXPECT_TRUE(isLedTo(ItemScript::FirstOf(ItemType::Bed)));
            HeroPlayerScript::Instance->StandAt(car->Position() + Vec3(30, 0, 0), 0);
            EXPECT_TRUE(isLedTo(car)) << "to drive home to bed";
            SceneObject* bed = ItemScript::FirstOf(ItemType::Bed);
            car->SetPosition(bed->Position() + Vec3(40, 1, 0));
            HeroPlayerScript::Instance->StandAt(bed->Position() + Vec3(35, 0, 0), 0);
            EXPECT_TRUE(isLedTo(bed)) << "he has come home in it";
        })) << isToSell;
}

// At the wheel there is no list to tell him.
TEST(Errands, LeadANewcomerAtTheWheelToWhatTheyAskFor)
{
    Play play(
        "Gameplay",
        Trader({{"Task101", 1}, {"Task108", 1}, {"MyGarageCars", "car3_1,"}, {"carCleanvalue_car3_1", 8}}));
    ASSERT_TRUE(Says(play, "Find the colour under the dirt")) << Line();
    const auto ledTo = [&play](const char* place) {
        return play.WaitUntil(
            [place] {
                return WorldMapRoute::instance->HasRoute() &&
                       glm::distance(WorldMapRoute::instance->Destination(),
                                     Find::Object(place)->Position()) < 2;
            },
            5);
    };
    Play::GetInto("car3_1");
    EXPECT_TRUE(ledTo("CarWashMinimap")) << "out of his yard";
    EXPECT_EQ(TargetPointer::Instance->PointedTarget, Find::Object("CarWashMinimap"))
        << "the small map shows the same";
    ShowroomParkingSpots::instance->GetOwnedCars().front()->SetPosition(
        Find::Object("CarWashMinimap")->Position());
    EXPECT_TRUE(play.WaitUntil([] { return !WorldMapRoute::instance->HasRoute(); }, 5));
    GameCanvas::Instance->ExitCar();
    play.RunFor(1);
    Prefs::SetInt("Task102", 1);
    TaskManager::Instance->CheckTask("TaskCarWash");
    EXPECT_TRUE(Says(play, "Offer the man at the fence work")) << Line();
    Play::GetInto("car3_1");
    EXPECT_TRUE(ledTo("DealershipMinimap"));
    TaskManager::Instance->CheckTask("Homeless_Hired");
    play.RunFor(12);
    EXPECT_TRUE(ledTo("DealershipMinimap")) << "before he looks round the market, it is to be sold";
}

TEST(Errands, LeadAnOldHandAtTheWheelToPlacesOfTheirOwn)
{
    using Case = std::tuple<const char*, int32_t, const char*>;
    for (const auto& [economy, errand, place] :
         {Case("v1", 181, "DriftMinimap"), Case("v2", 182, "SpeedTestMinimap")})
        EXPECT_TRUE(Play::InOwnProcess([economy, errand, place] {
            Play play("Gameplay", Trader({{"EconomyVariant", economy},
                                          {"Errand", errand},
                                          {"ErrandLastDay" + std::to_string(errand), 5},
                                          {"Day", 5},
                                          {"CarsSold", 20},
                                          {"PlayerLevel", 4},
                                          {"Experience", 900},
                                          {"MyGarageCars", "car3_1,car4_2,car3_3,"}}));
            ASSERT_TRUE(play.WaitUntil([] { return TaskManager::Instance->InHand(); }, 10));
            ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
            for (size_t other : {1, 2})
                yard.GetOwnedCars()[other]->Get<CarInfoRandomizer>()->SaveCarSalePrice(12000);
            yard.DealershipOpen = true;
            Play::GetInto("car3_1");
            EXPECT_TRUE(play.WaitUntil([] { return WorldMapRoute::instance->HasRoute(); }, 5));
            EXPECT_LT(glm::distance(WorldMapRoute::instance->Destination(), Find::Object(place)->Position()),
                      2);
            ShowroomParkingSpots::instance->GetOwnedCars().front()->SetPosition(
                Find::Object(place)->Position() + Vec3(2, 1, -27)); // where the bus sets him down
            play.RunFor(1);
            EXPECT_TRUE(WorldMapRoute::instance->HasRoute()) << "the game begins further on";
        })) << place;
}

TEST(Errands, LeadToTheMechanicBeforeWhatAWreckWantsElse)
{
    Play play("Gameplay", Trader({{"Errand", 101},
                                  {"ErrandLastDay101", 5},
                                  {"Day", 5},
                                  {"MyGarageCars", "car3_1,"},
                                  {"carRepairvalue_car3_1", 10},
                                  {"carPaintAndRustvalue_car3_1", 8}}));
    ASSERT_TRUE(Says(play, "Feed a thirsty car")) << Line();
    SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
    ASSERT_TRUE(car->Get<CarInfoRandomizer>()->rustEnable);
    GameCanvas::Instance->CurrentSelectedCar = car;
    GameCanvas::Instance->TeleportToRepair();
    play.RunFor(3);
    EXPECT_NE(TargetPointer::Instance->PointedTarget.Get(), car);
    EXPECT_TRUE(TargetPointer::Instance->PointedTarget);
}

// The list had sent him into a bad bargain, and the mechanic said so.
TEST(Errands, SendNobodyToARepairThatCostsMoreThanItBrings)
{
    for (const bool isWreck : {false, true})
        EXPECT_TRUE(Play::InOwnProcess([isWreck] {
            Play play("Gameplay",
                      Experienced("v2", {{"MyGarageCars", "car3_1,"},
                                         {"Errand", 91},
                                         {"ErrandLastDay91", 2},
                                         {"v2_state_car3_1", CarState{.damage = 0.5, .isWreck = isWreck}}}));
            ASSERT_TRUE(Says(play, isWreck ? "Buy another car" : "Wave one of your cars goodbye")) << Line();
            SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
            if (isWreck) {
                const Vec3 scrapyard = Find::Object("ScrapyardMinimap")->Position();
                car->SetPosition(scrapyard + Vec3(5, 1, 0));
                HeroPlayerScript::Instance->Object().SetPosition(scrapyard);
                EXPECT_TRUE(Says(play, "Tow it to repair")) << Line();
            }
            GameCanvas::Instance->CurrentSelectedCar = car;
            GameCanvas::Instance->TeleportToRepair();
            play.RunFor(3);
            EXPECT_GT(ServicePrices::Repair(car),
                      car->Get<CarInfoRandomizer>()->GainOf(CarInfoRandomizer::Service::Repair));
            EXPECT_EQ(TargetPointer::Instance->PointedTarget != car, isWreck) << "which can't drive home";
        })) << isWreck;
}

// As after a speed test.
TEST(Errands, LeadHomeWhoeverHasNothingElseToDoInTown)
{
    Play::Save save{{"MyGarageCars", "car3_1,"}};
    for (int32_t errand = 90; errand <= 290; ++errand)
        save.emplace_back("Task" + std::to_string(errand), errand != 289);
    Play play("Gameplay", Trader(save));
    play.RunFor(5);
    EXPECT_EQ(Line(), "");
    SceneObject* car = ShowroomParkingSpots::instance->GetOwnedCars().front();
    const Vec3 home = car->Position();
    car->SetPosition(Find::Object("SpeedTestMinimap")->Position() + Vec3(3, 1, 0));
    EXPECT_TRUE(Says(play, "Drive it home to your yard")) << Line();
    EXPECT_TRUE(play.WaitUntil([car] { return TargetPointer::Instance->PointedTarget.Get() == car; }, 5));
    car->SetPosition(home);
    EXPECT_TRUE(Says(play, "")) << Line();
}

TEST(Errands, HelpWhoeverHasNoCarToOne)
{
    for (const int32_t bought : {2, 4}) // he has scrapped his cars before he sold one, or sold them all
        EXPECT_TRUE(Play::InOwnProcess([bought] {
            Play play("Gameplay", {{"EconomyVariant", "v2"},
                                   {"v2_tut_step", 16},
                                   {"GarageCarIdCounter", bought},
                                   {"Task104", bought > 2},
                                   {"Money", 13000},
                                   {"DayTime", 12 * 3600.0f}});
            EXPECT_TRUE(Says(play, "Buy another car")) << Line();
        })) << bought;
}

// Once he has looked round there, he was sent to the scrapyard at the other end of the town.
TEST(Errands, KeepWhoeverHasNoCarAmongThoseForSale)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"},
                           {"v2_tut_step", 16},
                           {"GarageCarIdCounter", 4},
                           {"Errand", 141},
                           {"ErrandLastDay141", 2},
                           {"Day", 2},
                           {"PlayerLevel", 3},
                           {"Experience", 605},
                           {"Money", 32000},
                           {"DayTime", 12 * 3600.0f}});
    ASSERT_TRUE(Says(play, "Look round the big market")) << Line();
    HeroPlayerScript::Instance->Object().SetPosition({232, 11, 270});
    EXPECT_TRUE(Says(play, "Buy another car")) << Line();
}

// Nor was he led to a wreck beside him that he could pay, and have mended.
TEST(Errands, KeepWhoeverHasNoCarAmongWrecksThatHeCanHaveMended)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"},
                           {"v2_tut_step", 16},
                           {"GarageCarIdCounter", 4},
                           {"PlayerLevel", 3},
                           {"Experience", 605},
                           {"Day", 6},
                           {"Money", 29000},
                           {"DayTime", 12 * 3600.0f}});
    const Vec3 yard = Find::Object("ScrapyardMinimap")->Position();
    HeroPlayerScript::Instance->Object().SetPosition(yard);
    ASSERT_TRUE(Says(play, "Buy another car")) << Line();
    const auto isLedToWreck = [] {
        const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
        const auto* car = goal ? goal->Get<CarInfoRandomizer>().Get() : nullptr;
        return car && car->rustEnable;
    };
    EXPECT_TRUE(play.WaitUntil(isLedToWreck, 15));
    QorPlayerPref::Money.Set(11500); // for one of them, but not for its repair
    EXPECT_TRUE(play.WaitUntil([&] { return !isLedToWreck(); }, 5));
}

// Not to the heap in the middle of the scrapyard, nor on foot to the speed test while his car stands
// elsewhere or in the yard.
TEST(Errands, LeadToTheCarThatTheyNeed)
{
    using Case = std::tuple<int32_t, const char*, const char*, bool>;
    for (const auto& [errand, line, place, isCarInYard] :
         {Case(201, "Adopt a wreck", "ScrapyardMinimap", false),
          Case(143, "See what Igor hasn't crushed yet", "NeighbourHoodMinimap", false),
          Case(143, "See what Igor hasn't crushed yet", "Spot 0", false),
          Case(182, "Find out how fast is fast", "NeighbourHoodMinimap", false),
          Case(182, "Find out how fast is fast", "NeighbourHoodMinimap", true)})
        EXPECT_TRUE(Play::InOwnProcess([errand, line, place, isCarInYard] {
            const std::string lastDay = "ErrandLastDay" + std::to_string(errand);
            Play play("Gameplay", Experienced("v2", {{"Errand", errand},
                                                     {lastDay, 5},
                                                     {"Day", 5},
                                                     {"PlayerLevel", 3},
                                                     {"Experience", 5000},
                                                     {"Money", 200000},
                                                     {"MyGarageCars", "car3_1,car4_2,car3_3,"},
                                                     {"DayTime", 12 * 3600.0f}}));
            ASSERT_TRUE(play.WaitUntil([] { return TaskManager::Instance->InHand(); }, 15));
            ASSERT_EQ(TaskManager::Instance->InHand()->Description, line);
            ShowroomParkingSpots::instance->DealershipOpen = true;
            const Vec3 there = Find::Object(place)->Position();
            if (!isCarInYard)
                ShowroomParkingSpots::instance->GetOwnedCars().front()->SetPosition(there + Vec3(0, 1.2f, 0));
            HeroPlayerScript::Instance->Object().SetPosition(there);
            EXPECT_TRUE(play.WaitUntil(
                [] {
                    const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
                    return goal && goal->Get<CarInfoRandomizer>();
                },
                15));
        })) << line
            << (isCarInYard ? ", his car in the yard" : "");
}

// He stood in the scrapyard all day, where both wrecks cost several times what he had.
TEST(Errands, AskForAWreckOnlyWhileHeCanPayOne)
{
    Play play("Gameplay", Experienced("v2", {{"Errand", 201},
                                             {"ErrandLastDay201", 5},
                                             {"Day", 5},
                                             {"PlayerLevel", 3},
                                             {"Experience", 5000},
                                             {"Money", 200000},
                                             {"MyGarageCars", "car3_1,"},
                                             {"DayTime", 12 * 3600.0f}}));
    ASSERT_TRUE(Says(play, "Adopt a wreck")) << Line();
    QorPlayerPref::Money.Set(31000);
    EXPECT_TRUE(play.WaitUntil([] { return Line() != "Adopt a wreck"; }, 5));
}

// They sent him from the wreck that he had just bought to a billboard across the town.
TEST(Errands, KeepWhoeverHasAWreckWithIt)
{
    Play play("Gameplay", Experienced("v2", {{"PlayerLevel", 5},
                                             {"Experience", 5000},
                                             {"MyGarageCars", "car3_1,"},
                                             {"v2_state_car3_1", CarState{.damage = 0.5, .isWreck = true}}}));
    EXPECT_TRUE(Says(play, "Teach a wreck to drive again")) << Line();
}

// He had paid for the ride there, and the mechanic refused him for as long as he followed the line.
TEST(Errands, SendNobodyToAMechanicWhomHeCantPay)
{
    Play play("Gameplay",
              Experienced("v2", {{"PlayerLevel", 5},
                                 {"Experience", 5000},
                                 {"MyGarageCars", "car20_1,"},
                                 {"v2_state_car20_1",
                                  CarState{.damage = 1, .isWreck = true, .highestPrice = 80000}}}));
    ASSERT_TRUE(Says(play, "Teach a wreck to drive again")) << Line();
    SceneObject* wreck = ShowroomParkingSpots::instance->GetOwnedCars().front();
    wreck->SetPosition({86, 10.9f, 106}); // on a lift
    HeroPlayerScript::Instance->StandAt({83, 10.4f, 110}, 0);
    QorPlayerPref::Money.Set(ServicePrices::Repair(wreck) - 1);
    EXPECT_TRUE(play.WaitUntil([] { return Line() != "Teach a wreck to drive again"; }, 5));
    play.RunFor(2);
    EXPECT_NE(TargetPointer::Instance->PointedTarget.Get(), wreck);
}

// Not to the middle of the village street, nor back to a seller with whom all is said.
TEST(Errands, LeadToASellerWithWhomTheyCanBeDone)
{
    using Case = std::pair<int32_t, const char*>;
    for (const auto& [errand, line] :
         {Case(104, "Name your own price, and smile"), Case(105, "Look under a stranger's bonnet")})
        EXPECT_TRUE(Play::InOwnProcess([errand, line] {
            const std::string id = std::to_string(errand);
            Play play("Gameplay", Trader({{"Errand", errand},
                                          {"ErrandLastDay" + id, 5},
                                          {"Task" + id, 0},
                                          {"Day", 5},
                                          {"Money", 2000000},
                                          {"DayTime", 12 * 3600.0f}}));
            ASSERT_TRUE(Says(play, line)) << Line();
            HeroPlayerScript::Instance->StandAt(Find::Object("NeighbourHoodMinimap")->Position(), 0);
            const SceneObject* last = nullptr;
            const auto isLedToAnother = [&last] {
                const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
                return goal && goal != last && goal->Get<CarInfoRandomizer>();
            };
            ASSERT_TRUE(play.WaitUntil(isLedToAnother, 15));
            last = TargetPointer::Instance->PointedTarget.Get();
            CarInfoRandomizer& car = *last->Get<CarInfoRandomizer>();
            car.carHasBeenInspected = true;
            car.CurrentCarSeller->Get<SellerCarSpawn>()->hasAgreed = true;
            EXPECT_TRUE(play.WaitUntil(isLedToAnother, 5));
            for (const SellerCarSpawn* seller : Find::All<SellerCarSpawn>())
                if (seller->HasCarForSale() && seller->car_container.Get() != last &&
                    glm::distance(seller->Object().Position(), last->Position()) < 100) {
                    HeroPlayerScript::Instance->StandBeside(*seller->car_container, 0);
                    play.RunFor(1);
                    EXPECT_LT(glm::distance(TargetPointer::Instance->PointedTarget->Position(),
                                            HeroPlayerScript::Instance->Object().Position()),
                              12);
                }

            HeroPlayerScript::Instance->StandAt(Find::Object("CarMarketMinimap")->Position(), 0);
            EXPECT_TRUE(play.WaitUntil(
                [&isLedToAnother] {
                    return isLedToAnother() &&
                           glm::distance(HeroPlayerScript::Instance->Object().Position(),
                                         TargetPointer::Instance->PointedTarget->Position()) < 60;
                },
                20))
                << "he stands among cars";
        })) << line;
}

// The next errand would send him across the town without it.
TEST(Errands, LeaveWhoeverHasAgreedOnAPriceWithTheCar)
{
    constexpr const char* Haggle = "Name your own price, and smile";
    Play play("Gameplay", Trader({{"Errand", 104},
                                  {"ErrandLastDay104", 5},
                                  {"Task104", 0},
                                  {"Day", 5},
                                  {"Money", 200000},
                                  {"DayTime", 12 * 3600.0f}}));
    ASSERT_TRUE(Says(play, Haggle)) << Line();
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    hero.StandAt(Find::Object("NeighbourHoodMinimap")->Position(), 0);
    const auto isLedToCar = [] {
        const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
        return goal && goal->Get<CarInfoRandomizer>();
    };
    ASSERT_TRUE(play.WaitUntil(isLedToCar, 15));
    const SceneObject& car = *TargetPointer::Instance->PointedTarget;
    hero.StandAt(car.Position() + Vec3(3, 0, 0), 0);
    car.Get<CarInfoRandomizer>()->CurrentCarSeller->Get<SellerCarSpawn>()->hasAgreed = true;
    Deeds::Count(Deeds::TalkToSeller);
    play.RunFor(8);
    EXPECT_EQ(Line(), "");
    hero.StandAt(car.Position() + Vec3(40, 0, 0), 0);
    EXPECT_TRUE(play.WaitUntil([] { return Line() != ""; }, 5)) << "he has left it";
}

TEST(Errands, LeaveTheTutorialAlone)
{
    Play play("Gameplay",
              {{"EconomyVariant", "v2"}, {"v2_tut_step", 1}, {"Money", 6000}, {"DayTime", 9 * 3600.0f}});
    ASSERT_TRUE(play.WaitUntil(TutorialV2::Active, 10));
    play.RunFor(8);
    EXPECT_TRUE(TutorialV2::Active());
    EXPECT_EQ(Line(), "");
}

// After his first sale he has bought furniture for all of it, or for so much that no car is left for the
// rest.
TEST(Errands, LeadWhoeverHasSpentEverythingToAnotherCar)
{
    using Case = std::pair<const char*, int32_t>;
    for (const auto& [economy, money] : {Case("v1", 0), Case("v2", 0), Case("v2", 8700)})
        EXPECT_TRUE(Play::InOwnProcess([economy, money] {
            Play play("Gameplay", Experienced(economy, {{"GarageCarIdCounter", 1},
                                                        {"Money", money},
                                                        {"PlayerLevel", 0},
                                                        {"DayTime", 9 * 3600.0f}}));
            EXPECT_TRUE(play.WaitUntil(
                [] { return Line().find("Ask the village for help") != std::string::npos; }, 15))
                << Line();
            DayNightManager::Instance->time = (DayNightManager::Instance->sunSetHour - 0.7f) * 3600;
            EXPECT_TRUE(play.WaitUntil(
                [] {
                    return TargetPointer::Instance->PointedTarget.Get() == ItemScript::FirstOf(ItemType::Bed);
                },
                3))
                << "he would come there at night";
            DayNightManager::Instance->time = 9 * 3600;
            play.RunFor(4);
            HeroPlayerScript::Instance->Object().SetPosition(
                Find::Object("NeighbourHoodMinimap")->Position());
            ASSERT_TRUE(play.WaitUntil([] { return !OwnedCars::Ids().empty(); }, 10));
            play.RunFor(8);
            EXPECT_EQ(Line().find("Ask the village"), std::string::npos) << Line();

            GameCanvas& hud = *GameCanvas::Instance;
            ASSERT_EQ(ShowroomParkingSpots::instance->GetOwnedCars().size(), 1u);
            hud.CurrentSelectedCar = ShowroomParkingSpots::instance->GetOwnedCars().front();
            ShowroomParkingSpots::instance->DealershipOpen = true;
            hud.Show_Panel_PutOnSale();
            play.RunFor(0.5f);
            const BuyerPutOnSale& panel = *hud.PanelPutOnSale->Get<BuyerPutOnSale>();
            panel.BargainSlider->SetValue(panel.BargainSlider->Min()); // which everybody pays
            EXPECT_EQ(panel.EarnedPrice->Text(), "+" + panel.BargainYourPrice->Text()) << "it was a present";
            if (panel.IsV2Car())
                return;
            panel.BargainSlider->SetValue(panel.BargainSlider->Max());
            EXPECT_EQ(panel.chance->fill->FillAmount(), 1) << "a beginner's buyers come at once";
        })) << economy
            << " " << money;
}
