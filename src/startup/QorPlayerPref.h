// Typed names for stored settings and counters; nothing is kept here, and whoever writes asks for the save.
#pragma once

#include "engine/prefs/Stored.h"

// These numbers are what CurrentGameplayType keeps on the device, so a renumbered entry would turn
// an old stored value into another mode.
enum class GameplayType : int32_t {
    Dealership = 0,
    MegaRamp = -1,
    BreakMode = -2,
    Parking = -3,
    MiamiCity = 2,
    MiniGame = 4
};

namespace QorPlayerPref {

// The texts below are the identity of the stored data. A changed letter or capital makes the old
// value unreachable, and the player is treated as if it had not been set.
inline constexpr std::string_view FIRST_START = "FirstStart";
inline constexpr std::string_view FIRST_REOPEN = "FirstReopen";
inline constexpr std::string_view MONEY = "Money";
inline constexpr std::string_view GEMS = "Gems";
inline constexpr std::string_view EXPERIENCE = "Experience";
inline constexpr std::string_view GAMEPLAY_TYPE = "GameplayType";
inline constexpr std::string_view FREE_NEGOCIATIONS = "FreeNegociations";
inline constexpr std::string_view FREE_INSPECTIONS = "FreeInspections";
inline constexpr std::string_view FREE_TOWING = "FreeTowing";
inline constexpr std::string_view CURRENT_SELECTED_CAR = "currentSelectedCar";
inline constexpr std::string_view DRIVER_NAME = "drivername";
inline constexpr std::string_view GRAPHICS_QUALITY = "graphicsQuality";
inline constexpr std::string_view GAME_FPS = "GameFps";
inline constexpr std::string_view POST_PROCESSING = "PostProcessing";
inline constexpr std::string_view MOTION_BLUR = "MotionBlur";
// The text is spelled differently from the constant's name, so use the constant and do not write
// the key by hand.
inline constexpr std::string_view ANTIALIASING = "Antialising";
inline constexpr std::string_view TRAFFIC_ENABLED = "TrafficEnabled";
inline constexpr std::string_view CONTROLLER_TYPE = "controllerType";
inline constexpr std::string_view SENSITIVITY = "Sensitivity";
inline constexpr std::string_view GRADUAL_GAS = "GradualGas";
inline constexpr std::string_view IS_MULTIPLAYER = "isMultiplayer";
inline constexpr std::string_view COMES_FROM_MULTI = "comesFromMulti";
inline constexpr std::string_view COUNT_ADS = "CountAds";
inline constexpr std::string_view SEGMENTATION_STATUS = "segmentation_status";
// Kept as text, because a tick count needs 64 bits and SetInt takes 32.
inline constexpr std::string_view CREATION_TIME = "creation_time";
inline constexpr std::string_view SESSION_NUMBER = "session_number"; // of launches

namespace Defaults {
// What StartFirst gives under the first economy. A V2 profile replaces money and gems, and a
// remote start value can replace them too.
inline constexpr int32_t StartingMoney = 36000;
inline constexpr int32_t StartingGems = 50;
inline constexpr int32_t StartingExperience = 0;
inline constexpr int32_t StartingLevel = 1;
inline constexpr float StartingSensitivity = 1.6f;
inline constexpr const char* StartingDriverName = "DEALER 26";
}

// The default of true makes an empty store a first start; StartFirst writes false.
inline constexpr Stored<bool> IsFirstStart{FIRST_START, true}; // until the first start has come to its end
// Set to true by QorInit::SetupFlow on launches after the first.
inline constexpr Stored<bool> IsFirstReopen{FIRST_REOPEN};
// AdvancedGameManager changes the same entry through the key MONEY. A Set from elsewhere is picked
// up by its OnFrame, which compares the stored balances with its own copy.
inline constexpr Stored<int32_t> Money{MONEY};
inline constexpr Stored<int32_t> Gems{GEMS};
inline constexpr Stored<int32_t> Experience{EXPERIENCE};
inline constexpr Stored<GameplayType> CurrentGameplayType{GAMEPLAY_TYPE};
inline constexpr Stored<int32_t> FreeNegociations{FREE_NEGOCIATIONS};
inline constexpr Stored<int32_t> FreeInspections{FREE_INSPECTIONS};
inline constexpr Stored<int32_t> FreeTowing{FREE_TOWING};
inline constexpr Stored<int32_t> CurrentSelectedCar{CURRENT_SELECTED_CAR};
// Text under a key of its own, separate from the number in CurrentSelectedCar; writing one leaves
// the other as it was.
inline constexpr StoredText DrivenCar{
    "currentSelectedCarString"}; // in driving scenes: an owned car or a model
inline constexpr StoredText DriverName{DRIVER_NAME};
// One above the engine's quality level: 1 stands for level 0 and 2 for level 1. Subtract one
// before passing it to Quality::SetLevel.
inline constexpr Stored<int32_t> GraphicsQuality{GRAPHICS_QUALITY};
// StartFirst stores 30 and then calls GameFrameRate::Apply, in that order.
inline constexpr Stored<int32_t> GameFps{GAME_FPS};
inline constexpr Stored<bool> PostProcessing{POST_PROCESSING};
inline constexpr Stored<bool> MotionBlur{MOTION_BLUR};
inline constexpr Stored<bool> Antialiasing{ANTIALIASING};
inline constexpr Stored<bool> TrafficEnabled{TRAFFIC_ENABLED};
inline constexpr Stored<int32_t> ControllerType{CONTROLLER_TYPE};
inline constexpr Stored<float> Sensitivity{SENSITIVITY};
inline constexpr Stored<bool> GradualGas{GRADUAL_GAS};
// This key and the next two have no constant above; the text here is their one definition in this
// header.
inline constexpr Stored<bool> FullScreen{"FullScreen"};
inline constexpr Stored<bool> ShiftsByHand{"ShiftsByHand"};
inline constexpr Stored<bool> ShowsMiles{"ShowsMiles"};
inline constexpr Stored<bool> IsMultiplayer{IS_MULTIPLAYER};
inline constexpr Stored<bool> ComesFromMulti{COMES_FROM_MULTI};
inline constexpr Stored<int32_t> CountAds{COUNT_ADS};
inline constexpr Stored<bool> AdsRemoved{"RemoveAds"}; // the player has bought something
inline constexpr StoredText Region{"PhotonRegion"};    // of the rooms in which he drives with others
inline constexpr StoredText segmentationStatus{SEGMENTATION_STATUS}; // as QorSegmentation::Key has it
// Raised by one each time QorInit starts.
inline constexpr Stored<int32_t> SessionNumber{SESSION_NUMBER};

// Of the first launch, in UTC ticks; now, where none is stored.
int64_t CreationTime();
// Writes just where the key is missing, so later launches keep the first time. The top bit is set
// as a mark, which makes the stored number negative: 5 ticks are stored as -9223372036854775803,
// and CreationTime clears the bit to give 5 again. A text that is no number counts there as
// nothing stored.
void RememberCreationTime(); // once for all

// For keys without a name here. Whoever writes gives the value first.
using Prefs::GetFloat;
using Prefs::GetInt;
using Prefs::Save;
// Returns a copy, or defaultValue where the key is missing.
inline std::string GetString(std::string_view key, std::string_view defaultValue = {})
{
    return Prefs::GetText(key, defaultValue);
}
// The value comes first here, while Prefs::SetInt takes the key first. Nothing is saved until Save
// is called.
inline void SetInt(int32_t value, std::string_view key)
{
    Prefs::SetInt(key, value);
}
inline void SetFloat(float value, std::string_view key)
{
    Prefs::SetFloat(key, value);
}
// Both parameters are string_view, so swapped arguments still compile and would store the key's
// text under the value's name. With SetInt and SetFloat the types catch that mistake.
inline void SetString(std::string_view value, std::string_view key)
{
    Prefs::SetText(key, value);
}
inline bool HasKey(std::string_view key)
{
    return Prefs::Has(key);
}
inline void RemoveKey(std::string_view key)
{
    Prefs::Delete(key);
}

}
