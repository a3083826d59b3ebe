// The paint shop: the painter at work, and what the car is like when he has done.
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/render/Material.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "services/CarPaintTrigger.h"
#include "services/CarPainterSprayer.h"
#include "services/PaintShopController.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    return {{"EconomyVariant", economy},
            {"CarsSold", 1},
            {"Money", 90000},
            {"Gems", 200},
            {"PlayerLevel", 1},
            {"Day", 2},
            {"v2_tut_step", 16},
            {"MyGarageCars", "car3_1,"},
            {"carCleanvalue_car3_1", 8},
            {"carPaintAndRustvalue_car3_1", 10},
            {"v2_state_car3_1", "0.5;0.3;0.6;0.8;0;0;1;12000"}};
}

class PaintShop : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    GameCanvas& hud = *GameCanvas::Instance;
    CarPaintTrigger& bay = *CarPaintTrigger::instance;
    PaintShopController& painter = *bay.CarPainter->Get<PaintShopController>();

    void SetUp() override
    {
        play.RunFor(1);
        bay.currentCar = &Car();
        bay.TakeIn();
    }

    static SceneObject& Car() { return *ShowroomParkingSpots::instance->GetOwnedCars().at(0); }
    static CarInfoRandomizer& Info() { return *Car().Get<CarInfoRandomizer>(); }
    float Shown(const char* value)
    {
        return Car().Get<CarCustomization>()->BodyPaint()->GetFloat(PropertyId(value));
    }
    float FromPost()
    {
        return glm::distance(painter.Object().Position(), painter.Object().Parent()->Position());
    }
};

}

TEST_P(PaintShop, SpraysTheCarUntilItIsDone)
{
    play.RunFor(0.5f);
    const float rust = Shown("_Rust");
    EXPECT_GT(rust, 0.2f);
    Info().SaveCarPaintAndRust();
    painter.StartPaintAt();
    EXPECT_STREQ(ServiceBay::Holding(&Car()), "carUnderPaint");
    play.RunFor(8);
    EXPECT_FLOAT_EQ(Shown("_Rust"), rust) << "it goes where the gun has been";
    EXPECT_FLOAT_EQ(Shown("_Traced"), 1);
    EXPECT_GT(FromPost(), 2);
    EXPECT_TRUE(bay.SmokeSteam->IsActive());
    EXPECT_FALSE(painter.QuestionMark->IsActive());

    painter.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&Car()));
    EXPECT_FLOAT_EQ(Shown("_Rust") + Shown("_Traced"), 0);
    EXPECT_FALSE(bay.SmokeSteam->IsActive());
    play.RunFor(12);
    EXPECT_LT(FromPost(), 0.1f);
    EXPECT_FALSE(painter.Get<CarPainterSprayer>()->IsBusy());
}

// Whoever walks out sees no more of the job, and it ends all the same.
TEST_P(PaintShop, ShowsTheJobToWhoeverIsInside)
{
    const auto go = [&](const SceneObject& place) {
        HeroPlayerScript::Instance->Object().SetPosition(place.Position() + Vec3(0, 0.1f, 0));
        play.RunFor(0.3f);
        return hud.progressUI->IsActive() && hud.CarPaintInstantButtons->IsActive();
    };
    painter.StartPaintAt();
    const SceneObject& inside = *bay.CarPainter->Parent();
    EXPECT_TRUE(go(inside));
    EXPECT_FALSE(go(*bay.CarExitSpot));
    EXPECT_TRUE(go(inside));
    EXPECT_EQ(hud.ProgressText->Text(), "Car Painting..");
    go(*bay.CarExitSpot);
    painter.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_FALSE(ServiceBay::Holding(&Car()));
    EXPECT_FALSE(go(inside));
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, PaintShop, testing::Values("v1", "v2"));

TEST(Spray, AllocatesNothing)
{
    Play play("TestGround");
    SceneObject& place = *Content::Template("services/paint")->Instantiate({0, 0, 40}, Quat(1, 0, 0, 0));
    const CarPaintTrigger& bay = *place.GetBelow<CarPaintTrigger>();
    SceneObject& car = *CarLoader::Instantiate("", bay.CarGarageSpot->Position(), Quat(1, 0, 0, 0));
    play.RunFor(1);
    bay.CarPainter->Get<CarPainterSprayer>()->Begin(&car, 30);
    play.RunFor(6);
    const size_t before = AllocationCount();
    play.RunFor(1);
    EXPECT_EQ(AllocationCount(), before);
}
