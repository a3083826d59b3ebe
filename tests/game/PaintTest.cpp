// The paint shop, as its customers find it: they try a colour on, pay or don't, and watch the painter.
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ColorWheel.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "play/AdvertPlay.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "services/BodyPaintManager.h"
#include "services/CarPaintTrigger.h"
#include "services/CarPainterSprayer.h"
#include "services/ColorpickerEvents.h"
#include "services/GarageSpot.h"
#include "services/PaintShopController.h"
#include "services/PaintTabsV2.h"
#include "services/WorthChip.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCar.h"
#include "trading/AddedValue.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>

using namespace Hearthforge;

namespace {

constexpr CarState Worn{
    .paint = 0.3, .dirt = 0.1, .body = "0,0,0,0,0,0,0,0", .coat = "0.8,0,0.8,0,0.8,0,0,0"};
constexpr CarState Wreck{.damage = 1, .paint = 1, .dirt = 0.7, .isWreck = true};

Play::Save With(const char* economy, const CarState& state = Worn)
{
    return Experienced(economy, {{"v2_vouchers_paint", 3},
                                 {"MyGarageCars", "car3_1,"},
                                 {"carPaintAndRustvalue_car3_1", 9},
                                 {"v2_state_car3_1", state}});
}

struct Customer {
    Play& play;
    GameCanvas& hud = *GameCanvas::Instance;
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    Material& paint = *car.Get<CarCustomization>()->BodyPaint();
    CarPaintTrigger& bay = *CarPaintTrigger::instance;
    PaintShopController& painter = *bay.CarPainter->Get<PaintShopController>();
    BodyPaintManager& page = *bay.PaintTuningPopup->Get<BodyPaintManager>();

    // He drives in and talks to the painter.
    void Come() const
    {
        const SceneObject& spot = *bay.CarGarageSpot;
        car.SetPositionAndRotation(spot.Position() + Vec3(0, 0.55f, 0), spot.Rotation());
        play.RunFor(0.2f);
        EXPECT_EQ(bay.currentCar, &car);
        const Vec3 post = bay.CarPainter->Position();
        HeroPlayerScript::Instance->StandAt(post + bay.CarPainter->Forward() * 1.4f, 0);
        play.RunFor(0.2f);
        play.LookAt(post + Vec3(0, 1.2f, 0));
        play.PressKey(Key::E);
        play.RunFor(0.6f);
        EXPECT_TRUE(IsChoosing());
    }
    bool IsChoosing() const { return bay.PaintTuningPopup->IsActive() && bay.PaintCamera->IsActive(); }
    bool IsFree() const
    {
        return !IsChoosing() && !hud.isPaused && hud.Panel_GameUI->IsActive() &&
               HeroPlayerScript::Instance->Object().IsActive();
    }

    void PointAt(const Vec2& part) const // of the disc, from its lower left corner
    {
        const SceneObject& disc = page.theColorPickerEvent->picker->Object();
        const auto corners = disc.Get<Rectangle>()->WorldCorners();
        play.Click(Canvas::Of(disc)->Root().ToScreen(corners[0] + (corners[2] - corners[0]) * Vec3(part, 0)));
    }
    void ChooseRed() const { PointAt({0.5f, 0.98f}); }
    Color Color() const { return paint.GetColor(PropertyId("_BaseColor")); }
    bool IsRed() const { return Color().r > 0.9f && Color().g < 0.15f && Color().b < 0.15f; }
    float Shown(const char* value) const { return paint.GetFloat(PropertyId(value)); }
    OwnedCar Record() const { return OwnedCar(car.Get<CarCustomization>()->CarPrefId); }

    int32_t Promised() const // of what it will be worth more
    {
        std::string text = page.worth->text->Text();
        std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
        return page.worth->IsActiveAndEnabled() ? std::stoi(text) : 0;
    }

    void Click(const char* button) const { play.Click(*page.Object().FindPath(button)); }
    void Pay(const char* button) const
    {
        Click(button);
        if (std::string_view(button).ends_with("Watch")) {
            play.RunFor(7);
            EXPECT_TRUE(play.Press("Close"));
            play.RunFor(1);
        }
        if (IsChoosing()) // in the first economy he may go on
            Click("SafeArea/Back");
        play.RunFor(0.2f);
        EXPECT_TRUE(IsFree());
    }
    float PainterFromPost() const
    {
        return glm::distance(painter.Object().Position(), painter.Object().Parent()->Position());
    }
};

class PaintShop : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    const Customer* he = nullptr;

    void SetUp() override
    {
        play.RunFor(3); // until his eyes are open
        static const Customer customer{play};
        he = &customer;
    }
    static int32_t Money() { return Prefs::GetInt("Money"); }
};

}

// However the page closes.
TEST_P(PaintShop, LeavesNothingUnpaidOnACar)
{
    const auto before = he->Color();
    const float rust = he->Shown("_Rust"), shine = he->Shown("_Smoothness");
    const int32_t money = Money(), value = he->info.carRealPriceGold;
    const std::function<void()> ways[] = {
        [&] {
            EXPECT_TRUE(play.Press("CheckIfCanGoBack"));
            EXPECT_TRUE(he->IsChoosing()) << "he is asked first";
            EXPECT_TRUE(play.Press("ForceGoBack"));
        },
        [&] {
            EXPECT_TRUE(play.Press("ResetButton"));
            EXPECT_EQ(he->Color(), before);
            play.PressKey(Key::Escape);
        },
        [&] { he->bay.PaintTuningPopup->SetActive(false); }, // as nightfall does
    };
    for (const auto& leave : ways) {
        he->Come();
        he->ChooseRed();
        if (EconomyService::IsV2()) {
            he->page.tabs->Select(true);
            EXPECT_EQ(he->Color(), before);
            he->page.tabs->Select(false); // he has only looked
        }
        EXPECT_TRUE(he->IsRed());
        EXPECT_FLOAT_EQ(he->Shown("_Rust"), 0) << "as the painter would leave it";
        EXPECT_TRUE(play.Press("Step"));
        EXPECT_NE(he->Shown("_Smoothness"), shine);
        leave();
        play.RunFor(0.5f);
        EXPECT_TRUE(he->IsFree());
        EXPECT_EQ(he->Color(), before);
        EXPECT_FLOAT_EQ(he->Shown("_Smoothness"), shine);
        EXPECT_FLOAT_EQ(he->Shown("_Rust"), rust);
    }
    EXPECT_FALSE(he->Record().Has(CarKeys::BodyColor) || he->Record().Has(CarKeys::Shine));
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(he->info.carRealPriceGold, value);
    EXPECT_FALSE(ServiceBay::Holding(&he->car));
}

TEST_P(PaintShop, SpraysTheCarUntilItIsDone)
{
    const float rust = he->Shown("_Rust");
    EXPECT_GT(rust, 0.2f);
    const int32_t money = Money(), value = he->info.carRealPriceGold;
    he->Come();
    he->ChooseRed();
    he->Pay("SafeArea/Ways/Buy");
    EXPECT_LT(Money(), money);
    play.RunFor(8);
    EXPECT_STREQ(ServiceBay::Holding(&he->car), "carUnderPaint");
    EXPECT_FLOAT_EQ(he->Shown("_Rust"), rust) << "it goes where the gun has been";
    EXPECT_FLOAT_EQ(he->Shown("_Traced"), 1);
    EXPECT_GT(he->PainterFromPost(), 2);
    EXPECT_TRUE(he->bay.SmokeSteam->IsActive());
    EXPECT_FALSE(he->painter.QuestionMark->IsActive());

    he->painter.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&he->car));
    EXPECT_TRUE(he->IsRed());
    EXPECT_FLOAT_EQ(he->Shown("_Rust") + he->Shown("_Traced"), 0);
    EXPECT_TRUE(he->Record().Has(CarKeys::Shine) && he->Record().Has(CarKeys::Metallic));
    EXPECT_FALSE(he->bay.SmokeSteam->IsActive());
    EXPECT_GT(he->info.carRealPriceGold, value);
    play.RunFor(12);
    EXPECT_LT(he->PainterFromPost(), 0.1f);
    EXPECT_FALSE(he->painter.Get<CarPainterSprayer>()->IsBusy());
}

TEST_P(PaintShop, FreesTheCarThatItHeldWhereverItIs)
{
    he->bay.currentCar = &he->car;
    he->bay.TakeIn();
    he->painter.StartPaintAt();
    play.RunFor(6);
    EXPECT_GT(he->PainterFromPost(), 2);
    he->car.SetPosition(he->car.Position() + Vec3(0, 0, 40)); // whatever took it away
    play.RunFor(14);
    EXPECT_LT(he->PainterFromPost(), 0.1f) << "there is nothing to spray";
    EXPECT_STREQ(ServiceBay::Holding(&he->car), "carUnderPaint");
    he->painter.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&he->car));
    EXPECT_FALSE(he->info.isUnderPaint);
}

// Whoever walks out sees no more of the job, and it ends all the same.
TEST_P(PaintShop, ShowsTheJobToWhoeverIsInside)
{
    const auto isShownAt = [&](const SceneObject& place) {
        HeroPlayerScript::Instance->Object().SetPosition(place.Position() + Vec3(0, 0.1f, 0));
        play.RunFor(0.3f);
        return he->hud.progressUI->IsActive() && he->hud.CarPaintInstantButtons->IsActive();
    };
    he->bay.currentCar = &he->car;
    he->painter.StartPaintAt();
    const SceneObject& inside = *he->bay.CarPainter->Parent();
    EXPECT_TRUE(isShownAt(inside));
    EXPECT_EQ(he->hud.ProgressText->Text(), "Car Painting..");
    EXPECT_FALSE(isShownAt(*he->bay.CarExitSpot));
    he->painter.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&he->car));
    EXPECT_FALSE(isShownAt(inside));
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, PaintShop, testing::Values("v1", "v2"));

// Who paints a fresh car once more pays for it, and gains nothing.
TEST(Respray, MakesACarWorthMoreOnce)
{
    Play play("Gameplay", With("v2"));
    play.RunFor(3);
    const Customer he{play};
    const auto valueAfter = [&] {
        he.Come();
        const int32_t then = he.info.carRealPriceGold + he.Promised();
        he.Pay("SafeArea/Ways/Buy");
        EXPECT_NEAR(he.info.carRealPriceGold, then, 5);
        he.painter.ForceGoHome();
        play.RunFor(0.2f);
        return he.info.carRealPriceGold;
    };
    const int32_t before = he.info.carRealPriceGold, once = valueAfter();
    EXPECT_GT(once, before + 1800);
    EXPECT_NEAR(valueAfter(), once, 5);
}

// He slept meanwhile, and got it back as dirty as a car that had stood in the rain.
TEST(Respray, LeavesTheCarCleanUntilItIsDone)
{
    Play play("Gameplay", With("v2"));
    play.RunFor(3);
    const Customer he{play};
    he.Come();
    he.Pay("SafeArea/Ways/Buy");
    ++DayNightManager::Instance->day;
    he.painter.ForceGoHome();
    play.RunFor(0.2f);
    he.info.RefreshV2Value();
    EXPECT_LT(he.info.v2State.dirt, 0.05);
}

// In the first economy he may go on choosing when he has paid, and a second coat costs again.
TEST(PaidPaint, StaysWhateverHeTriesOnAfterwards)
{
    Play::Save save = With("v1");
    save.insert(save.end(), {{"carpaintprice10", 1}, {"Money", 1350}}); // a tenth less than 1,500
    Play play("Gameplay", save);
    play.RunFor(3);
    const Customer he{play};
    he.Come();
    he.ChooseRed();
    const int32_t then = AddedValue::WorthOf(he.car) + he.Promised();
    he.Click("SafeArea/Ways/Buy");
    EXPECT_EQ(AddedValue::WorthOf(he.car), then);
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    EXPECT_FALSE(he.page.btnBuy->IsActive()) << "there is nothing more to pay";
    he.PointAt({0.5f, 0.02f});
    EXPECT_FALSE(he.IsRed());
    EXPECT_TRUE(he.page.btnBuy->IsActive());
    he.Click("SafeArea/Back");
    he.Click("Leave/Plate/Go");
    play.RunFor(0.5f);
    EXPECT_TRUE(he.IsFree() && he.IsRed());
    EXPECT_STREQ(ServiceBay::Holding(&he.car), "carUnderPaint");
}

TEST(PaidPaint, CostsAgainInAnotherColour)
{
    Play::Save save = With("v1");
    save.emplace_back("Money", 3000);
    Play play("Gameplay", save);
    play.RunFor(3);
    const Customer he{play};
    he.Come();
    he.ChooseRed();
    he.Click("SafeArea/Ways/Buy");
    EXPECT_EQ(Prefs::GetInt("Money"), 1500);
    he.PointAt({0.5f, 0.02f});
    he.Click("SafeArea/Ways/Buy");
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    EXPECT_FALSE(he.page.btnBuy->IsActive());
    he.Click("SafeArea/Back");
    play.RunFor(0.5f);
    EXPECT_TRUE(he.IsFree() && !he.IsRed());
}

// Foil needs no painter: he drives off with it, and pays no more for it than its price.
TEST(Prints, AreBoughtByThemselves)
{
    Play play("Gameplay", With("v1"));
    play.RunFor(3);
    const Customer he{play};
    const int32_t price = he.car.Get<CarCustomization>()->printsCollection.at(2).Price;
    const int32_t money = Prefs::GetInt("Money");
    const auto foil = [&] {
        const auto picture = he.paint.GetTexture(PropertyId("_BaseMap"));
        return picture ? picture->Name() : "";
    };
    he.Come();
    const SceneObject& list = *he.page.prints;
    play.Click(*list.Child(3));
    EXPECT_EQ(foil(), "print2");
    EXPECT_FALSE(he.Record().Has(CarKeys::Print));
    EXPECT_TRUE(play.Press("BuyCarPrint"));
    EXPECT_EQ(Prefs::GetInt("Money"), money - price);
    play.Click(*list.Child(2)); // another one, which he doesn't buy
    EXPECT_EQ(foil(), "print1");
    he.Click("SafeArea/Back");
    he.Click("Leave/Plate/Go");
    play.RunFor(0.5f);
    EXPECT_TRUE(he.IsFree());
    EXPECT_FALSE(ServiceBay::Holding(&he.car));
    EXPECT_EQ(foil(), "print2");
    EXPECT_EQ(Prefs::GetInt("Money"), money - price);
}

// The tuning garage's shops use the same wheel: only rims are free, and kept at once.
TEST(ColorPickers, KeepWhatIsSaved)
{
    Play play("Gameplay", With("v1"));
    play.RunFor(3);
    const Customer he{play};
    GarageSpot::instance->currentCar = &he.car;
    he.Record().Set(CarKeys::Sticker, 0);
    struct Case {
        PickerType type;
        CarKeys::Tint& key;
        bool isFree;
    };
    for (const auto& [type, key, isFree] : {Case{PickerType::WheelColor, CarKeys::WheelsColor, true},
                                            Case{PickerType::WindowsColor, CarKeys::WindowsColor, false},
                                            Case{PickerType::StickerColor, CarKeys::StickerColor, false},
                                            Case{PickerType::NeonColor, CarKeys::NeonColor, false}}) {
        SceneObject& shop = *SceneObject::Create("shop");
        ColorpickerEvents& picker = *shop.Add<ColorpickerEvents>();
        picker.PickerTypeSelect = type;
        picker.picker = shop.Add<ColorWheel>();
        picker.SaveColor();
        EXPECT_FALSE(he.Record().Has(key)) << "nothing was chosen";
        picker.picker->SetSilently({0, 0, 1, 1});
        picker.OnWheelTurned();
        EXPECT_EQ(he.Record().Has(key), isFree);
        picker.SaveColor();
        EXPECT_EQ(he.Record().Get(key).b, 1);
    }
}

TEST(Spray, AllocatesNothing)
{
    Play play("TestGround");
    SceneObject& place = *Content::Template("services/paint")->Instantiate({0, 0, 40}, Quat(1, 0, 0, 0));
    const CarPaintTrigger& bay = *place.GetBelow<CarPaintTrigger>();
    SceneObject& car = *CarLoader::Instantiate("", bay.CarGarageSpot->Position(), Quat(1, 0, 0, 0));
    play.RunFor(1);
    bay.CarPainter->Get<CarPainterSprayer>()->Begin(&car, 30);
    play.RunFor(5);
    size_t fewest = SIZE_MAX; // pictures may still be read in the background
    for (int i = 0; i < 6; ++i) {
        const size_t before = AllocationCount();
        play.RunFor(0.4f);
        fewest = std::min(fewest, AllocationCount() - before);
    }
    EXPECT_EQ(fewest, 0u);
}

// --- what he pays and gets, when the game is left while the painter works ----------------------------------

namespace {

struct Order {
    const char* name;
    const char* economy;
    CarState state;
    const char* button;
    const char* deed; // counted when the painter has done
    int32_t seconds;
    bool isNewColor = true;
};
std::ostream& operator<<(std::ostream& out, const Order& order)
{
    return out << order.name;
}

class Ordered : public testing::TestWithParam<Order> {};

}

TEST_P(Ordered, AndTheGameLeftInTheMiddle)
{
    const Order order = GetParam();
    std::string folder = std::filesystem::temp_directory_path() / "paint-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    const auto play = [&](const Play::Save& save, const std::function<void(const Customer&)>& deeds) {
        const bool isAsExpected = Play::InOwnProcess([&] {
            AdvertPlay game(save, folder);
            deeds(Customer{game});
        });
        EXPECT_TRUE(isAsExpected);
    };
    play(With(order.economy, order.state), [&](const Customer& he) {
        const int32_t before = he.info.carRealPriceGold, money = Prefs::GetInt("Money");
        he.Come();
        if (order.isNewColor)
            he.ChooseRed();
        else
            he.Click("SafeArea/Picker/Tabs/Spot fix");
        he.Pay(order.button);
        EXPECT_GT(he.info.carRealPriceGold, before);
        EXPECT_FLOAT_EQ(he.painter.JobTotal(), float(order.seconds));
        EXPECT_STREQ(ServiceBay::Holding(&he.car), "carUnderPaint");
        he.play.RunFor(3);
        Prefs::SetInt("value", he.info.carRealPriceGold);
        Prefs::SetInt("paid", money - Prefs::GetInt("Money"));
    });
    for (int start = 0; start < 2; ++start)
        play({}, [&](const Customer& he) {
            EXPECT_FALSE(ServiceBay::Holding(&he.car));
            EXPECT_EQ(he.info.paintAndRust, 0);
            EXPECT_FALSE(he.info.v2IsWreck);
            EXPECT_TRUE(he.info.dirty <= 1 || !order.isNewColor) << "nobody paints over mud";
            EXPECT_NEAR(he.info.carRealPriceGold, Prefs::GetInt("value"), 5);
            EXPECT_EQ(he.IsRed(), order.isNewColor);
            if (*order.deed)
                EXPECT_EQ(Prefs::GetInt(order.deed), 1);
        });
    std::filesystem::remove_all(folder);
}

TEST(PaintForAnAdvert, ComesEvenWhenThePageHasClosed)
{
    AdvertPlay play(With("v1"));
    const Customer he{play};
    he.Come();
    he.ChooseRed();
    he.Click("SafeArea/Ways/Watch");
    play.RunFor(2);
    he.bay.PaintTuningPopup->SetActive(false);
    EXPECT_FALSE(he.IsRed());
    play.RunFor(5);
    EXPECT_TRUE(play.Press("Close"));
    play.RunFor(1);
    EXPECT_TRUE(he.IsRed() && he.IsFree());
    EXPECT_STREQ(ServiceBay::Holding(&he.car), "carUnderPaint");
}

INSTANTIATE_TEST_SUITE_P(
    Paint, Ordered,
    testing::Values(Order{"ForCoins", "v1", {}, "SafeArea/Ways/Buy", "", 30},
                    Order{"ForAnAdvert", "v1", {}, "SafeArea/Ways/Watch", "", 30},
                    Order{"Respray", "v2", Worn, "SafeArea/Ways/Buy", "v2c_paints", 150},
                    Order{"RustTreatment", "v2", Wreck, "SafeArea/Ways/Buy", "v2c_rust", 240},
                    Order{"SpotFix", "v2", Worn, "SafeArea/Ways/Fix", "v2c_touchups", 45, false},
                    Order{"SpotFixForVouchers", "v2", Worn, "SafeArea/Picker/Spot fix/Details/Vouchers",
                          "v2c_touchups", 45, false}),
    [](const auto& tested) { return std::string(tested.param.name); });
