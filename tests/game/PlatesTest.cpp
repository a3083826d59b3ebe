// Number plates: one look and one name for all the player's cars, and for nobody else's.
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "hud/GameCanvas.h"
#include "play/Experienced.h"
#include "services/GarageSpot.h"
#include "services/tuning/TuningMenu.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarPlate.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(Plates, AreThoseOfAllHisCarsAndOfNobodyElses)
{
    Play play("Gameplay",
              Experienced("v1", {{"GarageTuningUnlocked", 1}, {"MyGarageCars", "car12_1,car3_2,"}}));
    const SceneObject& stranger = *CarLoader::Instantiate("car5", {0, 200, 0}, Quat(1, 0, 0, 0));
    play.RunFor(3);
    const std::vector<SceneObject*> his = ShowroomParkingSpots::instance->GetOwnedCars();
    ASSERT_EQ(his.size(), 2u);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = his[0];
    hud.EnterCar();
    play.RunFor(0.2f);
    const SceneObject& stage = *GarageSpot::instance->CarGarageSpot;
    his[0]->SetPositionAndRotation(stage.Position() + Vec3(0, 0.55f, 0) + stage.Forward() * 3.0f,
                                   stage.Rotation());
    play.RunFor(0.3f);
    const SceneObject& panel = *hud.CarSelectTuningType;
    const SceneObject& page = *panel.FindPath("Plates");
    panel.Get<TuningMenu>()->Open(panel.FindPath("Plates").Get());
    play.RunFor(0.2f);

    const auto look = [](const SceneObject& car) {
        const CarPlate& plate = *car.FindPath("RearPlate")->Get<CarPlate>();
        return plate.Board->materials.At(0)->GetTexture(PropertyId("_BaseMap"))->Name() + " " +
               plate.CarPlatetxt->Text();
    };
    const std::string plain = look(stranger);
    play.Click(*page.FindPath("Strip/Window/List")->Child(3));
    struct Case {
        const char *typed, *written;
    };
    for (const auto& [typed, written] : {Case{"<b>Ada</b>", "<b>Ada</b>"}, Case{" ", "Dealer 26"}}) {
        page.FindPath("SafeArea/Name")->Get<TextField>()->SetText(typed);
        EXPECT_TRUE(play.Press("SavePlatesName"));
        EXPECT_EQ(Prefs::GetText("drivername"), written);
        for (const SceneObject* car : his)
            EXPECT_EQ(look(*car), std::string("plate3 ") + written);
        EXPECT_EQ(look(stranger), plain);
    }

    play.Click(*page.FindPath("SafeArea/Name"));
    play.Type("!");
    play.PressKey(Key::Escape);
    EXPECT_FALSE(page.IsActive());
    EXPECT_EQ(Prefs::GetText("drivername"), "Dealer 26!") << "what he has typed isn't lost";
}
