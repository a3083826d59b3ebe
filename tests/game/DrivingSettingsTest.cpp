// What the player sets for his car: how it drives, holds the road and steers.
#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/RCCGripSlider.h"
#include "packages/vehicle/RCC_CarModes.h"
#include "packages/vehicle/RCC_CarPhysics.h"
#include "play/Play.h"

#include <gtest/gtest.h>

using namespace RCCExtensions;

TEST(DrivingSettings, HoldForTheCarAndItsStyle)
{
    Play play("DrivingGround");
    play.RunFor(1);
    CarController& car = *CarController::ActivePlayerCar;
    RCC_CarModes& modes = *car.Get<RCC_CarModes>();
    car.maxEngineRPM = 7000;
    modes.NextMode();
    EXPECT_FLOAT_EQ(car.shiftUpRevs, 6900);
    EXPECT_FLOAT_EQ(car.shiftDownRevs, 4200);
    modes.NextMode();
    EXPECT_FLOAT_EQ(car.shiftUpRevs, 3500);
    EXPECT_FLOAT_EQ(car.shiftDownRevs, 2100);

    // What is heard of the highest tones of the engine.
    car.Object().FindChild("EngineSound")->SetActive(true);
    const auto brightness = [&] {
        play.RunFor(0.1f);
        for (const AudioSource* source : car.Object().GetAllBelow<AudioSource>(true))
            if (source->Object().Name().starts_with("engine"))
                return source->mixer ? source->mixer->highs : 1;
        return -1.0f;
    };
    const float calm = brightness();
    EXPECT_GT(calm, 0);
    EXPECT_LT(calm, 0.5f);
    modes.NextMode();
    EXPECT_EQ(brightness(), 1);

    SceneObject* row = SceneObject::Create("Grip");
    auto* grip = row->Add<RCCGripSlider>();
    grip->slider = SceneObject::Create("Slider", row)->Add<Slider>();
    grip->text = SceneObject::Create("Text", row)->Add<Label>();
    DrivingStyle::Select(int(DrivingStyle::Drift));
    grip->Restart();
    EXPECT_EQ(grip->text->Text(), "Drift grip: %50");
    struct Case {
        float moved, stored;
        const char* shown;
    };
    for (const Case& each :
         {Case{0.125f, 0.12f, "Drift grip: %62"}, Case{0.375f, 0.38f, "Drift grip: %88"}}) {
        grip->slider->SetValue(each.moved);
        EXPECT_FLOAT_EQ(car.Get<RCC_CarPhysics>()->driftGripOffset, each.stored);
        EXPECT_EQ(grip->text->Text(), each.shown);
    }
    EXPECT_EQ(car.Get<RCC_CarPhysics>()->simulationGripOffset, 0);
    DrivingStyle::Select(0);
    play.RunFor(0.1f);
    EXPECT_EQ(grip->text->Text(), "Grip: %100");
}
