// All cars of the game: each has what others look up on it, and together they fit a graphics card.
#include "economy/CarCatalogV2.h"
#include "engine/content/Content.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Uploads.h"
#include "packages/vehicle/CarFigures.h"
#include "player/items/ItemScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>
#include <gtest/gtest.h>
#include <set>

using namespace Hearthforge;

namespace {

constexpr int CarCount = 103;

SceneObject& CarTemplate(int id)
{
    SceneObject* car = Content::Template("car" + std::to_string(id));
    if (!car)
        throw std::runtime_error("there is no car " + std::to_string(id));
    return *car;
}

size_t TrianglesOf(const Mesh& mesh)
{
    return mesh.Indices().size() / 3;
}

TEST(Cars, HaveWhatIsLookedUpOnThem)
{
    const OffscreenContext context;
    for (int id = 0; id < CarCount; ++id) {
        SCOPED_TRACE(id);
        SceneObject& car = CarTemplate(id);
        EXPECT_EQ(car.Tag(), "MainCar");
        const CarCustomization& custom = *car.Get<CarCustomization>();
        EXPECT_EQ(custom.CarId, id);
        const auto slots = [](const Ref<SceneObject>& object) {
            return object->Get<MeshRenderer>()->materials.Count();
        };
        EXPECT_GT(slots(custom.CarBodyColor), size_t(custom.CarBodyTextureNbr));
        EXPECT_GT(slots(custom.CarWindowsColor), size_t(custom.CarWindowsTextureNbr));
        ASSERT_EQ(custom.Wheels.size(), 4u);
        for (const Ref<SceneObject>& wheel : custom.Wheels)
            EXPECT_GE(wheel->FindBelow("wheel")->Get<MeshRenderer>()->materials.Count(), 2u);
        for (const Ref<SceneObject>& skirts : custom.SideSkirtsTarget)
            EXPECT_EQ(skirts->ChildCount(), 2u);
        EXPECT_EQ(custom.wheelsCollection.size(), 13u);

        int triggers = 0, solid = 0;
        for (const Component* component : car.AllComponents())
            if (const Collider* collider = dynamic_cast<const Collider*>(component))
                ++(collider->isTrigger ? triggers : solid);
        EXPECT_EQ(triggers, 1);
        EXPECT_GE(solid, 1);
        EXPECT_EQ(car.Get<ItemScript>()->itemType, ItemType::Car);
        EXPECT_GT(car.Get<CarFigures>()->power, 0);
    }
}

TEST(Cars, FitTheGraphicsCard)
{
    const OffscreenContext context;
    std::set<const Mesh*> meshes;
    for (int id = 0; id < CarCount; ++id) {
        SCOPED_TRACE(id);
        SceneObject& car = CarTemplate(id);
        size_t near = 0;
        for (const MeshRenderer* renderer : car.GetAllBelow<MeshRenderer>(true)) {
            meshes.insert(renderer->mesh.get());
            for (const DetailLevel& level : renderer->levels)
                meshes.insert(level.mesh.get());
            const std::string_view name = renderer->Object().Name();
            if (name == "wheel" && renderer->Object().Parent()->Name().starts_with("Wheel"))
                EXPECT_LE(TrianglesOf(*renderer->mesh), 700u);
            else if (name == "Body" || name == "Glass")
                near += TrianglesOf(*renderer->mesh);
            if (name != "Body")
                continue;
            ASSERT_EQ(renderer->levels.size(), 2u);
            EXPECT_NEAR(renderer->levels[0].from, 25, 8);
            EXPECT_LE(TrianglesOf(*renderer->levels[0].mesh), 2000u);
            EXPECT_NEAR(renderer->levels[1].from, 60, 20);
            EXPECT_LE(TrianglesOf(*renderer->levels[1].mesh), 500u);
        }
        EXPECT_LE(near, 7500u);
    }
    size_t bytes = 0;
    for (const Mesh* mesh : meshes)
        bytes += mesh->Corners().size() * sizeof(PackedCorner) + mesh->Indices().size() * sizeof(uint32_t);
    EXPECT_LT(double(bytes) / 1e6, 60);
}

// Only fronts are drawn, so each look at a wheel from outside has to meet one.
TEST(Cars, HaveWheelsThatNobodyLooksThrough)
{
    const OffscreenContext context;
    std::set<const Mesh*> wheels;
    for (int id = 0; id < CarCount; ++id)
        wheels.insert(CarTemplate(id).FindPath("WheelFL/wheel")->Get<MeshRenderer>()->mesh.get());
    for (const Mesh* wheel : wheels)
        for (float r = 0.02f; r < 0.3f; r += 0.013f) {
            const Vec3 way = glm::normalize(Vec3(0.35f, 0.2f, -1)), eye = Vec3(0, r, 0.1f) - way;
            bool isClosed = false;
            for (size_t i = 0; i < wheel->Indices().size(); i += 3) {
                const auto corner = [&](size_t k) {
                    return wheel->Corners()[wheel->Indices()[i + k]].position;
                };
                const Vec3 a = corner(0), b = corner(1), c = corner(2);
                Vec2 inside;
                float distance;
                isClosed |= glm::dot(glm::cross(b - a, c - a), way) < 0 &&
                            glm::intersectRayTriangle(eye, way, a, b, c, inside, distance);
            }
            EXPECT_TRUE(isClosed) << wheel->Name() << " at " << r;
        }
}

// How far above a place a car's metal begins; a large number under the open sky.
float RoofAbove(const SceneObject& car, const Vec3& place)
{
    const MeshRenderer& body = *car.FindPath("Model/Body")->Get<MeshRenderer>();
    const Mesh& mesh = *body.levels[0].mesh;
    const Vec3 eye = body.Object().PointToLocal(place), way(0, 1, 0);
    float nearest = 100;
    for (size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const auto corner = [&](size_t k) { return mesh.Corners()[mesh.Indices()[i + k]].position; };
        Vec2 inside;
        float distance;
        if (glm::intersectRayTriangle(eye, way, corner(0), corner(1), corner(2), inside, distance) &&
            distance > 0.3f)
            nearest = std::min(nearest, distance);
    }
    return nearest;
}

TEST(Cars, HaveRoofsAboveTheirDriversHeads)
{
    const OffscreenContext context;
    constexpr float Sitting = 0.66f; // from the seat to the hair
    for (int id = 0; id < CarCount; ++id) {
        const SceneObject& car = CarTemplate(id);
        const SceneObject& seat = *car.FindPath("Seats/Driver");
        EXPECT_GT(RoofAbove(car, seat.Position()), Sitting * seat.LocalScale().y) << id;
    }
}

// Without the shadow map, looking along the row.
uint32_t DrawCallsOfARow(bool areDifferent)
{
    SceneObject* row = SceneObject::Create("Row");
    for (int i = 0; i < 60; ++i)
        CarTemplate(areDifferent ? i : 30)
            .Instantiate(Vec3(-4, 0.5f, 2 + float(i) * 2.6f), Space::Yaw(90), row);
    SceneObject* eye = SceneObject::Create("Camera", row);
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 1.7f, 0});
    eye->Add<Camera>()->showsShadows = false;
    Uploads::Finish();
    Renderer::SetOutput(RenderTarget({.width = 320, .height = 180, .hasDepth = false}));
    for (int frame = 0; frame < 3; ++frame)
        Loop::RunFrame(1.0 / 60);
    const uint32_t drawCalls = Renderer::Stats().gpu.drawCalls;
    row->Destroy();
    return drawCalls;
}

TEST(Cars, AreDrawnTogetherHoweverManyKindsThereAre)
{
    const OffscreenContext context;
    Renderer::Start();
    const uint32_t equal = DrawCallsOfARow(false), different = DrawCallsOfARow(true);
    RecordProperty("equal", int(equal));
    RecordProperty("different", int(different));
    EXPECT_LE(different, equal + 60);
}

TEST(Cars, AreInTheCatalogueUnderTheNamesOfBothEconomies)
{
    const std::vector<carInfo>& rows = Content::Template("CarsInfo")->Get<CarsInfo>()->carinfo;
    ASSERT_EQ(rows.size(), size_t(CarCount));
    std::set<CarTier> tiers;
    for (int id = 0; id < CarCount; ++id) {
        const carInfo& row = rows[size_t(id)];
        tiers.insert(row.carTier);
        EXPECT_EQ(row.carImage, id);
        EXPECT_GE(row.CarPrice, rows[0].CarPrice); // the first one stands in wherever a model is missing
        if (id < 10)                               // what a beginner is offered, with the highest markup
            EXPECT_LT(row.CarPrice * 1.2, 36'000) << row.CarName;
        const std::vector<Economy::CarModelDefV2> catalogue = Economy::CarCatalogV2::CreateDefault();
        if (const Economy::CarModelDefV2* model = Economy::CarCatalogV2::FindByCarId(catalogue, id)) {
            EXPECT_EQ(row.CarName, model->displayName);
            EXPECT_EQ(row.Year, model->year);
        }
    }
    EXPECT_EQ(tiers.size(), 6u);
}

}
