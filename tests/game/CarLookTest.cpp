// Each of the player's cars looks and pulls as he had it done, and shows how he treats it.
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/WheelCollider.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"
#include "play/Play.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarWear.h"
#include "state/cars/OwnedCar.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Hearthforge;

static const PropertyId BaseColor("_BaseColor"), BaseMap("_BaseMap"), BumpScale("_BumpScale");

static CarCustomization& OwnedCarAt(const Vec3& position, const std::string& id)
{
    SceneObject& car = *CarLoader::Instantiate(id, position, Quat(1, 0, 0, 0));
    car.Get<CarCustomization>()->CarPrefId = id;
    return *car.Get<CarCustomization>();
}

static const Material& MaterialOf(const Ref<SceneObject>& part, size_t slot = 0)
{
    return *part->Get<MeshRenderer>()->materials.At(slot);
}

static size_t PartsOn(const SceneObject& target)
{
    return target.GetAllBelow<MeshRenderer>().size();
}

TEST(CarLook, IsThatOfTheRecord)
{
    Play play("TestGround");
    OwnedCar record("car12_1");
    record.Set(CarKeys::BodyColor, {1, 0, 0, 1});
    record.Set(CarKeys::WindowsColor, {0, 0, 0.5f, 0.5f});
    record.Set(CarKeys::Print, 1);
    record.Set(CarKeys::Sticker, 0);
    record.Set(CarKeys::Wheels, 1);
    record.Set(CarKeys::WheelsColor, {0, 1, 0, 1});
    record.Set(CarKeys::SuspensionFront, 0.1f);
    record.Set(CarKeys::SuspensionRear, NAN); // a damaged save: as if it weren't there
    record.Set(CarKeys::CamberRear, 3.0f);
    record.Set(CarKeys::Spoiler, 1);
    record.Set(CarKeys::Hood, 1);
    record.Set(CarKeys::SideSkirts, 0);
    record.Set(CarKeys::Neon, 0);
    record.Set(CarKeys::NeonColor, {0, 1, 1, 1});
    Prefs::SetInt("CarPlate", 2);
    const SceneObject& stranger = *CarLoader::Instantiate("car12", {12, 0.62f, 0}, Quat(1, 0, 0, 0));
    CarCustomization& car = OwnedCarAt({0, 0.62f, 0}, "car12_1");
    CarCustomization& plain = OwnedCarAt({6, 0.62f, 0}, "car12_2");
    OwnedCar("car12_2").Set(CarKeys::Wheels, -1);
    play.RunFor(0.1f);

    EXPECT_EQ(MaterialOf(car.CarBodyColor).GetColor(BaseColor), (Color{1, 0, 0, 1}));
    EXPECT_NE(MaterialOf(plain.CarBodyColor).GetColor(BaseColor), (Color{1, 0, 0, 1}));
    EXPECT_EQ(MaterialOf(car.CarBodyColor).GetTexture(BaseMap)->Name(), "print1");
    EXPECT_EQ(MaterialOf(car.CarWindowsColor).GetColor(BaseColor), (Color{0, 0, 0.5f, 0.5f}));
    EXPECT_EQ(car.Stickers[1]->Get<Picture>()->GetColor(), Color());
    EXPECT_EQ(plain.Stickers[1]->Get<Picture>()->GetColor(), (Color{0, 0, 0, 0}));
    const Ref<SceneObject> wheel = car.Wheels[3]->FindChild("wheel");
    EXPECT_EQ(wheel->Get<MeshRenderer>()->mesh, car.wheelsCollection[1].WheelMesh);
    EXPECT_EQ(MaterialOf(wheel).GetColor(BaseColor), (Color{0, 1, 0, 1}));
    EXPECT_EQ(OwnedCar("car12_2").Get(CarKeys::Wheels), 0);
    EXPECT_FLOAT_EQ(car.Wheels[0]->Get<WheelCollider>()->suspensionDistance, 0.1f);
    EXPECT_FLOAT_EQ(car.Wheels[2]->Get<WheelCollider>()->suspensionDistance, 0.15f);
    EXPECT_FLOAT_EQ(car.Wheels[2]->Get<CarWheel>()->camber, 3);
    EXPECT_TRUE(car.Spoilers[1]->IsActive());
    EXPECT_FALSE(car.Spoilers[0]->IsActive() || plain.Spoilers[1]->IsActive());
    const auto plateOf = [](const SceneObject& wearer) {
        return MaterialOf(wearer.FindPath("RearPlate/Board")).GetTexture(BaseMap)->Name();
    };
    EXPECT_EQ(plateOf(car.Object()), "plate2");
    EXPECT_EQ(plateOf(stranger), "plate0") << "a chosen plate is for the player's cars alone";
    const SceneObject& neon = *car.NeonsPrefab->Child(0);
    EXPECT_TRUE(neon.IsActive());
    EXPECT_EQ(neon.Get<LineRenderer>()->color, (Color{0, 1, 1, 1}));

    // Shops change the record and refresh the car.
    for (int i = 0; i < 3; ++i)
        car.RefreshCar();
    EXPECT_EQ(PartsOn(*car.HoodsTarget[1]), 1u);
    EXPECT_EQ(PartsOn(*car.SideSkirtsTarget[0]), 2u);
    record.Set(CarKeys::Hood, -1);
    record.Set(CarKeys::SideSkirts, -1);
    record.Delete(CarKeys::NeonColor);
    car.RefreshCar();
    EXPECT_EQ(PartsOn(*car.HoodsTarget[1]) + PartsOn(*car.SideSkirtsTarget[0]), 0u);
    EXPECT_FALSE(neon.IsActive());
    for (const auto* key : {&CarKeys::Wheels, &CarKeys::Spoiler, &CarKeys::TowingHook})
        record.Set(*key, 99); // there are fewer
    record.Set(CarKeys::Hood, 0);
    car.RefreshCar();
    EXPECT_EQ(PartsOn(*car.HoodsTarget[0]), 1u) << "parts that don't exist change nothing else";
}

TEST(CarLook, PullsTheSameHoweverOftenItIsRefreshed)
{
    Play play("TestGround");
    CarCustomization& car = OwnedCarAt({0, 0.62f, 0}, "car12_1");
    play.RunFor(0.1f);
    const float torque = car.currentRcc->maxEngineTorque;
    const struct {
        int32_t level;
        float added;
        bool hasTurbo, hasNitrous;
    } levels[] = {{2, 50, true, true}, {0, 15, false, false}, {1, 30, true, false}, {-1, 0, false, false}};
    for (const auto& each : levels) {
        OwnedCar("car12_1").Set(CarKeys::Engine, each.level);
        car.RefreshCar();
        car.RefreshCar();
        EXPECT_FLOAT_EQ(car.currentRcc->maxEngineTorque, torque + each.added);
        EXPECT_EQ(car.currentRcc->hasTurbo, each.hasTurbo);
        EXPECT_EQ(car.currentRcc->hasNitrous, each.hasNitrous);
    }
}

TEST(CarLook, CostsMoreInTheSecondEconomy)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}});
    CarCustomization& car = OwnedCarAt({0, 0.62f, 0}, "car12_1");
    EXPECT_EQ(car.wheelsCollection[1].Price, 576); // of 360
    EXPECT_EQ(car.BodyPaintPrice, 2400);
    EXPECT_EQ(car.WindowsPaintPrice, 500);
    EXPECT_EQ(car.Object().Instantiate()->Get<CarCustomization>()->BodyPaintPrice, 2400) << "scaled once";
}

TEST(CarWear, RemembersWhereAToolWas)
{
    Play play("TestGround");
    CarCustomization& car = OwnedCarAt({0, 0.62f, 0}, "");
    play.RunFor(0.4f);
    const auto shown = [&](const char* value) {
        return MaterialOf(car.CarBodyColor).GetFloat(PropertyId(value));
    };
    CarWear::Touch(&car.Object(), {0.9f, 0.8f, 1}, 0.3f, PaintTrace::Washed, 1);
    play.RunFor(0.2f);
    EXPECT_FLOAT_EQ(shown("_Traced"), 1);

    // What the hose left clears by itself at the end.
    CarWear::ShowProgress(&car.Object(), CarWear::Job::Wash, 0.5f);
    EXPECT_FLOAT_EQ(shown("_DirtClear"), 0);
    CarWear::ShowProgress(&car.Object(), CarWear::Job::Wash, 1);
    EXPECT_FLOAT_EQ(shown("_DirtClear"), 1);

    car.Get<CarWear>()->ForgetTraces();
    EXPECT_FLOAT_EQ(shown("_Traced"), 0);
}

TEST(CarWear, ShowsDirtUntilItIsWashedOff)
{
    Play play("TestGround");
    CarCustomization& car = OwnedCarAt({0, 0.62f, 0}, "");
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    const auto shown = [&](const char* level) {
        return MaterialOf(car.CarBodyColor).GetFloat(PropertyId(level));
    };
    info.dirty = 5;
    info.damage = 14;
    info.paintAndRust = -1;
    play.RunFor(0.4f);
    EXPECT_EQ(MaterialOf(car.CarBodyColor).GetShader().Name(), "CarWear");
    EXPECT_FLOAT_EQ(shown("_Dirt"), 0.5f);
    EXPECT_FLOAT_EQ(shown("_Damage"), 1);
    EXPECT_FLOAT_EQ(shown("_Rust"), 0);
    EXPECT_NEAR(shown("_Height"), 1.4f, 0.4f);
    EXPECT_NEAR(shown("_Front"), 2.2f, 0.4f);

    CarWear::ShowProgress(&car.Object(), CarWear::Job::Wash, 0.6f);
    EXPECT_FLOAT_EQ(shown("_DirtClear"), 0.6f);
    play.RunFor(2);
    EXPECT_FLOAT_EQ(shown("_DirtClear"), 0);

    // A paint job takes the dirt with it, bit by bit.
    info.isUnderPaint = true;
    info.dirty = 0;
    play.RunFor(0.4f);
    EXPECT_FLOAT_EQ(shown("_Dirt"), 0.5f);
    CarWear::ShowProgress(&car.Object(), CarWear::Job::Paint, 0.5f);
    EXPECT_FLOAT_EQ(shown("_DirtClear"), 0.5f);
    EXPECT_FLOAT_EQ(shown("_RustClear"), 0.5f);
    info.isUnderPaint = false;
    info.fullcarpolish = true;
    play.RunFor(0.4f);
    EXPECT_FLOAT_EQ(shown("_Dirt"), 0);
    EXPECT_FLOAT_EQ(shown("_Polish"), 1);

    // Other paint wears too.
    MeshRenderer& body = *car.CarBodyColor->Get<MeshRenderer>();
    body.materials.Set(0, Material::Find("CarPaint"));
    info.dirty = 2;
    play.RunFor(0.4f);
    EXPECT_FLOAT_EQ(shown("_Dirt"), 0.2f);
    EXPECT_EQ(Material::Find("CarPaint")->GetShader().Name(), "Car") << "nobody else's";
}
