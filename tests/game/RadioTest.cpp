// The car radio: bought once, and one song after the other.
#include "engine/audio/AudioSource.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "state/cars/CarLoader.h"
#include "town/FmRadio.h"
#include "town/FmRadioUnlockPopup.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(Radio, IsBoughtOnceAndPlaysAllSongsInTurn)
{
    Play play("Gameplay",
              {{"CarsSold", 1}, {"Gems", 250}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    CarLoader::LoadSync("car3_1");
    ASSERT_TRUE(play.WaitUntil([] { return !ShowroomParkingSpots::instance->GetOwnedCars().empty(); }, 10));
    play.RunFor(1);
    GameCanvas::Instance->CurrentSelectedCar = ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    GameCanvas::Instance->EnterCar();
    play.RunFor(2);
    play.PressKey(Key::X);
    play.RunFor(1);
    const CarController& car = *CarController::ActivePlayerCar;
    EXPECT_FALSE(car.canControl) << "it brakes while he reads";
    auto& popup = *Find::First<FmRadioUnlockPopup>();
    popup.CheckIfCanUnlock();
    play.RunFor(0.1f);
    popup.CheckIfCanUnlock(); // while it still shows
    play.RunFor(1);
    EXPECT_EQ(Prefs::GetInt("Gems"), 150);
    EXPECT_TRUE(car.canControl);

    play.PressKey(Key::X);
    play.RunFor(1);
    FmRadio& radio = *Find::First<FmRadio>();
    EXPECT_TRUE(radio.Get<AudioSource>()->IsPlaying());
    radio.PreviousSong();
    EXPECT_EQ(radio.currentSong, 9);
    radio.Get<AudioSource>()->SetTime(3600);
    play.RunFor(0.5f);
    EXPECT_EQ(radio.currentSong, 0) << "it has ended, and the first one follows the last";

    radio.NextSong();
    radio.Get<AudioSource>()->SetTime(40);
    play.RunFor(0.5f);
    GameCanvas::Instance->ExitCar();
    play.RunFor(3);
    ASSERT_FALSE(radio.IsActiveAndEnabled());
    Play::GetInto("car3_1");
    play.RunFor(3);
    EXPECT_EQ(radio.currentSong, 1);
    EXPECT_GT(radio.Get<AudioSource>()->Time(), 40) << "it goes on where it was";

    radio.Object().SetActive(false);
    radio.startSong = 12;
    radio.Object().SetActive(true);
    EXPECT_EQ(radio.currentSong, 9);
}
