// Furniture as a player buys it, puts it up, takes it back and finds it again.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/furniture/ObjectPlacing.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "state/AdvancedGameManager.h"
#include "trading/BuyerController.h"
#include "ui/menus/PauseMenu.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

namespace {

using Mode = AdvancedGameManager::Mode;

EquipmentScript& Row(const std::string& name)
{
    for (const Ref<EquipmentScript>& row : InventoryManager::Instance->Inventories)
        if (row->EquipmentDetail->Name == name)
            return *row;
    throw std::runtime_error("no " + name);
}

const SceneObject& ButtonOf(const std::string& name)
{
    return *Row(name).Object().FindChild("Price");
}

Vec3 Yard()
{
    return HeroPlayerScript::Instance->Object().Position() + Vec3(0, 0, 3);
}

const PhysicalEquipmentDetails& Placed(size_t number)
{
    return *InventoryManager::Instance->CurrentEquipmentList.at(number)->Get<PhysicalEquipmentDetails>();
}

}

TEST(Furniture, IsBoughtPlacedAndTakenBackWithMouseAndKeys)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Money", 1000}, {"Experience", 10}});
    play.RunFor(2);
    GameCanvas::Instance->Show_Panel_SellerShop();
    play.RunFor(0.5f);
    for (int tap = 0; tap < 2; ++tap) // to be sure
        play.Click(ButtonOf("Sofa"));
    EXPECT_EQ(Prefs::GetInt("Money"), 550);
    EXPECT_EQ(Prefs::GetInt("Experience"), 14);
    EXPECT_EQ(Prefs::GetInt("Sofa"), 1);
    play.Click(ButtonOf("Drinks fridge"));
    EXPECT_EQ(Prefs::GetInt("Money"), 550) << "it costs more than there is";
    EXPECT_FALSE(Prefs::Has("Drinks fridge"));
    GameCanvas::Instance->HideIapPopup();
    play.RunFor(0.5f);
    for (const char* there : {"LoadMyInventory", "LoadAllObjects"}) { // to what he has, and back
        EXPECT_TRUE(play.Press(there));
        play.RunFor(0.5f);
    }
    play.Press("Hide_Panel_SellerShop");
    play.RunFor(0.5f);

    // Whoever has bought it at his laptop goes from there to where it's to stand.
    play.LookAt(Yard());
    GameCanvas::Instance->LaptopPopup.SetActive(true);
    play.RunFor(2); // it logs in
    for (const char* there : {"ShowDecoration", "LoadMyInventory"}) {
        EXPECT_TRUE(play.Press(there));
        play.RunFor(0.5f);
    }
    play.Click(ButtonOf("Sofa"));
    play.RunFor(0.2f);
    play.PressKey(Key::MouseLeft); // to be sure
    EXPECT_EQ(AdvancedGameManager::Instance->CurrentMode, Mode::InInventoryLocating);
    EXPECT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty()) << "he has just taken it out";
    EXPECT_FALSE(FootControls::IsScreenTaken());
    play.PressKey(Key::MouseRight);
    play.RunFor(0.5f);

    // Whoever has furniture comes by the hammer to what he has.
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    ASSERT_EQ(AdvancedGameManager::Instance->CurrentMode, Mode::InMechanicSelecting);
    play.Click(*Find::Object("Button_Build"));
    play.RunFor(0.5f);
    EXPECT_FALSE(Row("Armchair").Object().IsActive());
    EXPECT_TRUE(InventoryManager::Instance->wayToShop->IsActive()) << "he may want more";
    GameCanvas::Instance->Show_BuyerSpawnInstantBtns();
    play.Click(ButtonOf("Sofa"));
    EXPECT_FALSE(GameCanvas::Instance->BuyerSpawnInstantButtons->IsActiveItself()) << "its key costs gems";
    ASSERT_EQ(AdvancedGameManager::Instance->CurrentMode, Mode::InInventoryLocating);

    play.LookAt(Yard());
    play.RunFor(0.3f);
    EXPECT_TRUE(InventoryManager::Instance->currentPlacingScript->CanLocate);
    CameraScript::Instance->SetYawPitch(0, -60); // into the sky
    play.RunFor(0.5f);
    EXPECT_FALSE(InventoryManager::Instance->CreatedObject->IsActive());
    play.PressKey(Key::MouseLeft);
    EXPECT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty())
        << "where it can't be seen it doesn't go";
    play.LookAt(Yard());
    play.RunFor(0.3f);
    play.PressKey(Key::Escape);
    play.RunFor(0.3f);
    EXPECT_EQ(AdvancedGameManager::Instance->CurrentMode, Mode::Free) << "Escape puts it away";
    EXPECT_FALSE(FootControls::IsScreenTaken()) << "and doesn't pause";
    InventoryManager::Instance->Use(Row("Sofa"));
    play.RunFor(0.3f);
    Find::First<PauseMenu>()->PauseGame();
    play.RunFor(1.5f);
    play.PressKey(Key::Escape);
    play.RunFor(0.3f);
    EXPECT_EQ(Input::Cursor(), CursorMode::Locked);
    ASSERT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty()) << "the pause places nothing";
    play.PressKey(Key::MouseLeft);
    ASSERT_EQ(InventoryManager::Instance->CurrentEquipmentList.size(), 1u);
    EXPECT_EQ(Prefs::GetInt("Sofa"), 0);
    EXPECT_TRUE(Prefs::Has("Sofa0_PosX"));
    EXPECT_EQ(AdvancedGameManager::Instance->CurrentMode, Mode::Free);

    // Its own slot is freed even where another stands in the very same place.
    for (const char* key : {"PosX", "PosY", "PosZ"})
        Prefs::SetFloat(std::string("Sofa1_") + key, Prefs::GetFloat(std::string("Sofa0_") + key));
    HeroPlayerScript::Instance->StandAt(Placed(0).Object().Position() - Vec3(0, 0, 1.4f), 0);
    play.LookAt(Placed(0).Object().Position() + Vec3(0, 0.5f, 0));
    play.PressKey(Key::F);
    EXPECT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty());
    EXPECT_EQ(Prefs::GetInt("Sofa"), 1);
    EXPECT_FALSE(Prefs::Has("Sofa0_PosX"));
    EXPECT_TRUE(Prefs::Has("Sofa1_PosX"));
}

TEST(Furniture, IsWornByBuyersAndMendedForCoins)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Money", 1000}, {"Sofa", 1}});
    play.RunFor(2);
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    play.Click(*Find::Object("Button_Build"));
    play.RunFor(0.5f);
    play.Click(ButtonOf("Sofa"));
    play.RunFor(0.3f);
    play.LookAt(Yard());
    play.RunFor(0.3f);
    play.PressKey(Key::MouseLeft);

    const PhysicalEquipmentDetails& sofa = Placed(0);
    SceneObject* buyer = Content::Template("BuyerCharacter0")->Instantiate();
    buyer->Get<BuyerController>()->homeTarget = &HeroPlayerScript::Instance->Object();
    for (int times = 0; times < 2; ++times) // he leaves once
        buyer->Get<BuyerController>()->ForceSendHome();
    EXPECT_EQ(sofa.Health, 96);
    for (int visits = 0; visits < 30; ++visits)
        InventoryManager::Instance->WearNext();
    EXPECT_EQ(sofa.Health, 0);
    EXPECT_TRUE(sofa.FaultParticle->IsPlaying());

    HeroPlayerScript::Instance->StandAt(sofa.Object().Position() - Vec3(0, 0, 1.4f), 0);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Repair);
    play.LookAt(sofa.Object().Position() + Vec3(0, 0.5f, 0));
    play.RunFor(0.3f);
    play.PressKey(AdvancedGameManager::Instance->RepairingKey);
    EXPECT_EQ(sofa.Health, 100);
    EXPECT_EQ(Prefs::GetInt("Money"), 910);
}

// An evening, a morning and a day after, with the game closed between them.
class FurnitureAtHome : public testing::TestWithParam<bool> {
protected:
    void SetUp() override
    {
        std::string name = std::filesystem::temp_directory_path() / "home-XXXXXX";
        folder = mkdtemp(name.data());
    }
    void TearDown() override { std::filesystem::remove_all(folder); }

    bool InSession(const Play::Save& save, const std::function<void(Play&)>& part) const
    {
        return Play::InOwnProcess([&] {
            Play play("Gameplay", save, GetParam(), folder);
            play.RunFor(2);
            part(play);
        });
    }

    static void TakeTool(Play& play, const char* tool)
    {
        if (GetParam())
            play.Press("Click_Tab");
        else
            play.PressKey(Key::Tab);
        play.RunFor(0.5f);
        play.Click(*Find::Object(tool));
        play.RunFor(0.5f);
    }

    std::filesystem::path folder;
};

TEST_P(FurnitureAtHome, IsBoughtPlacedFoundAgainAndTakenBack)
{
    const Vec3 place(-87, 10.25f, 176);
    const auto standBefore = [&](Play& play) {
        HeroPlayerScript::Instance->StandAt(place - Vec3(0, 0, 1.4f), 0);
        play.LookAt(place);
        play.RunFor(0.5f);
    };
    ASSERT_TRUE(InSession({{"CarsSold", 1}, {"Money", 1000}}, [&](Play& play) {
        TakeTool(play, "Button_Build"); // he has nothing yet: it leads to the shop
        play.Click(ButtonOf("Sofa"));
        EXPECT_EQ(Prefs::GetInt("Money"), 550);
        play.Press("Hide_Panel_SellerShop");
        play.RunFor(0.5f);
        TakeTool(play, "Button_Build");
        play.Click(ButtonOf("Sofa"));
        standBefore(play);
        if (GetParam())
            play.Press("Click_Button_Locate");
        else
            play.PressKey(Key::MouseLeft);
        EXPECT_LT(glm::distance(Placed(0).Object().Position(), place), 0.1f);
    }));
    ASSERT_TRUE(InSession({}, [&](Play& play) {
        ASSERT_EQ(InventoryManager::Instance->CurrentEquipmentList.size(), 1u);
        EXPECT_LT(glm::distance(Placed(0).Object().Position(), place), 0.1f);
        standBefore(play);
        if (GetParam())
            EXPECT_TRUE(play.Press("GrabBack"));
        else
            play.PressKey(Key::F);
    }));
    ASSERT_TRUE(InSession({}, [](Play& play) {
        EXPECT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty());
        TakeTool(play, "Button_Build");
        EXPECT_TRUE(Row("Sofa").Object().IsActive());
        EXPECT_EQ(Row("Sofa").CurrentInStorage, 1);
        EXPECT_EQ(Prefs::GetInt("Money"), 550);
    }));
}

INSTANTIATE_TEST_SUITE_P(ByHand, FurnitureAtHome, testing::Bool(),
                         [](const auto& info) { return info.param ? "Touch" : "Keys"; });

TEST(Furniture, IsPlacedByTouchAndStaysRedWhereItCantBe)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Money", 1000}, {"Gems", 249}, {"Wall clock", 1}}, true);
    play.RunFor(2);
    play.Press("Click_Tab");
    play.RunFor(0.5f);
    play.Click(*Find::Object("Button_PressureWasher"));
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("BuyPressureWasher")) << "he is asked first";
    EXPECT_FALSE(Prefs::Has("PressureWasher")) << "a gem is missing";
    GameCanvas::Instance->HideIapPopup();
    play.RunFor(0.5f);
    play.Click(*Find::Object("Button_Build"));
    play.RunFor(0.5f);
    const SceneObject* note = Find::Object("Nothing");
    EXPECT_TRUE(note) << "he has nothing that stands";
    play.Click(*Find::Object("Hanging")); // the posters' tab
    play.RunFor(0.2f);
    play.Click(ButtonOf("Wall clock"));
    play.LookAt(Yard());
    play.RunFor(0.3f);
    EXPECT_FALSE(InventoryManager::Instance->currentPlacingScript->CanLocate) << "a clock doesn't stand";
    EXPECT_TRUE(play.Press("Click_Button_Locate"));
    const SceneObject* told = Find::Object("NotificationBand")->FindPath("Slot/Pill/Title");
    EXPECT_TRUE(play.WaitUntil([told] { return told->Get<Label>()->Text() == "It can't go there."; }, 5));

    const SceneObject& inside = *GameCanvas::Instance->DealershipInstance->FindBelow("Inside");
    const Vec3 wall = inside.Position() + inside.Right() * 3.0f;
    HeroPlayerScript::Instance->StandAt(inside.Position() - Vec3(0, 1.4f, 0), 0);
    play.LookAt(wall);
    play.RunFor(0.3f);
    EXPECT_TRUE(play.Press("Click_Button_Rotate"));
    EXPECT_TRUE(play.Press("Click_Button_Locate"));
    ASSERT_EQ(InventoryManager::Instance->CurrentEquipmentList.size(), 1u);
    EXPECT_GT(glm::dot(Placed(0).Object().Right(), -inside.Right()), 0.99f) << "it looks into the room";
    EXPECT_NEAR(Space::AngleBetween(Placed(0).Object().Up(), Space::Up), 10, 0.1f)
        << "and hangs a little askew";
    InventoryManager::Instance->CurrentEquipmentList[0]->Get<PhysicalEquipmentDetails>()->Health = 60;
    HeroPlayerScript::Instance->StandAt(inside.Position() + inside.Right() * 1.5f - Vec3(0, 1.4f, 0), 0);
    play.LookAt(Placed(0).Object().Position());
    play.RunFor(0.2f);
    EXPECT_FALSE(GameCanvas::Instance->Button_Interact->IsActive()) << "there is nothing to use";
    EXPECT_TRUE(play.Press("Repair"));
    EXPECT_EQ(Placed(0).Health, Placed(0).TotalHealth) << "a thumb needn't fetch the wrench first";
    play.RunFor(2);
    EXPECT_EQ(FPSHandRotator::Instance->Current_HandType, Hand_Type::Free);

    Prefs::SetInt("DealershipUpgradeLevel", 3);
    GameCanvas::Instance->LoadDealership();
    EXPECT_TRUE(InventoryManager::Instance->CurrentEquipmentList.empty()) << "its wall is gone";
    EXPECT_EQ(Prefs::GetInt("Wall clock"), 1);
}

TEST(Furniture, HangsOnlyWhereItCanBeTakenDownAgain)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Wall clock", 1}, {"DealershipUpgradeLevel", 2}});
    play.RunFor(2);
    InventoryManager::Instance->Use(Row("Wall clock"));
    struct Case {
        const char* where;
        Vec3 stand, wall;
        bool canHang;
    };
    for (const Case& each :
         {Case{"beside the name over the door", {-88.5f, 10.3f, 180.5f}, {-88.7f, 15.9f, 183.5f}, false},
          {"on the door", {-80, 10.3f, 184.5f}, {-79.9f, 11.9f, 186.7f}, false},
          {"on a wall of the showroom", {-96.5f, 10.4f, 196}, {-96.5f, 11.9f, 200.3f}, true}}) {
        HeroPlayerScript::Instance->StandAt(each.stand, 0);
        play.LookAt(each.wall);
        play.RunFor(0.5f);
        EXPECT_EQ(InventoryManager::Instance->currentPlacingScript->CanLocate, each.canHang) << each.where;
    }
}

TEST(Furniture, ComesBackWithWhatCarriesIt)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"Bookshelf", 1}, {"Wall clock", 1}, {"Sofa", 1}});
    play.RunFor(2);
    InventoryManager& furniture = *InventoryManager::Instance;
    const auto put = [&](const char* name, const Vec3& place) {
        furniture.Use(Row(name));
        play.LookAt(place);
        play.RunFor(0.5f);
        furniture.Click_Button_Locate();
    };
    const Vec3 yard = Yard() - Vec3(0, 0, 6);
    put("Bookshelf", yard);
    put("Wall clock", yard + Vec3(0, 1.2f, 0));
    put("Sofa", yard + Vec3(2.5f, 0, 0));
    ASSERT_EQ(furniture.CurrentEquipmentList.size(), 3u);
    furniture.TakeBack(*furniture.CurrentEquipmentList[0]);
    ASSERT_EQ(furniture.CurrentEquipmentList.size(), 1u) << "the clock hangs in the air";
    EXPECT_EQ(Placed(0).Name, "Sofa");
    EXPECT_EQ(Prefs::GetInt("Wall clock"), 1);
}

TEST(Furniture, StandsOnFloorsAndShelvesButNoRoof)
{
    // A restart puts the plant up before the shelf that carries it.
    Play::Save save{{"CarsSold", 1}, {"Rubber plant", 1}};
    for (const auto& [name, height] : {std::pair("Rubber plant", 11.9f), {"Bookshelf", 10.2f}}) {
        save.emplace_back(std::string(name) + "_Count", 0);
        for (const auto& [key, value] : {std::pair("_PosX", -97.4f),
                                         {"_PosY", height},
                                         {"_PosZ", 186.6f},
                                         {"_RotX", 0.0f},
                                         {"_RotY", 0.0f},
                                         {"_RotZ", 0.0f},
                                         {"_ScaleX", 1.0f},
                                         {"_ScaleY", 1.0f},
                                         {"_ScaleZ", 1.0f}})
            save.emplace_back(std::string(name) + "0" + key, value);
    }
    Play play("Gameplay", save);
    play.RunFor(2);
    const auto heightOfPlant = [] {
        return Placed(0).Object().Position().y - Placed(1).Object().Position().y;
    };
    GameCanvas::Instance->LoadDealership();
    const float before = heightOfPlant();
    Prefs::SetInt("DealershipUpgradeLevel", 2); // its floor is higher there
    GameCanvas::Instance->LoadDealership();
    EXPECT_GT(Placed(1).Object().Position().y, 10.3f);
    EXPECT_NEAR(heightOfPlant(), before, 0.01f);

    // A roof can be seen from below, but nobody gets there.
    Prefs::SetInt("HouseUpgradeLevel", 1);
    GameCanvas::Instance->LoadHouse(true);
    const Vec3 middle = GameCanvas::Instance->HouseInstance->Position();
    InventoryManager::Instance->Use(Row("Rubber plant"));
    HeroPlayerScript::Instance->StandAt(middle + Vec3(-11.2f, 0.1f, -2.4f), 0);
    play.LookAt(middle + Vec3(-6.8f, 3.1f, -0.58f));
    play.RunFor(0.5f);
    EXPECT_GT(InventoryManager::Instance->CreatedObject->Position().y, middle.y + 2);
    EXPECT_FALSE(InventoryManager::Instance->currentPlacingScript->CanLocate);
}

TEST(Furniture, StandsWhereItStoodAfterARestart)
{
    Play::Save save{{"Sofa_Count", 2}, {"Sofa2_Health", 60}, {"DealershipUpgradeLevel", 3}};
    for (const char* slot : {"Sofa0", "Sofa2"}) // the second one was taken back
        for (const auto& [key, value] : {std::pair("_PosX", -87.0f),
                                         {"_PosY", 10.5f},
                                         {"_PosZ", 193.5f},
                                         {"_RotX", 0.0f},
                                         {"_RotY", 200.0f},
                                         {"_RotZ", 0.0f},
                                         {"_ScaleX", 1.0f},
                                         {"_ScaleY", 1.0f},
                                         {"_ScaleZ", 1.0f}})
            save.emplace_back(std::string(slot) + key, value);
    save.emplace_back("EconomyVariant", "v2");
    save.emplace_back("Money", 1000);
    Play play("Gameplay", save);
    play.RunFor(2);
    ASSERT_EQ(InventoryManager::Instance->CurrentEquipmentList.size(), 2u);
    EXPECT_EQ(Placed(1).equipmentIndex, 2);
    EXPECT_EQ(Placed(1).Health, 60);
    EXPECT_NEAR(glm::distance(Placed(1).Object().Position(), Vec3(-87, 10.5f, 193.5f)), 0, 0.001f);
    EXPECT_NEAR(Space::AngleBetween(Placed(1).Object().Rotation(), Space::Yaw(200)), 0, 0.1f);
    EXPECT_EQ(Placed(1).Object().GetBelow<MeshRenderer>()->materials.At(0)->Name(), "TownIndoors")
        << "in the light of the showroom";

    // What is worn is mended with the wrench, for money.
    HeroPlayerScript::Instance->StandAt(Placed(1).Object().Position() - Vec3(0, 0, 1.4f), 0);
    play.LookAt(Placed(1).Object().Position() + Vec3(0, 0.5f, 0));
    play.RunFor(0.1f);
    play.PressKey(Key::R);
    EXPECT_EQ(Placed(1).Health, 60);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Repair);
    play.PressKey(Key::R);
    EXPECT_EQ(Placed(1).Health, Placed(1).TotalHealth);
    EXPECT_EQ(Prefs::GetInt("Money"), 1000 - Placed(1).RepairingPrice);
    Prefs::SetInt("Money", 1000);
    play.RunFor(0.1f);

    // In the second economy furniture teaches nothing, and doesn't promise to.
    GameCanvas::Instance->Show_Panel_SellerShop();
    EXPECT_FALSE(Row("Sofa").Image_Experience->Object().IsActive());
    Row("Sofa").Interact();
    EXPECT_EQ(Prefs::GetInt("Money"), 550);
    EXPECT_EQ(Prefs::GetInt("Experience"), 0);
}
