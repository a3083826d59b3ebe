// Small things that scenes are made with.
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/render/MeshRenderer.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "town/ChangeMaterials.h"
#include "town/IdleVehicleSleeper.h"
#include "town/ToggleMaterials.h"

#include <gtest/gtest.h>

TEST(SceneParts, ChangeMaterialsInTurnOrByName)
{
    Play play("TestGround");
    SceneObject* thing = SceneObject::Create("Thing");
    auto* renderer = thing->Add<MeshRenderer>();
    const MaterialSlots choice(
        {Material::Find("CarPaint"), Material::Find("CarRim"), Material::Find("CarTyre")});
    auto* toggle = thing->Add<ToggleMaterials>();
    toggle->material = choice;
    for (const char* name : {"CarPaint", "CarRim", "CarTyre", "CarPaint"}) {
        toggle->Togglematerial();
        EXPECT_EQ(renderer->materials.At(0)->Name(), name);
    }
    auto* change = thing->Add<ChangeMaterials>();
    change->material = choice;
    change->Changematerial("CarTyre");
    change->Changematerial("Gold");
    EXPECT_EQ(renderer->materials.At(0)->Name(), "CarTyre");
}

TEST(SceneParts, LetACarSleepFarFromThePlayer)
{
    Play play("TestGround");
    SceneObject* car = Content::Template("car3")->Instantiate({190, 0.55f, 0}, Quat(1, 0, 0, 0));
    CarController& controller = *car->Get<CarController>();
    controller.canControl = false;
    const auto* sleeper = car->Add<IdleVehicleSleeper>();
    for (const auto& [away, sleeps] : {std::pair(145, false), {155, true}, {130, true}, {115, false}}) {
        Hearthforge::HeroPlayerScript::Instance->StandAt({190 - float(away), 0.1f, 0}, 0);
        play.RunFor(1);
        EXPECT_EQ(sleeper->IsAsleep(), sleeps) << away;
        EXPECT_EQ(car->Get<Body>()->IsKinematic(), sleeps) << away;
        EXPECT_EQ(controller.IsEnabled(), !sleeps) << away;
    }
}
