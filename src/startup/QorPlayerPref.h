// Typed names for stored settings and counters; nothing is kept here, and whoever writes asks for the save.
#pragma once

#include "engine/prefs/Prefs.h"

enum class GameplayType : int32_t {
    Dealership = 0,
    MegaRamp = -1,
    BreakMode = -2,
    Parking = -3,
    MiamiCity = 2,
    MiniGame = 4
};

namespace QorPlayerPref {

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
inline constexpr std::string_view ANTIALIASING = "Antialising";
inline constexpr std::string_view TRAFFIC_ENABLED = "TrafficEnabled";
inline constexpr std::string_view CONTROLLER_TYPE = "controllerType";
inline constexpr std::string_view SENSITIVITY = "Sensitivity";
inline constexpr std::string_view GRADUAL_GAS = "GradualGas";
inline constexpr std::string_view IS_MULTIPLAYER = "isMultiplayer";
inline constexpr std::string_view COMES_FROM_MULTI = "comesFromMulti";
inline constexpr std::string_view COUNT_ADS = "CountAds";
inline constexpr std::string_view SEGMENTATION_STATUS = "segmentation_status";
inline constexpr std::string_view CREATION_TIME = "creation_time";
inline constexpr std::string_view SESSION_NUMBER = "session_number"; // of launches

namespace Defaults {
inline constexpr int32_t StartingMoney = 36000;
inline constexpr int32_t StartingGems = 50;
inline constexpr int32_t StartingExperience = 0;
inline constexpr int32_t StartingLevel = 1;
inline constexpr float StartingSensitivity = 1.6f;
inline constexpr const char* StartingDriverName = "DEALER 26";
}

// True only for the stored number 1.
inline bool IsOn(std::string_view key)
{
    return Prefs::GetInt(key) == 1;
}
inline void Switch(std::string_view key, bool isOn)
{
    Prefs::SetInt(key, isOn);
}

inline bool IsFirstStart() // until the first start has come to its end
{
    return Prefs::GetInt(FIRST_START, 1) == 1;
}
inline int32_t SessionNumber()
{
    return Prefs::GetInt(SESSION_NUMBER);
}

// Of the first launch, in UTC ticks; now, where none is stored.
int64_t CreationTime();
void RememberCreationTime(); // once for all

}
