// What the drag race's own options are until the player changes them, and the keys under which they are kept.
#pragma once

#include <cstdint>
#include <string>

struct Kelt_Settings {
    int32_t mainMenuSceneIndex = 0; // the scene that is chosen until he chooses one
    int32_t defaultMoney = 10000;
    int32_t defaultSelectedVehicleIndex = 0;
    float defaultAudioVolume = 1;
    float defaultMusicVolume = 0.65f;
    int32_t defaultQuality = 2;
    float defaultDrawDistance = 500; // metres
    bool defaultRealtimeShadows = false;
    bool defaultPostProcessing = false;
    bool defaultRealtimeReflections = false;

    std::string moneyKey = "Money"; // that of the wallet
    std::string vehicleKey = "Vehicle";
    std::string playerNameKey = "PlayerName";
    std::string sceneKey = "Scene";
    std::string audioVolumeKey = "AudioVolume";
    std::string musicVolumeKey = "MusicVolume";
    std::string qualityKey = "Kelt_Quality";
    std::string drawDistanceKey = "Kelt_DrawDistance";
    std::string realtimeShadowsKey = "Kelt_RealtimeShadows";
    std::string postProcessingKey = "Kelt_PostProcessing";
    std::string realtimeReflectionsKey = "Kelt_RealtimeReflections";

    static const Kelt_Settings& Instance();
};
