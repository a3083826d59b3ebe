// Everything that the save keeps for each owned car, one line a value; OwnedCar reads and writes them.
//
// An id is never given to a second car, so what stays behind a car that is gone is never read again.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class AfterCar { Erase, Keep }; // when the car is sold or scrapped

struct AnyCarKey {
    AnyCarKey(std::string_view prefix, AfterCar afterCar, std::string_view ending);
    AnyCarKey(const AnyCarKey&) = delete;

    std::string_view prefix; // the car's id comes next
    AfterCar afterCar;
    std::string_view ending;
};

template <class T>
struct CarKey : AnyCarKey {
    explicit CarKey(std::string_view prefix, AfterCar afterCar = AfterCar::Erase,
                    std::string_view ending = "")
        : AnyCarKey(prefix, afterCar, ending)
    {
    }
};

// Kinds of parts of which a car may own several: its key also has the part's number.
struct CarPartKey {
    std::string_view prefix;
};

namespace CarKeys {

const std::vector<const AnyCarKey*>& All();

using Whole = const CarKey<int32_t>;
using Single = const CarKey<float>;
using Text = const CarKey<std::string>;
using Tint = const CarKey<Color>;

// The car as it was bought; only the mileage is kept up to date.
inline Whole BuyPrice("carBuyPrice_");
inline Whole InitialBuyPrice("carInitialBuyPrice_");
inline Whole CostNoCoins("carCostNoCoins_"); // 1: a present, or had for gems; its price is what others pay
inline Whole DamageWhenBought("carRepairvalue_");             // 0 to 10
inline Whole DirtWhenBought("carCleanvalue_");                // 0 to 10
inline Whole PaintAndRustWhenBought("carPaintAndRustvalue_"); // 0 to 10
inline Whole FuelWhenBought("carFuelvalue_");                 // percent
inline Whole Mileage("carMileagevalue_");                     // km
inline Whole IsTotaled("carTotaled_", AfterCar::Keep);        // 1: bought as a wreck

// What a service cost; there only if the service was done.
inline Whole RepairPaid("carRepair_");
inline Whole CleanPaid("carClean_");
inline Whole PolishPaid("carPolish_");
inline Whole FuelPaid("carFuel_");
inline Whole PaintAndRustPaid("carPaintAndRust_");
inline Whole IsInspected("carInspection_"); // 1

// Paid, and there only until it is done: 1
inline Whole IsInAutomaticWash("carInAutomaticWash_");
inline Whole HasWashTicket("carWashTicket_");
inline Whole HasPolishTicket("carPolishTicket_");

// Showroom
inline Whole SalePrice("carSalePrice_", AfterCar::Keep);     // there only while it is for sale
inline Whole ParkingSpot("carParkingSpot_", AfterCar::Keep); // there only while it has one

// The second economy's condition, and the reward of a job that isn't finished
inline Text V2State("v2_state_");
inline Whole ValueBeforeWork("v2_value_before_"); // coins; there only once something was done to it
inline Text V2JobReward("v2_jobreward_", AfterCar::Keep);

// Paint and fitted parts; -1 is none.
inline Tint BodyColor("CarColor_");
inline Single Shine("CarShine_");
inline Single Metallic("CarMetallic_");
inline Tint WindowsColor("CarWindowsColor_", AfterCar::Keep);
inline Whole Print("CarPrintsCurrent_");
inline Whole Sticker("CarStickersCurrent_");
inline Tint StickerColor("CarStickersColor_");
inline Whole Wheels("CarWheelsCurrent_");
inline Tint WheelsColor("CarWheelsColor_");
inline Whole Neon("CarNeons_");
inline Tint NeonColor("CarNeonColor_");
inline Whole Spoiler("CarSpoiler_");
inline Whole TowingHook("CarTowingHooks_");
inline Whole Hood("CarHoods_");
inline Whole FrontLip("CarFrontLips_");
inline Whole SideSkirts("CarSideSkirts_");
inline Whole RoofTop("CarRoofTops_");

// Tuning
inline Whole Engine("CarEngine_");
inline Whole Brakes("CarBrakes_");
inline Whole Interior("CarInterior_");
inline Whole CabinThings[]{
    Whole("CarInteriorDice_", AfterCar::Keep),  Whole("CarInteriorDog_", AfterCar::Keep),
    Whole("CarInteriorBeads_", AfterCar::Keep), Whole("CarInteriorKnob_", AfterCar::Keep),
    Whole("CarInteriorRadio_", AfterCar::Keep), Whole("CarInteriorMug_", AfterCar::Keep)}; // 1 each
inline Whole IsSuspensionUpgraded("CarSuspensionUpgraded_");                               // 1
inline Single SuspensionFront("CarSuspensionFront_", AfterCar::Keep);
inline Single SuspensionRear("CarSuspensionRear_", AfterCar::Keep);
inline Single CamberFront("CarCamberFront_", AfterCar::Keep);
inline Single CamberRear("CarCamberRear_", AfterCar::Keep);

// Where it was parked; angles in degrees.
inline Single PositionX("PlayerTransform_", AfterCar::Erase, "_PosX");
inline Single PositionY("PlayerTransform_", AfterCar::Erase, "_PosY");
inline Single PositionZ("PlayerTransform_", AfterCar::Erase, "_PosZ");
inline Single RotationX("PlayerTransform_", AfterCar::Erase, "_RotX");
inline Single RotationY("PlayerTransform_", AfterCar::Erase, "_RotY");
inline Single RotationZ("PlayerTransform_", AfterCar::Erase, "_RotZ");

// Analytics, which forgets them itself
inline Text AcquiredAt("tlm_car_ts_", AfterCar::Keep); // seconds since 1970
inline Whole SpentOnServices("tlm_car_spend_", AfterCar::Keep);

// Written by nothing any more, but found in old saves
inline Whole OldHood("CarHood_");
inline Whole OldAirConditioning("AirConditioning_");
inline Whole OldSoundSystem("SoundSystem_");
inline Whole OldSeats("Seats_");

// Parts that were paid for, fitted or not; they stay in the save.
inline constexpr CarPartKey BoughtHoods{"CarHoodsUnlocked_"};
inline constexpr CarPartKey BoughtFrontLips{"CarFrontLipsUnlocked_"};
inline constexpr CarPartKey BoughtRoofTops{"CarRoofTopsUnlocked_"};
inline constexpr CarPartKey BoughtSideSkirts{"CarSideSkirtsUnlocked_"};
inline constexpr CarPartKey BoughtTowingHooks{"CarTowingHooksUnlocked_"};
inline constexpr CarPartKey BoughtSpoilers{"CarSpoilersUnlocked_"};
inline constexpr CarPartKey BoughtWheels{"CarWheelsUnlocked_"};
inline constexpr CarPartKey BoughtStickers{"CarStickersUnlocked_"};
inline constexpr CarPartKey BoughtPrints{"CarPrintsUnlocked_"};

}
