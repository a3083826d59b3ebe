// What the drag race and its garage keep in the save, and how they change scenes.
#include "base/Rounding.h"
#include "engine/audio/Audio.h"
#include "engine/content/Catalogue.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Settings.h"

#include <algorithm>

static constexpr std::string_view FirstGameTutorial = "Kelt_FirstTime", FirstMobileTutorial = "Kelt_Mobile";

static const Kelt_Settings& Settings()
{
    return Kelt_Settings::Instance();
}

static float Held(float volume) // saves may be damaged
{
    return std::clamp(volume, 0.0f, 1.0f);
}

namespace Kelt_API {

int32_t GetMoney()
{
    return Prefs::GetInt(Settings().moneyKey, Settings().defaultMoney);
}

void ChangeMoney(int32_t amount)
{
    Prefs::SetInt(Settings().moneyKey, SaturateToInt32(double(GetMoney()) + amount));
}

void SetPlayerName(std::string_view name)
{
    Prefs::SetText(Settings().playerNameKey, name);
}

std::string GetPlayerName()
{
    return Prefs::GetText(Settings().playerNameKey, "Player");
}

// --- scenes ------------------------------------------------------------------------------------------------

void SetScene(int32_t index)
{
    Prefs::SetInt(Settings().sceneKey, index);
}

int32_t GetScene()
{
    return Prefs::GetInt(Settings().sceneKey, Settings().mainMenuSceneIndex);
}

void OpenScene()
{
    Scenes::Load(Catalogue::SceneName(GetScene()));
}

void RestartGame()
{
    Scenes::Load(Scene::Active()->Name());
}

void ResetGame()
{
    RestartGame();
}

void MainMenu()
{
    constexpr int Garage = 2;
    Scenes::Load(Catalogue::SceneName(Garage));
}

void PauseGame()
{
    Audio::SetPaused(true);
    Clock::SetScale(0);
}

void ResumeGame()
{
    Audio::SetPaused(false);
    Clock::SetScale(1);
}

void Quit()
{
    Loop::Quit();
}

// --- options -----------------------------------------------------------------------------------------------

float GetAudioVolume()
{
    return Held(Prefs::GetFloat(Settings().audioVolumeKey, Settings().defaultAudioVolume));
}

void SetAudioVolume(float volume)
{
    Audio::SetListenerVolume(volume);
    Prefs::SetFloat(Settings().audioVolumeKey, volume);
}

float GetMusicVolume()
{
    return Held(Prefs::GetFloat(Settings().musicVolumeKey, Settings().defaultMusicVolume));
}

void SetMusicVolume(float volume)
{
    Prefs::SetFloat(Settings().musicVolumeKey, volume);
}

int32_t GetQuality()
{
    return Prefs::GetInt(Settings().qualityKey, Settings().defaultQuality);
}

void SetQuality(int32_t level)
{
    Prefs::SetInt(Settings().qualityKey, level);
}

float GetDrawDistance()
{
    return Prefs::GetFloat(Settings().drawDistanceKey, Settings().defaultDrawDistance);
}

void SetDrawDistance(float metres)
{
    Prefs::SetFloat(Settings().drawDistanceKey, metres);
}

bool GetPostProcessing()
{
    return Prefs::GetInt(Settings().postProcessingKey, Settings().defaultPostProcessing) == 1;
}

void SetPostProcessing(bool isOn)
{
    Prefs::SetInt(Settings().postProcessingKey, isOn);
}

bool GetShadows()
{
    return Prefs::GetInt(Settings().realtimeShadowsKey, Settings().defaultRealtimeShadows) == 1;
}

void SetShadows(bool isOn)
{
    Prefs::SetInt(Settings().realtimeShadowsKey, isOn);
}

bool GetReflections()
{
    return Prefs::GetInt(Settings().realtimeReflectionsKey, Settings().defaultRealtimeReflections) == 1;
}

void SetReflections(bool isOn)
{
    Prefs::SetInt(Settings().realtimeReflectionsKey, isOn);
}

bool GetFirstGameTutorial()
{
    return Prefs::Has(FirstGameTutorial);
}

void SetFirstGameTutorial()
{
    Prefs::SetInt(FirstGameTutorial, 1);
}

bool GetFirstMobileTutorial()
{
    return Prefs::Has(FirstMobileTutorial);
}

void SetMobileTutorial()
{
    Prefs::SetInt(FirstMobileTutorial, 1);
}

}
