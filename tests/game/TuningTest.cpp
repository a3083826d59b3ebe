// The tuning garage, as its customers find it: they drive in, try parts on, pay or don't, and get their car
// back.
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "play/AdvertPlay.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "services/FOVController.h"
#include "services/FreeLookCarCamera.h"
#include "services/FreeLookInput.h"
#include "services/GarageSpot.h"
#include "services/tuning/PartKind.h"
#include "services/tuning/PartRow.h"
#include "services/tuning/PartShop.h"
#include "services/tuning/TuningMenu.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "state/cars/OwnedCar.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationPill.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    constexpr int32_t WheelsNobodyMakes = 1234; // as in a damaged save
    return Experienced(economy, {{"GarageTuningUnlocked", 1},
                                 {"MyGarageCars", "car12_1,car3_2,"},
                                 {"CarWheelsCurrent_car12_1", WheelsNobodyMakes}});
}

int32_t Money()
{
    return Prefs::GetInt("Money");
}

struct Driver {
    Play& play;
    GameCanvas& hud = *GameCanvas::Instance;
    GarageSpot& garage = *GarageSpot::instance;
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    CarCustomization& custom = *car.Get<CarCustomization>();
    const SceneObject& panel = *hud.CarSelectTuningType;

    OwnedCar Record() const { return OwnedCar(custom.CarPrefId); }

    void DriveIn() const
    {
        hud.CurrentSelectedCar = &car;
        hud.EnterCar();
        play.RunFor(0.2f);
        const SceneObject& stage = *garage.CarGarageSpot;
        car.SetPositionAndRotation(stage.Position() + Vec3(0, 0.55f, 0) + stage.Forward() * 3.0f,
                                   stage.Rotation());
        play.RunFor(0.3f);
        EXPECT_EQ(garage.currentCar, &car);
        EXPECT_TRUE(panel.IsActive());
    }
    bool IsDriving() const { return info.isInCar && hud.RccCamObj->IsActive() && !panel.IsActive(); }
    bool IsOnFoot() const
    {
        return !panel.IsActive() && !hud.isPaused && HeroPlayerScript::Instance->Object().IsActive();
    }

    PartShop& Open(const std::string& item) const
    {
        const std::vector<PartShop*> pages = panel.GetAllBelow<PartShop>(true);
        const auto page = std::ranges::find(pages, item, &PartShop::sells);
        Pick(*panel.FindPath("Menu/Strip"), (*page)->Object().Name());
        EXPECT_TRUE((*page)->Object().IsActive()) << item;
        play.RunFor(0.8f); // the parts have come to lie where he has tapped
        return **page;
    }
    void Choose(const PartShop& page, int32_t part) const
    {
        for (const PartRow* row : page.Object().GetAllBelow<PartRow>())
            if (row->PartNbr == part)
                return Pick(*page.Object().FindChild("Strip"), row->Object());
        ADD_FAILURE() << page.sells << " has no " << part;
    }
    void Pick(const SceneObject& strip, const std::string& tile) const
    {
        Pick(strip, *strip.FindPath("Window/List")->FindChild(tile));
    }
    void Pick(const SceneObject& strip, const SceneObject& tile) const
    {
        ScrollView& view = *strip.FindChild("Window")->Get<ScrollView>();
        const float count = float(tile.Parent()->ChildCount());
        view.SetNormalizedPosition({float(tile.SiblingIndex()) / std::max(count - 1, 1.0f), 0});
        play.RunFor(Play::Frame);
        play.Click(tile);
        play.RunFor(0.1f);
    }

    // That hang on the car now, paid or not.
    std::string Worn(const char* mount) const
    {
        const SceneObject& place = *car.FindPath(mount);
        return place.ChildCount() > 0 ? place.Child(0)->Name() : "";
    }
};

class TuningGarage : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};

    void SetUp() override { play.RunFor(3); } // until his eyes are open
};

}

TEST_P(TuningGarage, LeavesNothingUnpaidOnACar)
{
    const Driver he{play};
    const int32_t money = Money();
    const std::function<void()> ways[] = {
        [&] {
            play.Click(*he.panel.FindPath("Purse/Money/Add"));
            play.RunFor(0.2f);
            EXPECT_TRUE(he.hud.IapPopup.activeInHierarchy()) << "the store";
            play.PressKey(Key::Escape);
            EXPECT_FALSE(he.hud.IapPopup.activeInHierarchy());
            EXPECT_TRUE(play.Press("CheckIfCanGoBack"));
            EXPECT_TRUE(he.panel.IsActive()) << "he is asked first";
            EXPECT_TRUE(play.Press("ResetButtonAndForceBack"));
            play.RunFor(0.1f);
            play.PressKey(Key::Escape);
        },
        [&] {
            EXPECT_TRUE(play.Press("ResetButton"));
            EXPECT_EQ(he.Worn("Hood"), "");
            play.PressKey(Key::Escape);
            play.RunFor(0.1f);
            play.PressKey(Key::Escape);
        },
        [&] { he.hud.CarSelectTuningType->SetActive(false); },
    };
    for (const auto& leave : ways) {
        he.DriveIn();
        he.Choose(he.Open("hood"), 1);
        EXPECT_EQ(he.Worn("Hood"), "Hood1");
        leave();
        play.RunFor(0.3f);
        EXPECT_TRUE(he.IsDriving());
        EXPECT_TRUE(he.garage.IsFree());
        EXPECT_EQ(he.Worn("Hood"), "");
        EXPECT_FALSE(he.Record().HasBought(CarKeys::BoughtHoods, 1));
    }
    EXPECT_EQ(Money(), money);
}

TEST_P(TuningGarage, FitsWhatWasBoughtAndSetsTheCarOutside)
{
    const Driver he{play};
    he.DriveIn();
    int32_t money = Money();
    for (const auto& [item, fitted, bought] :
         {std::tuple{"hood", &CarKeys::Hood, &CarKeys::BoughtHoods},
          std::tuple{"front_lip", &CarKeys::FrontLip, &CarKeys::BoughtFrontLips},
          std::tuple{"rooftop", &CarKeys::RoofTop, &CarKeys::BoughtRoofTops},
          std::tuple{"side_skirt", &CarKeys::SideSkirts, &CarKeys::BoughtSideSkirts},
          std::tuple{"towing_hook", &CarKeys::TowingHook, &CarKeys::BoughtTowingHooks},
          std::tuple{"spoiler", &CarKeys::Spoiler, &CarKeys::BoughtSpoilers},
          std::tuple{"wheels", &CarKeys::Wheels, &CarKeys::BoughtWheels},
          std::tuple{"sticker", &CarKeys::Sticker, &CarKeys::BoughtStickers}}) {
        SCOPED_TRACE(item);
        const PartShop& page = he.Open(item);
        const int32_t price = PartKind::Of(item).Parts(he.custom).at(1).price;
        EXPECT_GT(price, 0);
        he.Choose(page, 1);
        EXPECT_TRUE(play.Press("BuyAndApply"));
        Play::Call(const_cast<PartShop&>(page), "BuyAndApply"); // there is nothing more to buy
        play.RunFor(0.1f);
        EXPECT_EQ(Money(), money -= price);
        EXPECT_EQ(he.Record().Get(*fitted), 1);
        EXPECT_TRUE(he.Record().HasBought(*bought, 1));
        if (PartKind::Of(item).Parts(he.custom).size() > 2) { // another one, which he leaves without paying
            he.Choose(page, 2);
            EXPECT_TRUE(play.Press("ResetButton"));
            EXPECT_EQ(he.Record().Get(*fitted), 1);
        }
        play.PressKey(Key::Escape);
        play.RunFor(0.1f);
    }
    EXPECT_EQ(he.info.TuningsCount, 8);
    play.PressKey(Key::Escape);
    play.RunFor(0.3f);
    EXPECT_TRUE(he.IsOnFoot());
    EXPECT_STREQ(ServiceBay::Holding(&he.car), "carUnderTuning");
    EXPECT_NEAR(he.garage.JobRemaining, 8 * 30, 1);

    he.garage.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&he.car));
    EXPECT_EQ(he.Worn("Hood"), "Hood1");
    const Vec3 place = he.car.Position();
    EXPECT_LT(glm::distance(place, he.garage.CarExitSpot->Position()), 3);
    EXPECT_NEAR(he.Record().Get(CarKeys::PositionZ), place.z, 0.1f) << "where a restart finds it";
}

TEST_P(TuningGarage, SellsUpgradesThatKeepNobodyWaiting)
{
    const Driver he{play};
    he.DriveIn();
    const int32_t money = Money();
    const float power = he.custom.EnginePower(), brakes = he.car.Get<CarController>()->brakeTorque;
    const int32_t service = GlobalFunctions::BrakesCost();
    const auto buy = [&](const char* tab, const char* row) {
        he.Pick(*he.panel.FindPath("Menu/Strip"), tab);
        const SceneObject& strip = *he.panel.FindPath("Upgrades")->FindChild(tab);
        he.Pick(strip, row);
        he.Pick(strip, row); // it is his already
        play.PressKey(Key::Escape);
        play.RunFor(0.1f);
    };
    buy("Engine", "engine1"); // the first level comes first
    EXPECT_EQ(Money(), money);
    buy("Engine", "engine0");
    buy("Brakes", "brakes1"); // the first of all may be left out
    buy("Interior", "dog");
    buy("Interior", "mug");
    EXPECT_EQ(Money(), money - he.custom.engineCollection[0].Price - 3 * service);
    EXPECT_EQ(he.Record().Get(CarKeys::Interior), 2);
    play.PressKey(Key::Escape);
    play.RunFor(0.2f);
    EXPECT_TRUE(he.IsDriving());
    EXPECT_GT(he.custom.EnginePower(), power);
    EXPECT_GT(he.car.Get<CarController>()->brakeTorque, brakes);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, TuningGarage, testing::Values("v1", "v2"));

TEST(GarageCamera, FollowsMouseAndWheelButNotOverWhatNeedsThem)
{
    Play play("Gameplay", With("v1"));
    play.RunFor(3);
    const Driver he{play};
    he.DriveIn();
    FreeLookCarCamera& camera = *he.hud.GarageCameras->GetBelow<FreeLookCarCamera>();
    const FOVController& zoom = *camera.Get<FOVController>();
    const float yaw = camera.yaw, pitch = camera.pitch, field = zoom.zoom;
    const auto drag = [&](const Vec2& from) {
        const float before = camera.yaw;
        Input::FeedMouse(from, {});
        Input::FeedKey(Key::MouseLeft, true);
        play.RunFor(Play::Frame);
        Input::FeedMouse(from + Vec2(40, 20), {40, 20});
        play.RunFor(Play::Frame);
        Input::FeedWheel(1);
        play.RunFor(Play::Frame);
        Input::FeedKey(Key::MouseLeft, false);
        play.RunFor(Play::Frame);
        return camera.yaw - before;
    };
    const Vec2 screen = Canvas::ScreenSize();
    EXPECT_EQ(drag(screen * Vec2(0.5f, 0.1f)), 0) << "the strip scrolls";
    EXPECT_EQ(zoom.zoom, field);
    EXPECT_NEAR(drag(screen * Vec2(0.5f, 0.7f)), 10, 0.01f);
    EXPECT_NEAR(zoom.zoom, field - 5, 0.01f);
    EXPECT_LT(camera.pitch, pitch);
    camera.ResetTheCamera();
    play.RunFor(1.2f);
    EXPECT_EQ(camera.yaw, yaw);
    EXPECT_EQ(camera.pitch, pitch);
    EXPECT_EQ(FreeLookInput::GetShortestPath(170, -170), 190);
}

TEST(TuningYard, HasRoomForMoreCarsThanPlaces)
{
    std::string cars;
    for (int i = 1; i <= 10; ++i)
        cars += fmt::format("car{}_{},", i, i);
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", cars}}));
    play.RunFor(1);
    std::vector<Vec3> places;
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        GarageSpot::instance->PlaceCarAtExit(*car);
        for (const Vec3& other : places)
            EXPECT_GT(glm::distance(car->Position(), other), 2.5f);
        places.push_back(car->Position());
    }
    EXPECT_EQ(places.size(), 10u);
}

TEST(TuningYard, TellsWhoeverWalksInToComeByCar)
{
    Play play("Gameplay", With("v1"));
    play.RunFor(1);
    HeroPlayerScript::Instance->StandAt(GarageSpot::instance->CarGarageSpot->PointToWorld({-5, 0, 0}), 0);
    EXPECT_TRUE(play.WaitUntil(
        [] { return Find::First<NotificationPill>()->title->Text() == "Drive a car in here to tune it."; },
        10));
}

TEST(TuningYard, HasNoArrowBeforeTheCarThatIsTuned)
{
    Play play("Gameplay", With("v2"));
    play.RunFor(3);
    const SceneObject& arrow = *Find::Object("GuideArrowV2")->FindChild("Arrow");
    WorldMapRoute::instance->SetRoute({99, 10.2f, 117}, "");
    play.RunFor(1);
    ASSERT_TRUE(arrow.IsActive());
    Driver{play}.DriveIn();
    const Log::Capture log;
    WorldMapRoute::instance->DrawAttention(); // he has spent there what the next step takes
    play.RunFor(1);
    EXPECT_FALSE(arrow.IsActive());
    EXPECT_TRUE(log.Lines().empty());
    play.PressKey(Key::Escape);
    play.RunFor(1);
    EXPECT_TRUE(arrow.IsActive()) << "he drives on";
}

// An advert may end when its page has closed: what was watched for is the car's all the same.
TEST(TunedCar, LooksAndStandsAsItWasLeftAfterARestart)
{
    for (const char* economy : {"v1", "v2"}) {
        SCOPED_TRACE(economy);
        std::string folder = std::filesystem::temp_directory_path() / "tuned-XXXXXX";
        ASSERT_TRUE(mkdtemp(folder.data()));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            AdvertPlay play(With(economy), folder);
            const Driver he{play};
            he.DriveIn();
            he.Choose(he.Open("hood"), 1);
            EXPECT_TRUE(play.Press("BuyAndApply"));
            play.PressKey(Key::Escape);
            play.RunFor(0.1f);

            const int32_t money = Money();
            he.Choose(he.Open("front_lip"), 0);
            EXPECT_TRUE(play.Press("RewardedBuyPaint"));
            play.RunFor(2);
            he.panel.Get<TuningMenu>()->ShowMenu();
            EXPECT_EQ(he.Worn("FrontLip"), "");
            play.RunFor(5);
            EXPECT_TRUE(play.Press("Close"));
            play.RunFor(1);
            EXPECT_EQ(he.Worn("FrontLip"), "Lip0");
            EXPECT_EQ(Money(), money);

            const PartShop& page = he.Open("suspension");
            const float height = he.car.Position().y;
            for (int i = 0; i < 9; ++i) {
                play.Click(*page.Object().FindPath("SafeArea/Setup/Front/More"));
                play.Click(*page.Object().FindPath("SafeArea/Setup/Rear/More"));
            }
            play.RunFor(1);
            EXPECT_GT(he.car.Position().y, height + 0.1f);
            EXPECT_TRUE(play.Press("BuyAndApply"));
            play.PressKey(Key::Escape);
            play.RunFor(0.1f);
            EXPECT_EQ(he.info.TuningsCount, 3);
            play.PressKey(Key::Escape);
            play.RunFor(1);
            EXPECT_STREQ(ServiceBay::Holding(&he.car), "carUnderTuning");
            Prefs::Store().CommitNow();
        }));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", {}, false, folder);
            play.RunFor(5);
            const Driver he{play};
            EXPECT_TRUE(he.garage.IsFree() && !he.panel.IsActive());
            EXPECT_GT(glm::distance(he.car.Position(), he.garage.CarGarageSpot->Position()), 10);
            EXPECT_EQ(he.Worn("Hood"), "Hood1");
            EXPECT_EQ(he.Worn("FrontLip"), "Lip0");
            float wheels = he.car.Position().y;
            for (const Ref<SceneObject>& wheel : he.custom.Wheels)
                wheels =
                    std::min(wheels, wheel->FindChild("wheel")->Get<MeshRenderer>()->WorldBounds().min.y);
            EXPECT_NEAR(wheels, he.garage.CarExitSpot->Position().y, 0.05f)
                << "it neither floats nor sinks in";
            he.DriveIn();
        }));
        std::filesystem::remove_all(folder);
    }
}
