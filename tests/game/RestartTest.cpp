// A day with a bit of everything, and the game started anew: all is as it was left.
#include "engine/content/Scenes.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/ColorWheel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "hud/GameCanvas.h"
#include "market/LaptopBuyV2.h"
#include "market/OnlineCarListElement.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/SkillTreeManager.h"
#include "meta/WorkersV2.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "play/Sights.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/homeless/HomelessJob.h"
#include "services/BodyPaintManager.h"
#include "services/CarPaintTrigger.h"
#include "services/ColorpickerEvents.h"
#include "services/GarageSpot.h"
#include "services/PaintShopController.h"
#include "services/ShinyColorControl.h"
#include "services/tuning/PartRow.h"
#include "services/tuning/PartShop.h"
#include "services/tuning/SuspensionPage.h"
#include "services/tuning/TuningMenu.h"
#include "services/tuning/UpgradeRow.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarSafety.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/PauseMenu.h"
#include "ui/menus/UpgradeMenu.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <stdexcept>

using namespace Hearthforge;

namespace {

SceneObject& Car(std::string_view id)
{
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars())
        if (car->Get<CarCustomization>()->CarPrefId == id)
            return *car;
    throw std::runtime_error("a car is missing");
}

void ChooseSettings(Play& play)
{
    PauseMenu& menu = *Find::First<PauseMenu>(true);
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    for (const char* choice :
         {"GraphicsHigh", "SteeringWheelControl", "SetFps", "PlusValSensitivity", "SetPostProcessing",
          "SetAntialising", "SetGradualGas", "SetGradualBrake", "SetAutomaticGear", "SetUnits"})
        Play::Call(menu, choice);
    Texts::SetLanguage("German");
    menu.ResumeGame();
    play.RunFor(0.5f);
    for (int presses = 0; presses < 3; ++presses)
        play.PressKey(Key::I); // the small map shows less
}

void Tune(Play& play, SceneObject& car)
{
    GarageSpot& garage = *GarageSpot::instance;
    Play::GetInto(car.Get<CarCustomization>()->CarPrefId);
    play.RunFor(0.2f);
    const SceneObject& stage = *garage.CarGarageSpot;
    car.SetPositionAndRotation(stage.Position() + Vec3(0, 0.55f, 0) + stage.Forward() * 3.0f,
                               stage.Rotation());
    play.RunFor(0.3f);
    const SceneObject& panel = *GameCanvas::Instance->CarSelectTuningType;
    EXPECT_TRUE(panel.IsActive());
    TuningMenu& menu = *panel.Get<TuningMenu>();
    for (PartShop* page : panel.GetAllBelow<PartShop>(true)) {
        menu.Open(&page->Object());
        play.RunFor(0.1f);
        for (const int32_t part : {0, 1}) // the first isn't fitted any more then, and stays his
            for (PartRow* row : page->Object().GetAllBelow<PartRow>())
                if (row->PartNbr == part) {
                    Play::Call(*row, "BuyCarPart");
                    play.RunFor(0.1f); // one press, one sale
                    break;
                }
        if (ColorpickerEvents* paint = page->Object().GetBelow<ColorpickerEvents>()) {
            paint->picker->SetSilently({0.1f, 1, 0.4f, 1});
            Play::Call(*paint, "OnWheelTurned");
        }
        if (SuspensionPage* setup = page->Object().GetBelow<SuspensionPage>())
            for (const Ref<Slider>& part : {setup->MainSliderFront, setup->MainSliderRear,
                                            setup->SliderCamberFront, setup->SliderCamberRear})
                part->SetNormalizedValue(0.8f);
        page->BuyAndApply();
        menu.ShowMenu();
    }
    menu.Open(panel.FindPath("Upgrades").Get());
    play.RunFor(0.1f);
    for (UpgradeRow* row : panel.GetAllBelow<UpgradeRow>(true)) {
        row->Buy();
        play.RunFor(0.1f);
    }
    menu.ShowMenu();
    menu.Open(panel.FindPath("Plates").Get());
    play.RunFor(0.2f);
    play.Click(*panel.FindPath("Plates/Strip/Window/List")->Child(3));
    panel.FindPath("Plates/SafeArea/Name")->Get<TextField>()->SetText("Ada");
    EXPECT_TRUE(play.Press("SavePlatesName"));
    menu.ShowMenu();
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    garage.JobRemaining = 0.1f;
    play.RunFor(0.5f);
}

void Paint(Play& play, SceneObject& car)
{
    const CarPaintTrigger& bay = *CarPaintTrigger::instance;
    const SceneObject& spot = *bay.CarGarageSpot;
    Play::GetInto(car.Get<CarCustomization>()->CarPrefId);
    play.RunFor(0.2f);
    car.SetPositionAndRotation(spot.Position() + Vec3(0, 0.55f, 0), spot.Rotation());
    play.RunFor(0.3f);
    GameCanvas::Instance->ExitCar();
    play.RunFor(0.5f);
    CarPaintTrigger::instance->StartPainting();
    play.RunFor(0.5f);
    BodyPaintManager& page = *bay.PaintTuningPopup->Get<BodyPaintManager>();
    page.theColorPickerEvent->picker->SetSilently({0.7f, 0.1f, 0.2f, 1});
    Play::Call(*page.theColorPickerEvent, "OnWheelTurned");
    page.shine->MainSliderShiny->SetNormalizedValue(0.9f);
    page.shine->MainSliderMetallic->SetNormalizedValue(0.7f);
    play.RunFor(0.1f);
    page.BuyAndApply();
    play.RunFor(0.5f);
    if (bay.PaintTuningPopup->IsActive()) // in the first economy he may go on
        page.ForceGoBack();
    play.RunFor(0.5f);
    bay.CarPainter->Get<PaintShopController>()->ForceGoHome();
    play.RunFor(0.5f);
}

void Furnish(Play& play)
{
    InventoryManager& furniture = *InventoryManager::Instance;
    const auto row = [&](const char* name) -> EquipmentScript& {
        for (const Ref<EquipmentScript>& each : furniture.Inventories)
            if (each->EquipmentDetail->Name == name)
                return *each;
        throw std::runtime_error("nobody sells it");
    };
    GameCanvas::Instance->Show_Panel_SellerShop();
    play.RunFor(0.5f);
    for (const char* piece : {"Sofa", "Sofa", "Armchair"}) {
        row(piece).Interact();
        play.RunFor(0.5f);
    }
    GameCanvas::Instance->Hide_Panel_SellerShop();
    play.RunFor(0.5f);
    GameCanvas::Instance->Show_Inventory();
    play.RunFor(0.5f);
    row("Sofa").Interact();
    const Vec3 place(-87, 10.25f, 176);
    HeroPlayerScript::Instance->StandAt(place - Vec3(0, 0, 1.4f), 0);
    play.LookAt(place);
    play.RunFor(0.3f);
    play.PressKey(Key::MouseLeft);
    EXPECT_EQ(furniture.CurrentEquipmentList.size(), 1u);
}

void ClaimAndLearn(Play& play)
{
    PanelHandle(PanelId::MissionsTaskMenu).SetActive(true);
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("OnClickGetGem"));
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
    UpgradeMenu::Open(UpgradeMenu::SkillsPageIndex);
    play.RunFor(1);
    SkillTreeManager& page = *Find::First<SkillTreeManager>();
    page.SelectSkill(page.skills[0]);
    EXPECT_TRUE(play.Press("UpgradeSelectedSkill"));
    play.PressKey(Key::Escape);
    play.RunFor(0.5f);
}

void LeaveInTown(Play& play, SceneObject& car)
{
    Play::GetInto(car.Get<CarCustomization>()->CarPrefId);
    play.RunFor(0.5f);
    CarSafety::SetDown(car, *Find::Object("CarRepairBusStopExit"));
    play.RunFor(1);
    PanelHandle(PanelId::FmRadioUnlockPopup).SetActive(true);
    play.RunFor(0.2f);
    EXPECT_TRUE(play.Press("CheckIfCanUnlock"));
    play.RunFor(1);
    GameCanvas::Instance->ExitCar();
    play.RunFor(1);
}

void HireAndBuild(Play& play)
{
    AdvertisingBannerParent& board = *Find::Object("Advert0")->Get<AdvertisingBannerParent>();
    board.CheckIfCanUpgradeBanner();
    play.RunFor(0.5f);
    play.Press("BuyBannerAdvert"); // in the second economy it costs nothing
    play.RunFor(0.5f);
    EXPECT_EQ(board.Level(), 1);
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    play.Click(*Find::Object("Button_PressureWasher"));
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("BuyPressureWasher"));
    play.RunFor(0.5f);
    PanelHandle laptop(PanelId::LaptopPopup);
    laptop.SetActive(true);
    play.RunFor(2); // until it has logged in
    if (EconomyService::IsV2()) {
        EXPECT_TRUE(WorkersV2::HireForADay(WorkersV2::Worker::Driver));
        EXPECT_TRUE(play.Press("ShowBuyCarsV2"));
        EXPECT_TRUE(LaptopBuyV2::Buy(0));
    } else {
        EXPECT_TRUE(play.Press("ShowMarketPlace"));
        play.RunFor(0.5f);
        Find::First<OnlineCarListElement>()->BuyCar();
        HomelessJob::Give(HomelessJob::GiftAmount());
    }
    play.RunFor(0.5f);
    for (int pages = 0; pages < 4 && Play::IsScreenTaken(); ++pages) { // that of the new car comes first
        play.PressKey(Key::Escape);
        play.RunFor(1);
    }
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    GameCanvas::Instance->NameDealership("Ada & Co", "dealership_named");
}

void Offer(Play& play, SceneObject& car)
{
    GameCanvas::Instance->CurrentSelectedCar = &car;
    GameCanvas::Instance->Show_Panel_PutOnSale();
    play.RunFor(0.5f);
    BuyerPutOnSale& panel = *Find::First<BuyerPutOnSale>();
    panel.BargainSlider->SetNormalizedValue(0.6f);
    panel.PutOnSaleCar();
    play.RunFor(0.2f);
}

constexpr float EyesOpen = 5, SignTurns = 5, Beginning = EyesOpen + SignTurns; // s

void Begin(Play& play)
{
    play.RunFor(0.2f); // the start takes over his settings
    Scenes::Load("Gameplay");
    play.RunFor(EyesOpen);
    DealershipDoor::OpenForTheDay("");
    play.RunFor(SignTurns);
}

void Live(Play& play)
{
    Begin(play);
    const Vec3 home = HeroPlayerScript::Instance->Object().Position();
    ChooseSettings(play);
    Tune(play, Car("car12_1"));
    Paint(play, Car("car3_2"));
    Furnish(play);
    ClaimAndLearn(play);
    Offer(play, Car("car5_3"));
    LeaveInTown(play, Car("car7_4"));
    HireAndBuild(play);

    HeroPlayerScript::Instance->StandAt(home, CameraScript::Instance->h);
    play.RunFor(100); // until he has been paid for all
    if (EconomyService::IsV2())
        HeroPlayerScript::Instance->StandAt(home - Vec3(0, 0, 6.5f), CameraScript::Instance->h);
    play.RunFor(1);
}

Play::Save Owner(const char* economy)
{
    return Experienced(economy, {{"MyGarageCars", "car12_1,car3_2,car5_3,car7_4,"},
                                 {"GarageCarIdCounter", 4},
                                 {"GarageTuningUnlocked", 1},
                                 {"SkillPoints", 2},
                                 {"CarsSold", 20},
                                 {"Money", 900000},
                                 {"Gems", 2000},
                                 {"PlayerLevel", std::string_view(economy) == "v2" ? 12 : 3},
                                 {"Experience", std::string_view(economy) == "v2" ? 6000 : 0},
                                 {"DealershipUpgradeLevel", 1},
                                 {"LastLevelPopupShown", 200},
                                 {"AuctionUnlocked", 1},
                                 {"TowingCarPurchased", 1},
                                 {"Day", 5},
                                 {"DayTime", 36000.0f},
                                 {"carRepairvalue_car5_3", 6},
                                 {"carCleanvalue_car5_3", 7},
                                 {"carFuelvalue_car7_4", 40},
                                 {"v2_state_car12_1", CarState{}},
                                 {"v2_state_car3_2", CarState{.paint = 0.5}},
                                 {"v2_state_car5_3", CarState{.damage = 0.4, .dirt = 0.6}},
                                 {"v2_state_car7_4", CarState{.fuel = 0.6}}});
}

class Restart : public testing::TestWithParam<const char*> {};

}

TEST_P(Restart, LeavesAllAsItWas)
{
    std::string name = std::filesystem::temp_directory_path() / "restart-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data()), left = folder / "left";
    std::filesystem::create_directory(left);
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Play play("Boot", Owner(GetParam()), false, folder);
        Live(play);
        float& time = DayNightManager::Instance->time;
        time = std::floor(time / 60) * 60 + 30; // each minute leaves dirt on a car
        Loop::LoseFocus();                      // as when he leaves
        Prefs::Store().CommitNow();
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.is_regular_file())
                std::filesystem::copy(file, left);
        for (BuyerController* buyer : Find::All<BuyerController>())
            buyer->Object().Destroy(); // they don't wait for whoever has left
        play.RunFor(Beginning);        // as long as he needs to come back
        Keep(LookRound(play), folder / "before");
    }));
    EXPECT_TRUE(Play::InOwnProcess([&] {
        Play play("Boot", {}, false, left);
        Begin(play);
        EXPECT_EQ(Differences(Remember(folder / "before"), LookRound(play)), "");
    }));
    std::filesystem::remove_all(folder);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, Restart, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });
