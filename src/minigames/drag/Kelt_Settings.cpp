#include "minigames/drag/Kelt_Settings.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(Kelt_Settings)
{
    FIELD(mainMenuSceneIndex);
    FIELD(defaultMoney);
    FIELD(defaultSelectedVehicleIndex);
    FIELD(defaultAudioVolume);
    FIELD(defaultMusicVolume);
    FIELD(defaultQuality);
    FIELD(defaultDrawDistance);
    FIELD(defaultRealtimeShadows);
    FIELD(defaultPostProcessing);
    FIELD(defaultRealtimeReflections);
    FIELD(moneyKey);
    FIELD(vehicleKey);
    FIELD(playerNameKey);
    FIELD(sceneKey);
    FIELD(audioVolumeKey);
    FIELD(musicVolumeKey);
    FIELD(qualityKey);
    FIELD(drawDistanceKey);
    FIELD(realtimeShadowsKey);
    FIELD(postProcessingKey);
    FIELD(realtimeReflectionsKey);
}
static const RecordAsset<Kelt_Settings> asset("Kelt_Settings");

const Kelt_Settings& Kelt_Settings::Instance()
{
    static const auto settings = Content::Load<Kelt_Settings>("Kelt_Settings");
    return *settings;
}
